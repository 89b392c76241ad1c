import { type Formula, formula } from "../../runtime/Formula";
import type { ChoiceEntry } from "../../runtime/SceneData";
import { Graphics } from "../../services";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { getDataFields } from "./DataSources";
import { buttonLabel, fitTextFormula } from "./labels";
import { entryAtRowOf, rowOf } from "./rowOf";

/** The choices that the scene offers now. */
export function currentChoices(): ChoiceEntry[] {
  return getDataFields().scene?.choices ?? [];
}

/** Formula of a row: whether its choice can be taken is settled when the box opens. The row keeps that frame. */
export function enableChoiceFormula(): Formula {
  return formula((row, _d, _value, { onInitialize }) => {
    if (!onInitialize) return;
    row.ui.enabled = entryAtRowOf(row, currentChoices())?.isEnabled ?? false;
    row.numbers = [Graphics.frameCount];
  });
}

const GRACE_FRAMES = 20;

/** A tap that was meant for the message before must not choose. */
function acceptsTaps(window: Object_UIElement): boolean {
  const [openedAt = 0] = rowOf(window)?.numbers ?? [];
  return Graphics.frameCount >= openedAt + GRACE_FRAMES;
}

function showChoiceText(label: Object_UIElement): void {
  const { text = "", variableContext = null } = entryAtRowOf(label, currentChoices()) ?? {};
  (label as Object_Text).textRenderer.variableContext = variableContext;
  (label as Object_Text).text = text;
}

/** The window that takes a choice, and the text on it. */
export function choiceControls(
  frame: UIDescriptor["frame"],
  textKeys?: Partial<UIDescriptor>,
): UIDescriptor[] {
  return [
    {
      type: "ui.SelectableWindow",
      frame,
      inheritProperties: true,
      zIndex: 4999,
      params: { action: acceptChoiceAction() },
    },
    buttonLabel({
      formulas: [formula(showChoiceText), fitTextFormula()],
      ...textKeys,
    }),
  ];
}

/** The box tells which choice was taken. */
function acceptChoiceAction(): ActionRecord {
  return {
    condition: { field: formula(acceptsTaps), equalTo: true },
    name: "emitEvent",
    params: {
      name: "selectionAccept",
      source: formula(() => getDataFields().scene?.choiceWindow),
      data: formula((frame) => entryAtRowOf(frame, currentChoices())),
    },
  };
}
