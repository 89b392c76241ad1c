/*
 * Turns positions and source rectangles into quads, which the inherited `QuadRenderer` methods
 * draw. Callers set `ox`, `oy`, `zoom`, `size` and `angle` first, and these stay in force for
 * later calls. `drawBitmap` uses all of them, `drawBitmapSimple` only the scroll offset, and
 * `drawTiles` takes its own offsets as arguments.
 */
import { Rect, type RectRecord } from "../platform/Rect";
import type { Bitmap } from "./Bitmap";
import { ShaderFlag, TextureFilter } from "./enumerations";
import type { LegacyRenderer, Placement } from "./legacy/LegacyRenderer";
import type { TilesetConfiguration } from "./legacy/TilesetConfiguration";
import { drawTiling } from "./legacy/tiledBitmap";
import { QuadRenderer } from "./QuadRenderer";
import { TilemapRenderInfo } from "./TilemapRenderInfo";
import { identity, resetTransform, rotateAbout, scale, translate } from "./transform";

const scratchTransform = identity();

/** Draws bitmaps and tile maps for `Plane`, `Window` and `Tilemap`. */
export class BitmapRenderer extends QuadRenderer implements LegacyRenderer {
  ox = 0;
  oy = 0;
  zoom: { x: number; y: number } = { x: 1, y: 1 };
  /**
   * A width or height of 0 means that the source size times `zoom` is used.
   */
  size: { width: number; height: number } = { width: 0, height: 0 };
  /** Angle in degrees by which `drawBitmap` rotates clockwise about the centre. */
  angle = 0;

  drawBitmap(bitmap: Bitmap, x: number, y: number, source: RectRecord, anchorX = 0, anchorY = 0): void {
    if (!bitmap.loaded || !this.setBitmap(bitmap)) return;
    const { zoom, size, angle } = this;
    const width = size.width || source.width * zoom.x;
    const height = size.height || source.height * zoom.y;
    // The anchor is given in source pixels and grows with the zoom: with x = 100, `ox` = 10, an
    // anchor of 16 and zoom 2, the left edge is at 58.
    const left = x - this.ox - anchorX * zoom.x;
    const top = y - this.oy - anchorY * zoom.y;
    resetTransform(scratchTransform);
    translate(scratchTransform, left, top);
    // The later `scale` acts on the quad first, so the centre of rotation is given in final
    // pixels.
    if (angle !== 0) rotateAbout(scratchTransform, angle, width / 2, height / 2);
    scale(scratchTransform, width, height);
    this.transform = scratchTransform;
    this.setSourcePart(source);
    this.drawTransform();
  }

  drawBitmapSimple(...[bitmap, x, y, width, height, ...source]: Placement): void {
    if (!bitmap.loaded || !this.setBitmap(bitmap)) return;
    this.setTargetRect(x - this.ox, y - this.oy, width, height);
    this.setSourcePart(new Rect(...source));
    this.drawTransform();
  }

  drawTiledBitmap(...placement: Placement): void {
    drawTiling(this, ...placement);
  }

  /**
   * Draws one layer of a tile map into the screen area that `transform` describes. `TilemapRenderInfo` explains
   * `dataBitmap`.
   */
  drawTiles(
    ox: number,
    oy: number,
    dataBitmap: Bitmap,
    tilesetBitmap: Bitmap,
    autotileOffset: number,
    tileSize: number,
    configuration: TilesetConfiguration,
  ): void {
    // Filtering would blend neighbouring texels, which would mix separate entries of the data and
    // adjacent tiles.
    for (const bitmap of [dataBitmap, tilesetBitmap])
      bitmap.updateTexture()?.setFilter(TextureFilter.NEAREST);
    const autotileAreaStart = configuration.specialTiles.x;
    const tilemap = { tilesetBitmap, dataBitmap, ox, oy, autotileOffset, autotileAreaStart, tileSize };
    this.setTexture(null);
    resetTransform(this.source);
    // The quad's own texture is null, but its pixels come from the two bitmaps in the render info,
    // so it must not count as a plain coloured quad.
    const flags = (this.prepareShaderFlags() & ~ShaderFlag.COLOR_QUAD) | ShaderFlag.TILEMAP;
    this.enqueue(flags, false, Object.assign(new TilemapRenderInfo(), tilemap));
  }
}
