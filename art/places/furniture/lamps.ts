import type { Model } from "../model/Model";
import { glowing, paints, surface } from "../model/materials";
import type { Time } from "../times";

/** Adds a hanging lamp with a woven shade. Most of the light falls down, a weaker part on the ceiling. */
export function addPendantLamp(lamp: Model, ceiling: number, height: number, power: number): void {
  const shade =
    power > 0 ? surface("#E8B070", { glow: [1.5 * power, 0.82 * power, 0.34 * power] }) : "#D9A86A";
  lamp.tube([0, height + 0.2, 0], 0.008, ceiling - height - 0.2, paints.dark);
  lamp.tube([0, height, 0], 0.26, 0.22, shade, 0.35);
  if (power === 0) return;
  lamp.ball([0, height + 0.02, 0], 0.06, surface("#FFF0CC", { glow: [5 * power, 3.8 * power, 2.4 * power] }));
  lamp.lamp([0, height - 0.03, 0], [0.18, 0, 0], [0, 0, 0.18], [150 * power, 98 * power, 52 * power]);
  lamp.lamp([0, height + 0.25, 0], [0, 0, 0.16], [0.16, 0, 0], [60 * power, 37 * power, 18 * power]);
}

/**
 * Adds a long ceiling lamp, which is on at night, dimmed in the rain and otherwise off. `light` is its light at night.
 */
export function addCeilingLamp(
  model: Model,
  time: Time,
  height: number,
  light: readonly [number, number, number],
): void {
  const shine = time.lamps;
  const tube =
    shine > 0
      ? { color: [1, 1, 1] as const, glow: [1.9 * shine, 1.8 * shine, 1.65 * shine] as const }
      : "#F4F4F0";
  model.box([-0.66, height - 0.05, -0.09], [1.32, 0.05, 0.18], paints.white);
  model.box([-0.62, height - 0.085, -0.03], [1.24, 0.035, 0.06], tube);
  if (shine > 0) {
    const [red, green, blue] = light;
    model.lamp([0, height - 0.1, 0], [0.62, 0, 0], [0, 0, 0.1], [red * shine, green * shine, blue * shine]);
  }
}

/** Adds a street lamp, which is on at night, dimmed in the rain and otherwise off. */
export function addStreetLamp(lamp: Model, time: Time, height = 4.6, power = 1): void {
  lamp.tube([0, 0, 0], 0.07, height, paints.iron, 0.7);
  lamp.bar([0, height, 0], [0.7, height + 0.22, 0], 0.035, paints.iron);
  const shines = time.name === "night" || time.name === "rain";
  const share = time.name === "night" ? power : 0.35 * power;
  lamp.ball([0.78, height + 0.17, 0], [0.19, 0.09, 0.12], shines ? glowing("#FFDFA6", 6 * share) : "#F2EBD8");
  if (!shines) return;
  lamp.lamp([0.78, height + 0.05, 0], [0.25, 0, 0], [0, 0, 0.25], [700 * share, 460 * share, 230 * share]);
}
