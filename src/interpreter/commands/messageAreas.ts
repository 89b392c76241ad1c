import { gs } from "../../namespaces";
import type { Object_Scene } from "../../objects/Object_Scene";
import { SceneManager, UIManager } from "../../services";
import type { Object_Message } from "../../ui/framework/Object_Message";
import type { Command, Flag } from "../Command";
import type { Value } from "../Component_CommandValues";
import { targetMessage } from "./messageTarget";

interface Box {
  x: number;
  y: number;
  size: { width: number; height: number };
}

interface MessageAreaParams {
  number: Value<number>;
  numberDomain: string;
  box: Box;
}

/** Makes a place on the screen that messages can be written into. A number that is taken stays as it is. */
function commandCreateMessageArea(this: Command<MessageAreaParams>): void {
  const { interpreter, params } = this;
  const { scene } = interpreter;
  const number = interpreter.numberValueOf(params.number);
  scene.behavior.changeMessageAreaDomain(params.numberDomain);
  if (scene.messageAreas[number]) return;
  const id = `customGameMessage_${number}`;
  const area = new gs.Object_MessageArea();
  area.layout = UIManager.createControlFromDescriptor(
    { type: "ui.CustomGameMessage", id, params: { id } },
    area,
  );
  area.message = SceneManager.objectById(`${id}_message`) as Object_Message;
  area.addObject(area.layout);
  scene.messageAreaContainer.setObject(area, number);
  placeArea(scene, number, params.box);
}

function commandSetMessageArea(this: Command<MessageAreaParams>): void {
  const { interpreter, params } = this;
  placeArea(interpreter.scene, interpreter.numberValueOf(params.number), params.box);
}

function placeArea(scene: Object_Scene, number: number, { x, y, size }: Box): void {
  const layout = scene.messageAreas[number]?.layout;
  if (!layout) return;
  layout.dstRect.set(x, y, size.width, size.height);
  layout.needsUpdate = true;
}

function commandEraseMessageArea(this: Command<MessageAreaParams>): void {
  const { interpreter, params } = this;
  const { scene } = interpreter;
  const number = interpreter.numberValueOf(params.number);
  scene.behavior.changeMessageAreaDomain(params.numberDomain);
  const area = scene.messageAreas[number];
  area?.layout?.dispose();
  area?.dispose();
  scene.messageAreaContainer.setObject(null, number);
}

interface SetTargetMessageParams {
  /** 0 names an object by `id`, 1 a message area by `number`. */
  type: 0 | 1;
  id: string;
  number: Value<number>;
  numberDomain: string;
  /** Takes away what stands there. */
  clear: Flag;
}

/** Sends all messages that follow somewhere else, also those of whoever called these commands. */
function commandSetTargetMessage(this: Command<SetTargetMessageParams>): void {
  const { interpreter, params } = this;
  const { type, id, number, numberDomain, clear } = params;
  interpreter.scene.behavior.changeMessageAreaDomain(numberDomain);
  interpreter.settings.message.target =
    type === 1 ? { type, id: interpreter.numberValueOf(number) } : { type, id };
  const message = targetMessage(interpreter);
  if (!message) return;
  if (clear) message.behavior.clear();
  message.visible = true;
}

export const messageAreaCommands = {
  "gs.CreateMessageArea": commandCreateMessageArea,
  "gs.SetMessageArea": commandSetMessageArea,
  "gs.EraseMessageArea": commandEraseMessageArea,
  "gs.SetTargetMessage": commandSetTargetMessage,
};
