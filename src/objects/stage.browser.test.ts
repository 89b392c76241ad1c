/*
 * Draws stage objects on a test screen and reads back pixels, bounds and field values, so that a
 * change in layout, drawing order, effects or saving shows up as a wrong number. Tests set fields
 * on an object, call `update()` and then look at the screen, because changed fields take effect
 * there with the next update. The screen and the picture "door" are set up again before each test,
 * while tests add further pictures and records themselves. The later tests save, bundle and
 * restore objects in the middle of an animation and check that it goes on from the same step.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { saveObject } from "../../tests/testSaving";
import {
  addTestPicture,
  drawnBounds,
  drawnColor,
  openTestScreen,
  paintQuarters,
} from "../../tests/testScreen";
import type { Component_Animator } from "../animation/Component_Animator";
import { Bitmap } from "../engine/graphics/Bitmap";
import { GraphicObject } from "../engine/graphics/GraphicObject";
import { Sprite } from "../engine/graphics/Sprite";
import { Viewport } from "../engine/graphics/Viewport";
import { CallBack } from "../engine/platform/CallBack";
import { Color } from "../engine/platform/Color";
import { Rect } from "../engine/platform/Rect";
import { assignData } from "../engine/platform/records";
import { gs, ui, vn } from "../namespaces";
import type { CharacterRecord, ExpressionRecord } from "../runtime/records";
import { GameManager, Graphics, RecordManager } from "../services";
import { Object_Visual, type ObjectData } from "./Object_Visual";

/**
 * Expected results of `drawnColor`, as red, green and blue without alpha. `NOTHING` is black, the
 * value read where no object is drawn, so a black picture could not be told apart from an empty
 * place.
 */
const RED = [255, 0, 0];
const BLUE = [0, 0, 255];
const NOTHING = [0, 0, 0];
const red = new Color(255, 0, 0, 255);
const blue = new Color(0, 0, 255, 255);

beforeEach(() => {
  openTestScreen();
  // The left 50 pixels of the door are red and the right 50 are blue. Many expected colours below
  // follow from this: a point at x = 10 inside the image is red, one at x = 60 is blue.
  addTestPicture("Graphics/Pictures/door", 100, 61, [red, blue]);
});

describe("a picture", () => {
  it("shows its image at its original size, and moves, hides and comes to the front with its parent", () => {
    const parent = new gs.Object_Picture();
    const picture = new gs.Object_Picture();
    // The parent has no image. It is there for its position, which is added to that of the child:
    // the picture starts at x = 200 + 10 = 210 and y = 100.
    parent.dstRect.set(200, 100, 1, 1);
    picture.image = "door";
    picture.dstRect.x = 10;
    parent.addObject(picture);
    const other = Object.assign(new gs.Object_Picture(), { image: "door", zIndex: picture.zIndex + 1 });
    other.dstRect.set(300, 100, 1, 1);
    // `update()` is not called on the parent. The update of the child has to pick up the position
    // and, further down, the visibility of its parent.
    for (const object of [picture, other]) object.update();
    expect([picture.dstRect.width, picture.dstRect.height]).toEqual([100, 61]);
    // The picture covers x from 210 to 310 and the other one starts at 300, so both contain the
    // point (305, 155). It is pixel 95 of the picture, which is blue, but pixel 5 of the other
    // one, which is red. Blue therefore means that the picture is in front, although its own
    // `zIndex` is lower by 1.
    expect([drawnColor(215, 105), drawnColor(305, 155), drawnColor(205, 105)]).toEqual([RED, BLUE, NOTHING]);
    parent.visible = false;
    picture.update();
    expect(drawnColor(215, 105)).toEqual(NOTHING);
  });

  it("is completely visible after its mask is removed", () => {
    const picture = Object.assign(new gs.Object_Picture(), { image: "door" });
    // Nothing has been painted on this bitmap, so as a mask it hides the whole picture.
    picture.mask.source = new Bitmap(2, 2);
    picture.update();
    expect(drawnColor(10, 10)).toEqual(NOTHING);
    Object.assign(picture, { mask: null });
    picture.update();
    expect(drawnColor(10, 10)).toEqual(RED);
  });

  it.each([
    // Columns: image handling, fixed size, size of `srcRect`, size of `dstRect`
    [0, false, [100, 61], [100, 61]],
    [1, false, [100, 30.5], [100, 30.5]],
    [2, false, [20, 10], [20, 10]],
    [0, true, [100, 61], [300, 200]],
  ])(
    "with image handling %i and fixed size %s shows %j pixels of its image in an area of %j",
    (handling, fixedSize, source, size) => {
      const picture = Object.assign(new gs.Object_Picture(), {
        image: "door",
        imageHandling: handling,
        fixedSize,
      });
      // Both rectangles start with sizes that differ from the image, which shows which of them are
      // replaced. Handling 0 takes the full 100 by 61 pixels, handling 1 takes half the height, 61
      // / 2 = 30.5, and handling 2 keeps the 20 by 10 pixels set here. With a fixed size,
      // `dstRect` stays at 300 by 200 and the image is stretched into it.
      picture.srcRect.set(0, 0, 20, 10);
      picture.dstRect.set(0, 0, 300, 200);
      picture.update();
      expect([picture.srcRect.width, picture.srcRect.height]).toEqual(source);
      expect([picture.dstRect.width, picture.dstRect.height]).toEqual(size);
    },
  );

  it("switches between its own bitmap and a named image", () => {
    const picture = new gs.Object_Picture();
    const door = { image: "door" };
    const snapshot = { image: null, bitmap: addTestPicture("$snapshot", 100, 61, [blue]) };
    const nothing = { image: null, bitmap: null };
    // Each step assigns only the fields it lists, and the same picture is used throughout. `door`
    // does not mention `bitmap`, so in the third step the name has to win over the snapshot that
    // was assigned just before.
    const colors = [door, snapshot, door, nothing, door, { image: "" }].map((fields) => {
      Object.assign(picture, fields).update();
      return drawnColor(10, 10);
    });
    expect(colors).toEqual([RED, BLUE, RED, NOTHING, RED, NOTHING]);
  });

  it("gets the size of its image when the image arrives, but not again later", () => {
    const image = addTestPicture("Graphics/Pictures/late", 50, 40, [red]);
    // While the image is not loaded, it reports a size of 33 by 32. The picture must not keep this
    // size, but take 50 by 40 as soon as `loaded` is true.
    Object.assign(image, { loaded: false, width: 33, height: 32 });
    const picture = new gs.Object_Picture();
    picture.image = "late";
    picture.update();
    Object.assign(image, { loaded: true, width: 50, height: 40 });
    picture.update();
    expect(picture.dstRect).toMatchObject({ width: 50, height: 40 });
    // A size that is set after the image has arrived belongs to the caller, so the next update
    // must leave it alone.
    Object.assign(picture.dstRect, { width: 10, height: 20 });
    picture.update();
    expect(picture.dstRect).toMatchObject({ width: 10, height: 20 });
  });

  it("that shows a part of its image has the size of this part before the image arrives", () => {
    const image = addTestPicture("Graphics/Pictures/late", 50, 40, [red]);
    // The image has no size yet, so 20 by 10 can come only from `srcRect`, which image handling 2
    // uses as the size of the picture.
    Object.assign(image, { loaded: false, width: 0, height: 0 });
    const picture = Object.assign(new gs.Object_Picture(), { image: "late", imageHandling: 2 });
    picture.srcRect.set(0, 0, 20, 10);
    picture.update();
    expect([picture.dstRect.width, picture.dstRect.height]).toEqual([20, 10]);
  });

  it.each([false, true])(
    "keeps a size that was set before its image arrives (saved and loaded: %s)",
    (isSaved) => {
      const image = addTestPicture("Graphics/Pictures/late", 50, 40, [red]);
      image.error = true;
      const first = new gs.Object_Picture();
      first.image = "late";
      // This update runs while the image is marked as failed. The sizes below are set after it and
      // must survive the update in which the image becomes usable.
      first.update();
      first.srcRect.set(0, 0, 20, 40);
      Object.assign(first.dstRect, { width: 20, height: 30 });
      // `saveObject` saves at once and returns a function that loads the copy. Both cases then run
      // through the same checks, so a loaded picture has to remember that its size was already
      // set.
      const picture = isSaved ? saveObject(first)() : first;
      image.error = false;
      picture.update();
      const { dstRect, srcRect } = picture;
      expect([srcRect.width, srcRect.height, dstRect.width, dstRect.height]).toEqual([20, 40, 20, 30]);
    },
  );
});

it("a looping background is tiled, and its tiles move with its position", () => {
  // The wall is 400 pixels wide, red up to 200 and blue after that. Tiled from 0, the point 900 is
  // pixel 900 - 2 * 400 = 100, which is red. With the background at 200, the points 100 and 900
  // both fall on pixel 300, which is blue.
  addTestPicture("Graphics/Backgrounds/wall", 400, 720, [red, blue]);
  const background = new vn.Object_Background();
  background.image = "wall";
  background.update();
  expect([drawnColor(100, 10), drawnColor(900, 10)]).toEqual([RED, NOTHING]);
  background.visual.looping.horizontal = true;
  background.update();
  expect([drawnColor(100, 10), drawnColor(900, 10)]).toEqual([RED, RED]);
  background.dstRect.x = 200;
  background.update();
  expect([drawnColor(100, 10), drawnColor(900, 10)]).toEqual([BLUE, BLUE]);
  // Switching the looping off again must bring back the single image, so that 900 is empty as at
  // the start.
  background.visual.looping.horizontal = false;
  background.dstRect.x = 0;
  background.update();
  expect([drawnColor(100, 10), drawnColor(900, 10)]).toEqual([RED, NOTHING]);
});

it("a tiling picture repeats inside its rectangle, also mirrored or cropped, and a quad fills it", () => {
  // The third argument selects how the picture is drawn: 1 tiles the image, and 4 further down
  // fills a rectangle with `color` and needs no image.
  const tiles = new gs.Object_Picture(null, { x: 50, y: 0 }, 1);
  tiles.image = "door";
  tiles.dstRect.set(50, 0, 300, 50);
  tiles.update();
  // The rectangle reaches from 50 to 350. The point 210 is 160 pixels inside, which is pixel 60 of
  // the second tile and blue, and 360 lies outside.
  expect([drawnColor(60, 10), drawnColor(210, 10), drawnColor(360, 10)]).toEqual([RED, BLUE, NOTHING]);
  tiles.mirror = true;
  tiles.update();
  expect([drawnColor(60, 10), drawnColor(210, 10)]).toEqual([BLUE, RED]);
  // The crop leaves just the blue half of the door, so both points are blue, whether mirrored or
  // not.
  tiles.srcRect.set(50, 0, 50, 50);
  tiles.update();
  expect([drawnColor(60, 10), drawnColor(210, 10)]).toEqual([BLUE, BLUE]);
  const quad = new gs.Object_Picture(null, null, 4);
  quad.dstRect.set(500, 300, 20, 20);
  quad.color.set(0, 0, 255, 255);
  quad.update();
  expect([drawnColor(510, 310), drawnColor(525, 310)]).toEqual([BLUE, NOTHING]);
});

describe("the red quarter of a picture of 80 by 60 pixels", () => {
  beforeEach(() => {
    // The red quarter is the upper left one, 40 by 30 pixels. Both folders get the image, because
    // backgrounds look for it in a different folder than pictures do.
    for (const folder of ["Pictures", "Backgrounds"])
      paintQuarters(addTestPicture(`Graphics/${folder}/window`, 80, 60, []), [red, blue, blue, blue]);
  });

  // Expected: x, y, width and height on the screen
  it.each<[string, () => Object_Visual, object, number[]]>([
    ["a picture", () => new gs.Object_Picture(), {}, [100, 300, 40, 30]],
    [
      "a zoomed picture",
      () => new gs.Object_Picture(),
      { anchor: { x: 0.5, y: 1 }, zoom: { x: 2, y: 1.5 } },
      [60, 270, 80, 45],
    ],
    [
      "a stretched picture",
      () => new gs.Object_Picture(),
      { fixedSize: true, dstRect: { width: 160, height: 180 } },
      [100, 300, 80, 90],
    ],
    [
      "a rotated picture",
      () => new gs.Object_Picture(),
      { anchor: { x: 0.5, y: 0.5 }, angle: 90 },
      [140, 290, 30, 40],
    ],
    [
      "a picture with an offset",
      () => new gs.Object_Picture(),
      { offset: { x: 5, y: 7 }, positionAnchor: { x: 0.5, y: 1 } },
      [65, 247, 40, 30],
    ],
    [
      "a scrolled tiling picture",
      () => new gs.Object_Picture(null, null, 1),
      { dstRect: { width: 50, height: 40 }, visual: { scroll: { x: 5, y: 7 } } },
      [105, 307, 40, 30],
    ],
    [
      "a tiling picture that repeats in one row",
      () => new gs.Object_Picture(null, null, 1),
      { dstRect: { width: 100, height: 100 }, visual: { looping: { vertical: false, horizontal: true } } },
      [100, 300, 100, 30],
    ],
    [
      "a tiling picture that repeats in one column",
      () => new gs.Object_Picture(null, null, 1),
      { dstRect: { width: 100, height: 100 }, visual: { looping: { vertical: true, horizontal: false } } },
      [100, 300, 40, 90],
    ],
    [
      "a picture with padding",
      () => new gs.Object_Picture(),
      { padding: { left: 10, top: 5, right: 6, bottom: 7 } },
      [110, 305, 32, 24],
    ],
    [
      "a tiling picture with padding",
      () => new gs.Object_Picture(null, null, 1),
      { dstRect: { width: 50, height: 40 }, padding: { left: 10, top: 5, right: 6, bottom: 7 } },
      [110, 305, 34, 28],
    ],
    [
      "a shaking picture of one colour",
      () => new gs.Object_Picture(null, null, 4),
      {
        dstRect: { width: 40, height: 30 },
        color: red,
        offset: { x: 5, y: 7 },
        clipRect: new Rect(0, 0, 1280, 330),
      },
      [105, 307, 40, 23],
    ],
    ["a background", () => new vn.Object_Background(), {}, [100, 300, 40, 30]],
  ])("in %s is drawn at its exact position", (_, create, fields, expected) => {
    const object = create();
    // `assignData` merges nested objects. A row that gives only a width and height in `dstRect`
    // therefore keeps the position 100, 300 from this call.
    assignData(object, { image: "window", dstRect: { x: 100, y: 300 } });
    assignData(object, fields);
    // The bounds are read after a second update, so an offset or padding that was added again in
    // each frame would move them.
    for (let frame = 0; frame < 2; frame++) object.update();
    // The zoomed picture turns around its anchor at 100 + 40 = 140 and 300 + 60 = 360, so its left
    // edge is 140 - 40 * 2 = 60 and its top 360 - 60 * 1.5 = 270. Padding shrinks a plain picture
    // to 80 - 10 - 6 = 64 pixels, half of which are red, but cuts a tiling one to 50 - 16 = 34
    // without scaling. For repeated tiles, the bounds enclose all red parts: in one row they reach
    // from 0 to 40 and from 80 to 100, which gives 100.
    expect(drawnBounds(red)).toEqual(expected);
  });
});

it("a picture can add its colours to those beneath it, and can be blurred", () => {
  addTestPicture("Graphics/Pictures/sky", 100, 61, [blue]);
  const sky = Object.assign(new gs.Object_Picture(), { image: "sky" });
  // Blend mode 1 adds the red of the door to the blue beneath it, which gives 255, 0, 255. With
  // mode 0 the door covers the sky.
  const door = Object.assign(new gs.Object_Picture(), {
    image: "door",
    zIndex: sky.zIndex + 1,
    blendMode: 1,
  });
  for (const picture of [sky, door]) picture.update();
  expect(drawnColor(48, 10)).toEqual([255, 0, 255]);
  door.blendMode = 0;
  door.update();
  expect(drawnColor(48, 10)).toEqual(RED);
  // The point x = 48 is two pixels from the blue half, near enough for the blur to mix some blue
  // into the red. A point in the middle of the red half might not change.
  Object.assign(door.effects.blur, { enabled: true, power: 1 });
  door.update();
  expect(drawnColor(48, 10)).not.toEqual(RED);
});

it("a moving picture with motion blur leaves a copy, which fades out", () => {
  const picture = Object.assign(new gs.Object_Picture(), { image: "door" });
  picture.motionBlur.set({ enabled: true, delay: 1, opacity: 200, dissolveSpeed: 50 });
  // The picture is at x = 0 in the first frame only, and later frames move it away from the point
  // that is read. What remains there is the copy: it starts with an opacity of 200 and loses 50
  // per frame, so the red value on black is 150, 100, 50 and then 0.
  const shades = [0, 200, 400, 600, 800, 1000].map((x) => {
    picture.dstRect.x = x;
    picture.update();
    return drawnColor(10, 10)[0];
  });
  expect(shades).toEqual([255, 150, 100, 50, 0, 0]);
});

it.each<[string, () => Object_Visual]>([
  ["a picture", () => new gs.Object_Picture()],
  ["a tiling picture", () => new gs.Object_Picture(null, null, 1)],
  ["a frame", () => new gs.Object_Picture(null, null, 2)],
  ["a background", () => new vn.Object_Background()],
  [
    "an image map",
    () => {
      // The images and hotspots are assigned before `setup()` runs. The hotspot covers 20 by 20
      // pixels, which is x from 100 to 120 once the map has been placed at 100, 300.
      const map = new gs.Object_ImageMap();
      map.images = ["paper"];
      map.hotspots = [{ x: 0, y: 0, size: { width: 20, height: 20 }, data: {} }];
      map.setup();
      return map;
    },
  ],
])("the opacity, tone, flash and clip rectangle of %s are visible", (_, create) => {
  for (const folder of ["Pictures", "Backgrounds"])
    addTestPicture(`Graphics/${folder}/paper`, 80, 60, [Color.WHITE]);
  const object = create();
  assignData(object, { image: "paper", dstRect: { x: 100, y: 300, width: 80, height: 60 } });
  // The first point is on the button of the image map, the second one beside it, the third one outside the clip area.
  const colors = (): number[][] => {
    for (let frame = 0; frame < 2; frame++) object.update();
    return [drawnColor(105, 305), drawnColor(150, 305), drawnColor(105, 315)];
  };
  // White at an opacity of 128 over black gives 128 in each channel. The clip rectangle ends at y
  // = 310, so the point at y = 315 stays empty.
  Object.assign(object, { opacity: 128, clipRect: new Rect(100, 300, 80, 10) });
  expect(colors()).toEqual([[128, 128, 128], [128, 128, 128], NOTHING]);
  object.opacity = 255;
  object.tone.set(-255, 0, 0, 0);
  // The tone has already removed the red from white, leaving 0, 255, 255. A black flash with an
  // alpha of 51 covers 51 / 255 = 20 % of it, and 255 * 0.8 = 204.
  object.color.set(0, 0, 0, 51);
  expect(colors()).toEqual([[0, 204, 204], [0, 204, 204], NOTHING]);
});

const data = { x: 10, y: 20, zoom: { x: 2, y: 3 } };
/**
 * The constructors take `x` and `y` at the top level of their data, but the created object holds
 * them in `dstRect`.
 */
const placement = { dstRect: { x: 10, y: 20 }, zoom: data.zoom };
const record = { index: "mira", name: "Mira" } as CharacterRecord;
const greeting = { index: "greet", commands: [] };
const calm = { index: "calm" } as ExpressionRecord;

// Each row calls a constructor in one form that it accepts: plain data, a record, or a bundle made
// from another object. `toMatchObject` compares just the listed members, so an object may have
// more of them.
it.each<[call: string, create: () => object, effect: object]>([
  ["gs.Object_Visual(data)", () => new Object_Visual(data), placement],
  ["gs.Object_Text(data)", () => new gs.Object_Text(data), placement],
  ["gs.Object_Video(data)", () => new gs.Object_Video(data), placement],
  ["gs.Object_Hotspot(data)", () => new gs.Object_Hotspot(data), placement],
  ["gs.Object_MessageArea(parent, data)", () => new gs.Object_MessageArea(null, data), placement],
  ["vn.Object_Background(parent, data)", () => new vn.Object_Background(null, data), placement],
  [
    "vn.Object_Character(record, data)",
    () => new vn.Object_Character(record, { ...data, mirror: true, expressionId: "calm" }),
    { ...placement, rid: "mira", name: "Mira", mirror: true, expression: calm },
  ],
  [
    "vn.Object_Character(null, { id })",
    () => new vn.Object_Character(null, { id: "arvan" }),
    { rid: "arvan", mirror: false },
  ],
  [
    "vn.Object_Live2DCharacter(record, data)",
    () => new vn.Object_Live2DCharacter(record, { ...data, motion: { name: "wave", loop: false } }),
    { ...placement, rid: "mira", motion: { name: "wave", loop: false } },
  ],
  [
    "vn.Object_Live2DCharacter(record, bundle)",
    () => new vn.Object_Live2DCharacter(record, new vn.Object_Live2DCharacter(null, data).toDataBundle()),
    { ...placement, rid: "mira" },
  ],
  [
    "vn.Object_Scene()",
    () => {
      // The scene takes its data from `GameManager` when it is created, so this assignment has to
      // come first.
      GameManager.sceneData = { uid: "menu" };
      return new vn.Object_Scene();
    },
    { sceneData: { uid: "menu" } },
  ],
  [
    "gs.Object_CommonEvent(bundle)",
    () =>
      new gs.Object_CommonEvent(Object.assign(new gs.Object_CommonEvent(), { rid: "greet" }).toDataBundle()),
    { rid: "greet", record: greeting },
  ],
  [
    "gs.Object_Timer(bundle)",
    () => new gs.Object_Timer(Object.assign(new gs.Object_Timer(), { stopWatch: true }).toDataBundle()),
    { stopWatch: true },
  ],
  [
    "gs.Object_Timer(record)",
    () => new gs.Object_Timer({ stopWatch: true, minutes: 1, seconds: 30, components: [] }),
    { stopWatch: true, minutes: 1, seconds: 30 },
  ],
])("new %s has the values of its data", (_, create, effect) => {
  // The rows name their records by id, "calm" and "greet". The records must be registered before
  // `create()`, so that the ids lead to these same objects.
  Object.assign(RecordManager, { characterExpressions: { calm }, commonEvents: { greet: greeting } });
  expect(create()).toMatchObject(effect);
});

it.each<[string, (data: ObjectData) => Object_Visual]>([
  ["picture", (bundle) => new gs.Object_Picture(null, bundle)],
  ["text", (bundle) => new gs.Object_Text(bundle)],
  ["character", (bundle) => new vn.Object_Character(record, bundle)],
])("a new %s continues the animations in its data", (_, create) => {
  const first = new gs.Object_Picture();
  first.animator.moveTo(100, 0, 10);
  // The first picture is never updated, so its data contains a movement with all 10 frames left.
  // The argument limits the export to animation components, which other kinds of objects can take
  // over as well.
  const components = first.componentsToDataBundle(gs.Component_Animation);
  const second = create({ components });
  // Two updates more than the duration, so that the movement has ended at 100.
  for (let frame = 0; frame < 12; frame++) second.update();
  expect(second.dstRect.x).toBe(100);
});

describe("a visual component of a host page", () => {
  it("can override each step of the built-in component and create its own sprite", () => {
    class Ghost extends gs.Component_Sprite {
      override setupSprite(): void {
        this.sprite = Object.assign(new Sprite(), { angle: 90 });
      }
      override updateProperties(): void {
        // The base class may set the angle from the object, which is not rotated. Saving the value
        // before the call and writing it back keeps the sprite at 90 degrees.
        const { angle } = this.sprite!;
        super.updateProperties();
        this.sprite!.angle = angle;
      }
      override updateRect(): void {
        super.updateRect();
        // This has to follow `super.updateRect()`, which provides the width of the image: 100
        // becomes 200.
        this.object.dstRect.width *= 2;
      }
    }
    const picture = new gs.Object_Picture();
    picture.insertComponent(Object.assign(new Ghost(), { object: picture }), 0);
    // Without this, the built-in component would remain beside the new one and could draw the door
    // a second time.
    picture.removeComponent(picture.visual);
    picture.image = "door";
    picture.dstRect.x = 200;
    picture.update();
    // The door is turned clockwise around (200, 0), so its width of 200 now runs downwards: red to
    // y = 100, then blue. Its height of 61 runs to the left, from 200 to 139. The point (210, 10)
    // would be red if an unrotated door were drawn as well.
    expect([drawnColor(145, 20), drawnColor(145, 180), drawnColor(210, 10)]).toEqual([RED, BLUE, NOTHING]);
  });

  it("is notified of changes to its sprite, also after loading a saved game", () => {
    const notifiedIndices: number[] = [];
    class IndexObserver extends gs.Component_Sprite {
      override setupEventHandlers(): void {
        super.setupEventHandlers();
        const sprite = this.sprite!;
        // The base class has just installed its own handler. The new one wraps it and still calls
        // it, because the object learns its `rIndex` from it, and the test compares with that
        // value.
        const { onIndexChange } = sprite;
        sprite.onIndexChange = (index) => {
          notifiedIndices.push(index);
          onIndexChange!(index);
        };
      }
    }
    // A saved component is created again from the name of its class, so the class has to be found
    // in `gs` before the copy is loaded.
    Object.assign(gs, { IndexObserver });
    const picture = new gs.Object_Picture();
    picture.insertComponent(Object.assign(new IndexObserver(), { object: picture }), 0);
    picture.removeComponent(picture.visual);
    // The copy is made before the first update, so both objects get their index for the first time
    // in the loop. `Graphics.viewport` is passed along so that the copy refers to the existing
    // viewport instead of a new one.
    const objects = [picture, saveObject(picture, [Graphics.viewport])()];
    for (const object of objects) {
      new gs.Object_Picture().update();
      object.update();
      Graphics.update();
    }
    // One notification per object is expected, in the order of the updates. A second call for the
    // same object would make the list too long.
    expect(notifiedIndices).toEqual(objects.map(({ rIndex }) => rIndex));
  });

  it("can draw a thicker frame than the object describes, in a given viewport", () => {
    class Border extends gs.Component_Frame {
      override updateProperties(): void {
        super.updateProperties();
        // Set after the base class has copied the values of the object, otherwise they would
        // replace the 30.
        this.frame.cornerSize = this.frame.thickness = 30;
      }
    }
    const viewport = Object.assign(new Viewport(0, 0, 1280, 720), { ox: 300 });
    viewport.update();
    const control = new ui.Object_Frame();
    control.insertComponent(new Border(viewport), 0);
    control.removeComponent(control.visual!);
    control.image = "door";
    control.dstRect.set(50, 0, 200, 61);
    control.update();
    // The viewport moves its contents by 300, so the frame starts at 350 instead of 50. The point
    // 375 is 25 pixels inside, within the border of 30, and the place 75 where the frame would be
    // without the viewport is empty.
    expect([drawnColor(375, 10), drawnColor(75, 10)]).toEqual([RED, NOTHING]);
  });
});

// Expected: position and size of the red half of the door, which is at (1000, 600) without the viewport
it.each<[string, object, number[]]>([
  ["moves", { visual: { scroll: { x: 100, y: 20 } }, offset: { x: 5, y: 7 } }, [1105, 627, 50, 61]],
  ["zooms", { zoom: { x: 0.5, y: 2 }, anchor: { x: 0.5, y: 1 } }, [820, 480, 25, 122]],
  ["rotates", { angle: 90, anchor: { x: 0.75, y: 0.75 } }, [839, 580, 61, 50]],
])("a viewport %s the objects in it", (_, fields, expected) => {
  const viewport = new gs.Object_Viewport();
  viewport.update();
  const picture = new gs.Object_Picture();
  assignData(picture, { image: "door", dstRect: { x: 1000, y: 600 } });
  picture.viewport = viewport.visual.viewport;
  picture.update();
  assignData(viewport, fields);
  // Only the viewport is updated after the change. The picture must follow without an update of
  // its own.
  for (let frame = 0; frame < 2; frame++) viewport.update();
  // Zoom and rotation use a point of the 1280 by 720 viewport as their centre. For the zoom it is
  // (640, 720): x = 640 + 360 * 0.5 = 820 and y = 720 - 120 * 2 = 480. For the rotation it is
  // (960, 540): the red half begins 40 to the right and 60 below, and after a clockwise quarter
  // turn it reaches from 960 - 121 = 839 to 900 and begins at y = 540 + 40 = 580.
  expect(drawnBounds(red)).toEqual(expected);
});

it("a visible viewport blurs, tints and flashes what is drawn beneath it", () => {
  const viewport = new gs.Object_Viewport();
  // The viewport affects what has a lower `zIndex`, so the picture is placed one step beneath it.
  const picture = Object.assign(new gs.Object_Picture(), { image: "door", zIndex: viewport.zIndex - 1 });
  const colorAfter = (change: () => void): number[] => {
    change();
    for (const object of [picture, viewport]) object.update();
    return drawnColor(48, 10);
  };
  const { blur } = viewport.effects;
  expect(colorAfter(() => viewport.color.set(0, 0, 255, 255))).toEqual(BLUE);
  expect(colorAfter(() => Object.assign(viewport, { visible: false }))).toEqual(RED);
  // The flash is still fully blue from the first check. Its alpha has to be 0 before the blur is
  // tested, or the blue would hide the result.
  Object.assign(viewport, { visible: true }).color.alpha = 0;
  expect(colorAfter(() => Object.assign(blur, { enabled: true, power: 1 }))).not.toEqual(RED);
  expect(colorAfter(() => Object.assign(blur, { enabled: false }))).toEqual(RED);
  expect(colorAfter(() => viewport.tone.set(-255, 0, 255, 0))).toEqual(BLUE);
});

it("a text is in the drawing list only while it is on the screen", () => {
  const text = new gs.Object_Text();
  text.dstRect.set(100, 100, 80, 20);
  text.text = "x";
  text.update();
  const { objects } = Graphics.viewport;
  // Looks up the sprite at each call, but uses the list that was taken from `Graphics.viewport`
  // once.
  const isListed = (): boolean => objects.includes(text.visual.sprite!);
  expect(isListed()).toBe(true);
  text.dstRect.x = 1300;
  text.update();
  expect(isListed()).toBe(false);
  // Both values are limits of the visible range. At 1280 the text touches the right edge of the
  // screen and still counts as visible, and at -60 its last 20 of 80 pixels can be seen.
  for (const x of [1280, -60]) {
    text.dstRect.x = x;
    text.update();
    expect(isListed()).toBe(true);
  }
  const viewport = new gs.Object_Viewport();
  viewport.update();
  // Changing the viewport must not take the sprite out of the list of `Graphics.viewport`. After
  // `dispose()` it is gone from there, and the list of the other viewport is empty.
  text.viewport = viewport.visual.viewport;
  text.update();
  expect(isListed()).toBe(true);
  text.dispose();
  expect([isListed(), text.viewport?.objects.length]).toEqual([false, 0]);
});

it("loaded objects keep their drawing order and continue their animations", () => {
  const erased = vi.fn();
  const scene = Object.assign(new gs.Object_Picture(), { onErased: erased });
  // Leave out some ids, as if other pictures had been shown before.
  GraphicObject.instanceCount += 10;
  const below = Object.assign(new gs.Object_Picture(), { image: "door" });
  const above = Object.assign(new gs.Object_Picture(), { image: "door" });
  below.update();
  above.animator.moveTo(200, 0, 10);
  // The callback is stored as the name of a method and its owner, not as a function, which lets it
  // survive saving.
  above.animator.blendTo(55, 10, null, CallBack("onErased", scene, "now"));
  for (let frame = 0; frame < 3; frame++) above.update();

  // Saves now, in the middle of the animation, and loads later. `scene` is passed along so that
  // the loaded callback still reaches the same object and its mock.
  const load = saveObject([below, above], [Graphics.viewport, scene]);
  below.dispose();
  above.dispose();
  // Disposing an object with a running animation calls the callback of that animation. The mock is
  // cleared afterwards, so that the call at the end can be counted separately.
  expect(erased).toHaveBeenCalledExactlyOnceWith(above, "now");
  erased.mockClear();

  // In a restarted game, the ids of new drawables start again at 0.
  GraphicObject.instanceCount = 0;
  const [restoredBelow, restoredAbove] = load();
  restoredAbove.update();
  // Three updates ran before saving and one after loading, and the fourth shows three tenths of
  // the way: 200 * 0.3 = 60 and 255 - 200 * 0.3 = 195. An animation that started again would show
  // smaller changes.
  expect([restoredAbove.dstRect.x, restoredAbove.opacity]).toEqual([60, 195]);
  restoredBelow.update();
  const next = Object.assign(new gs.Object_Picture(), { image: "door" });
  next.update();
  Graphics.update();
  // The object that was created first is drawn first, although it was updated last.
  expect(restoredAbove.rIndex).toBeGreaterThan(restoredBelow.rIndex);
  expect(next.rIndex).toBeGreaterThan(restoredAbove.rIndex);
  // Eight more updates make twelve in total, enough for the ten frames of both animations and the
  // callback.
  for (let frame = 4; frame < 12; frame++) restoredAbove.update();
  expect([restoredAbove.dstRect.x, restoredAbove.opacity]).toEqual([200, 55]);
  expect(erased).toHaveBeenCalledExactlyOnceWith(restoredAbove, "now");
});

it.each<[string, () => Object_Visual & { animator: Component_Animator }, object]>([
  ["picture", () => new gs.Object_Picture(), { image: "door", mirror: true, mask: { vague: 9 } }],
  [
    "background",
    () => new vn.Object_Background(),
    { image: "door", looping: { vertical: false, horizontal: true }, tone: { grey: 99 } },
  ],
  ["character", () => new vn.Object_Character(), { rid: "mira", expressionId: "calm", opacity: 50 }],
  ["viewport", () => new gs.Object_Viewport(), { zIndex: 5, tone: { grey: 99 } }],
])("the bundle of a %s is plain data, which another object can restore", (_, create, named) => {
  Object.assign(RecordManager, { characterExpressions: { calm } });
  class PageAnimation extends gs.Component_Animation {
    /**
     * The initializer runs when the component is created, after `first` has got its value. The
     * reference leads back to the object that owns the component, a circle that JSON could not
     * represent.
     */
    target = first;
  }
  const first = create();
  assignData(first, { ...named, dstRect: { x: 30 }, zoom: { x: 2 } });
  first.animator.wobbleTo(1, 1, 10);
  first.addComponent(new PageAnimation());
  first.animator.zoomTo(3, 3, 10);
  const bundle = JSON.parse(JSON.stringify(first.toDataBundle()));
  const components = [{ className: "Component_ZoomAnimation", easing: { dx: 1, duration: 10 } }];
  // Arrays must match in length, so neither the wobble nor the component of the page may be in the
  // bundle. The zoom goes from 2 to 3, hence `dx` is 1, and `y` keeps its 1 because the assigned
  // data did not mention it.
  expect(bundle).toMatchObject({ ...named, dstRect: { x: 30 }, zoom: { x: 2, y: 1 }, components });
  const second = create();
  // Restoring a second time must replace the animation, not add another one. Each call gets its
  // own clone, so `bundle` stays unchanged for the comparison.
  for (let times = 0; times < 2; times++) second.restore(structuredClone(bundle));
  expect(second.toDataBundle()).toEqual(bundle);
});

it("an object that restores a bundle continues the animation of the first object", () => {
  const stage = new gs.Object_Container();
  const [first, second, third] = Array.from({ length: 3 }, () => new gs.Object_Picture());
  for (const picture of [first, second, third]) {
    stage.addObject(picture);
    picture.image = "door";
    picture.update();
  }
  first.animator.moveTo(100, 50, 10);
  for (let frame = 0; frame < 5; frame++) first.update();
  const bundle = JSON.parse(JSON.stringify(first.toDataBundle()));
  const running = { components: first.componentsToDataBundle(gs.Component_Animation) };
  // The first picture has to leave the screen, otherwise it would still be drawn near its last
  // position.
  first.dispose();

  second.restore(bundle);
  // The second picture restores everything, the third one just the running animation. Both must
  // end at the same place, after 5 + 7 = 12 updates for a movement of 10 frames.
  third.componentsFromDataBundle(JSON.parse(JSON.stringify(running)));
  for (let frame = 0; frame < 7; frame++) for (const picture of [second, third]) picture.update();
  // The bundle does not replace the parent: the second picture is still in the container it was
  // added to.
  expect([second.parent, second.dstRect.x, second.dstRect.y]).toEqual([stage, 100, 50]);
  expect([third.dstRect.x, third.dstRect.y]).toEqual([100, 50]);
  expect([drawnColor(105, 55), drawnColor(195, 105), drawnColor(5, 5)]).toEqual([RED, BLUE, NOTHING]);
});
