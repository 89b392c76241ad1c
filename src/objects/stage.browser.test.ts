import { beforeEach, describe, expect, it, vi } from "vitest";
import { save } from "../../tests/testSaving";
import { createTestPicture, drawnColor, openTestScreen } from "../../tests/testScreen";
import { CallBack } from "../engine/platform/CallBack";
import { Color } from "../engine/platform/Color";
import { gs, vn } from "../namespaces";
import { Graphics } from "../services";

const RED = [255, 0, 0];
const BLUE = [0, 0, 255];
const NOTHING = [0, 0, 0];
const red = new Color(255, 0, 0, 255);
const blue = new Color(0, 0, 255, 255);

beforeEach(() => {
  openTestScreen();
  createTestPicture("Graphics/Pictures/door", 100, 61, [red, blue]);
});

describe("a picture", () => {
  it("shows its image at its own size, moves with its parent, and hides with it", () => {
    const parent = new gs.Object_Picture();
    const picture = new gs.Object_Picture();
    parent.dstRect.set(200, 100, 1, 1);
    picture.image = "door";
    picture.dstRect.x = 10;
    parent.addObject(picture);
    picture.update();
    expect([picture.dstRect.width, picture.dstRect.height]).toEqual([100, 61]);
    expect([drawnColor(215, 105), drawnColor(305, 155), drawnColor(205, 105)]).toEqual([RED, BLUE, NOTHING]);
    parent.visible = false;
    picture.update();
    expect(drawnColor(215, 105)).toEqual(NOTHING);
  });

  it.each([
    // imageHandling, fixedSize, size of the source, size on the screen
    [0, false, [100, 61], [100, 61]],
    [1, false, [100, 30.5], [100, 30.5]],
    [2, false, [20, 10], [20, 10]],
    [0, true, [100, 61], [300, 200]],
  ])("with image handling %i and fixed size %s fits its rectangles", (handling, fixedSize, source, size) => {
    const picture = Object.assign(new gs.Object_Picture(), {
      image: "door",
      imageHandling: handling,
      fixedSize,
    });
    picture.srcRect.set(0, 0, 20, 10);
    picture.dstRect.set(0, 0, 300, 200);
    picture.update();
    expect([picture.srcRect.width, picture.srcRect.height]).toEqual(source);
    expect([picture.dstRect.width, picture.dstRect.height]).toEqual(size);
  });

  it("changes between a bitmap of its own and a named image", () => {
    const picture = new gs.Object_Picture();
    picture.image = "door";
    picture.update();
    picture.image = null;
    picture.bitmap = createTestPicture("$snapshot", 100, 61, [blue]);
    picture.update();
    expect(drawnColor(10, 10)).toEqual(BLUE);
    picture.image = "door";
    picture.update();
    expect(drawnColor(10, 10)).toEqual(RED);
    picture.image = "";
    picture.update();
    expect(drawnColor(10, 10)).toEqual(NOTHING);
  });

  it("takes its size when the image has arrived, once", () => {
    const image = createTestPicture("Graphics/Pictures/late", 50, 40, [red]);
    image.loaded = false;
    const picture = new gs.Object_Picture();
    picture.image = "late";
    picture.update();
    image.loaded = true;
    picture.update();
    expect(picture.dstRect.width).toBe(50);
    picture.dstRect.width = 10;
    picture.update();
    expect(picture.dstRect.width).toBe(10);
  });

  it.each([false, true])("keeps what was set before the image came, saved meanwhile: %s", (isSaved) => {
    const image = createTestPicture("Graphics/Pictures/late", 50, 40, [red]);
    image.error = true;
    const first = new gs.Object_Picture();
    first.image = "late";
    first.update();
    first.srcRect.set(0, 0, 20, 40);
    first.dstRect.width = 20;
    const picture = isSaved ? save(first)() : first;
    image.error = false;
    picture.update();
    const { dstRect, srcRect } = picture;
    expect([srcRect.width, srcRect.height, dstRect.width, dstRect.height]).toEqual([20, 40, 20, 40]);
  });
});

it("a background repeats while it loops, and moves its pattern", () => {
  createTestPicture("Graphics/Backgrounds/wall", 400, 720, [red, blue]);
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
  background.visual.looping.horizontal = false;
  background.dstRect.x = 0;
  background.update();
  expect([drawnColor(100, 10), drawnColor(900, 10)]).toEqual([RED, NOTHING]);
});

it("a tiling picture repeats inside its rectangle, a quad fills it", () => {
  const tiles = new gs.Object_Picture(1);
  tiles.image = "door";
  tiles.dstRect.set(50, 0, 300, 50);
  tiles.update();
  expect([drawnColor(60, 10), drawnColor(210, 10), drawnColor(360, 10)]).toEqual([RED, BLUE, NOTHING]);
  const quad = new gs.Object_Picture(4);
  quad.dstRect.set(500, 300, 20, 20);
  quad.color.set(0, 0, 255, 255);
  quad.update();
  expect([drawnColor(510, 310), drawnColor(525, 310)]).toEqual([BLUE, NOTHING]);
});

it("a viewport moves what it holds", () => {
  const viewport = new gs.Object_Viewport();
  viewport.update();
  const picture = new gs.Object_Picture();
  picture.image = "door";
  picture.viewport = viewport.visual.viewport;
  picture.update();
  viewport.visual.scroll.x = 300;
  for (let frame = 0; frame < 2; frame++) viewport.update();
  expect([drawnColor(10, 10), drawnColor(310, 10)]).toEqual([NOTHING, RED]);
});

it("a text is in the drawing list only while it is on the screen", () => {
  const text = new gs.Object_Text();
  text.dstRect.set(100, 100, 50, 50);
  text.text = "x";
  text.update();
  const { objects } = Graphics.viewport;
  const isListed = (): boolean => objects.includes(text.visual.sprite!);
  expect(isListed()).toBe(true);
  text.dstRect.x = 1300;
  text.update();
  expect(isListed()).toBe(false);
  text.dstRect.x = 1280;
  text.update();
  expect(isListed()).toBe(true);
  const viewport = new gs.Object_Viewport();
  viewport.update();
  text.viewport = viewport.visual.viewport;
  text.update();
  expect(isListed()).toBe(true);
  text.dispose();
  expect([isListed(), text.viewport?.objects.length]).toEqual([false, 0]);
});

it("objects come back from a saved game in their order, in the middle of their animations", () => {
  const erased = vi.fn();
  const scene = Object.assign(new gs.Object_Picture(), { onErased: erased });
  const below = Object.assign(new gs.Object_Picture(), { image: "door" });
  const above = Object.assign(new gs.Object_Picture(), { image: "door" });
  below.update();
  above.animator.moveTo(200, 0, 10);
  above.animator.blendTo(55, 10, null, CallBack("onErased", scene, "now"));
  for (let frame = 0; frame < 3; frame++) above.update();

  const load = save([below, above], [Graphics.viewport, scene]);
  below.dispose();
  above.dispose();
  expect(erased).toHaveBeenCalledExactlyOnceWith(above, "now");
  erased.mockClear();

  const [restoredBelow, restoredAbove] = load();
  restoredAbove.update();
  expect([restoredAbove.dstRect.x, restoredAbove.opacity]).toEqual([60, 195]);
  restoredBelow.update();
  Graphics.update();
  // The one that was made first lies below, whoever is updated first.
  expect(restoredAbove.rIndex).toBeGreaterThan(restoredBelow.rIndex);
  for (let frame = 4; frame < 12; frame++) restoredAbove.update();
  expect([restoredAbove.dstRect.x, restoredAbove.opacity]).toEqual([200, 55]);
  expect(erased).toHaveBeenCalledExactlyOnceWith(restoredAbove, "now");
});

it("a bundle gives what an object was, in the middle of its move, to another one", () => {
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
  first.dispose();

  second.restore(bundle);
  third.componentsFromDataBundle(JSON.parse(JSON.stringify(running)));
  for (let frame = 0; frame < 7; frame++) for (const picture of [second, third]) picture.update();
  expect([second.parent, second.dstRect.x, second.dstRect.y]).toEqual([stage, 100, 50]);
  expect([third.dstRect.x, third.dstRect.y]).toEqual([100, 50]);
  expect([drawnColor(105, 55), drawnColor(195, 105), drawnColor(5, 5)]).toEqual([RED, BLUE, NOTHING]);
});
