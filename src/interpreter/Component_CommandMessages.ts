import { DEFAULT_DOMAIN } from "../components/Component_DomainContainer";
import { Point } from "../engine/platform/Point";
import { bottomMessageBox, fullScreenMessageBox } from "../runtime/messageBoxes";
import { SceneManager } from "../services";
import type { MessageSettings } from "../ui/framework/MessageSettings";
import type { Object_Message } from "../ui/framework/Object_Message";
import type { Object_UIElement } from "../ui/framework/Object_UIElement";
import type { CommandList } from "./Command";
import { Component_CommandObjects } from "./Component_CommandObjects";

/**
 * UI control that shows messages. `type` 0: the control with this `id`. 1: the message area with the number `id` in
 * `domain`.
 */
type MessageTarget = { type: 0; id: string } | { type: 1; id: number; domain?: string };

/**
 * Settings that called interpreters share with their callers. A message target set in a common event thus also applies
 * to its caller.
 */
export interface InterpreterSettings {
  message: { target: MessageTarget | null };
  screen: { pan: Point };
}

const QUESTION_COMMANDS = ["gs.InputNumber", "gs.InputText", "gs.InputName", "vn.Choice"];
const INPUT_COMMANDS = ["gs.InputNumber", "gs.InputText", "vn.Choice", "vn.ShowChoices"];

/** Finds the UI controls that show an interpreter's messages. The methods return `null` for a missing control. */
export abstract class Component_CommandMessages extends Component_CommandObjects {
  settings: InterpreterSettings = { message: { target: null }, screen: { pan: new Point(0, 0) } };

  /**
   * Returns the control that shows messages: the selected target or, if the target does not exist, the default control.
   */
  targetMessage(): Object_Message | null {
    return this.findTargetElement("message") as Object_Message | null;
  }

  /** Returns the whole layout if the target is a message area, otherwise the result of `targetMessage`. */
  targetMessageBox(): Object_UIElement | null {
    return this.findTargetElement("layout");
  }

  private findTargetElement(partOfArea: "message" | "layout"): Object_UIElement | null {
    const { target } = this.settings.message;
    if (target?.type !== 1) return findControl(target?.id) ?? this.messageObject();
    const { id, domain = DEFAULT_DOMAIN } = target;
    return this.scene.messageAreaContainer.get(domain, id)?.[partOfArea] ?? this.messageObject();
  }

  /** Whether the command at `index` keeps the previous message visible until the player answers its question. */
  isMessageCommand(index: number, commands: CommandList): boolean {
    return QUESTION_COMMANDS.includes(commands[index]?.id ?? "");
  }

  /** Whether the command at `index` prepares or asks a question. */
  isInputDataCommand(index: number, commands: CommandList): boolean {
    return INPUT_COMMANDS.includes(commands[index]?.id ?? "");
  }

  messageSettings(): MessageSettings | null {
    return this.targetMessage()?.settings ?? null;
  }

  /** Returns the default control for messages. First builds the scene's interface if it does not exist. */
  messageObject(): Object_Message | null {
    this.scene.behavior.ensureInterface();
    return findControl(this.messageObjectId());
  }

  messageObjectId(): string {
    return this.currentMessageBox().messageId;
  }

  messageObjectADV(): Object_Message | null {
    return findControl(bottomMessageBox.messageId);
  }

  messageObjectNVL(): Object_Message | null {
    return findControl(fullScreenMessageBox.messageId);
  }

  /** Returns the message box with this id. Without an id, returns the box that contains `messageObject`. */
  messageBoxObject(id?: string): Object_UIElement | null {
    return findControl(id || this.currentMessageBox().id);
  }

  private currentMessageBox(): typeof bottomMessageBox {
    return this.scene.layout?.visible ? bottomMessageBox : fullScreenMessageBox;
  }
}

function findControl<Control extends Object_UIElement>(id: string | undefined): Control | null {
  return id ? (SceneManager.objectById(id) as Control | null) : null;
}
