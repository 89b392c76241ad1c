/*
 * Draws the parts of a window that vary with its size, namely background, border and cursor, from
 * pieces of a skin bitmap. `Window` calls these functions while drawing and passes its own class,
 * so static fields overridden in a subclass take effect. Positions are in screen pixels, and
 * opacity is left to the caller, who sets it on the renderer beforehand. Background and edges are
 * filled by repeating a piece, whereas the cursor's border is stretched.
 */
import type { RectRecord } from "../../platform/Rect";
import { Tone } from "../../platform/Tone";
import type { Bitmap } from "../Bitmap";
import type { LegacyRenderer } from "./LegacyRenderer";
import type { Window } from "./Window";

/** A window class. Its static fields describe the pieces on the skin. */
type WindowClass = typeof Window;

/** Draws the skin's background, stretched and with `tone`, and then copies of the skin's pattern over it. */
export function drawBackground(
  renderer: LegacyRenderer,
  bitmap: Bitmap,
  { framePadding, backRect, backRect2 }: WindowClass,
  { x, y, width, height }: RectRecord,
  tone: Tone,
): void {
  const inside = {
    x: x + framePadding,
    y: y + framePadding,
    width: width - 2 * framePadding,
    height: height - 2 * framePadding,
  };
  // With a padding of 2, a window up to 4 pixels wide or high has no inside left to fill.
  if (inside.width <= 0 || inside.height <= 0) return;
  // `drawBitmap` has no parameters for size and tone and takes them from the renderer. Both must
  // be put back right afterwards, or they would carry over to later drawings such as the arrows
  // and the contents.
  renderer.size = inside;
  renderer.tone = tone;
  renderer.drawBitmap(bitmap, inside.x, inside.y, backRect);
  renderer.size = { width: 0, height: 0 };
  renderer.tone = Tone.NORMAL;
  drawPattern(renderer, bitmap, inside, backRect2);
}

/** Draws the border: first the edges, filled with copies of the skin's edges, then the corners. */
export function drawBorder(
  renderer: LegacyRenderer,
  bitmap: Bitmap,
  { frameRect: frame, cornerSize: corner, frameThickness: thickness }: WindowClass,
  { x, y, width, height }: RectRecord,
): void {
  const [right, bottom] = [x + width - corner, y + height - corner];
  const [skinRight, skinBottom] = [frame.x + frame.width - corner, frame.y + frame.height - corner];
  // Lengths between the corners. A 104 x 100 window with corners of 16 gets 72 across and 68 down.
  // They turn negative once the window is smaller than two corners, and the corners then overlap.
  const [across, down] = [width - 2 * corner, height - 2 * corner];
  // Sizes of the repeated edge pieces on the skin. A 64 x 64 frame with corners of 16 leaves 32
  // pixels of edge, so a length of 72 takes two whole copies and 8 pixels of a third.
  const upright = { width: thickness, height: frame.height - 2 * corner };
  const lying = { width: frame.width - 2 * corner, height: thickness };
  const drawEdge = (left: number, top: number, size: Size, piece: RectRecord): void =>
    drawPattern(renderer, bitmap, { x: left, y: top, ...size }, piece);
  drawEdge(
    x,
    y + corner,
    { width: thickness, height: down },
    { x: frame.x, y: frame.y + corner, ...upright },
  );
  drawEdge(
    x + corner,
    y,
    { width: across, height: thickness },
    { x: frame.x + corner, y: frame.y, ...lying },
  );
  drawEdge(
    right,
    y + corner,
    { width: thickness, height: down },
    { x: skinRight, y: frame.y + corner, ...upright },
  );
  drawEdge(
    x + corner,
    bottom,
    { width: across, height: thickness },
    { x: frame.x + corner, y: skinBottom, ...lying },
  );
  for (const [left, skinLeft] of [
    [x, frame.x],
    [right, skinRight],
  ] as const) {
    for (const [top, skinTop] of [
      [y, frame.y],
      [bottom, skinBottom],
    ] as const) {
      renderer.drawBitmapSimple(bitmap, left, top, corner, corner, skinLeft, skinTop, corner, corner);
    }
  }
}

function drawPattern(renderer: LegacyRenderer, bitmap: Bitmap, area: RectRecord, tile: RectRecord): void {
  const { x, y, width, height } = area;
  renderer.drawTiledBitmap(bitmap, x, y, width, height, tile.x, tile.y, tile.width, tile.height);
}

interface Size {
  width: number;
  height: number;
}

/** Draws the border of the skin's cursor along the inner edges of `area`. */
export function drawCursor(
  renderer: LegacyRenderer,
  bitmap: Bitmap,
  { cursorRect: cursor, cursorBorder: border }: WindowClass,
  area: RectRecord,
): void {
  // Cutting both sides into three gives a grid of nine fields. Corners keep their size, and the
  // fields between them stretch in one direction.
  const columns = splitAtBorders(area.x, area.width, cursor.x, cursor.width, border);
  const rows = splitAtBorders(area.y, area.height, cursor.y, cursor.height, border);
  for (const [column, [x, width, skinX, skinWidth]] of columns.entries()) {
    for (const [row, [y, height, skinY, skinHeight]] of rows.entries()) {
      // The middle field is left out, so what lies under the cursor stays visible.
      const isInside = column === 1 && row === 1;
      // A cursor no longer than its two borders has a middle part of zero or negative length,
      // which must not be drawn.
      if (isInside || width <= 0 || height <= 0) continue;
      renderer.drawBitmapSimple(bitmap, x, y, width, height, skinX, skinY, skinWidth, skinHeight);
    }
  }
}

type Part = [start: number, length: number, skinStart: number, skinLength: number];

/** Splits a side of the cursor into border, middle and border, both on the screen and on the skin. */
function splitAtBorders(
  start: number,
  length: number,
  skinStart: number,
  skinLength: number,
  border: number,
): Part[] {
  // For a start of 2, a length of 20, a skin part from 64 with length 32 and a border of 2, the
  // parts are [2, 2, 64, 2], [4, 16, 66, 28] and [20, 2, 94, 2]. The middle squeezes 28 skin
  // pixels into 16.
  return [
    [start, border, skinStart, border],
    [start + border, length - 2 * border, skinStart + border, skinLength - 2 * border],
    [start + length - border, border, skinStart + skinLength - border, border],
  ];
}
