/*
 * Runs the number and text input dialogs in a test interface and checks what they emit on
 * confirmation. Input comes from taps on the drawn keys or from key states written into `Input`.
 * The stubbed `emitEvent` puts the result into `accepted`, which is cleared before each test
 * together with fresh length limits.
 */
import { beforeEach, expect, it } from "vitest";
import {
  centerOfText,
  createControl,
  openTestInterface,
  runFrame,
  settleLayout,
  tap,
  waitForResources,
} from "../../../tests/testInterface";
import type { Formula } from "../../runtime/Formula";
import { GameManager, Input, RecordManager, SceneManager } from "../../services";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { generateTextInputPages } from "./textInputPages";

let accepted: unknown;

beforeEach(() => {
  accepted = undefined;
  openTestInterface({
    emitEvent: (sender: object, { source, data }: { source: Formula; data: Record<string, Formula> }) => {
      // Source and data arrive as formulas, so they are run against the sender here. The frame of
      // the source shows whether the event came from the whole dialog and not from a control
      // inside it.
      const box = source.exec(sender) as Object_UIElement;
      accepted = [
        box.descriptor?.frame,
        Object.entries(data).map(([name, value]) => [name, value.exec(sender)]),
      ];
    },
  });
  GameManager.tempFields.digits = 3;
  GameManager.tempFields.letters = 4;
});

/**
 * Presses all given keys together for one frame and releases them in the next, so Shift and a
 * letter count as a combination.
 */
function pressKeys(...codes: number[]): void {
  for (const code of codes) Input.keys[code] = 1;
  Input.keyDown = true;
  runFrame();
  for (const code of codes) Input.keys[code] = 2;
  Input.keyUp = true;
  runFrame();
}

const FULL_SCREEN = [0, 0, 1280, 720];

// With a limit of 3, the leading 0 is dropped, 1, 2 and 3 fill the field, 4 is ignored and "Back"
// removes the 3, which leaves "12". The text case uses exactly its 4 characters across two page
// changes.
it.each([
  ["ui.InputNumberBox", ["0", "1", "2", "3", "4", "Back"], "number", "12"],
  ["ui.InputNumberBox", [], "number", ""],
  ["ui.InputTextBox", ["A", "b", "Page", "7", "Page", "Z"], "text", "Ab7Z"],
])("%s emits the characters of the tapped keys: %j", async (type, keys, name, typed) => {
  const box = createControl({ type });
  await waitForResources();
  runFrame();
  for (const key of [...keys, "Confirm"]) {
    tap(...centerOfText(key, box));
    settleLayout();
  }
  expect(accepted).toEqual([FULL_SCREEN, [[name, typed]]]);
});

it.each([
  ["ui.InputNumberBox", "numberField"],
  ["ui.InputTextBox", "textField"],
])("%s fits on the screen with 16 characters", async (type, field) => {
  // On a screen 1280 wide, each of 16 characters gets (1280 - 24) / 16 = 78.5, so a box is 78 - 10
  // = 68 wide instead of 100.
  Object.assign(GameManager.tempFields, { digits: 16, letters: 16 });
  const box = createControl({ type });
  await waitForResources();
  settleLayout();
  const { dstRect, origin } = SceneManager.objectById(field) as Object_UIElement;
  expect(origin.x + dstRect.x).toBeGreaterThan(0);
  expect(centerOfText("Confirm", box)[0]).toBeLessThan(1240);
  const [first, next] = (SceneManager.objectById(field) as Object_UIElement).controls as Object_UIElement[];
  // The box image is control 0 and the character is control 1. A "W" is a wide letter, so it tests
  // that the font shrinks enough to stay clear of the next box.
  const letter = first!.controls![1] as unknown as Object_Text;
  letter.text = "W";
  settleLayout();
  expect(letter.dstRect.width).toBeLessThan(next!.dstRect.x - first!.dstRect.x);
});

// The C is removed again, which leaves "Ab7". Return works because the "Confirm" key has the
// initial focus.
it("the text input accepts letters and digits from the keyboard, and Return confirms them", async () => {
  createControl({ type: "ui.InputTextBox" });
  await waitForResources();
  pressKeys(Input.KEY_SHIFT, Input.KEY_A);
  pressKeys(Input.KEY_B);
  pressKeys(Input.KEY_C);
  pressKeys(Input.KEY_BACK_SPACE);
  pressKeys(Input.KEY_7);
  pressKeys(Input.KEY_RETURN);
  expect(accepted).toEqual([FULL_SCREEN, [["text", "Ab7"]]]);
});

it("the number input accepts digits from the keyboard and from its keypad", async () => {
  createControl({ type: "ui.InputNumberBox" });
  await waitForResources();
  // The A must be ignored and the backspace removes the 3, so "12" remains.
  for (const code of [Input.KEY_1, Input.KEY_NUMPAD2, Input.KEY_3, Input.KEY_BACK_SPACE, Input.KEY_A])
    pressKeys(code);
  pressKeys(Input.KEY_RETURN);
  expect(accepted).toEqual([FULL_SCREEN, [["number", "12"]]]);
});

it("the text input offers the database's characters, or default letters for a page without a text", () => {
  // The nulls give empty pages and are not dropped, so five entries still make five pages.
  const textInputPages = [{ lcId: "gone" }, "äö", "", null, null];
  Object.assign(RecordManager, { system: { textInputPages } });
  expect(generateTextInputPages().map(({ length }) => length)).toEqual([26, 2, 0, 0, 0]);
});
