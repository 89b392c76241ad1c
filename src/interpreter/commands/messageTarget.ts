import type { Object_Scene } from "../../objects/Object_Scene";
import { SceneManager } from "../../services";
import type { Object_Message } from "../../ui/framework/Object_Message";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";

/** Where messages are written: 0 the object of an id, 1 the message area of a number. */
export type MessageTarget = { type: 0; id: string } | { type: 1; id: number };

/** The message of the box at the foot of the screen, or of the full page while the box is hidden. */
export function defaultMessage({ layout }: Object_Scene): Object_Message | null {
  return messageById(layout?.visible ? "gameMessage_message" : "nvlGameMessage_message");
}

/** The message that the interpreter's commands act on; a target that does not exist leaves the default one. */
export function targetMessage(interpreter: Component_CommandInterpreter): Object_Message | null {
  const { target } = interpreter.settings.message;
  const message =
    target?.type === 1 ? interpreter.scene.messageAreas[target.id]?.message : messageById(target?.id);
  return message ?? defaultMessage(interpreter.scene);
}

function messageById(id: string | undefined): Object_Message | null {
  return id ? (SceneManager.objectById(id) as Object_Message | null) : null;
}
