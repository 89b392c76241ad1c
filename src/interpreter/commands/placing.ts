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

/** Pixels. */
export interface PositionParams {
  x: Value<number>;
  y: Value<number>;
}

/** A rectangle of the screen. */
export interface BoxParams {
  x: number;
  y: number;
  size: { width: number; height: number };
}

export const rectOf = ({ x, y, size }: BoxParams): Rect => new Rect(x, y, size.width, size.height);

export interface PlacementParams {
  /** 0 takes one of the game's named positions, which depend on the object's size. */
  positionType?: number;
  predefinedPositionId?: number;
}

/** Whether the game's record of positions says where the object stands. */
export const hasNamedPosition = ({ positionType }: PlacementParams): boolean => positionType === 0;

/** Where an object was put, and by what. */
export type ResolvedPosition = PlacementParams & { x: number; y: number };

export interface ArrangementParams extends PlacementParams {
  position?: PositionParams;
  /** 0 turns and zooms the object about its top left corner, anything else about its centre. */
  origin?: number;
  zOrder?: Value<number>;
  blendMode?: Value<number>;
  /** "scene" moves the object with the stage, "ui" keeps it on the screen. */
  viewport?: { type: string };
  fieldFlags?: FieldFlags;
}

export function setOrigin({ anchor }: Object_Visual, origin?: number): void {
  const share = origin ? 0.5 : 0;
  anchor.set(share, share);
}

/** Gives an object its place among the others, whatever moved it; locked fields are those of its kind's defaults. */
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

/** Moves an object that is zoomed about its centre so that its top left corner stands at its position. */
export function alignZoomedCorner({ dstRect, zoom }: Object_Visual, image: Bitmap | null): void {
  if (!image) return;
  dstRect.x += (image.width * (zoom.x - 1)) / 2;
  dstRect.y += (image.height * (zoom.y - 1)) / 2;
}

/** Lets an object appear that is ready but for a named position, for which its size has to be known. */
export function showAtPosition(
  interpreter: Component_CommandInterpreter,
  object: StageObject & { visual: Component_Visual },
  params: PlacementParams & TransitionParams,
): void {
  const { dstRect, visual } = object;
  const { x, y } = interpreter.positionOf(object, dstRect, params);
  dstRect.x = x;
  dstRect.y = y;
  const place: ResolvedPosition = { ...params, x, y };
  const isMisplaced = visual.isProvisional && hasNamedPosition(params);
  visual.onSized = isMisplaced ? CallBack("onObjectSized", interpreter, place) : null;
  interpreter.showObject(object, dstRect, params);
  GameNotifier.postMinorChange();
}

/** Backgrounds and characters stand on the stage unless the command takes them to the screen. */
export function fixOnScreenIfRequested(object: Object_Visual, viewport?: { type: string }): void {
  if (viewport?.type === "ui") object.viewport = Graphics.viewport;
}
