import type { CommandAction } from "../runtime/commandAction";
import type { Component_CommandInterpreter } from "./Component_CommandInterpreter";

/** Runs the action of a hotspot, choice or timer. A missing label, common event or scene is ignored. */
export function runAction(
  interpreter: Component_CommandInterpreter,
  action: CommandAction,
  isOn: boolean,
  boundNumber = 0,
): void {
  switch (action.type) {
    case 0:
      jumpToActionLabel(interpreter, action);
      break;
    case 1:
      interpreter.callCommonEvent(action.commonEventId ?? "");
      break;
    case 2:
      if (action.switch) interpreter.setBooleanValueTo(action.switch, isOn);
      break;
    case 3:
      if (action.scene) interpreter.callScene(action.scene.uid);
      break;
    case 4:
      if (action.bindValueVariable) interpreter.setNumberValueTo(action.bindValueVariable, boundNumber);
      jumpToActionLabel(interpreter, action);
      break;
  }
}

/** Jumps to the label at `labelIndex`. If the label has moved since the game was saved, searches for it by name. */
export function jumpToActionLabel(
  interpreter: Component_CommandInterpreter,
  { label = "", labelIndex = -1 }: Pick<CommandAction, "label" | "labelIndex">,
): void {
  if (interpreter.optimizedCommands()[labelIndex]?.params.name !== label) {
    interpreter.jumpToLabel(label);
    return;
  }
  interpreter.jumpTo(labelIndex);
  interpreter.endWaits();
}
