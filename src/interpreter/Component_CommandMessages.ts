import { DEFAULT_DOMAIN } from "../components/Component_DomainContainer";
import { Point } from "../engine/platform/Point";
import { bottomMessageBox, fullScreenMessageBox } from "../runtime/messageBoxes";
import { SceneManager } from "../services";
import type { MessageSettings } from "../ui/framework/MessageSettings";
import type { Object_Message } from "../ui/framework/Object_Message";
import type { Object_UIElement } from "../ui/framework/Object_UIElement";
import type { CommandList } from "./Command";
import { Component_CommandObjects } from "./Component_CommandObjects";

/** Where messages are written: 0 the object of an id, 1 the message area of a number in a domain. */
type MessageTarget = { type: 0; id: string } | { type: 1; id: number; domain?: string };

/** Shared with everything that an interpreter calls, so a message target set in a common event holds for its caller. */
export interface InterpreterSettings {
  message: { target: MessageTarget | null };
  screen: { pan: Point };
}

const QUESTION_COMMANDS = ["gs.InputNumber", "gs.InputText", "gs.InputName", "vn.Choice"];

/** Where an interpreter's messages are written. What does not exist is null. */
export abstract class Component_CommandMessages extends Component_CommandObjects {
  settings: InterpreterSettings = { message: { target: null }, screen: { pan: new Point(0, 0) } };

  /** The control that commands write into; where their target does not exist it is the usual one. */
  targetMessage(): Object_Message | null {
    return this.findTargetElement("message") as Object_Message | null;
  }

  /** The same, but for a message area all that stands in it. */
  targetMessageBox(): Object_UIElement | null {
    return this.findTargetElement("layout");
  }

  private findTargetElement(partOfArea: "message" | "layout"): Object_UIElement | null {
    const { target } = this.settings.message;
    if (target?.type !== 1) return findControl(target?.id) ?? this.messageObject();
    const { id, domain = DEFAULT_DOMAIN } = target;
    return this.scene.messageAreaContainer.get(domain, id)?.[partOfArea] ?? this.messageObject();
  }

  /** Whether the command at a place of a list asks about the message before it, which then stays for the answer. */
  isMessageCommand(index: number, commands: CommandList): boolean {
    return QUESTION_COMMANDS.includes(commands[index]?.id ?? "");
  }

  messageSettings(): MessageSettings | null {
    return this.targetMessage()?.settings ?? null;
  }

  /** The control that is written into while no other is chosen. Where the scene has no interface yet, it is built now. */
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

  /** The box of an id; without one the box around the usual control. */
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
