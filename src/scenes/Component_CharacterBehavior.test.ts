/*
 * Checks the blinking and mouth movement of a character by running the behavior frame by frame and
 * measuring how long each image stays. The behavior writes to a plain object that stands for the
 * character, and speech is announced through a real event emitter. Services and character are
 * created anew for each test, because the tests change them.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { Component_EventEmitter } from "../components/Component_EventEmitter";
import type { Object_Character } from "../objects/Object_Character";
import type { ExpressionRecord } from "../runtime/records";
import { GameManager, GlobalEventManager, provide, type Services } from "../services";
import { Component_CharacterBehavior } from "./Component_CharacterBehavior";

const images = (...names: string[]) => names.map((name) => ({ resource: { name } }));
const expression = {
  idle: images("a", "b", "c"),
  talking: images("x", "y", "z"),
  idleSpeed: 100,
  talkingSpeed: 100,
  idleTime: { start: 40, end: 80 },
} as ExpressionRecord;

let character: Object_Character;
let behavior: Component_CharacterBehavior;

/** Runs frames. Returns the images that were shown, each with the number of frames for which it was shown. */
function play(frames: number): [image: string | null, frames: number][] {
  const shown: [string | null, number][] = [];
  for (let frame = 0; frame < frames; frame++) {
    behavior.update();
    // `last` is the entry inside `shown`, so incrementing it extends the current run. In the first
    // frame it is undefined, which differs even from a null image, so a run is started.
    const last = shown.at(-1);
    if (last?.[0] === character.image) last[1]++;
    else shown.push([character.image, 1]);
  }
  return shown;
}

beforeEach(() => {
  const tempSettings = { skip: false };
  provide({
    GameManager: { tempSettings } as Services["GameManager"],
    GlobalEventManager: new Component_EventEmitter(),
  });
  character = { expression, talking: false, image: null, rid: "steven" } as unknown as Object_Character;
  behavior = new Component_CharacterBehavior();
  behavior.object = character;
  behavior.idleTime = 150;
});

afterEach(() => vi.restoreAllMocks());

// The second face has no talking images, so the character must blink just like a silent one.
it.each([
  ["is silent", false, expression],
  ["speaks without moving the mouth", true, { ...expression, talking: [] }],
])("a character who %s blinks at intervals", (_case, talking, face) => {
  // A constant random value makes the blink intervals exact, so the runs can be compared frame by
  // frame.
  vi.spyOn(Math, "random").mockReturnValue(0.5);
  Object.assign(character, { talking, expression: face });
  behavior.initialized = true;
  // The lengths add up to the 267 frames played. The final 64 frames are an interval cut off by
  // the end, not a full one.
  expect(play(29 + 10 + 154 + 10 + 64)).toEqual([
    ["a", 29],
    ["b", 5],
    ["c", 5],
    ["a", 154],
    ["b", 5],
    ["c", 5],
    ["a", 64],
  ]);
});

it("the mouth moves only while its own character speaks, and stops when the player skips", () => {
  behavior.update();
  GlobalEventManager.emit("talkingStarted", null, { character: { index: "alvin" } });
  expect(character.talking).toBe(false);
  GlobalEventManager.emit("talkingStarted", null, { character: { index: "steven" } });
  // The first and last runs are dropped, since the start and end of the playback may cut them
  // short. Random values are not fixed here, so the remaining runs are checked against bounds.
  const [, ...whole] = play(120).slice(0, -1);
  expect(whole.length).toBeGreaterThan(7);
  for (const [image, frames] of whole) {
    expect("xyz").toContain(image);
    expect(frames).toBeGreaterThanOrEqual(5);
    expect(frames).toBeLessThanOrEqual(10);
  }
  GameManager.tempSettings.skip = true;
  // The two frames must show different images: `play` would merge equal ones into a single run,
  // and the destructuring would fail. The mouth image "x" is shown for one frame before an idle
  // image replaces it.
  const [[last], [silent]] = play(2);
  expect(last).toBe("x");
  expect("abc").toContain(silent);
  expect(character.talking).toBe(false);
});
