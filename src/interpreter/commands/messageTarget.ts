import { DEFAULT_DOMAIN } from "../../components/Component_DomainContainer";
import type { Object_Scene } from "../../objects/Object_Scene";
import { SceneManager } from "../../services";
import type { Object_Message } from "../../ui/framework/Object_Message";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";

/** Where messages are written: 0 the object of an id, 1 the message area of a number in a domain. */
export type MessageTarget = { type: 0; id: string } | { type: 1; id: number; domain?: string };

/** The control in the box at the foot of the screen, or of the full page while the box is hidden. */
export function defaultControl({ layout }: Object_Scene): Object_Message | null {
  return controlById(layout?.visible ? "gameMessage_message" : "nvlGameMessage_message");
}

/** The control that the interpreter's commands act on; where the target does not exist it is the default one. */
export function targetControl(interpreter: Component_CommandInterpreter): Object_Message | null {
  const { target } = interpreter.settings.message;
  const control = target?.type === 1 ? controlOfArea(interpreter.scene, target) : controlById(target?.id);
  return control ?? defaultControl(interpreter.scene);
}

function controlOfArea(
  { messageAreaContainer }: Object_Scene,
  { id, domain = DEFAULT_DOMAIN }: { id: number; domain?: string },
): Object_Message | null {
  return messageAreaContainer.get(domain, id)?.message ?? null;
}

function controlById(id: string | undefined): Object_Message | null {
  return id ? (SceneManager.objectById(id) as Object_Message | null) : null;
}
