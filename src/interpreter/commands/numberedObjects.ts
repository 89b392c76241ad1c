import { CallBack } from "../../engine/platform/CallBack";
import type { Object_Scene } from "../../objects/Object_Scene";
import type { NumberedKind } from "../../scenes/Component_SceneStage";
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

/** Makes the command's domain the current one of a kind, and finds what stands at its number. */
export function findNumbered<Kind extends NumberedKind>(
  interpreter: Component_CommandInterpreter,
  kind: Kind,
  { number, numberDomain }: NumberedParams,
): NumberedObject<Kind> | null {
  const objects = interpreter.scene.behavior.changeDomain(kind, numberDomain ?? "");
  const object = objects[interpreter.numberValueOf(number)];
  return object && !object.disposed ? (object as NumberedObject<Kind>) : null;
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

/** Takes an object away at once, so that another may stand there. Whoever waits for an image map goes on. */
export function endObject(object: NumberedObject<"picture"> | null): void {
  if (object && "events" in object) object.events.emit("finish", object);
  object?.dispose();
}

type StagedKind = "picture" | "text" | "video" | "hotspot";

/** Puts an object at the command's number, in the domain that is current. */
export function putNumbered(
  interpreter: Component_CommandInterpreter,
  kind: StagedKind,
  object: NumberedObject<StagedKind>,
  { number, numberDomain }: NumberedParams,
): void {
  object.domain = numberDomain ?? "";
  interpreter.scene[`${kind}Container`].setObject(object, interpreter.numberValueOf(number));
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
  const slot = { kind, domain: object.domain, number: interpreter.numberValueOf(params.number) };
  const callback = CallBack("onNumberedObjectDisappear", interpreter.scene.behavior, slot);
  object.isLeaving = true;
  object.animator.disappear(animation, easing, duration, callback);
  interpreter.waitForCompletion(params, duration);
}

/** Makes the handler that erases objects of a kind. */
export function eraseCommand(kind: ErasableKind): (this: Command<NumberedParams & TransitionParams>) => void {
  return objectCommand(
    (interpreter, params: NumberedParams) => findNumbered(interpreter, kind, params),
    (interpreter, object, params: NumberedParams & TransitionParams) =>
      eraseNumbered(interpreter, kind, object, params),
  );
}
