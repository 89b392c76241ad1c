import { type Formula, formula } from "../../runtime/Formula";
import type { ChoiceEntry } from "../../runtime/SceneData";
import { Graphics } from "../../services";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { selfAndAncestors } from "../values/selfAndAncestors";
import { getDataFields } from "./DataSources";
import { buttonLabel, fitTextFormula } from "./labels";
import { entryAtRowOf, rowOf } from "./rowOf";

export function currentChoices(): ChoiceEntry[] {
  return getDataFields().scene?.choices ?? [];
}

/** Returns a formula that enables or disables a new choice, and stores the frame number for `acceptsTaps`. */
export function enableChoiceFormula(): Formula {
  return formula((row, _d, _value, { onInitialize }) => {
    if (!onInitialize) return;
    row.ui.enabled = entryAtRowOf(row, currentChoices())?.isEnabled ?? false;
    row.numbers = [Graphics.frameCount];
  });
}

const IGNORED_FRAMES = 20;

/** Returns false in the first frames of a choice, because an early tap was meant for the previous message. */
function acceptsTaps(window: Object_UIElement): boolean {
  const [openedAt = 0] = rowOf(window)?.numbers ?? [];
  return Graphics.frameCount >= openedAt + IGNORED_FRAMES;
}

function showChoiceText(label: Object_UIElement): void {
  const { text = "", variableContext = null } = entryAtRowOf(label, currentChoices()) ?? {};
  (label as Object_Text).textRenderer.variableContext = variableContext;
  (label as Object_Text).text = text;
}

/**
 * Returns the window of a choice and the text on it. A tap emits "selectionAccept" on the choice box, which is usually
 * `boxLevel` levels above the tapped control.
 */
export function choiceButtonControls(
  boxLevel: number,
  frame: UIDescriptor["frame"],
  textKeys?: Partial<UIDescriptor>,
): UIDescriptor[] {
  return [
    {
      type: "ui.SelectableWindow",
      frame,
      inheritProperties: true,
      zIndex: 4999,
      params: { action: acceptChoiceAction(boxLevel) },
    },
    buttonLabel({
      formulas: [formula(showChoiceText), fitTextFormula()],
      ...textKeys,
    }),
  ];
}

/**
 * Returns the scene's choice box if it contains the control, and otherwise the ancestor at `boxLevel`. The choice box is
 * at another level if a host page has put the built-in box into a control of its own.
 */
function choiceBoxOf(control: Object_UIElement, boxLevel: number): Partial<Object_UIElement> | undefined {
  const ancestors = [...selfAndAncestors(control)];
  return (
    ancestors.find((ancestor) => ancestor === getDataFields().scene?.choiceWindow) ?? ancestors[boxLevel]
  );
}

/** Returns an action that emits "selectionAccept" with the tapped choice. */
function acceptChoiceAction(boxLevel: number): ActionRecord {
  return {
    condition: { field: formula(acceptsTaps), equalTo: true },
    name: "emitEvent",
    params: {
      name: "selectionAccept",
      source: formula((frame) => choiceBoxOf(frame, boxLevel)),
      data: formula((frame) => entryAtRowOf(frame, currentChoices())),
    },
  };
}
