/*
 * Runs commands for backgrounds, characters, scene changes and the backlog on a test stage, and
 * checks both the objects of the stage and the colours drawn on the screen. Each test starts with
 * a new stage and small generated pictures, queues steps with `run`, and moves time on with
 * `runFrames`, so every expected value depends on how many frames have passed since a fade began.
 * Some tests also save and load a background, or hand objects to a second scene, to check that
 * fades and bitmaps survive this.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { saveObject } from "../../../tests/testSaving";
import { addTestPicture, drawnColor } from "../../../tests/testScreen";
import {
  countBlockedFrames,
  openTestStage,
  run,
  runFrames,
  runInParallel,
  type Step,
  stage,
} from "../../../tests/testStage";
import { Color } from "../../engine/platform/Color";
import { Object_Character } from "../../objects/Object_Character";
import type { Object_Picture } from "../../objects/Object_Picture";
import { Object_Scene } from "../../objects/Object_Scene";
import { addCarriedOrSavedObjects } from "../../scenes/sceneObjects";
import { GameManager, Graphics, RecordManager, ResourceManager, SceneManager } from "../../services";

/**
 * Spread into most steps. The tests run 32 or 33 frames where this fade has to be over.
 */
const fade = { duration: 30, easing: { type: 0, inOut: 0 }, animation: { type: 1 } };

beforeEach(() => {
  openTestStage();
  for (const name of ["A", "B", "C"]) addTestPicture(`Graphics/Backgrounds/${name}`, 20, 20, [new Color()]);
  addTestPicture("Graphics/Characters/face", 400, 600, [new Color()]);
  const images = [{ resource: { name: "face" } }];
  const times = { idleSpeed: 100, talkingSpeed: 100, idleTime: { start: 1, end: 2 } };
  const face = { index: "calm", name: "calm", idle: images, talking: [], ...times };
  RecordManager.characterExpressions = { calm: face, 0: face };
  // A character without a default expression shows the first one in the database.
  RecordManager.characters = { mia: { index: "mia", name: "Mia", defaultExpressionId: "" } };
  GameManager.characterParams = { mia: {} };
});

it("methods of the scene behavior show backgrounds and characters for host pages", () => {
  const { behavior } = stage;
  // Here 20 is the duration in frames, 5 the x of the origin and 1 the layer; the last two flags
  // are horizontal and vertical looping. After 10 frames both fades are under way, after 25 they
  // are complete.
  behavior.changeBackground({ name: "A" }, false, null, null, 20, 5, 6, 1, true, false);
  const figure = new Object_Character();
  const motionBlur = { enabled: true, delay: 2, opacity: 100, dissolveSpeed: 3 };
  behavior.addCharacter(figure, false, { duration: 20, motionBlur });
  const background = stage.backgrounds[1]!;
  runFrames(10);
  expect([background.opacity, figure.opacity].every((opacity) => opacity > 0 && opacity < 255)).toBe(true);
  runFrames(15);
  expect([background.opacity, background.origin.x, background.visual.looping]).toEqual([
    255,
    5,
    { horizontal: true, vertical: false },
  ]);
  expect([figure.opacity, figure.motionBlur.enabled]).toEqual([255, true]);
});

describe("backgrounds", () => {
  // Returns a step that fades to another background; a `name` of null removes the current one.
  // `params` comes last, so it can override the layer and the fade, for instance with `duration:
  // 0` for an immediate change.
  const change = (name: string | null, params = {}): Step => [
    "vn.ChangeBackground",
    { graphic: name && { name }, layer: 0, ...fade, ...params },
  ];

  /** Replaces the background of layer 0 with a copy from a saved game. */
  const saveAndLoadBackground = (): void => {
    const background = stage.backgrounds[0]!;
    const load = saveObject(background, [Graphics.viewport, stage.behavior.viewport, stage.behavior]);
    // The original must be gone before the copy is added. Otherwise the colours checked later
    // could still come from it.
    background.dispose();
    addCarriedOrSavedObjects(stage, { backgrounds: [load()] }, ResourceManager.createContext());
  };

  describe("are drawn in the right order", () => {
    const fadeIn = (name: string, layer = 0, zOrder = 0): Step => change(name, { layer, zOrder });
    const show = (name: string, layer = 0, zOrder = 0): Step => change(name, { layer, zOrder, duration: 0 });
    /** Returns red, green and blue at the start and in the middle of a fade: 0 is none, 1 is half, 2 is full. */
    const colorsDuringFade = (): number[][] =>
      [0, 14].map((frames) => {
        // Samples at once and again 14 frames later, near the middle of the 30-frame fade. The
        // rounding accepts 64 to 191 as half, so the exact frame does not matter.
        runFrames(frames);
        return drawnColor(10, 10).map((value) => Math.round(value / 127.5));
      });

    beforeEach(() => {
      const colors = { red: new Color(255, 0, 0), green: new Color(0, 255, 0), blue: new Color(0, 0, 255) };
      for (const [name, color] of Object.entries(colors))
        addTestPicture(`Graphics/Backgrounds/${name}`, 20, 20, [color]);
    });

    // The first row is the start, the second the middle of the fade: green at half opacity over a
    // red that is still fully opaque.
    const fromRedToGreen = [
      [2, 0, 0],
      [1, 1, 0],
    ];
    // The blue background on the upper layer hides the whole fade below it, so both samples are
    // the same.
    const onlyBlue = [
      [0, 0, 2],
      [0, 0, 2],
    ];
    // Within a layer, the new background must lie over the one it replaces, whatever z-order the
    // commands give. With 9 for red and 0 for green, sorting by z-order alone would hide the green
    // until red is removed. In the case with blue on the lower layer, blue must not shine through.
    it.each([
      ["over the old one", [show("red"), fadeIn("green")], fromRedToGreen],
      ["over an old one with a higher z-order", [show("red", 0, 9), fadeIn("green")], fromRedToGreen],
      ["over an old one, both with a z-order", [show("red", 0, 9), fadeIn("green", 0, 9)], fromRedToGreen],
      ["over an old one, with a negative z-order", [show("red"), fadeIn("green", 0, -1)], fromRedToGreen],
      ["over both of a fade", [show("red"), fadeIn("red"), fadeIn("green")], fromRedToGreen],
      ["on an upper layer", [show("red", 1), show("blue"), fadeIn("green", 1)], fromRedToGreen],
      ["under an upper layer", [show("blue", 1), show("red"), fadeIn("green")], onlyBlue],
    ])("when a new one fades in %s", (_where, commands, expected) => {
      run(...commands);
      expect(colorsDuringFade()).toEqual(expected);
    });

    it("when a game is loaded that was saved during a fade", () => {
      run(show("red"), fadeIn("green"));
      // Only the background in the slot of layer 0 is saved, so the red one that it is replacing
      // has to come back with it. Without it, the first sample would be black instead of red.
      saveAndLoadBackground();
      runFrames(1);
      expect(colorsDuringFade()).toEqual(fromRedToGreen);
    });
  });

  it("cover each other, and each is disposed once the next one is fully visible", () => {
    run(change("A", { duration: 0 }));
    const first = stage.backgrounds[0];
    run(change("B"));
    const second = stage.backgrounds[0];
    run(change("C"));
    // C has only begun to fade in, so A and B are still visible through it and must stay.
    expect([first?.disposed, second?.disposed]).toEqual([false, false]);
    runFrames(32);
    expect([first?.disposed, second?.disposed, stage.backgrounds[0]?.image]).toEqual([true, true, "C"]);
    run(change(null));
    runFrames(32);
    expect(stage.backgrounds[0]).toBeNull();
  });

  it.each([1, 20])("fade out together when removed %i frames after the start of a fade-in", (frames) => {
    addTestPicture("Graphics/Backgrounds/white", 20, 20, [Color.WHITE]);
    addTestPicture("Graphics/Backgrounds/bright", 20, 20, [Color.WHITE]);
    run(change("white", { duration: 0 }));
    run(change("bright"));
    runFrames(frames);
    run(change(null));
    // Samples every frame, because a jump in brightness could last for a single frame only.
    const greys = Array.from({ length: 32 }, () => {
      runFrames(1);
      return drawnColor(10, 10)[0];
    });
    // Each step is the loss of brightness since the previous frame; the first is measured from
    // full white. No step may be negative, which would be a flicker, or reach 30. An even fade
    // from 255 over 30 frames loses 8.5 per frame, so a background that vanishes at a stroke
    // stands out.
    const steps = greys.map((grey, frame) => (greys[frame - 1] ?? 255) - grey);
    expect([Math.min(...steps) >= 0, Math.max(...steps) < 30, greys.at(-1)]).toEqual([true, true, 0]);
    expect(stage.backgrounds[0]).toBeNull();
  });

  it("show black only after their removal, not during several fades, after loading, or while another one fades out", () => {
    // With white pictures only, any darker sample means that the black behind the backgrounds
    // shows through.
    for (const name of ["A", "B", "C"]) addTestPicture(`Graphics/Backgrounds/${name}`, 20, 20, [Color.WHITE]);
    const greys = (): number[] =>
      Array.from({ length: 3 }, () => {
        runFrames(3);
        return drawnColor(10, 10)[0]!;
      });
    run(change("A", { duration: 0 }));
    // Each change comes 9 frames after the previous one, so several 30-frame fades overlap.
    for (const name of ["B", "C", "A"]) {
      run(change(name));
      expect(Math.min(...greys())).toBeGreaterThan(250);
    }
    saveAndLoadBackground();
    expect(Math.min(...greys())).toBeGreaterThan(250);
    run(change(null));
    runFrames(10);
    run(change("B"));
    const shown = greys();
    // B fades in while the old background fades out. The first sample has to be the darkest: the
    // picture may only get brighter from there.
    expect(Math.min(...shown)).toBe(shown[0]);
    runFrames(25);
    // After 9 and 25 more frames the fade-in of B is over, and nothing that it replaced may
    // remain.
    expect([...stage.backgrounds[0]!.selfAndReplaced()]).toHaveLength(1);
    run(change(null, { duration: 0 }));
    expect(drawnColor(10, 10)).toEqual([0, 0, 0]);
  });

  it("do not accumulate when switched on and off faster than they fade", () => {
    for (let times = 0; times < 60; times++) {
      run(change(times % 2 ? null : "A"));
      runFrames(5);
    }
    // The loop shows a background 30 times, with 5 frames between changes. A 30-frame fade spans
    // about six changes, so fewer than 20 objects remain if finished ones are disposed. The last
    // change is a removal that is still fading, so the slot is not yet null.
    expect([...stage.backgrounds[0]!.selfAndReplaced()].length).toBeLessThan(20);
  });

  it("take all settings from the command, and a locked duration from the defaults", () => {
    const settings = { loopVertical: 1, origin: 1, blendMode: 1, viewport: { type: "ui" } };
    run(change("A", { layer: 2, zOrder: 10, ...settings, duration: 0 }));
    const background = stage.backgrounds[2]!;
    // The z-index is the sum of `zOrder` 10 and layer 2.
    expect(background).toMatchObject({ zIndex: 12, anchor: { x: 0.5, y: 0.5 }, blendMode: 1 });
    const looping = { horizontal: false, vertical: true };
    // Host pages can also read the axes from the drawable.
    expect(background.visual).toMatchObject({ looping, sprite: looping });
    expect(background.viewport).toBe(Graphics.viewport);
    // The locked duration replaces the command's 0 by the default, and the count is again one
    // frame higher than the wait.
    expect(
      countBlockedFrames(change("B", { duration: 0, waitForCompletion: 1, fieldFlags: { duration: 1 } })),
    ).toBe(31);
  });
});

describe("characters", () => {
  const join = (params = {}): Step => [
    "vn.CharacterJoinScene",
    { characterId: "mia", positionType: 1, position: { x: 100, y: 50 }, ...fade, ...params },
  ];

  // In the second case the zoom of 2 works about the centre. The picture of 400 by 600 is moved by
  // half its size, from 100 to 300 and from 50 to 350, so that its enlarged upper left corner is
  // still at 100, 50.
  it.each([
    [{}, { x: 100, y: 50, z: 200 }],
    [
      { origin: 1, zOrder: 5, position: { x: 100, y: 50, data: { zoom: 2 } } },
      { x: 300, y: 350, z: 5 },
    ],
    [
      { positionType: 0, predefinedPositionId: 2, viewport: { type: "ui" } },
      { x: 440, y: 60, z: 200 },
    ],
  ])("appear at the position, z-index and viewport of the command %o", (params, expected) => {
    run(join(params));
    const { dstRect, zIndex, viewport } = stage.characters[0]!;
    expect({ x: dstRect.x, y: dstRect.y, z: zIndex }).toEqual(expected);
    expect(viewport === Graphics.viewport).toBe("viewport" in params);
  });

  it.each(["face", "blink"])("move to their named position when a late picture has loaded: %s", (late) => {
    // `calm` and `0` hold the same record, so the second image is added under both keys.
    RecordManager.characterExpressions.calm!.idle.push({ resource: { name: "blink" } });
    const pictures = ["face", "blink"].map((name) =>
      addTestPicture(`Graphics/Characters/${name}`, 400, 600, [new Color()]),
    );
    // Makes both pictures look as if they had not loaded, with a size of one pixel.
    for (const picture of pictures) Object.assign(picture, { error: true, width: 1, height: 1 });
    run(join({ positionType: 0, predefinedPositionId: 1 }));
    runFrames(5);
    const { dstRect } = stage.characters[0]!;
    // The named position fixes the lower edge at 720: 719 plus a height of 1 now, and 120 plus 600
    // once the picture has loaded. Likewise, x becomes 440 because the centre is at 640.
    expect(dstRect.y).toBe(719);
    Object.assign(ResourceManager.getBitmap(`Graphics/Characters/${late}`)!, {
      error: false,
      width: 400,
      height: 600,
    });
    runFrames(40);
    expect([dstRect.x, dstRect.y]).toEqual([440, 120]);
  });

  it("appear only once, and return after leaving or while still fading out", () => {
    const exit: Step = ["vn.CharacterExitScene", { characterId: "mia", ...fade }];
    const opacities = () => stage.characters.map((figure) => figure?.opacity);
    run(join(), join());
    // After 1 and 10 frames the character is still fading out; after 33 it has left. The
    // comparison with `[255]` also proves that the double join adds no second figure.
    for (const frames of [1, 10, 33]) {
      runFrames(33);
      expect(opacities()).toEqual([255]);
      run(exit);
      runFrames(frames);
      run(join(), join());
    }
    runFrames(33);
    expect(opacities()).toEqual([255]);
  });

  it("fade in, and can move while they fade out", () => {
    run(join());
    runFrames(16);
    // After 16 frames, 15 of the 30 steps of the fade are done, hence about half of 255.
    expect(stage.characters[0]?.opacity).toBeCloseTo(128, -1);
    runFrames(17);
    run(["vn.CharacterExitScene", { characterId: "mia", ...fade }]);
    run(["vn.MoveCharacter", { characterId: "mia", positionType: 1, position: { x: 400, y: 50 }, ...fade }]);
    runFrames(16);
    const [{ dstRect, opacity }] = stage.characters as [Object_Character];
    // The move from 100 to 400 is half done at 250, while the fade-out goes on.
    expect([dstRect.x, opacity > 0 && opacity < 255]).toEqual([250, true]);
  });

  it("have typed parameters, which are converted to the type that a command asks for", () => {
    // Target of both read commands, once as a switch and once as a number. Both results are read
    // after the last command, so neither may overwrite the other.
    const text = { index: 1 };
    const param = { name: "mood", type: 2 };
    run(
      ["vn.CharacterSetParameter", { characterId: "mia", param, valueType: 1, switchValue: 1 }],
      ["vn.CharacterGetParameter", { characterId: "mia", param, valueType: 1, targetVariable: text }],
      ["vn.CharacterGetParameter", { characterId: "mia", param, valueType: 0, targetVariable: text }],
    );
    expect(GameManager.characterParams.mia?.mood).toBe("ON");
    expect([stage.interpreter.booleanValueOf(text), stage.interpreter.numberValueOf(text)]).toEqual([
      true,
      2,
    ]);
  });
});

describe("a change of scene", () => {
  const picture: Step = ["gs.ShowPicture", { number: 4, graphic: { name: "door" }, ...fade }];

  beforeEach(() => {
    // The stage gets its own resource context, which becomes the current one before a picture is
    // shown. The next test relies on this to tell bitmaps that go with the stage from those that
    // are carried over.
    stage.behavior.resourceContext = ResourceManager.createContext();
    ResourceManager.context = stage.behavior.resourceContext;
    addTestPicture("Graphics/Pictures/door", 10, 10, [new Color()]);
  });

  it("passes on the objects that the command does not erase, with their bitmaps", () => {
    const [door, mist, screen] = ["Pictures/door", "Masks/mist", "Pictures/wall"].map((name) =>
      addTestPicture(`Graphics/${name}`, 10, 10, [new Color()]),
    );
    const mask = { graphic: { name: "mist" }, value: 100, vague: 0 };
    run(
      picture,
      ["gs.MaskPicture", { number: 4, mask, duration: 0 }],
      ["gs.ShowPicture", { number: 5, graphic: null, visual: { type: 5 }, ...fade }],
      ["gs.ShowPicture", { number: 6, graphic: { name: "wall" }, ...fade }],
      ["gs.ErasePicture", { number: 6, duration: 30 }],
      ["gs.ShowText", { number: 1, text: "a", ...fade }],
      ["vn.ChangeScene", { scene: { uid: "next" }, eraseTexts: 1 }],
    );
    const { sceneData } = SceneManager.nextScene as Object_Scene;
    // Picture 6 is still fading out after its removal, so it is not passed on.
    expect(sceneData).toMatchObject({
      uid: "next",
      pictures: { "": { 4: { image: "door" }, 6: null } },
    });
    expect(sceneData.texts).toEqual({});
    // Picture 5 has no graphic, so its bitmap cannot be loaded again by name and has to be carried
    // over itself.
    const snapshot = (sceneData.pictures![""][5] as Object_Picture).bitmap;

    stage.dispose();
    const next = new Object_Scene();
    const context = ResourceManager.createContext();
    addCarriedOrSavedObjects(next, sceneData, context);
    // Runs after the new scene has taken over the objects in its own context. Only the wall, whose
    // picture was not passed on, is then left without a user.
    ResourceManager.releaseLeftovers();
    expect([door, mist, snapshot, screen].map((bitmap) => bitmap?.disposed)).toEqual([
      false,
      false,
      false,
      true,
    ]);

    next.dispose();
    ResourceManager.release(context);
    ResourceManager.releaseLeftovers();
    // Once the second scene and its context are gone, the mask and the snapshot must be freed as
    // well as the picture.
    expect([door, mist, snapshot].map((bitmap) => bitmap?.disposed)).toEqual([true, true, true]);
  });

  it("keeps all scenes that the player can return to, with their objects", () => {
    const lower = new Object_Scene();
    SceneManager.previousScenes.push(lower);
    run(picture, ["vn.ChangeScene", { scene: { uid: "menu" }, savePrevious: 1 }]);
    // A kept scene holds on to its objects, so the next one receives nothing but its `uid`.
    expect((SceneManager.nextScene as Object_Scene).sceneData).toEqual({ uid: "menu" });
    expect(SceneManager.previousScenes).toEqual([lower, stage]);
    expect(stage.pictures[4]?.disposed).toBe(false);
  });

  it("does not replace another one that is already pending", () => {
    run(["vn.ChangeScene", { scene: { uid: "menu" }, savePrevious: 1 }]);
    const menu = SceneManager.nextScene;
    // The first interpreter is waiting for its callback, so the second change has to come from
    // another one. It must give way before it clears the kept scenes, or the player could not
    // return to `stage`.
    runInParallel(["vn.ChangeScene", { scene: { uid: "next" } }]);
    expect([SceneManager.nextScene, SceneManager.previousScenes]).toEqual([menu, [stage]]);
  });

  it("to the previous scene does nothing if there is none", () => {
    expect(countBlockedFrames(["vn.ReturnToPreviousScene"])).toBe(0);
  });
});

it.each([0, 1])(
  "vn.BacklogVisibility closes the log that it opened, with backgroundVisible %d",
  (backgroundVisible) => {
    const turn = (visible: number): Step => ["vn.BacklogVisibility", { visible, backgroundVisible }];
    run(turn(1));
    const log = SceneManager.objectById("backlog");
    expect(log?.disposed).toBe(false);
    runFrames(30);
    // The point is near the lower left corner, where the stage itself is black; a channel above 0
    // therefore means that the background of the log is drawn.
    expect(drawnColor(5, 700).some(Boolean)).toBe(Boolean(backgroundVisible));
    run(turn(0));
    expect(log?.disposed).toBe(true);
  },
);
