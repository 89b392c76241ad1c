import type { Rect } from "../../engine/platform/Rect";
import { gs } from "../../namespaces";
import type { Object_MessageArea } from "../../objects/Object_MessageArea";
import { SceneManager, UIManager } from "../../services";
import type { Object_Message } from "../../ui/framework/Object_Message";
import type { Command, Flag } from "../Command";
import type { Value } from "../Component_CommandValues";
import { logAndClearMessage, logPendingText } from "./messages";
import { selectDomain, selectNumberedObject } from "./numberedObjects";
import { type BoxParams, rectOf } from "./placing";

interface MessageAreaParams {
  number: Value<number>;
  numberDomain: string;
  box: BoxParams;
}

/** Creates a message area on the screen, unless its number is already in use. */
function commandCreateMessageArea(this: Command<MessageAreaParams>): void {
  const { interpreter, params } = this;
  const { scene } = interpreter;
  if (selectNumberedObject(interpreter, "messageArea", params)) return;
  const number = interpreter.numberValueOf(params.number);
  const domain = selectDomain(interpreter, "messageArea", params);
  scene.messageAreaContainer.put(domain, number, buildMessageArea(domain, number, rectOf(params.box)));
}

/** Creates a message area with an empty message control. The control's id contains `number`. */
export function buildMessageArea(domain: string, number: number, rect: Rect): Object_MessageArea {
  const id = `customGameMessage_${number}`;
  const descriptor = { type: "ui.CustomGameMessage", id, params: { id } };
  const area = new gs.Object_MessageArea();
  area.layout = UIManager.createControlFromDescriptor(descriptor, area);
  area.layout.dstRect.set(rect);
  area.message = SceneManager.objectById(`${id}_message`) as Object_Message;
  area.message.domain = domain;
  return area;
}

function commandSetMessageArea(this: Command<MessageAreaParams>): void {
  const { interpreter, params } = this;
  const area = interpreter.scene.messageAreas[interpreter.numberValueOf(params.number)];
  area?.layout?.dstRect.set(rectOf(params.box));
}

function commandEraseMessageArea(this: Command<MessageAreaParams>): void {
  const { interpreter, params } = this;
  const area = selectNumberedObject(interpreter, "messageArea", params);
  if (area?.message) logPendingText(area.message);
  if (area) interpreter.scene.messageAreaContainer.disposeAndRemove(area);
}

interface SetTargetMessageParams {
  /** 0: the control with this `id`. 1: the message area with this `number`. */
  type: 0 | 1;
  id: string;
  number: Value<number>;
  numberDomain: string;
  /** Whether to remove the messages that the control already shows. */
  clear: Flag;
}

/** Selects the control for later messages of this interpreter and its callers, and makes the control visible. */
function commandSetTargetMessage(this: Command<SetTargetMessageParams>): void {
  const { interpreter, params } = this;
  const { type, id, number, clear } = params;
  const domain = selectDomain(interpreter, "messageArea", params);
  interpreter.settings.message.target =
    type === 1 ? { type, id: interpreter.numberValueOf(number), domain } : { type, id };
  const control = interpreter.targetMessage();
  if (!control) return;
  if (clear) logAndClearMessage(control);
  control.visible = true;
}

export const messageAreaCommands = {
  "gs.CreateMessageArea": commandCreateMessageArea,
  "gs.SetMessageArea": commandSetMessageArea,
  "gs.EraseMessageArea": commandEraseMessageArea,
  "gs.SetTargetMessage": commandSetTargetMessage,
};
