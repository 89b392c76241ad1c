import type { Color } from "../../platform/Color";
import type { Rect, RectRecord } from "../../platform/Rect";
import type { Tone } from "../../platform/Tone";
import type { Bitmap } from "../Bitmap";

/** A bitmap, its rectangle on the screen, and the part of the bitmap to draw there. */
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
 * Renderer of planes and windows, implemented for a canvas and for the GPU. The properties apply to pictures that are
 * drawn afterwards. Positions are in game pixels.
 */
export interface LegacyRenderer {
  /** Horizontal offset in pixels, which `drawBitmap` and `drawBitmapSimple` subtract from the position. */
  ox: number;
  oy: number;
  /** Scale factors of `drawBitmap`. A `size` above 0 overrides them. */
  zoom: { x: number; y: number };
  size: { width: number; height: number };
  /** Angle by which `drawBitmap` rotates clockwise about the centre: radians on a canvas, degrees on the GPU. */
  angle: number;
  mirror: boolean;
  /** Colour that is blended over a bitmap; its alpha is the strength. */
  color: Color;
  /** Opacity, 0-255. */
  opacity: number;
  tone: Tone;
  /** One of `BlendMode`. */
  blendType: number;

  /** Resets colour, tone, opacity, blend type and mirroring. */
  reset(): void;
  clipRect(rect: Rect): void;
  /** Draws a part of a bitmap so that its point (`anchorX`, `anchorY`), in pixels, is at `x` and `y`. */
  drawBitmap(
    bitmap: Bitmap,
    x: number,
    y: number,
    source: RectRecord,
    anchorX?: number,
    anchorY?: number,
  ): void;
  /** Draws a part of a bitmap into a rectangle. `zoom`, `size` and `angle` do not apply. */
  drawBitmapSimple(...placement: Placement): void;
  /** Fills a rectangle with copies of a part of a bitmap. */
  drawTiledBitmap(...placement: Placement): void;
}
