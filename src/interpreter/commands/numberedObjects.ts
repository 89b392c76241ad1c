import { CallBack } from "../../engine/platform/CallBack";
import type { Object_DomainContainer } from "../../objects/Object_DomainContainer";
import { Object_ImageMap } from "../../objects/Object_ImageMap";
import type { Object_Scene } from "../../objects/Object_Scene";
import type { NumberedKind } from "../../objects/stageKinds";
import { GameManager } from "../../services";
import type { Command } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import { objectCommand } from "./objectCommand";
import { disappearing, type TransitionParams, transitionOf } from "./transitions";

/** Names one object of a kind: numbers count within a domain, and what names no domain shares the nameless one. */
export interface NumberedParams {
  number?: Value<number>;
  numberDomain?: string | null;
}

type NumberedObject<Kind extends NumberedKind> = NonNullable<Object_Scene[`${Kind}s`][number]>;

/** The domain that a command means. It is then the last one of its kind, for what cannot name any. */
export function domainOf(
  { scene }: Component_CommandInterpreter,
  kind: NumberedKind,
  { numberDomain }: NumberedParams,
): string {
  const domain = numberDomain ?? scene.behavior.objectDomain;
  scene[`${kind}Container`].behavior.changeDomain(domain);
  return domain;
}

/** What stands at a command's number. */
export function findNumbered<Kind extends NumberedKind>(
  interpreter: Component_CommandInterpreter,
  kind: Kind,
  params: NumberedParams,
): NumberedObject<Kind> | null {
  const domain = domainOf(interpreter, kind, params);
  const container: Object_DomainContainer = interpreter.scene[`${kind}Container`];
  return container.get(domain, interpreter.numberValueOf(params.number)) as NumberedObject<Kind> | null;
}

/** The same for commands that show something: what is on its way out makes room at once, so that nothing ends with it. */
export function findStaying<Kind extends NumberedKind>(
  interpreter: Component_CommandInterpreter,
  kind: Kind,
  params: NumberedParams,
): NumberedObject<Kind> | null {
  const object = findNumbered(interpreter, kind, params);
  if (!object || !("isLeaving" in object && object.isLeaving)) return object;
  object.dispose();
  return null;
}

/** Makes the function by which the commands of a kind find their object. */
export function finderOf<Kind extends NumberedKind>(
  kind: Kind,
): (interpreter: Component_CommandInterpreter, params: NumberedParams) => NumberedObject<Kind> | null {
  return (interpreter, params) => findNumbered(interpreter, kind, params);
}

type StagedKind = "picture" | "text" | "video" | "hotspot";

/** Puts an object at the command's number, and gives it back. */
export function putNumbered<Staged extends NumberedObject<StagedKind>>(
  interpreter: Component_CommandInterpreter,
  kind: StagedKind,
  object: Staged,
  params: NumberedParams,
): Staged {
  object.domain = domainOf(interpreter, kind, params);
  const number = interpreter.numberValueOf(params.number);
  const container: Object_DomainContainer = interpreter.scene[`${kind}Container`];
  container.put(object.domain, number, object);
  return object;
}

type ErasableKind = "picture" | "text" | "video";

/** Lets an object disappear; its number is free when it has gone. */
export function eraseNumbered(
  interpreter: Component_CommandInterpreter,
  kind: ErasableKind,
  object: NumberedObject<ErasableKind>,
  params: NumberedParams & TransitionParams,
): void {
  const defaults = disappearing(GameManager.defaults[kind]);
  const { animation, easing, duration } = transitionOf(interpreter, params, defaults);
  const callback = CallBack("onNumberedObjectDisappear", interpreter.scene.behavior);
  object.isLeaving = true;
  if (object instanceof Object_ImageMap) object.close();
  object.animator.disappear(animation, easing, duration, callback);
  interpreter.waitForCompletion(params, duration);
}

/** Makes the handler that erases objects of a kind. */
export function eraseCommand(kind: ErasableKind): (this: Command<NumberedParams & TransitionParams>) => void {
  return objectCommand(finderOf(kind), (interpreter, object, params: NumberedParams & TransitionParams) =>
    eraseNumbered(interpreter, kind, object, params),
  );
}
