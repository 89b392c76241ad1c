import { expect, it } from "vitest";
import { addTestPicture, drawnColor, openTestScreen } from "../../../tests/testScreen";
import { Object_Picture } from "../../objects/Object_Picture";
import { Graphics } from "../../services";
import { Color } from "../platform/Color";
import { CircularDistortionEffect } from "./CircularDistortionEffect";
import { CustomEffectCollection } from "./CustomEffectCollection";

it("bends a picture while it is on, and moves with the frames", () => {
  openTestScreen();
  CircularDistortionEffect.register();
  addTestPicture("Graphics/Pictures/stripes", 1280, 720, [
    new Color(255, 0, 0, 255),
    new Color(0, 0, 255, 255),
  ]);
  const picture = new Object_Picture();
  const effects = new CustomEffectCollection();
  expect(effects.list.map(({ name }) => name)).toEqual(["circularDistortion", "lod_blur", "pixelate"]);
  picture.image = "stripes";
  picture.effects = effects;
  picture.update();
  /** The colour just right of the middle, where a small shift shows the other half. */
  const middle = (frameCount: number): number[] => {
    Graphics.frameCount = frameCount;
    return drawnColor(680, 0);
  };
  const [red, blue] = [
    [255, 0, 0],
    [0, 0, 255],
  ];
  expect([middle(79), middle(236)]).toEqual([blue, blue]);
  effects.circularDistortion.enabled = true;
  // A quarter of the wave reads further right, three quarters further left.
  expect([middle(79), middle(236)]).toEqual([blue, red]);
});
