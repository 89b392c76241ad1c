/*
 * Runs a message through game commands on the test stage and checks the caret in two phases.
 * During the first eight frames it reads the caret control itself. After 100 more frames it
 * measures what was drawn, and finds the caret and the text by their colours.
 */
import { beforeEach, expect, it } from "vitest";
import { addTestPicture, drawnBounds } from "../../../tests/testScreen";
import { openTestStage, run, runFrames, stage } from "../../../tests/testStage";
import { Color } from "../../engine/platform/Color";
import type { AnimationRecord } from "../../runtime/records";
import { RecordManager } from "../../services";
import type { Object_Image } from "../framework/Object_Image";
import { CARET_ANIMATION } from "./messageCaret";

beforeEach(openTestStage);

it("the caret appears with the first letter of a message, follows the text, and shows a single frame of its picture", () => {
  const red = new Color(255, 0, 0);
  addTestPicture("Graphics/Pictures/message_caret", 60, 20, [red]);
  // Three frames side by side in a picture 60 pixels wide make each frame 20 pixels wide, which is
  // the sprite width expected below.
  const record = { framesX: 3, framesY: 1, frameRange: { start: 0, end: 2 }, duration: 30 };
  RecordManager.animations = { [CARET_ANIMATION]: record as AnimationRecord };
  const box = { x: 100, y: 500, size: { width: 800, height: 100 } };
  run(
    ["gs.CreateMessageArea", { number: 0, numberDomain: "", box }],
    ["gs.SetTargetMessage", { type: 1, number: 0, numberDomain: "", clear: 1 }],
    ["gs.WaitCommand", { time: 3 }],
    ["gs.ShowMessage", { message: "Halo, Steven.", characterId: 0 }],
  );
  const seen: boolean[] = [];
  for (let frame = 0; frame < 8; frame++) {
    runFrames(1);
    const { layout, message } = stage.messageAreas[0]!;
    // The caret is the second control, because `messageCaret` needs the message as the first child
    // of their parent.
    const caret = layout!.controls![1]!;
    seen.push(caret.visible);
    expect(caret.visible && message!.textRenderer.page.length === 0).toBe(false);
    if (caret.visible) expect((caret as Object_Image).visual.sprite).toMatchObject({ width: 20 });
  }
  expect(seen.at(-1)).toBe(true);
  runFrames(100);
  const [[caretX, caretY], [textX, textY, textWidth]] = [red, Color.WHITE].map(
    (color) => drawnBounds(color)!,
  );
  // The gap is measured from the right edge of the text to the left edge of the caret, so a caret
  // that overlaps the text gives a negative number and fails.
  const distance = [caretX - textX - textWidth, Math.abs(caretY - textY)];
  expect(distance.map((pixels) => pixels >= 0 && pixels < 10)).toEqual([true, true]);
});
