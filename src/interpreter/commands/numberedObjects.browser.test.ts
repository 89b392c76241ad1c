/*
 * Checks the commands and interpreter operations for objects that are addressed by a number within
 * a domain, mainly pictures and texts. Each test opens a fresh stage, shows an object with the
 * shared parameters below, runs a number of frames and then reads the object from the stage. Much
 * of the file is about timing: how long a command blocks the next one, and when an erased object
 * frees its number. The rest covers placement, locked fields, which fall back to the defaults, and
 * styles.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { saveObject } from "../../../tests/testSaving";
import { addTestPicture } from "../../../tests/testScreen";
import {
  countBlockedFrames,
  openTestStage,
  run,
  runFrames,
  type Step,
  stage,
} from "../../../tests/testStage";
import { Color } from "../../engine/platform/Color";
import type { Object_Picture } from "../../objects/Object_Picture";
import { resolvePropertyPath } from "../../runtime/propertyPath";
import { GameManager, Graphics } from "../../services";

const position = { x: 10, y: 20 };
/**
 * Lasts 30 frames. Many frame counts below depend on this: 31 frames complete a fade, 10 leave it
 * in progress.
 */
const fade = { duration: 30, easing: { type: 0, inOut: 0 }, animation: { type: 1 } };
const shown = { number: 3, numberDomain: "d", position, ...fade };
const picture = { ...shown, graphic: { name: "door" } };
const at3 = { number: 3, numberDomain: "d" };
const easing = { type: 0, inOut: 0 };

/**
 * Reads the list of the current domain. `gs.ShowPicture` with `numberDomain` "d" leaves that
 * domain current, so the picture is found here until another command changes the domain.
 */
const pictureAt = (number: number) => stage.pictures[number] as Object_Picture;

beforeEach(() => {
  openTestStage();
  // The expected coordinates are derived from this size of 100 × 50.
  addTestPicture("Graphics/Pictures/door", 100, 50, [new Color(200, 0, 0, 255)]);
});

describe("showing", () => {
  // Zoomed about its centre, the picture is placed at 10 + 100 / 2 = 60 and 20 + 50 / 2 = 45: half
  // of the unzoomed size is added despite the zoom of 2. The named position centres the picture at
  // the bottom of the screen: (1280 - 100) / 2 = 590 and 720 - 50 = 670. A locked origin is
  // ignored in favour of the default, and an unknown position gives 0, 0.
  it.each([
    ["top left", {}, { x: 10, y: 20, anchor: 0, z: 703 }],
    [
      "zoomed about its centre",
      { origin: 1, position: { ...position, data: { zoom: 2 } } },
      { x: 60, y: 45, anchor: 0.5, z: 703 },
    ],
    ["with a locked origin", { origin: 1, fieldFlags: { origin: 1 } }, { x: 10, y: 20, anchor: 0, z: 703 }],
    [
      "at a named position",
      { positionType: 0, predefinedPositionId: 1 },
      { x: 590, y: 670, anchor: 0, z: 703 },
    ],
    [
      "at a position that does not exist",
      { positionType: 0, predefinedPositionId: 77 },
      { x: 0, y: 0, anchor: 0, z: 703 },
    ],
    ["with a z-order", { zOrder: 2000 }, { x: 10, y: 20, anchor: 0, z: 2000 }],
  ])("places a picture %s", (_name, params, expected) => {
    run(["gs.ShowPicture", { ...picture, ...params }]);
    const { dstRect, anchor, zIndex } = pictureAt(3);
    expect({ x: dstRect.x, y: dstRect.y, anchor: anchor.x, z: zIndex }).toEqual(expected);
  });

  it("uses the easing of the command, or that of the defaults if the field is locked", () => {
    run(["gs.PictureDefaults", { appearEasing: { type: 3, inOut: 0 } }]);
    const locked = { ...picture, number: 4, fieldFlags: { "easing.type": 1 } };
    run(["gs.ShowPicture", picture], ["gs.ShowPicture", locked]);
    runFrames(16);
    // After 16 frames, the fade is halfway. The command's easing gives 255 / 2 = 127.5, rounded to
    // 128. The picture with the locked easing type follows the changed default, which is already
    // at 239 by then.
    expect([3, 4].map((number) => Math.round(pictureAt(number).opacity))).toEqual([128, 239]);
  });

  it("waits until the image has loaded", () => {
    const image = addTestPicture("Graphics/Pictures/late", 10, 10, [new Color()]);
    image.loaded = false;
    run(["gs.ShowPicture", { ...picture, graphic: { name: "late" } }]);
    runFrames(5);
    // The object is not created before its image has loaded, so the number is still unused here.
    expect(pictureAt(3)).toBeUndefined();
    image.loaded = true;
    runFrames(3);
    expect(pictureAt(3).image).toBe("late");
  });

  it.each<[string, object, number]>([
    ["gs.ShowPicture", { graphic: { name: "late" } }, 540],
    ["gs.ShowImageMap", { ground: { name: "late" }, hotspots: [] }, 540],
    ["gs.ShowPicture, and moved since", { graphic: { name: "late" } }, 7],
  ])("recalculates a named position when a late image has loaded: %s", (name, params, expected) => {
    const image = addTestPicture("Graphics/Pictures/late", 200, 50, [new Color()]);
    // The failed image has a size of 33 × 32, which centres the picture at (1280 - 33) / 2 =
    // 623.5, rounded to 624. Once the image has its real width of 200, the position becomes (1280
    // - 200) / 2 = 540.
    Object.assign(image, { error: true, width: 33, height: 32 });
    const named = { ...shown, positionType: 0, predefinedPositionId: 1, animation: { type: 0, movement: 3 } };
    run([name.split(",")[0], { ...named, ...params, duration: 2 }]);
    runFrames(5);
    expect(pictureAt(3).dstRect.x).toBe(624);
    // A picture that was moved after it appeared must keep its new position; recalculating the
    // named one would undo the move.
    if (expected === 7) run(["gs.MovePicture", { ...at3, picture: { position: { x: 7, y: 7 } } }]);
    // Saved while the image is still in error, so the copy must also know that its position has to
    // be recalculated.
    const load = saveObject(pictureAt(3), [Graphics.viewport, stage, stage.interpreter]);
    Object.assign(image, { error: false, width: 200, height: 50 });
    runFrames(2);
    const loaded = load();
    // The loaded copy is in no container of the stage, so `runFrames` does not reach it.
    for (let frame = 0; frame < 2; frame++) loaded.update();
    expect([pictureAt(3), loaded].map(({ dstRect }) => dstRect.x)).toEqual([expected, expected]);
  });

  it("replaces an object that is fading out, and the end of that fade does not remove the new one", () => {
    for (const [show, erase, list] of [
      ["gs.ShowPicture", "gs.ErasePicture", "pictures"],
      ["gs.ShowText", "gs.EraseText", "texts"],
    ] as const) {
      run([show, { ...picture, text: "a" }]);
      runFrames(40);
      const first = stage[list][3];
      run([erase, { ...at3, ...fade }]);
      runFrames(10);
      run([show, { ...picture, text: "b" }]);
      // Long enough for the remaining 20 frames of the old fade and the 30 frames of the new one.
      // If the end of the old fade cleared the number, the new object would be gone by now.
      runFrames(60);
      expect(stage[list][3]).not.toBe(first);
      expect(stage[list][3]).toMatchObject({ disposed: false, opacity: 255 });
    }
  });

  it("leaves objects of other domains alone, and frees a number once its object has disappeared", () => {
    run(["gs.ShowPicture", picture], ["gs.ErasePicture", { number: 3, numberDomain: "other", ...fade }]);
    run(["gs.ErasePicture", { ...at3, ...fade }], ["gs.MovePicture", { number: 3, numberDomain: "other" }]);
    runFrames(31);
    // Read by domain, because the last command named the domain "other". Null shows that the
    // number was freed; a number that was not used before gives undefined.
    expect(stage.pictureContainer.subObjectsByDomain.d[3]).toBeNull();
  });

  it("uses the current domain for commands without a domain", () => {
    run(["gs.ShowPicture", picture], ["gs.ChangeObjectDomain", { domain: "other" }]);
    expect(pictureAt(3)).toBeUndefined();
    const shake: Step = [
      "gs.ShakePicture",
      { number: 3, range: position, speed: 100, duration: 5, waitForCompletion: 1 },
    ];
    // The shake blocks only if it finds the picture, which requires "d" to be the current domain
    // again. Its 5 frames and the frame in which the next command runs make 6.
    expect(countBlockedFrames(["gs.ChangeObjectDomain", { domain: "d" }], shake)).toBe(6);
  });

  it("keeps the snapshot of a picture that is shown again with another image", () => {
    run(["gs.ShowPicture", { ...shown, visual: { type: 5 } }]);
    run(["gs.ShowPicture", { ...picture, visual: { type: 0 } }]);
    // The snapshot covers the whole screen. If the second command had replaced it, the image would
    // be "door" with a size of 100 × 50.
    expect(pictureAt(3)).toMatchObject({ image: null, dstRect: { width: 1280, height: 720 } });
  });
});

describe("waiting", () => {
  const asked = { ...at3, easing, waitForCompletion: 1 };
  // The number is the wait without the frame of the next command. A shake of 1 frame waits for 2,
  // a fractional duration of 12.4 becomes 12, and a locked duration of 5 gives way to the default
  // of 30. Cropping and a mask of type 0 do not wait, even with a duration of 30.
  it.each([
    ["gs.ShakePicture", { range: position, speed: 100, duration: 1 }, 2],
    ["gs.TintPicture", { tone: { red: 0, green: 0, blue: 0, grey: 9 }, duration: 12.4 }, 12],
    ["gs.TintPicture", { tone: { red: 0, green: 0, blue: 0, grey: 9 }, duration: { index: 5 } }, 30],
    ["gs.CropPicture", { ...position, width: 5, height: 5, duration: 30 }, 0],
    ["gs.MaskPicture", { mask: { type: 0 }, duration: 30 }, 0],
    ["gs.MaskPicture", { mask: { type: 1, value: 100 }, duration: 30 }, 30],
    ["gs.ErasePicture", { duration: 5, fieldFlags: { duration: 1 } }, 30],
    ["gs.PictureEffect", { type: 1, blur: { power: 10 }, duration: 0 }, 0],
  ])("%s %o blocks the commands for %i frames", (id, params, frames) => {
    run(["gs.ShowPicture", picture]);
    // Read by the case whose duration is a variable: 500 gives 30 frames, as 500 ms do at 60
    // frames per second, while durations written as plain numbers count frames.
    stage.interpreter.setNumberValueTo({ index: 5 }, 500);
    // The next command runs in the frame after the last frame of the wait.
    expect(countBlockedFrames([id, { ...asked, ...params }])).toBe(frames && frames + 1);
  });
});

describe("an operation of the interpreter", () => {
  const lasting = { duration: 8, easing, waitForCompletion: 1 };
  const path = [{ pt1: { x: 0, y: 0 }, pt2: { x: 30, y: 0 } }];
  const color = { red: 255, green: 0, blue: 0, alpha: 200 };
  const wobble = { power: 9, speed: 9, orientation: 0 };

  // Each row holds the method, its arguments after the object, a field, a value that the field
  // must reach, and the frames to wait. The path is relative to the picture: from x 10, its end at
  // 30 leads to 40. A zoom of 200 means a factor of 2.
  it.each([
    ["moveObject", [{ x: 40, y: 50 }, lasting], "dstRect.x", 40, 8],
    ["moveObject", [null, { ...lasting, positionType: 0, predefinedPositionId: 1 }], "dstRect.x", 590, 8],
    ["moveObjectPath", [{ data: path }, { ...lasting, loopType: 0 }], "dstRect.x", 40, 8],
    ["scrollObjectPath", [path, { ...lasting, loopType: 0 }], "visual.scroll.x", 40, 8],
    ["shakeObject", [{ ...lasting, range: { x: 6, y: 0 }, speed: 600 }], "offset.x", 6, 8],
    ["zoomObject", [{ ...lasting, zooming: { x: 200, y: 100 } }], "zoom.x", 2, 8],
    ["rotateObject", [{ ...lasting, direction: 0, speed: 100 }], "angle", 8, 8],
    ["blendObject", [{ ...lasting, opacity: 100 }], "opacity", 100, 8],
    ["tintObject", [{ ...lasting, tone: { red: 9, green: 0, blue: 0, grey: 0 } }], "tone.red", 9, 8],
    ["flashObject", [{ ...lasting, color }], "color.alpha", 200, 8],
    ["maskObject", [{ ...lasting, mask: { type: 1, value: 77 } }], "mask.value", 77, 8],
    ["cropObject", [{ ...lasting, x: 0, y: 0, width: 5, height: 5 }], "dstRect.width", 5, 0],
    ["objectMotionBlur", [{ ...lasting, motionBlur: { enabled: 1 } }], "motionBlur.enabled", true, 0],
    ["objectEffect", [{ ...lasting, type: 0, wobble }], "effects.wobble.enabled", true, 8],
    [
      "showObject",
      [
        { x: 60, y: 0 },
        { ...lasting, animation: { type: 1 } },
      ],
      "opacity",
      0,
      8,
    ],
  ])(
    "changes a picture and waits if asked: %s(picture, ...%j)",
    (name, args, field, expected, waitFrames) => {
      const size = { type: 1, width: 100, height: 50 };
      // A duration of 0 makes the picture appear at once, so that no fade changes the fields while
      // they are observed.
      run(["gs.ShowPicture", { ...picture, visual: { type: 1 }, size, duration: 0 }], ["gs.Idle"]);
      const object = pictureAt(3);
      const { interpreter } = stage;
      // Ends any wait left by the commands above, so that `waitCounter` shows only what the
      // operation adds.
      interpreter.endWaits();
      const methods = interpreter as unknown as Record<string, (...args: unknown[]) => void>;
      methods[name](object, ...args);
      expect(interpreter.waitCounter).toBe(waitFrames);
      // The first part of the path stands for the object itself, which is passed to `get`.
      const access = resolvePropertyPath(`o.${field}`)!;
      const seen = [access.get(object)];
      for (let frame = 0; frame < 10; frame++) {
        runFrames(1);
        seen.push(access.get(object));
      }
      // The value may occur at any time, because some changes do not last: a flash fades away
      // again and a shake returns to its start. The ten frames exceed the longest duration of 8,
      // so final values are seen too.
      expect(seen).toContain(expected);
    },
  );

  it("creates a picture in the current domain, which stays current", () => {
    run(["gs.ShowPicture", picture]);
    // No domain is given, so the picture goes to "d", which the command before has made current,
    // and replaces the one with number 3.
    const shownAgain = stage.interpreter.createPicture({ name: "door" }, { number: 3 });
    expect(shownAgain).toBe(stage.pictureContainer.subObjectsByDomain.d[3]);
    expect(pictureAt(3)).toBe(shownAgain);
  });

  it("erases an object and calls back once it has disappeared", () => {
    run(["gs.ShowPicture", picture], ["gs.Idle"]);
    runFrames(31);
    const object = pictureAt(3);
    const gone: unknown[] = [];
    // `disposed` is read inside the callback, so the result proves that the object was disposed
    // before the callback ran, not just by the time of the check.
    stage.interpreter.eraseObject(object, fade, (erased) => gone.push(erased, erased.disposed));
    runFrames(30);
    expect(gone).toEqual([]);
    // The fade takes 30 frames, and the object disappears in the frame after it.
    runFrames(1);
    expect([gone, pictureAt(3)]).toEqual([[object, true], null]);
  });
});

it("a command that changes defaults leaves its locked fields unchanged", () => {
  const params = {
    appearDuration: 7,
    zOrder: 50,
    appearEasing: { type: 3, inOut: 1 },
    fieldFlags: { zOrder: 1 },
  };
  run(["gs.PictureDefaults", params]);
  // The locked `zOrder` of 50 is ignored and the default stays 0, while the unlocked fields of the
  // same command are applied.
  expect(GameManager.defaults.picture).toMatchObject({
    appearDuration: 7,
    zOrder: 0,
    appearEasing: { type: 3 },
  });
  // Commands cannot change the default `changeEasing` of characters and the default `positionOrigin` of texts.
  run(
    ["vn.CharacterDefaults", { changeEasing: { type: 9, inOut: 0 } }],
    ["gs.TextDefaults", { positionOrigin: 5 }],
  );
  const { character, text } = GameManager.defaults;
  expect([character.changeEasing.type, text.positionOrigin]).toEqual([2, 0]);
});

describe("texts", () => {
  it("use the style that was set for their number before they appeared, and lose bold type with a new font name", () => {
    const [color, outlineColor, shadowColor] = [7, 8, 9].map((red) => new Color(red, 0, 0));
    const outline = { outline: 1, outlineColor, outlineSize: 5 };
    const shadow = { shadow: 1, shadowColor, shadowOffsetX: 3, shadowOffsetY: 4 };
    const style = { size: 40, bold: 1, color, ...outline, ...shadow, padding: [1, 2, 3, 4] };
    // No text has this number yet, so the command creates an invisible one that holds the style
    // until `gs.ShowText` uses it.
    run(["gs.ChangeTextSettings", { ...at3, font: "Rubik", ...style }]);
    expect(stage.texts[3]?.visible).toBe(false);
    run(["gs.ShowText", { ...shown, text: "Halo", positionOrigin: 2 }]);
    // The red values 7, 8 and 9 tell the three colours apart, so a mix-up of text, outline and
    // shadow would fail.
    const colors = { color: { red: 7 }, borderColor: { red: 8 }, shadowColor: { red: 9 } };
    const sizes = { size: 40, borderSize: 5, shadowOffsetX: 3, shadowOffsetY: 4 };
    const kept = { border: true, shadow: true, ...colors, ...sizes };
    expect(stage.texts[3]).toMatchObject({
      visible: true,
      zIndex: 703,
      positionAnchor: { x: 1, y: 0 },
      font: { name: "Rubik", bold: true, ...kept },
      behavior: { padding: { left: 1, top: 2, right: 3, bottom: 4 } },
    });
    // Locks each style field, so that only the font name changes. Size, colours, outline and
    // shadow must survive, but bold type is lost even though its field is locked.
    const fieldFlags = Object.fromEntries(Object.keys(style).map((field) => [field, 1]));
    run(["gs.ChangeTextSettings", { ...at3, font: "Tinos", fieldFlags }]);
    expect(stage.texts[3]?.font).toMatchObject({ name: "Tinos", bold: false, ...kept });
  });
});
