import { expect, it, vi } from "vitest";
import { openTestStage, run, runFrames, type Step, stage } from "../../../tests/testStage";
import { GameManager, Graphics } from "../../services";

const at3 = { number: 3, numberDomain: "d" };

it("texts that fade in together are drawn behind their frame, over several where time is short", () => {
  openTestStage();
  run(...[0, 1].map((number): Step => ["gs.ShowText", { number, text: "Masuk", duration: 30 }]));
  Graphics.frameStart = 0;
  const drawn = [1, 2, 3, 4].map(() => {
    const count = stage.texts.filter((text) => text?.bitmap).length;
    runFrames(1);
    return count;
  });
  expect(drawn).toEqual([0, 0, 1, 2]);
});

/** The last column of the text's picture that holds something, or -1. */
function lastInkColumn(): number {
  const bitmap = stage.texts[3]?.bitmap;
  for (let x = (bitmap?.width ?? 0) - 1; x >= 0; x--) {
    for (let y = 0; y < bitmap!.height; y++) if (bitmap!.isPixelSet(x, y)) return x;
  }
  return -1;
}

it("shows what a variable held at the command, also when others use the variables and the window grows", () => {
  openTestStage();
  const { variableStore } = GameManager;
  // A text whose look is set first is there but hidden.
  run(["gs.ChangeTextSettings", { ...at3, font: "Verdana", size: 20, fieldFlags: {} }]);
  const { context } = stage.interpreter;
  variableStore.setStringValueAtIndex(0, 0, "Masuk", 0, context);
  run(["gs.ShowText", { ...at3, text: "{LT:1}", position: { x: 0, y: 0 }, duration: 0 }]);

  variableStore.setStringValueAtIndex(0, 0, "", 0, context);
  runFrames(2);
  expect(lastInkColumn()).toBeGreaterThan(0);
  Graphics.onResize(2560, 1440);
  runFrames(2);
  expect(stage.texts[3]?.bitmap?.isSharp).toBe(true);
  expect(lastInkColumn()).toBeGreaterThan(0);
});

it("lets a shadow fall as far as its look says, and draws it once", () => {
  openTestStage();
  const ends = [1, 20].map((shadowOffsetX) => {
    const look = { ...at3, font: "Verdana", size: 20, shadow: 1, shadowOffsetX, padding: [0, 0, 50, 0] };
    run(
      ["gs.ChangeTextSettings", { ...look, fieldFlags: {} }],
      ["gs.ShowText", { ...at3, text: "I", position: { x: 0, y: 0 }, duration: 0 }],
    );
    return lastInkColumn();
  });
  expect(ends[1]! - ends[0]!).toBe(19);
  const redraw = vi.spyOn(stage.texts[3]!.behavior, "redraw");
  runFrames(2);
  expect(redraw).not.toHaveBeenCalled();
});
