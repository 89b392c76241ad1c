import { Graphics } from "../../../services";
import { Color } from "../../platform/Color";
import { Tone } from "../../platform/Tone";
import { Bitmap } from "../Bitmap";
import { GraphicObject } from "../GraphicObject";
import { Mask, type MaskRecord } from "../Mask";
import type { Viewport } from "../Viewport";
import type { Tilemap } from "./Tilemap";

const EMPTY_CELL = 255;

/** One layer of a tile map, drawn as a single quad over the whole screen. */
export class TilemapLayer extends GraphicObject {
  static override objectCodecBlackList = [...GraphicObject.objectCodecBlackList, "dataBitmap"];

  tone: Tone = new Tone();
  color: Color = new Color(255, 255, 255, 0);
  mask: MaskRecord = new Mask();
  /** Index of the animation frame, which changes every `animationSpeed` game frames. */
  autotileOffset = 0;
  /** One pixel per map cell: red is the tile's column in the tileset, green its row. */
  readonly dataBitmap: Bitmap;

  /** `layerData` lists the tile ids of `width` by `height` cells, row by row. */
  constructor(
    viewport: Viewport | null,
    readonly tilemap: Tilemap,
    width: number,
    height: number,
    layerData: number[],
    readonly tileSize: number,
    readonly tilesetBitmap: Bitmap,
    public animationSpeed: number,
  ) {
    super(viewport);
    this.dataBitmap = new Bitmap(width, height, 1);
    this.writeCells(width, height, layerData);
  }

  private writeCells(width: number, height: number, layerData: number[]): void {
    const columns = Math.ceil(this.tilesetBitmap.width / this.tileSize);
    const block = new ImageData(width, height);
    for (const [index, id] of layerData.entries()) {
      const isEmpty = id === this.tilemap.tilesetConfig.invisibleTileId;
      block.data[4 * index] = isEmpty ? EMPTY_CELL : id % columns;
      block.data[4 * index + 1] = isEmpty ? EMPTY_CELL : Math.floor(id / columns);
      block.data[4 * index + 3] = 255;
    }
    this.dataBitmap.setImageData(block, 0, 0);
  }

  override draw(): void {
    const { tilemap, viewport, tone, color, mask } = this;
    const { renderer, width, height, frameCount } = Graphics;
    const { animationFrames, specialTileSize } = tilemap.tilesetConfig;
    if (frameCount % this.animationSpeed === 0)
      this.autotileOffset = (this.autotileOffset + 1) % animationFrames;
    this.updateTransform(0, 0, width, height);
    renderer.setAppearance({ opacity: 255, tone, color, mask, blendingMode: 0, effects: null });
    renderer.transform = this.transform;
    renderer.drawTiles(
      this.ox + (viewport?.ox ?? 0),
      this.oy + (viewport?.oy ?? 0),
      this.dataBitmap,
      this.tilesetBitmap,
      this.autotileOffset * specialTileSize.width,
      this.tileSize,
      tilemap.tilesetConfig,
    );
    renderer.reset();
  }

  override dispose(): void {
    super.dispose();
    this.dataBitmap.dispose();
  }
}
