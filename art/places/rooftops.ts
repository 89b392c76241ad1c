/*
 * Builds a model of a town and returns it with its sky and grade for a given time of day. Ground,
 * houses, poles and mosque go into one shared model, in which z grows with distance. Houses and
 * trees are scattered with a fixed seed, so the layout is the same at all times of day, while
 * colours, haze and sun change.
 */
import { seededRandom } from "../lib/seededRandom";
import { radialGradient } from "../lib/svg";
import { addHouse, addWaterTank } from "./furniture/house";
import { addUtilityPole, addWire } from "./furniture/poles";
import { addTree, greens } from "./furniture/tree";
import { Model } from "./model/Model";
import { paints } from "./model/materials";
import { drawSkyBackdrop, drawVolcano } from "./model/skyBackdrop";
import { HEIGHT, WIDTH } from "./model/skyGradient";
import { placePainter } from "./paintPlace";
import type { Time } from "./times";

/**
 * Share of the picture height. The sky, the volcano and `backdropHorizon` all use it, so that they
 * stay aligned.
 */
const HORIZON = 0.69;
/**
 * `addHouses` picks from these pairs with a fixed count of 3, and from `walls` with 5. Change the
 * counts together with the lists.
 */
const tileColors = [
  ["#C9694A", "#9E4A36"],
  ["#B0584A", "#86403A"],
  ["#D98258", "#AE5C3E"],
] as const;
const walls = ["#F3DFC0", "#E9CFB4", "#CFE0D2", "#F0D2C0", "#D6E2EA"];

/** The neighbourhood from above: tiled roofs, water tanks and trees, with a volcano in the distance. */
export const rooftops = placePainter((time) => {
  const model = new Model();
  model.box([-120, -0.2, -5], [240, 0.2, 200], greens[2]);
  addHouses(model, time);
  addUtilityPole(model.at(9.6, 0, 14, 0.3), 9.4);
  for (const [height, z] of [
    [9, 15],
    [8.4, 13.6],
  ]) {
    // Both wires start at the pole and run off to the left and right, ending farther away than
    // they start.
    addWire(model, [9.2, height, 14], [-26, height - 0.6, z + 10], 1.4, 0.02);
    addWire(model, [9.9, height, 14], [30, height + 0.2, z + 4], 0.9, 0.02);
  }
  addMosque(model.at(-19, 0, 58), time);
  const isSunset = time.name === "sunset";
  const { low } = time.outside;
  return {
    model,
    open: true,
    sunToward: isSunset ? [0.14, 0.24, 0.75] : undefined,
    backdrop: drawSkyBackdrop(
      time,
      HORIZON,
      drawVolcano(time, 356, HORIZON * HEIGHT + 8, 190) + (isSunset ? drawLowSun() : ""),
    ),
    backdropHorizon: HORIZON,
    backdropGain: isSunset ? 1.15 : 1.4,
    grade: {
      haze: hazeColour(time, low),
      hazeDistance: time.name === "rain" ? 80 : 190,
      exposure: time.exposure * (isSunset ? 1.15 : 0.9),
    },
  };
});

/** Returns the colour of the haze. It is the colour of the sky at the horizon, darker at night. */
function hazeColour(time: Time, low: string): readonly [number, number, number] {
  // Needs the form #RRGGBB, whose pairs start at 1, 3 and 5. The power turns the value into linear
  // light: "80" gives about 0.22 * 1.3 = 0.29, and "FF" gives 1.3.
  const channel = (start: number) => (Number.parseInt(low.slice(start, start + 2), 16) / 255) ** 2.2 * 1.3;
  const share = time.name === "night" ? 0.7 : 1;
  return [channel(1) * share, channel(3) * share, channel(5) * share];
}

/** Draws the setting sun at the horizon. */
function drawLowSun(): string {
  // The last stop is fully transparent, so the glow has no visible rim.
  const glow = radialGradient(
    [
      { at: 0, colour: "#FFF8E0" },
      { at: 0.1, colour: "#FFEBB4", opacity: 0.9 },
      { at: 0.5, colour: "#FFC98A", opacity: 0.35 },
      { at: 1, colour: "#FFC98A", opacity: 0 },
    ],
    760,
    450,
    620,
  );
  return `${glow.definition}<rect width="${WIDTH}" height="${HEIGHT}" fill="${glow.paint}"/>`;
}

function addHouses(model: Model, time: Time): void {
  const random = seededRandom(77);
  for (let row = 0; row < 8; row++) {
    // The gaps between rows grow: the first rows stand at 13, 22.8 and 34.2. Rows also get wider
    // with distance, from -17 to 18 in the first and from -80 to 81 in the last.
    const z = 13 + row * 9 + row * row * 0.8;
    let x = -17 - row * 9;
    while (x < 18 + row * 9) {
      const width = 6 + random() * 4;
      const storeys = row > 0 && random() < 0.3 ? 2 : 1;
      const depth = 5 + random() * 2;
      const at = model.at(x, 0, z + random() * 2.5, (random() - 0.5) * 0.12);
      const roof = tileColors[Math.floor(random() * 3)];
      addHouse(at, {
        width,
        depth,
        storeys,
        wall: walls[Math.floor(random() * 5)],
        roof,
        time,
        seed: Math.floor(random() * 9),
      });
      // The random number is drawn before the row is checked, so the row limit can change without
      // moving the other houses, apart from the colour drawn for an added tank.
      if (random() < 0.3 && row < 5)
        addWaterTank(at.at(width + 0.9, storeys * 2.2, depth * 0.6), random() < 0.6 ? "#E08A45" : "#5E93C0");
      if (random() < 0.4 && row < 4) addAntenna(at.at(width * 0.3, storeys * 3 + 1.6, depth * 0.5));
      // Moves on to the next house first; the tree then stands 1.6 before it, in the gap of 2.4 to
      // 4.8.
      x += width + 2.4 + random() * 2.4;
      // Drawn even if no tree follows, which keeps the sequence independent of that choice.
      const crown = 1.5 + random() * 0.9;
      if (random() < 0.55)
        addTree(model.at(x - 1.6, 0, z + random() * 5 - 1), {
          height: 3 + random() * 1.5,
          crown,
          seed: row * 20 + Math.floor(x + 200),
          detail: 16,
        });
    }
  }
}

function addAntenna(mast: Model): void {
  mast.tube([0, 0, 0], 0.025, 2, paints.iron);
  mast.bar([-0.5, 1.9, 0], [0.5, 1.9, 0], 0.018, paints.iron);
  // The rods get shorter along the bar, from 0.6 to 0.36, as on a roof aerial.
  for (let i = 0; i < 5; i++)
    mast.bar(
      [-0.45 + i * 0.22, 1.9, -0.3 + i * 0.03],
      [-0.45 + i * 0.22, 1.9, 0.3 - i * 0.03],
      0.014,
      paints.iron,
    );
}

/** Adds a mosque with a dome and a minaret. */
function addMosque(model: Model, time: Time): void {
  const wall = "#F3EBD8";
  const green = "#5E9E92";
  model.box([-6, 0, 0], [12, 7.5, 10], wall);
  model.tube([0, 7.5, 5], 3.6, 1.2, wall);
  // The centre lies on top of the drum, at 7.5 + 1.2 = 8.7, so only the upper half shows as a
  // dome. The spike starts at 12.8, slightly below the dome's top at 13.1, and leaves no gap.
  model.ball([0, 8.7, 5], [3.7, 4.4, 3.7], green);
  model.tube([0, 12.8, 5], 0.12, 1.8, paints.brass, 0.2);
  model.tube([9, 0, 2], 1.1, 14, wall, 0.85);
  model.tube([9, 12.2, 2], 1.6, 0.3, wall);
  // Continues the shaft from its top at 14 up to 15.8, where the pointed roof begins. It gets a
  // warmer colour at night.
  model.tube([9, 14, 2], 0.8, 1.8, time.name === "night" ? "#F2E2B8" : wall);
  model.tube([9, 15.8, 2], 1.05, 2.6, green, 0.05);
}
