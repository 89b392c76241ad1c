import { formula } from "../../runtime/Formula";
import { SceneManager } from "../../services";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { Component_NumberInput } from "../behaviours/Component_NumberInput";
import type { Component_TextInput } from "../behaviours/Component_TextInput";
import type { Placeholder, UIDescriptor } from "../framework/descriptors";
import type { Object_UIElement } from "../framework/Object_UIElement";

/** Control that shows the entered characters. It has either `numberInput` or `textInput`. */
type EntryField = Object_UIElement & {
  numberInput?: Component_NumberInput;
  textInput?: Component_TextInput;
};

const KEY_Z_INDEX = 5000;
/** Space above and below the word on a key, so that the key is easier to tap. */
export const WORD_KEY_PADDING = 10;

/** Returns a square key that is highlighted under the pointer. */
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
        zIndex: KEY_Z_INDEX,
        action,
      },
      {
        type: "ui.Text",
        style,
        text: ({ text }: { text: string }) => text,
        sizeToFit: true,
        alignmentX: "center",
        alignmentY: "center",
        zIndex: KEY_Z_INDEX,
      },
    ],
  };
}

/** Returns a text that works as a key, such as "Confirm". */
export function wordKeyText(text: string, action: UIDescriptor["action"]): UIDescriptor {
  return {
    type: "ui.Text",
    style: "regularUIText",
    text,
    textPadding: [6, WORD_KEY_PADDING, 6, WORD_KEY_PADDING],
    sizeToFit: true,
    zIndex: KEY_Z_INDEX,
    action,
  };
}

function wordKey(text: string, action: UIDescriptor["action"], focus?: Partial<UIDescriptor>): UIDescriptor {
  return { type: "ui.FreeLayout", sizeToFit: true, controls: [{ ...wordKeyText(text, action), ...focus }] };
}

/** Returns the "Confirm" key, which ends the input. It has the focus, so the Return key of a keyboard activates it. */
function confirmKey(action: ActionRecord): UIDescriptor {
  return wordKey("Confirm", action, { focusable: true, initialFocus: true });
}

const keyTarget: Placeholder = ({ target }: { target: ActionRecord["target"] }) => target;

/** Returns an action that emits "accept" with the entered value. `read` gets the value from the control `fieldId`. */
function acceptInputAction(
  fieldId: "numberField" | "textField",
  name: "number" | "text",
  read: (field: EntryField) => string | undefined,
): ActionRecord {
  const enteredValue = (): string => {
    const field = SceneManager.objectById(fieldId) as EntryField | null;
    return (field && read(field)) ?? "";
  };
  return {
    name: "emitEvent",
    params: {
      name: "accept",
      source: formula((label) => label.parent?.parent?.parent),
      data: { [name]: formula(enteredValue) },
    },
  };
}

/** Returns the templates of the keys in the dialogs for numbers and texts. */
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
