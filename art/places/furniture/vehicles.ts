/*
 * Builds a parked minibus from boxes, tapers and tubes, with its rear in a helper that reuses the
 * glass of the side windows. The name of `time` decides which lights glow; they are bright
 * surfaces only, and no light source is added.
 */
import { text } from "../../lib/lettering";
import { drawing } from "../model/drawing";
import type { Material, Model } from "../model/Model";
import { glowing, paints, sheet, surface } from "../model/materials";
import type { Time } from "../times";
import { Face } from "../trace/scene";

/** Adds a minibus with an open door. Its front points to +x, the door faces -z. */
export function addMinibus(bus: Model, color: string, time: Time): void {
  const glass = surface("#7FA2B0", { gloss: 0.5 });
  bus.box([-1.75, 0.36, -0.78], [3.3, 0.72, 1.56], color);
  bus.taper([-1.75, 1.08, -0.78], [3.1, 0.82, 1.56], [0.92, 0.88], color);
  bus.taper([1.3, 0.36, -0.76], [0.62, 0.64, 1.52], [0.6, 0.96], color);
  for (const [x, width] of [
    [-1.55, 0.72],
    [-0.72, 0.62],
    [0.84, 0.5],
  ])
    bus.box([x, 1.14, -0.765], [width, 0.54, 0.06], glass, { tilt: 0.1 });
  bus.box([-0.04, 0.4, -0.785], [0.8, 1.34, 0.04], "#4A3F52", { tilt: 0.02 });
  bus.box([-1.75, 0.92, -0.79], [3.3, 0.1, 0.03], "#FFF6E2");
  for (const x of [-1.1, 1.1]) {
    bus.tube([x, 0.2, -0.72], 0.31, 0.2, paints.dark, 1, { tilt: Math.PI / 2 });
    bus.tube([x, 0.2, -0.75], 0.17, 0.18, paints.steel, 1, { tilt: Math.PI / 2 });
  }
  addRearOfBus(bus, glass, time);
  // The headlights glow only at night, whereas the rear lights also glow in rain.
  const light = time.name === "night" ? glowing("#FFE9BE", 5) : "#FFF6E2";
  for (const z of [-0.62, 0.46]) bus.box([1.86, 0.62, z], [0.06, 0.15, 0.18], light);
}

/** Adds the rear of a minibus: the window, the bumper, red lights and the number of the bus line. */
function addRearOfBus(bus: Model, glass: Material, time: Time): void {
  const line = drawing(
    90,
    40,
    `<rect width="90" height="40" rx="4" fill="#FFF6E2"/>${text("04", 45, 31, 32, "#3A3547", { face: "textBold", anchor: 0.5 })}`,
    3,
  );
  const isLit = time.name === "night" || time.name === "rain";
  // The roll matches the slope of the upper body: its length of 3.1 shrinks by 8%, which is 0.124
  // at each end over a height of 0.82, or about 0.15 radians.
  bus.box([-1.76, 1.2, -0.58], [0.06, 0.5, 1.16], glass, { roll: -0.15 });
  bus.box([-1.83, 0.34, -0.8], [0.1, 0.16, 1.6], paints.dark);
  // The number goes on the face toward -x, the one seen from behind. The plate sticks out 2 cm
  // from the body, which ends at x = -1.75.
  bus.box([-1.77, 0.62, -0.24], [0.03, 0.22, 0.48], sheet(line, Face.left));
  for (const z of [-0.72, 0.54]) {
    bus.box([-1.78, 0.6, z], [0.05, 0.26, 0.18], isLit ? glowing("#E8463C", 3) : "#C9382E");
    bus.box([-1.78, 0.88, z], [0.05, 0.1, 0.18], "#F2A541");
  }
}
