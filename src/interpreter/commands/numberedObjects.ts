import type { Object_DomainContainer } from "../../objects/Object_DomainContainer";
import type { Object_Scene } from "../../objects/Object_Scene";
import type { NumberedKind } from "../../objects/stageKinds";
import { GameManager } from "../../services";
import type { Command } from "../Command";
import type { Component_CommandObjects } from "../Component_CommandObjects";
import type { Value } from "../Component_CommandValues";
import { objectCommand } from "./objectCommand";
import { disappearDefaults, type TransitionParams, withDefaults } from "./transitions";

/** Names one object of a kind: numbers count within a domain, and what names no domain shares the nameless one. */
export interface NumberedParams {
  number?: Value<number>;
  numberDomain?: string | null;
}

type NumberedObject<Kind extends NumberedKind> = NonNullable<Object_Scene[`${Kind}s`][number]>;

/** Makes the domain that a command means the last one of its kind, for what cannot name any, and gives its name. */
export function selectDomain(
  { scene }: Component_CommandObjects,
  kind: NumberedKind,
  { numberDomain }: NumberedParams,
): string {
  const domain = numberDomain ?? scene.behavior.objectDomain;
  scene[`${kind}Container`].behavior.changeDomain(domain);
  return domain;
}

/** Selects the domain that a command means, and gives what stands there at its number. */
export function selectNumberedObject<Kind extends NumberedKind>(
  interpreter: Component_CommandObjects,
  kind: Kind,
  params: NumberedParams,
): NumberedObject<Kind> | null {
  const domain = selectDomain(interpreter, kind, params);
  const container: Object_DomainContainer = interpreter.scene[`${kind}Container`];
  return container.get(domain, interpreter.numberValueOf(params.number)) as NumberedObject<Kind> | null;
}

/** The same for commands that show something: what is on its way out ends at once, so that nothing ends with it. */
export function selectReusableObject<Kind extends NumberedKind>(
  interpreter: Component_CommandObjects,
  kind: Kind,
  params: NumberedParams,
): NumberedObject<Kind> | null {
  const object = selectNumberedObject(interpreter, kind, params);
  if (!object || !("isLeaving" in object && object.isLeaving)) return object;
  object.dispose();
  return null;
}

/** Makes the function by which the commands of a kind find their object. */
export function createFinder<Kind extends NumberedKind>(
  kind: Kind,
): (interpreter: Component_CommandObjects, params: NumberedParams) => NumberedObject<Kind> | null {
  return (interpreter, params) => selectNumberedObject(interpreter, kind, params);
}

type StagedKind = "picture" | "text" | "video" | "hotspot";

/** Puts an object at the command's number, and gives it back. */
export function putNumberedObject<Staged extends NumberedObject<StagedKind>>(
  interpreter: Component_CommandObjects,
  kind: StagedKind,
  object: Staged,
  params: NumberedParams,
): Staged {
  object.domain = selectDomain(interpreter, kind, params);
  const number = interpreter.numberValueOf(params.number);
  const container: Object_DomainContainer = interpreter.scene[`${kind}Container`];
  container.put(object.domain, number, object);
  return object;
}

/** Makes the handler that erases objects of a kind. Their number is free when they have gone. */
export function erasureCommand(
  kind: "picture" | "text" | "video",
): (this: Command<NumberedParams & TransitionParams>) => void {
  return objectCommand(createFinder(kind), (interpreter, object, params: TransitionParams) =>
    interpreter.eraseObject(object, withDefaults(params, disappearDefaults(GameManager.defaults[kind]))),
  );
}
