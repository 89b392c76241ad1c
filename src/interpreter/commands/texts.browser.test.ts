import { expect, it } from "vitest";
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

function hasInk(): boolean {
  const { bitmap } = stage.texts[3]!;
  if (!bitmap) return false;
  for (let x = 0; x < bitmap.width; x++) {
    for (let y = 0; y < bitmap.height; y++) if (bitmap.isPixelSet(x, y)) return true;
  }
  return false;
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
  expect(hasInk()).toBe(true);
  Graphics.onResize(2560, 1440);
  runFrames(2);
  expect(stage.texts[3]?.bitmap?.isSharp).toBe(true);
  expect(hasInk()).toBe(true);
});
