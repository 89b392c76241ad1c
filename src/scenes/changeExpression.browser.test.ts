/*
 * Runs a character's expression change on a test stage, once per fading mode, and checks it at the
 * start, halfway and after the end. The old expression lives on in a separate picture, while the
 * character itself takes the new image and fades in from zero opacity.
 */
import { expect, it } from "vitest";
import { addTestPicture } from "../../tests/testScreen";
import { openTestStage, runFrames, stage } from "../../tests/testStage";
import { Color } from "../engine/platform/Color";
import { Point } from "../engine/platform/Point";
import { Object_Character } from "../objects/Object_Character";
import type { Object_Picture } from "../objects/Object_Picture";
import type { ExpressionRecord } from "../runtime/records";

const expression = (name: string): ExpressionRecord =>
  ({
    index: name,
    idle: [{ resource: { name } }],
    talking: [],
    idleSpeed: 100,
    idleTime: { start: 0, end: 0 },
  }) as unknown as ExpressionRecord;

const [sad, happy] = [expression("sad"), expression("happy")];

it.each([
  ["stays visible under the new one until the new one has faded in", 0, [255, 255]],
  ["fades out while the new one fades in", 1, [255, 128]],
])("the previous expression %s", (_name, fading, opacities) => {
  openTestStage();
  addTestPicture("Graphics/Characters/sad", 100, 200, [new Color()]);
  addTestPicture("Graphics/Characters/happy", 60, 200, [new Color()]);
  const character = new Object_Character();
  character.expression = sad;
  character.dstRect.x = 300;
  const pose = { mirror: true, angle: 20, anchor: { x: 0.5, y: 0.5 } };
  // The character needs a real Point; the plain anchor in pose serves the comparison below.
  Object.assign(character, pose, { anchor: new Point(0.5, 0.5) });
  stage.behavior.addCharacter(character, true);
  runFrames(2);

  let isShown = false;
  const animation = { type: 1, movement: 0, mask: { graphic: null, vague: 30 }, fading };
  character.behavior.changeExpression(happy, animation, null, 20, () => {
    isShown = true;
  });
  const still = stage.characters[1] as unknown as Object_Picture;
  // Width 100 belongs to "sad"; "happy" is 60 wide, so the still must keep the old size.
  expect(still).toMatchObject({
    image: "sad",
    zIndex: character.zIndex - 1,
    dstRect: { x: 300, width: 100 },
    ...pose,
  });
  expect([still.opacity, character.opacity]).toEqual([opacities[0], 0]);
  runFrames(10);
  // Halfway through 20 frames, 255 * 10 / 20 = 127.5, which rounds to 128 in both directions of
  // the fade.
  expect([still.opacity, character.opacity].map(Math.round)).toEqual([opacities[1], 128]);
  expect([character.image, isShown]).toEqual(["happy", false]);
  // 22 frames in total, just past the duration of 20.
  runFrames(12);
  expect([still.disposed, character.opacity, isShown]).toEqual([true, 255, true]);
});
