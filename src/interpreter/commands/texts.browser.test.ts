/*
 * Checks when texts are drawn and where their pixels end. Tests issue commands through `run`,
 * advance the stage with `runFrames`, then inspect the bitmaps in `stage.texts`. The helper that
 * measures ink reads text 3, the number in `at3`.
 */
import { expect, it, vi } from "vitest";
import { openTestStage, run, runFrames, type Step, stage } from "../../../tests/testStage";
import { GameManager, Graphics } from "../../services";

const at3 = { number: 3, numberDomain: "d" };

it("texts that fade in together are drawn in later frames, one a frame if time is short", () => {
  openTestStage();
  run(...[0, 1].map((number): Step => ["gs.ShowText", { number, text: "Masuk", duration: 30 }]));
  Graphics.frameStart = 0;
  const drawn = [1, 2, 3, 4].map(() => {
    const count = stage.texts.filter((text) => text?.bitmap).length;
    runFrames(1);
    return count;
  });
  // Counts precede their frame: the first frame draws neither text, the second draws one and the
  // third the other.
  expect(drawn).toEqual([0, 0, 1, 2]);
});

/** Returns the last column and the last row of the text's bitmap with a visible pixel, or -1. */
function findInkEnd(): { x: number; y: number } {
  const end = { x: -1, y: -1 };
  const { bitmap } = stage.texts[3]!;
  // Columns run left to right, so the latest hit has the largest x, but y needs a maximum, since a
  // later column may end higher.
  for (let x = 0; x < (bitmap?.width ?? 0); x++) {
    for (let y = 0; y < bitmap!.height; y++) {
      if (bitmap!.isPixelSet(x, y)) Object.assign(end, { x, y: Math.max(end.y, y) });
    }
  }
  return end;
}

it("a text keeps the value that a variable had at the command, even if the variable changes and the window grows", () => {
  openTestStage();
  const { variableStore } = GameManager;
  // Text 3 does not exist yet, so this command creates it as a hidden text.
  run(["gs.ChangeTextSettings", { ...at3, font: "Verdana", size: 20, fieldFlags: {} }]);
  const { context } = stage.interpreter;
  variableStore.setStringValueAtIndex(0, 0, "Masuk", 0, context);
  run(["gs.ShowText", { ...at3, text: "{LT:1}", position: { x: 0, y: 0 }, duration: 0 }]);

  // If drawing read the variable again, the text would now be empty and its end would be -1.
  variableStore.setStringValueAtIndex(0, 0, "", 0, context);
  runFrames(2);
  expect(findInkEnd().x).toBeGreaterThan(0);
  Graphics.onResize(2560, 1440);
  runFrames(2);
  expect(stage.texts[3]?.bitmap?.isSharp).toBe(true);
  expect(findInkEnd().x).toBeGreaterThan(0);
});

it("a text's shadow has the offset of its style, and the text is drawn only once", () => {
  openTestStage();
  const offsets = [
    { shadowOffsetX: 1, shadowOffsetY: 2 },
    { shadowOffsetX: 20, shadowOffsetY: 32 },
  ];
  const [near, far] = offsets.map((offset) => {
    const style = { ...at3, ...offset, font: "Verdana", size: 20, shadow: 1, padding: [0, 0, 50, 50] };
    run(
      ["gs.ChangeTextSettings", { ...style, fieldFlags: {} }],
      ["gs.ShowText", { ...at3, text: "I", position: { x: 0, y: 0 }, duration: 0 }],
    );
    return findInkEnd();
  });
  // The letter and font are equal in both runs, so the offsets alone differ: 20 - 1 = 19 and 32 -
  // 2 = 30.
  expect([far!.x - near!.x, far!.y - near!.y]).toEqual([19, 30]);
  // The spy starts after the commands have drawn, so it sees just the two later frames.
  const drawText = vi.spyOn(CanvasRenderingContext2D.prototype, "fillText");
  runFrames(2);
  expect(drawText).not.toHaveBeenCalled();
});
