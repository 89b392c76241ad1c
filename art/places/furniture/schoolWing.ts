/*
 * Builds a school wing storey by storey from repeated bays and then closes it with one roof. The
 * walls start at the origin and run along +x, while the corridors reach out to -z. Each storey is
 * a shifted model, so its front, railing and lamps use heights above their own floor. `time.lamps`
 * decides the lamps in the corridor and, together with `isInUse`, the light in the windows.
 */
import type { Model } from "../model/Model";
import { glowing, paints, surface } from "../model/materials";
import { plaster, roofTiles } from "../model/patterns";
import type { Time } from "../times";

const BAY = 3.4;
const STOREY = 3.3;
/** Depth in metres of the corridor in front of the rooms. */
const CORRIDOR = 2.1;

interface Wing {
  bays: number;
  storeys: number;
  time: Time;
  /** Whether some rooms are lit at night. */
  isInUse?: boolean;
}

/** Adds a building with classrooms along x, seen from the yard: open corridors, columns and a red tiled roof. */
export function addSchoolWing(model: Model, { bays, storeys, time, isInUse = false }: Wing): void {
  const width = bays * BAY;
  const wall = plaster("#F6E6C6");
  for (let storey = 0; storey < storeys; storey++) {
    const floor = model.at(0, storey * STOREY, 0);
    floor.box([0, 0, 0], [width, STOREY, 6], wall);
    floor.box([0, 0, -0.03], [width, 1.1, 0.04], "#7FB5A0");
    floor.box([0, 1.1, -0.045], [width, 0.05, 0.05], paints.white);
    floor.box([-0.1, -0.28, -CORRIDOR], [width + 0.2, 0.28, CORRIDOR], "#E4D6BE");
    // In a wing in use, bays 1, 4, 7 and so on stay dark, so the lit rooms look irregular.
    for (let bay = 0; bay < bays; bay++)
      addClassroomFront(floor.at(bay * BAY, 0, 0), time, isInUse && bay % 3 !== 1);
    for (let post = 0; post <= bays; post++) {
      // There is one post more than bays. Subtracting the post's width keeps the last one inside
      // the wall: with three bays it starts at 9.94 and ends at 10.2.
      floor.box([(post * (width - 0.26)) / bays, 0, -CORRIDOR + 0.08], [0.26, STOREY, 0.26], paints.white);
    }
    // The ground floor has no railing and stays open to the yard.
    if (storey > 0) addRailing(floor.at(0, 0, -CORRIDOR + 0.16), width);
    addCorridorLamps(floor, time, bays);
  }
  const eaves = storeys * STOREY;
  model.box([-0.9, eaves - 0.06, -CORRIDOR - 0.9], [width + 1.8, 0.16, 9.9], "#E9D8BC");
  // This makes the ridge `width - 4` long, so the wing needs at least two bays; a single one is
  // only 3.4 m wide.
  const roof = [(width - 4) / (width + 2), 0.02] as const;
  model.taper(
    [-1, eaves + 0.1, -CORRIDOR - 1],
    [width + 2, 2.5, 10.1],
    roof,
    roofTiles("#CE6B48", "#A84E38"),
  );
  // The bar lies on the ridge: its height is 0.1 + 2.5 above the eaves, and its z is the middle of
  // the roof, -3.1 + 10.1 / 2 = 1.95.
  model.bar([3, eaves + 2.6, 1.95], [width - 3, eaves + 2.6, 1.95], 0.13, "#B9553A");
}

/** Adds the door and the windows of a classroom, seen from the corridor. */
function addClassroomFront(room: Model, time: Time, isLit: boolean): void {
  // Dimmed lamps do not light the rooms, because the windows glow only above 0.9.
  const glass = isLit && time.lamps > 0.9 ? glowing("#FFE3A8", 1.5) : surface("#86B9C6", { gloss: 0.35 });
  room.box([0.45, 1.3, -0.05], [1.6, 1.25, 0.06], glass);
  for (const x of [0.4, 0.9, 1.45, 2.02]) room.box([x, 1.25, -0.08], [0.06, 1.35, 0.08], paints.white);
  for (const y of [1.25, 2.2, 2.55]) room.box([0.4, y, -0.08], [1.68, 0.06, 0.08], paints.white);
  room.box([2.3, 0, -0.06], [0.94, 2.3, 0.07], paints.darkWood);
  room.box([2.36, 0, -0.08], [0.82, 2.22, 0.05], "#A86C45");
  room.box([2.42, 2.42, -0.06], [0.66, 0.24, 0.05], "#2E6F8A");
}

function addRailing(rail: Model, width: number): void {
  rail.box([0, 1, -0.04], [width, 0.08, 0.08], paints.white);
  rail.box([0, 0.12, -0.03], [width, 0.05, 0.06], paints.white);
  for (let x = 0.3; x < width; x += 0.24) rail.box([x, 0.15, -0.015], [0.035, 0.86, 0.03], "#7FB5A0");
}

function addCorridorLamps(floor: Model, time: Time, bays: number): void {
  if (time.lamps === 0) return;
  const share = time.lamps;
  // Only every second bay gets a lamp, in its middle: with four bays they hang at x = 1.7 and 8.5.
  for (let bay = 0; bay < bays; bay += 2) {
    const x = (bay + 0.5) * BAY;
    floor.tube([x, STOREY - 0.42, -1], 0.13, 0.08, glowing("#FFE9BE", 4 * share));
    floor.lamp([x, STOREY - 0.45, -1], [0.25, 0, 0], [0, 0, 0.25], [44 * share, 30 * share, 15 * share]);
  }
}
