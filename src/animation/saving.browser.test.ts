/*
 * Checks that a picture's animations survive saving. A picture is animated for a few frames and
 * restored from a save, then the original and the restored copy run on, and their visible state is
 * compared frame by frame. The last test puts a running slide under the name `move` before it
 * saves, to check that the restored slide and a new move do not disturb each other. The tests
 * share the screen and the test pictures, which are set up anew before each one.
 */
import { beforeEach, expect, it } from "vitest";
import { saveObject } from "../../tests/testSaving";
import { addTestPicture, openTestScreen } from "../../tests/testScreen";
import { Color } from "../engine/platform/Color";
import { Tone } from "../engine/platform/Tone";
import { gs } from "../namespaces";
import { Graphics } from "../services";
import type { Component_Animator } from "./Component_Animator";

type Picture = InstanceType<typeof gs.Object_Picture>;

const easing: [number, number] = [4, 1];
const path = [{ pt1: { x: 0, y: 0 }, cpt: { x: 50, y: 90 }, pt2: { x: 200, y: 10 } }];
const mask = { graphic: { name: "clouds" }, vague: 30, value: 200 };

// The animations below name their graphics `door`, `gate` and `clouds`, without folders. The files
// must therefore exist under these paths before a test sets an image or starts a mask.
beforeEach(() => {
  openTestScreen();
  addTestPicture("Graphics/Pictures/door", 120, 60, [new Color(), new Color()]);
  addTestPicture("Graphics/Pictures/gate", 80, 60, [new Color()]);
  addTestPicture("Graphics/Masks/clouds", 100, 100, [new Color()]);
});

/** Returns the properties that the tested animations change. */
function animatedProperties(picture: Picture): object {
  // The JSON round trip takes a copy of the values. Without it, all collected frames would share
  // the same `dstRect` and `offset` objects and show their last state. The mask's source is
  // compared by its path, and the number of components reveals an animation that runs on in one
  // picture but not in the other.
  const { dstRect, srcRect, offset, opacity, zoom, angle, tone, color, image, components } = picture;
  const { blur, wobble, pixelate } = picture.effects;
  const { source, value, vague } = picture.mask;
  const effects = [blur.power, blur.enabled, wobble.power, wobble.speed, pixelate.width, pixelate.height];
  const plain = { dstRect, srcRect, offset, opacity, zoom, angle, tone, color, image, value, vague, effects };
  return { ...JSON.parse(JSON.stringify(plain)), mask: source?.filePath, running: components.length };
}

it.each<[string, (animator: Component_Animator) => unknown]>([
  ["move", (animator) => animator.move(3, 2, 0)],
  ["moveTo", (animator) => animator.moveTo(300, 100, 20, easing)],
  ["movePath", (animator) => animator.movePath(path, 2, 9, easing)],
  ["zoomTo", (animator) => animator.zoomTo(2, 3, 20, easing)],
  ["blendTo", (animator) => animator.blendTo(40, 20, easing)],
  ["blurTo", (animator) => animator.blurTo(2, 20, easing)],
  ["pixelateTo", (animator) => animator.pixelateTo(20, 30, 20, easing)],
  ["wobbleTo", (animator) => animator.wobbleTo(2, 3, 20, easing)],
  ["colorTo", (animator) => animator.colorTo(new Color(9, 99, 200, 200), 20, easing)],
  ["changeImages", (animator) => animator.changeImages(["door", "gate", "door"], 20)],
  ["change", (animator) => animator.change(500, "o.dstRect.x", 20, easing)],
  ["shake", (animator) => animator.shake({ x: 10, y: 4 }, 3, 20)],
  ["tintTo", (animator) => animator.tintTo(new Tone(-90, 50, 0, 200), 20, easing)],
  ["rotate", (animator) => animator.rotate(1, 3, 20, easing)],
  ["maskIn", (animator) => animator.maskIn(mask, 20, easing)],
  ["maskTo", (animator) => animator.maskTo(mask, 20, easing)],
  ["moveIn", (animator) => animator.moveIn(0, 0, 1, 20, easing)],
  ["moveOut", (animator) => animator.moveOut(2, 20, easing)],
  [
    "playAnimation",
    (animator) =>
      animator.playAnimation({
        index: "spin",
        graphic: { name: "door" },
        framesX: 6,
        framesY: 1,
        frameRange: { start: 0, end: 5 },
        duration: 14,
        repeat: true,
      } as never),
  ],
])("%s continues in a loaded game exactly as without saving", (_, start) => {
  const picture = new gs.Object_Picture();
  picture.image = "door";
  picture.dstRect.set(40, 30, 0, 0);
  picture.update();
  start(picture.animator);
  for (let frame = 0; frame < 8; frame++) picture.update();
  // `saveObject` returns a function, and the call of that function gives the restored picture.
  // Both steps come before the next update of `picture`, so the two start from the same frame.
  const restored = saveObject(picture, [Graphics.viewport])();
  // The original runs through its 18 frames first, then the restored copy. With the 8 frames
  // before saving this makes 26, so an animation of 20 frames is compared while it runs and after
  // its end.
  const [expected, actual] = [picture, restored].map((object) =>
    Array.from({ length: 18 }, () => {
      object.update();
      return animatedProperties(object);
    }),
  );
  expect(actual).toEqual(expected);
  // Make sure that the animation changes the object at all.
  expect(expected[0]).not.toEqual(expected[8]);
});

it("a slide that an earlier build saved as a move continues while a new move runs", () => {
  const picture = new gs.Object_Picture();
  picture.image = "door";
  picture.update();
  picture.animator.moveIn(0, 0, 2, 20);
  const { animations } = picture.animator;
  // Puts the slide where a move is kept. Without the `delete` below, the save would hold the slide
  // under both names.
  animations.move = animations.slide;
  delete animations.slide;
  const restored = saveObject(picture, [Graphics.viewport])();
  restored.animator.moveTo(300, 80, 5);
  // After 10 frames the move of 5 frames has reached x = 300, while the slide of 20 frames still
  // shifts the picture through `offset`. After 12 more, 22 in all, the slide has ended and the
  // offset is back at 0.
  for (let frame = 0; frame < 10; frame++) restored.update();
  expect([restored.dstRect.x, restored.offset.x > 300]).toEqual([300, true]);
  for (let frame = 0; frame < 12; frame++) restored.update();
  expect([restored.dstRect.x, restored.offset.x]).toEqual([300, 0]);
});
