import { beforeEach, expect, it } from "vitest";
import { openTestStage, run, runFrames, stage } from "../../../tests/testStage";

beforeEach(openTestStage);

it("comes with the first letter of a message, not before it", () => {
  const box = { x: 100, y: 500, size: { width: 800, height: 100 } };
  run(
    ["gs.CreateMessageArea", { number: 0, numberDomain: "", box }],
    ["gs.SetTargetMessage", { type: 1, number: 0, numberDomain: "", clear: 1 }],
    ["gs.WaitCommand", { time: 3 }],
    ["gs.ShowMessage", { message: "Halo.", characterId: 0 }],
  );
  const seen: boolean[] = [];
  for (let frame = 0; frame < 8; frame++) {
    runFrames(1);
    const { layout, message: control } = stage.messageAreas[0]!;
    const caret = layout!.controls![1]!;
    seen.push(caret.visible);
    expect(caret.visible && control!.textRenderer.page.length === 0).toBe(false);
  }
  expect(seen.at(-1)).toBe(true);
});
