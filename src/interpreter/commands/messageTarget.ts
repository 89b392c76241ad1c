import { DEFAULT_DOMAIN } from "../../components/Component_DomainContainer";
import type { Object_MessageArea } from "../../objects/Object_MessageArea";
import type { Object_Scene } from "../../objects/Object_Scene";
import { SceneManager } from "../../services";
import type { Object_Message } from "../../ui/framework/Object_Message";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";

/** Where messages are written: 0 the object of an id, 1 the message area of a number in a domain. */
export type MessageTarget = { type: 0; id: string } | { type: 1; id: number; domain?: string };

/** The message of the box at the foot of the screen, or of the full page while the box is hidden. */
export function defaultMessage({ layout }: Object_Scene): Object_Message | null {
  return messageById(layout?.visible ? "gameMessage_message" : "nvlGameMessage_message");
}

/** The message that the interpreter's commands act on; a target that does not exist leaves the default one. */
export function targetMessage(interpreter: Component_CommandInterpreter): Object_Message | null {
  const { target } = interpreter.settings.message;
  const message = target?.type === 1 ? messageOfArea(interpreter.scene, target) : messageById(target?.id);
  return message ?? defaultMessage(interpreter.scene);
}

function messageOfArea(
  { messageAreaContainer }: Object_Scene,
  { id, domain = DEFAULT_DOMAIN }: { id: number; domain?: string },
): Object_Message | null {
  return (messageAreaContainer.get(domain, id) as Object_MessageArea | null)?.message ?? null;
}

function messageById(id: string | undefined): Object_Message | null {
  return id ? (SceneManager.objectById(id) as Object_Message | null) : null;
}
