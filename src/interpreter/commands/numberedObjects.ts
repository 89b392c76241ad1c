import type { Object_DomainContainer } from "../../objects/Object_DomainContainer";
import type { Object_Scene } from "../../objects/Object_Scene";
import type { NumberedKind } from "../../objects/stageKinds";
import { GameManager } from "../../services";
import type { Command } from "../Command";
import type { Component_CommandObjects } from "../Component_CommandObjects";
import type { Value } from "../Component_CommandValues";
import { objectCommand } from "./objectCommand";
import { disappearDefaults, type TransitionParams, withDefaults } from "./transitions";

/**
 * Number and object domain of a picture, text or other numbered object. Each domain has its own numbers. Without
 * `numberDomain`, the scene's current domain is used.
 */
export interface NumberedParams {
  number?: Value<number>;
  numberDomain?: string | null;
}

type NumberedObject<Kind extends NumberedKind> = NonNullable<Object_Scene[`${Kind}s`][number]>;

/** Makes the command's object domain the current domain of `kind`, and returns the domain. */
export function selectDomain(
  { scene }: Component_CommandObjects,
  kind: NumberedKind,
  { numberDomain }: NumberedParams,
): string {
  const domain = numberDomain ?? scene.behavior.objectDomain;
  scene[`${kind}Container`].behavior.changeDomain(domain);
  return domain;
}

/** Returns the object with the number and domain in `params`. Also makes this domain the current one of `kind`. */
export function selectNumberedObject<Kind extends NumberedKind>(
  interpreter: Component_CommandObjects,
  kind: Kind,
  params: NumberedParams,
): NumberedObject<Kind> | null {
  const domain = selectDomain(interpreter, kind, params);
  const container: Object_DomainContainer = interpreter.scene[`${kind}Container`];
  return container.get(domain, interpreter.numberValueOf(params.number)) as NumberedObject<Kind> | null;
}

/**
 * Like `selectNumberedObject`, but disposes a disappearing object and returns null, because the end of the exit
 * animation would remove new content.
 */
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

/** Returns `selectNumberedObject` for a fixed `kind`. */
export function createFinder<Kind extends NumberedKind>(
  kind: Kind,
): (interpreter: Component_CommandObjects, params: NumberedParams) => NumberedObject<Kind> | null {
  return (interpreter, params) => selectNumberedObject(interpreter, kind, params);
}

type StagedKind = "picture" | "text" | "video" | "hotspot";

/** Adds an object to the scene with the number and domain in `params`, and returns the object. */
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

/** Returns a command handler that erases an object. After the exit animation, the object's number is free. */
export function erasureCommand(
  kind: "picture" | "text" | "video",
): (this: Command<NumberedParams & TransitionParams>) => void {
  return objectCommand(createFinder(kind), (interpreter, object, params: TransitionParams) =>
    interpreter.eraseObject(object, withDefaults(params, disappearDefaults(GameManager.defaults[kind]))),
  );
}
