import { expect, it } from "vitest";
import { addTestPicture, drawnColor, openTestScreen } from "../../../tests/testScreen";
import { Object_Picture } from "../../objects/Object_Picture";
import { Graphics } from "../../services";
import { Color } from "../platform/Color";
import { CircularDistortionEffect } from "./CircularDistortionEffect";
import { CustomEffectCollection } from "./CustomEffectCollection";

it("the effect distorts a picture only while enabled, and changes from frame to frame", () => {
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
  /**
   * Returns the colour just right of the screen's centre, where the picture's red left half meets its blue right half.
   */
  const colorNearCenter = (frameCount: number): number[] => {
    Graphics.frameCount = frameCount;
    return drawnColor(680, 0);
  };
  const [red, blue] = [
    [255, 0, 0],
    [0, 0, 255],
  ];
  expect([colorNearCenter(79), colorNearCenter(236)]).toEqual([blue, blue]);
  effects.circularDistortion.enabled = true;
  // After a quarter of the wave (79 frames) the picture is shifted to the left, after three quarters (236 frames) to
  // the right.
  expect([colorNearCenter(79), colorNearCenter(236)]).toEqual([blue, red]);
});
