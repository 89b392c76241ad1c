import type { Bitmap } from "../engine/graphics/Bitmap";
import type { EffectCollection } from "../engine/graphics/EffectCollection";
import type { Mask } from "../engine/graphics/Mask";
import type { MotionBlur } from "../engine/graphics/MotionBlur";
import type { Viewport } from "../engine/graphics/Viewport";
import type { Color } from "../engine/platform/Color";
import type { Rect } from "../engine/platform/Rect";
import type { Tone } from "../engine/platform/Tone";
import type { Object_Base } from "../objects/Object_Base";
import type { Component } from "./Component";

export interface Coordinates {
  x: number;
  y: number;
}

interface Insets {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

type LayoutExpression = ((parentSize: number) => number) | null;

/** Layout against the parent's size: each part takes the parent's width or height and gives pixels. */
export interface LayoutRect {
  x?: LayoutExpression;
  y?: LayoutExpression;
  width?: LayoutExpression;
  height?: LayoutExpression;
}

/** Anything with a place on the screen; positions add up along the parents that have one. */
export interface PlacedObject extends Object_Base {
  dstRect?: Rect;
  offset?: Coordinates;
  visible?: boolean;
  zIndex?: number;
}

/**
 * The display state of a game object or UI control, which visual components copy to their drawables and
 * animations change. What is missing counts as absent; an empty `image` is a name, `null` is none.
 */
export interface DisplayObject extends PlacedObject {
  dstRect: Rect;
  offset: Coordinates;
  /** Sum of the parents' positions and all offsets, renewed every frame. */
  origin: Coordinates;
  visible: boolean;
  opacity: number;
  zoom: Coordinates;
  anchor: Coordinates;
  positionAnchor?: Coordinates;
  layoutRect?: LayoutRect | null;
  padding?: Insets | null;

  image?: string | null;
  imageFolder?: string | null;
  bitmap?: Bitmap | null;
  video?: string | null;
  loop?: boolean;
  /** A value of `ImageHandling`. */
  imageHandling?: number;
  /** Keeps `dstRect` as it is, whatever the size of the image. */
  fixedSize?: boolean;
  srcRect?: Rect;

  angle?: number;
  mirror?: boolean;
  blendMode?: number;
  mask?: Mask;
  clipRect?: Rect | null;
  tone?: Tone;
  color?: Color;
  viewport?: Viewport | null;
  effects?: EffectCollection;
  motionBlur?: MotionBlur;
  visual?: Component;
}

export interface DistortedObject extends DisplayObject {
  effects: EffectCollection;
}
