import type { Color } from "../../platform/Color";
import type { Rect, RectRecord } from "../../platform/Rect";
import type { Tone } from "../../platform/Tone";
import type { Bitmap } from "../Bitmap";

/** A bitmap, a rectangle of the screen, and one of the bitmap. */
export type Placement = [
  bitmap: Bitmap,
  x: number,
  y: number,
  width: number,
  height: number,
  sourceX: number,
  sourceY: number,
  sourceWidth: number,
  sourceHeight: number,
];

/**
 * What planes and windows ask of a renderer, be it that of a canvas or that of the GPU: settings that hold for the
 * pictures drawn next, and ways to draw them. Places are those on the screen, in pixels.
 */
export interface LegacyRenderer {
  /** Subtracted from every place. */
  ox: number;
  oy: number;
  /** Scale of `drawBitmap`, and the size that it draws instead where that is above 0. */
  zoom: { x: number; y: number };
  size: { width: number; height: number };
  /** About the middle of the picture, clockwise; each renderer has a unit of its own. */
  angle: number;
  mirror: boolean;
  /** Laid over the picture as strongly as its alpha says. */
  color: Color;
  /** 0-255. */
  opacity: number;
  tone: Tone;
  /** A BlendMode. */
  blendType: number;

  /** Pictures are drawn as they are again. */
  reset(): void;
  clipRect(rect: Rect): void;
  /** Draws a part of a bitmap. */
  drawBitmap(
    bitmap: Bitmap,
    x: number,
    y: number,
    source: RectRecord,
    anchorX?: number,
    anchorY?: number,
  ): void;
  /** Draws a part of a bitmap into a rectangle, whatever the zoom. */
  drawBitmapSimple(...placement: Placement): void;
  /** Fills a rectangle with copies of a part of a bitmap. */
  drawTiledBitmap(...placement: Placement): void;
}
