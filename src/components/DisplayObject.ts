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

/** Position and size relative to the parent. Each function receives the width or height of the parent in pixels. */
export interface LayoutRect {
  x?: LayoutExpression;
  y?: LayoutExpression;
  width?: LayoutExpression;
  height?: LayoutExpression;
}

/** Object with a position on the screen, which is relative to the position of its parent. */
export interface PlacedObject extends Object_Base {
  dstRect?: Rect;
  offset?: Coordinates;
  visible?: boolean;
  zIndex?: number;
}

/**
 * Display state of a game object or a control. Animations change this state, and visual components copy it to their
 * drawables.
 */
export interface DisplayObject extends PlacedObject {
  dstRect: Rect;
  offset: Coordinates;
  /** Screen position to which `dstRect` is relative, as of the latest update. */
  origin: Coordinates;
  /**
   * A hidden object also ignores taps. Menus, the Space key and all entrances and exits change this field, so an effect
   * that only hides the picture needs a field of its own.
   */
  visible: boolean;
  opacity: number;
  zoom: Coordinates;
  anchor: Coordinates;
  positionAnchor?: Coordinates;
  layoutRect?: LayoutRect | null;
  padding?: Insets | null;

  /** Name of the picture. An empty name shows nothing; null shows `bitmap` or `video` instead. */
  image?: string | null;
  imageFolder?: string | null;
  bitmap?: Bitmap | null;
  video?: string | null;
  loop?: boolean;
  /** A value of `ImageHandling`. */
  imageHandling?: number;
  /** If true, `dstRect` does not change to the size of the image. */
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
