import type { Component_Visual } from "../../components/Component_Visual";
import type { Bitmap } from "../../engine/graphics/Bitmap";
import { CallBack } from "../../engine/platform/CallBack";
import { GameNotifier } from "../../engine/platform/GameNotifier";
import { Rect } from "../../engine/platform/Rect";
import type { Object_Visual } from "../../objects/Object_Visual";
import { Graphics } from "../../services";
import { type FieldFlags, isLocked } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Component_CommandObjects } from "../Component_CommandObjects";
import type { Value } from "../Component_CommandValues";
import type { StageObject } from "./changeParams";
import type { TransitionParams } from "./transitions";

/** Values for both axes, in pixels unless a command says otherwise. */
export interface PositionParams {
  x: Value<number>;
  y: Value<number>;
}

/** A rectangle on the screen, in pixels. */
export interface BoxParams {
  x: number;
  y: number;
  size: { width: number; height: number };
}

export const rectOf = ({ x, y, size }: BoxParams): Rect => new Rect(x, y, size.width, size.height);

export interface PlacementParams {
  /** 0: the named position `predefinedPositionId`, such as "Center". Any other value: coordinates. */
  positionType?: number;
  predefinedPositionId?: number;
}

/** Whether a command uses one of the game's named positions instead of coordinates. */
export const hasNamedPosition = ({ positionType }: PlacementParams): boolean => positionType === 0;

/** Calculated position of an object in pixels, with the parameters from which it was calculated. */
export type ResolvedPosition = PlacementParams & { x: number; y: number };

export interface ArrangementParams extends PlacementParams {
  position?: PositionParams;
  /** Fixed point for rotation and zoom. 0: the top left corner. Any other value: the centre. */
  origin?: number;
  zOrder?: Value<number>;
  blendMode?: Value<number>;
  /** "scene": the object moves with the stage. "ui": the object is fixed on the screen. */
  viewport?: { type: string };
  fieldFlags?: FieldFlags;
}

export function setOrigin({ anchor }: Object_Visual, origin?: number): void {
  const share = origin ? 0.5 : 0;
  anchor.set(share, share);
}

/**
 * Ends an object's movement and sets its position, origin, z-index, blend mode and viewport. Ignores an origin or
 * z-index that `fieldFlags` marks as locked, and uses that of `defaults` instead.
 */
export function arrangeObject(
  interpreter: Component_CommandObjects,
  object: StageObject,
  params: ArrangementParams,
  defaults: { origin: number; zOrder: number },
  usualZIndex: number,
): void {
  object.animator.end("move", "path");
  object.dstRect.x = interpreter.numberValueOf(params.position?.x);
  object.dstRect.y = interpreter.numberValueOf(params.position?.y);
  object.blendMode = interpreter.numberValueOf(params.blendMode);
  setOrigin(object, isLocked(params, "origin") ? defaults.origin : params.origin);
  const zOrder = isLocked(params, "zOrder") ? defaults.zOrder : interpreter.numberValueOf(params.zOrder);
  object.zIndex = zOrder || usualZIndex;
  if (params.viewport?.type === "scene") object.viewport = interpreter.scene.behavior.viewport;
}

/** Shifts an object that is zoomed about its centre, so that its visible top left corner is at its position. */
export function alignZoomedCorner({ dstRect, zoom }: Object_Visual, image: Bitmap | null): void {
  if (!image) return;
  dstRect.x += (image.width * (zoom.x - 1)) / 2;
  dstRect.y += (image.height * (zoom.y - 1)) / 2;
}

/**
 * Moves an object to the position of a command. If the image is still loading, a named position is calculated again
 * afterwards.
 */
export function moveToPosition(
  interpreter: Component_CommandInterpreter,
  object: StageObject & { visual: Component_Visual },
  params: PlacementParams,
): void {
  const { dstRect, visual } = object;
  const { x, y } = interpreter.positionOf(object, dstRect, params);
  dstRect.x = x;
  dstRect.y = y;
  const position: ResolvedPosition = { ...params, x, y };
  const dependsOnImage = visual.isProvisional && hasNamedPosition(params);
  visual.onSized = dependsOnImage ? CallBack("onObjectSized", interpreter, position) : null;
}

/** Shows an object at the position of a command, with the command's animation. */
export function showAtPosition(
  interpreter: Component_CommandInterpreter,
  object: StageObject & { visual: Component_Visual },
  params: PlacementParams & TransitionParams,
): void {
  moveToPosition(interpreter, object, params);
  interpreter.showObject(object, object.dstRect, params);
  GameNotifier.postMinorChange();
}

/**
 * Fixes an object on the screen if the command asks for it. By default, backgrounds and characters move with the stage.
 */
export function fixOnScreenIfRequested(object: Object_Visual, viewport?: { type: string }): void {
  if (viewport?.type === "ui") object.viewport = Graphics.viewport;
}
