import { formula } from "../../runtime/Formula";
import { SceneManager } from "../../services";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { Component_NumberInput } from "../behaviours/Component_NumberInput";
import type { Component_TextInput } from "../behaviours/Component_TextInput";
import type { Placeholder, UIDescriptor } from "../framework/descriptors";
import type { Object_UIElement } from "../framework/Object_UIElement";

/** The row of places in a box, with the component that types into it. */
type EntryField = Object_UIElement & {
  numberInput?: Component_NumberInput;
  textInput?: Component_TextInput;
};

const ABOVE_WINDOW = 5000;
/** Above and below a word. */
export const WORD_KEY_PADDING = 10;

/** A square key that shines under the pointer. */
function characterKey(size: number, style: string, action: UIDescriptor["action"]): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    sizeToFit: true,
    controls: [
      {
        type: "ui.Frame",
        style: "selectableWindowShadow",
        frame: [0, 0, size, size],
        padding: [-16, -16, -16, -16],
        zIndex: ABOVE_WINDOW,
        action,
      },
      {
        type: "ui.Text",
        style,
        text: ({ text }: { text: string }) => text,
        sizeToFit: true,
        alignmentX: "center",
        alignmentY: "center",
        zIndex: ABOVE_WINDOW,
      },
    ],
  };
}

/** A word to press, with room around it for a finger. */
export function wordKeyText(text: string, action: UIDescriptor["action"]): UIDescriptor {
  return {
    type: "ui.Text",
    style: "regularUIText",
    text,
    textPadding: [6, WORD_KEY_PADDING, 6, WORD_KEY_PADDING],
    sizeToFit: true,
    zIndex: ABOVE_WINDOW,
    action,
  };
}

/** A key with a word on it. */
function wordKey(text: string, action: UIDescriptor["action"], keys?: Partial<UIDescriptor>): UIDescriptor {
  return { type: "ui.FreeLayout", sizeToFit: true, controls: [{ ...wordKeyText(text, action), ...keys }] };
}

/** The key that ends an input. Return presses it as well. */
function confirmKey(action: ActionRecord): UIDescriptor {
  return wordKey("Confirm", action, { focusable: true, initialFocus: true });
}

const keyTarget: Placeholder = ({ target }: { target: ActionRecord["target"] }) => target;

/** Action of the key that ends the input: its box tells what was typed. */
function acceptInputAction(
  fieldId: "numberField" | "textField",
  name: "number" | "text",
  read: (field: EntryField) => string | undefined,
): ActionRecord {
  const typed = (): string => {
    const field = SceneManager.objectById(fieldId) as EntryField | null;
    return (field && read(field)) ?? "";
  };
  return {
    name: "emitEvent",
    params: {
      name: "accept",
      source: formula((label) => label.parent?.parent?.parent),
      data: { [name]: formula(typed) },
    },
  };
}

/** The keys that the boxes for numbers and texts are made of. */
export function inputKeys(): Record<string, UIDescriptor> {
  return {
    "ui.Number": characterKey(70, "numberInputDigitText", {
      name: "action_addNumber",
      target: keyTarget,
      params: { number: ({ number }: { number: number }) => number },
    }),
    "ui.NumberBackspace": wordKey("Back", { name: "action_removeNumber", target: keyTarget }),
    "ui.NumberAccept": confirmKey(
      acceptInputAction("numberField", "number", ({ numberInput }) => numberInput?.number),
    ),
    "ui.Letter": characterKey(50, "textInputLetterText", {
      name: "action_addLetter",
      target: keyTarget,
      params: { letter: ({ text }: { text: string }) => text },
    }),
    "ui.TextBackspace": wordKey("Back", { name: "action_removeLetter", target: keyTarget }),
    "ui.TextAccept": confirmKey(acceptInputAction("textField", "text", ({ textInput }) => textInput?.text)),
  };
}
