/*
 * Checks that a command started during another command's animation leaves the object in the right
 * final state. `changes` describes the commands, `commandFor` turns an entry into a runnable step,
 * and `stateAfter` predicts the result without the engine. After the animations, `objectOf` and
 * `stateOf` read the real object, and both states are compared as JSON text. The first test covers
 * the pairs for each kind, with or without an interruption; the second follows the opacity frame
 * by frame while an object is erased twice.
 */
import { beforeEach, expect, it } from "vitest";
import {
  changeSceneKeepingObjects,
  createTestExpression,
  openTestScene,
  runCommands,
  saveAndLoad,
  scene,
  stepFrames,
} from "../../../tests/testScene";
import { addTestPicture } from "../../../tests/testScreen";
import type { Step } from "../../../tests/testStage";
import { Color } from "../../engine/platform/Color";
import type { Object_Base } from "../../objects/Object_Base";
import type { Object_Visual } from "../../objects/Object_Visual";
import { Graphics, RecordManager } from "../../services";
import { commandMethodNames } from "./commandTable";

// This file runs every pair of the commands in `changes` on one object, and starts the second command before the first
// has ended. All pairs run at the same time, each on its own object. A new command usually needs only an entry in
// `changes`.

const kinds = ["picture", "text", "video", "character", "background"] as const;
type Kind = (typeof kinds)[number];

/** Expected values of an object after all animations; null for a value that cannot be predicted. */
interface ObjectState {
  x: number | null;
  y: number | null;
  zoom: number;
  angle: number | null;
  opacity: number;
  isMasked: boolean;
}

interface Change {
  /** Verb of the command's id, such as "Move" in "gs.MovePicture". */
  verb: string;
  /**
   * Merged last in `commandFor`, so an entry here replaces a default of the same name, such as the
   * duration.
   */
  params: object;
  /**
   * Only the values that the change alters. Without it, the prediction keeps the earlier state.
   */
  state?: Partial<ObjectState>;
}

/**
 * In frames. It has to stay longer than the 7 frames that the tests let pass before the second
 * command, or the animations would no longer overlap.
 */
const DURATION = 20;
const timing = { duration: DURATION, easing: { type: 0, inOut: 0 } };
const clouds = { graphic: { name: "clouds" }, vague: 30 };
/** Returns parameters with the position in every field that a command may read. */
const positionParams = (x: number, y: number) => {
  // The same point appears as `position`, `picture.position` and `background.location`, so one
  // entry in `changes` fits all kinds.
  const position = { x, y };
  return { positionType: 1, position, picture: { position }, background: { location: position } };
};
const curve = [{ pt1: { x: 0, y: 0 }, cpt: { x: 9, y: 50 }, pt2: { x: 100, y: 0 } }];
const [fade, slide, wipe] = [{ type: 1 }, { type: 0, movement: 2 }, { type: 2, mask: clouds }];

/**
 * The `state` of a "Show" entry matters when the object exists already. For a picture at opacity
 * 128 after "blend", "show, fading" leads back to 255, but "show, sliding" has no `state` and
 * keeps 128. Likewise, wiping removes an earlier mask.
 */
const changes: Record<string, Change> = {
  "show, fading": {
    verb: "Show",
    params: { ...positionParams(50, 60), animation: fade },
    state: { opacity: 255 },
  },
  "show, sliding": { verb: "Show", params: { ...positionParams(50, 60), animation: slide } },
  "show, wiping": {
    verb: "Show",
    params: { ...positionParams(50, 60), animation: wipe },
    state: { isMasked: false },
  },
  "show at once": {
    verb: "Show",
    params: { ...positionParams(50, 60), animation: fade, duration: 0 },
    state: { opacity: 255 },
  },
  "erase, fading": { verb: "Erase", params: { animation: fade } },
  "erase, sliding": { verb: "Erase", params: { animation: slide } },
  "erase, wiping": { verb: "Erase", params: { animation: wipe } },
  "erase at once": { verb: "Erase", params: { animation: fade, duration: 0 } },
  move: { verb: "Move", params: positionParams(300, 80), state: { x: 300, y: 80 } },
  "move along a path": {
    verb: "MovePath",
    params: { path: { data: curve }, loopType: 0 },
    state: { x: null, y: null },
  },
  scroll: { verb: "Scroll", params: { horizontalSpeed: 2, verticalSpeed: 1 }, state: { x: null, y: null } },
  "set the position": { verb: "Put", params: { numberValue: 300 }, state: { x: 300, y: null } },
  rotate: { verb: "Rotate", params: { direction: 0, speed: 100 }, state: { angle: null } },
  zoom: { verb: "Zoom", params: { zooming: { x: 200, y: 200 } }, state: { zoom: 2 } },
  blend: { verb: "Blend", params: { opacity: 128 }, state: { opacity: 128 } },
  tint: { verb: "Tint", params: { tone: { red: 9, green: 0, blue: 0, grey: 0 } } },
  flash: { verb: "Flash", params: { color: { red: 9, green: 0, blue: 0, alpha: 99 } } },
  shake: { verb: "Shake", params: { range: { x: 9, y: 5 }, speed: 300 } },
  "change expression": {
    verb: "Express",
    params: { expressionId: "sad", animation: fade },
    state: { opacity: 255 },
  },
  "slide in a new expression": { verb: "Express", params: { expressionId: "sad", animation: slide } },
  mask: { verb: "Mask", params: { mask: { ...clouds, type: 1, value: 9 } }, state: { isMasked: true } },
  "mask at once": { verb: "Mask", params: { mask: { ...clouds, type: 0 } }, state: { isMasked: true } },
};

/**
 * Ids that do not follow the pattern in `commandIdOf`. Backgrounds are shown and erased by the
 * same command; the null graphic from `commandFor` makes the difference.
 */
const unusualIds: Partial<Record<Kind, Record<string, string>>> = {
  character: {
    Show: "vn.CharacterJoinScene",
    Erase: "vn.CharacterExitScene",
    Express: "vn.CharacterChangeExpression",
    MovePath: "vn.MoveCharacterPath",
  },
  background: {
    Show: "vn.ChangeBackground",
    Erase: "vn.ChangeBackground",
    Move: "vn.ScrollBackgroundTo",
    MovePath: "vn.ScrollBackgroundPath",
  },
};

/**
 * Builds ids by pattern unless `unusualIds` has an entry: "Move" gives "gs.MovePicture" for a
 * picture, and "Zoom" gives "vn.ZoomCharacter" for a character. The result may be an id that does
 * not exist; the pair test filters those out.
 */
function commandIdOf(kind: Kind, verb: string): string {
  if (verb === "Put") return "vn.SetObjectData";
  const name = kind[0].toUpperCase() + kind.slice(1);
  const space = kind === "character" || kind === "background" ? "vn" : "gs";
  const defaultId = verb === "MovePath" ? `gs.Move${name}Path` : `${space}.${verb}${name}`;
  return unusualIds[kind]?.[verb] ?? defaultId;
}

/** Kinds of objects, by the `objectType` of "vn.SetObjectData". */
const objectTypes: Kind[] = ["picture", "background", "text", "video", "character"];

/** Returns the command that applies a change to the object with this number. */
function commandFor(kind: Kind, number: number, { verb, params }: Change): Step {
  const content = { graphic: { name: "door" }, text: "Halo", expressionId: "happy" };
  // Holds every way of addressing an object at once: number and domain, layer, or character id.
  // Each command picks the one it reads.
  const target = { number, layer: number, characterId: `c${number}`, numberDomain: "d" };
  // Both field numbers mean the x position. Characters have their name at field 0, which shifts
  // the other fields by one.
  const property = { objectType: objectTypes.indexOf(kind), field: kind === "character" ? 2 : 1 };
  const shown = verb === "Show" ? content : { graphic: null };
  // The order of the spreads matters: `params` comes after `timing`, so the duration 0 of "show at
  // once" wins over 20.
  return [commandIdOf(kind, verb), { ...target, ...property, ...shown, ...timing, ...params }];
}

/**
 * State right after an object is shown for the first time by one of the "Show" entries.
 */
const first: ObjectState = { x: 50, y: 60, zoom: 1, angle: 0, opacity: 255, isMasked: false };

/** Returns the expected state of an object after another change; null if there is no object. */
function stateAfter(
  state: ObjectState | null,
  kind: Kind,
  { verb, state: changed }: Change,
): ObjectState | null {
  if (verb === "Erase") return null;
  // A command on a missing object does not create one, so null stays null.
  if (verb !== "Show") return state && { ...state, ...changed };
  // A background starts afresh each time it is shown, at (0, 0) whatever position was asked for.
  if (kind === "background") return { ...first, x: 0, y: 0 };
  if (!state) return first;
  // Showing a character who is already there is expected to change nothing.
  if (kind === "character") return state;
  // Only a picture loses its zoom and angle when it is shown again: after "zoom", "show, sliding"
  // leads to zoom 1 for a picture, but 2 for a text.
  const reset = kind === "picture" ? { zoom: 1, angle: 0 } : {};
  return { ...state, x: 50, y: 60, ...reset, ...changed };
}

/**
 * Treats a disposed object as missing, so that it matches the null that `stateAfter` returns after
 * an erasure.
 */
function objectOf(kind: Kind, number: number): Object_Visual | null {
  const found =
    kind === "character"
      ? scene.characters.find((figure) => figure?.rid === `c${number}`)
      : scene[`${kind}Container`].get(kind === "background" ? "com.halvane.qzr.default" : "d", number);
  return found && !found.disposed ? (found as Object_Visual) : null;
}

/**
 * Takes the expected state to blank out values that cannot be predicted: where it has null, the
 * result has null too. The keys must keep the order of `first`, followed by `offset` and `moving`,
 * because the caller compares JSON text.
 */
function stateOf(object: Object_Visual | null, expected: ObjectState | null): object | null {
  if (!object) return null;
  const { dstRect, zoom, angle, opacity, mask, offset, components } = object;
  // Counts animations still attached to the object; the test expects 0 at the end.
  const moving = components.filter(({ name }) => name === "animation").length;
  return {
    x: expected?.x === null ? null : dstRect.x,
    y: expected?.y === null ? null : dstRect.y,
    zoom: zoom.x,
    angle: expected?.angle === null ? null : angle,
    opacity,
    isMasked: mask.source !== null,
    offset: [offset.x, offset.y],
    moving,
  };
}

beforeEach(() => {
  openTestScene();
  for (const path of ["Pictures/door", "Characters/door", "Backgrounds/door", "Masks/clouds"]) {
    addTestPicture(`Graphics/${path}`, 100, 50, [new Color(200, 0, 0, 255)]);
  }
  // Each pair needs a character of its own. The 22 entries of `changes` make at most 22 × 22 = 484
  // pairs, so 500 records suffice; 23 usable entries would need 529.
  const records = Array.from({ length: 500 }, (_, number) => ({ index: `c${number}`, name: "" }));
  Object.assign(RecordManager, {
    characters: Object.fromEntries(records.map((record) => [record.index, record])),
    charactersArray: records,
    characterExpressions: { happy: createTestExpression("happy"), sad: createTestExpression("sad") },
  });
});

/**
 * The keys complete the test titles, and the pair test also looks for "scene" in them to decide
 * which objects are lost.
 */
const interruptions: Record<string, (() => void) | null> = {
  "": null,
  ", with a save and a load in between": saveAndLoad,
  ", with a change of scene in between": changeSceneKeepingObjects,
};

it.each(kinds.flatMap((kind) => Object.keys(interruptions).map((between) => [kind, between] as const)))(
  "two overlapping commands on one %s do not disturb each other%s",
  (kind, between) => {
    // Keeps the commands that exist for this kind. An entry with an unknown id is skipped without
    // a failure.
    const names = Object.keys(changes).filter((name) =>
      commandMethodNames.has(commandIdOf(kind, changes[name].verb)),
    );
    // Ordered pairs, including each command with itself. The index of a pair serves as the number
    // of its object throughout the test.
    const pairs = names.flatMap((one) => names.map((other) => [one, other]));
    const drawn = Graphics.viewport.objects.length;
    // Characters and backgrounds do not outlast the change of scene, so the second command finds
    // no object unless it shows one.
    const isGone = between.includes("scene") && (kind === "character" || kind === "background");

    // A character can be shown only once, so it must not exist yet if the first command of the pair is "Show".
    const isShownBefore = pairs.map(([one]) => kind !== "character" || changes[one].verb !== "Show");
    const setup = pairs.flatMap((_, number) =>
      isShownBefore[number] ? [commandFor(kind, number, changes["show at once"])] : [],
    );
    runCommands(...setup);
    stepFrames(2);
    runCommands(...pairs.map(([one], number) => commandFor(kind, number, changes[one])));
    // A waiting interpreter would hold back the second commands, and the pairs would no longer
    // overlap.
    expect(scene.interpreter.isWaiting).toBe(false);
    // 7 of 20 frames, so the timed animations of the first commands are still under way.
    stepFrames(7);
    interruptions[between]?.();
    runCommands(...pairs.map(([, other], number) => commandFor(kind, number, changes[other])));
    // 60 frames are enough for the 20 of the second command and the 13 left of the first.
    stepFrames(3 * DURATION);

    const expected = pairs.map(([one, other], number) => {
      const start = isShownBefore[number] ? stateAfter(null, kind, changes["show at once"]) : null;
      const before = isGone ? null : stateAfter(start, kind, changes[one]);
      return stateAfter(before, kind, changes[other]);
    });
    // Collects all mismatches before asserting, so one run names every failing pair.
    const wrong = pairs.flatMap(([one, other], number) => {
      const state = expected[number];
      const seen = JSON.stringify(stateOf(objectOf(kind, number), state));
      const wanted = JSON.stringify(state && { ...state, offset: [0, 0], moving: 0 });
      return seen === wanted ? [] : [`${one}, then ${other}: ${seen} instead of ${wanted}`];
    });
    expect(wrong).toEqual([]);
    const left = (scene[`${kind}Container`].subObjects as Object_Base[]).filter(
      (object) => object && !object.disposed,
    );
    const count = expected.filter(Boolean).length;
    if (kind === "character") expect(left).toHaveLength(count);
    // Compares with the count taken before the setup, so a graphic left behind by an erased or
    // replaced object fails the test even if the object itself looks right.
    expect(Graphics.viewport.objects.length - drawn).toBe(count);
  },
);

it.each(kinds)(
  "a %s that is erased twice continues to fade out, unless the second command erases at once",
  (kind) => {
    const [erase, eraseAtOnce] = ["erase, fading", "erase at once"].map((name) =>
      commandFor(kind, 1, changes[name]),
    );
    runCommands(commandFor(kind, 1, changes["show at once"]), erase);
    // Repeats the erasure before the eighth step. An object that is gone counts as opacity 0.
    const seen = Array.from({ length: DURATION }, (_, frame) => {
      if (frame === 7) runCommands(erase);
      stepFrames(1);
      return objectOf(kind, 1)?.opacity ?? 0;
    });
    // Loss of opacity per frame, starting from 255. An even fade over 20 frames loses about 13
    // each time; if the second command removed the object at once, about 166 would vanish in one
    // step and exceed the limit of 50.
    const steps = seen.map((opacity, frame) => (seen[frame - 1] ?? 255) - opacity);
    expect(Math.max(...steps)).toBeLessThan(50);

    runCommands(commandFor(kind, 1, changes["show at once"]), erase);
    stepFrames(7);
    runCommands(eraseAtOnce);
    // No frame is stepped after the command, so the object must be gone immediately.
    expect(objectOf(kind, 1)).toBeNull();
  },
);
