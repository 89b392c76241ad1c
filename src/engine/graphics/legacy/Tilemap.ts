import { Color } from "../../platform/Color";
import { Tone } from "../../platform/Tone";
import { Bitmap } from "../Bitmap";
import { GraphicObject } from "../GraphicObject";
import { Mask, type MaskRecord } from "../Mask";
import { AutotileExpander } from "./AutotileExpander";
import { TilemapLayer } from "./TilemapLayer";
import { TilesetConfiguration } from "./TilesetConfiguration";

const AUTOTILES = 7;
const ROWS_PER_AUTOTILE = 6;
/** Tiles with a priority are drawn above drawables of a lower z. */
const UPPER_Z = 64;

/**
 * A map of tiles, several layers deep; tiles with a priority lie above what stands on the map. Its owner sets the
 * fields, calls `setup` once, and `update` every frame. It draws nothing itself: its layers do.
 */
export class Tilemap extends GraphicObject {
  /** What `setup` made is made again after loading. */
  static override objectCodecBlackList = [
    ...GraphicObject.objectCodecBlackList,
    "layers",
    "expandedTilesets",
    "lowerMapData",
    "upperMapData",
  ];

  tone: Tone = new Tone();
  color: Color = new Color(255, 255, 255, 0);
  mask: MaskRecord = new Mask();
  /** Sheets of up to seven terrains; they count only where tilesets are expanded. */
  autotiles: (Bitmap | null)[] = new Array(AUTOTILES).fill(null);
  tileset: Bitmap | null = null;
  /** One for each layer of the map; layers without one use the first. */
  tilesets: Bitmap[] = [];
  expandedTilesets: Bitmap[] = [];
  /** For derived maps that expand them by themselves; they go with the map. */
  expandedAutotiles: (Bitmap | null)[] = new Array(AUTOTILES).fill(null);
  /** By tile id; above 0 the tile belongs to the upper half. */
  priorities: number[] = [];
  /** Tile ids: cell (x, y) of layer z stands at x + y × width + z × width × height. */
  mapData: number[] | null = null;
  tileSize = 32;
  /** Frames for each picture of the animated tiles. */
  animationSpeed = 16;
  /** In cells. */
  width = 50;
  height = 50;
  depth = 3;
  lowerMapData: number[][] = [];
  upperMapData: number[][] = [];
  layers: TilemapLayer[] | null = null;
  tilesetConfig: TilesetConfiguration = new TilesetConfiguration();
  /** It is set up anew once its images have come. */
  private isRestored = false;

  /** Prepares tilesets and cells. Layers that exist already keep theirs. */
  setup(): void {
    this.expandAutotiles();
  }

  expandAutotiles(): void {
    if (this.tileset) this.tilesets[0] = this.tileset;
    this.tileset = this.tilesets[0] ?? null;
    this.expandedTilesets = this.tilesetConfig.useOriginalTileset
      ? [...this.tilesets]
      : this.tilesets.map((tileset) => this.expandTileset(tileset));
    this.calculateMapData();
    this.splitMapData();
  }

  /** The tileset with all autotiles beside it. */
  private expandTileset(tileset: Bitmap): Bitmap {
    const { expandedSize, regularTiles, specialTiles } = this.tilesetConfig;
    const expanded = new Bitmap(expandedSize.width, expandedSize.height, 1);
    const copyWhole = (source: Bitmap, x: number, y: number): void =>
      expanded.blt(x, y, source, { x: 0, y: 0, width: source.width, height: source.height });
    copyWhole(tileset, regularTiles.x, regularTiles.y);
    AutotileExpander.tileSize = this.tileSize;
    AutotileExpander.tilesetConfig = this.tilesetConfig;
    for (const [place, sheet] of this.autotiles.entries()) {
      if (!sheet) continue;
      const tiles = AutotileExpander.expand(sheet);
      copyWhole(tiles, specialTiles.x, specialTiles.y + ROWS_PER_AUTOTILE * this.tileSize * place);
      if (tiles !== sheet) tiles.dispose();
    }
    return expanded;
  }

  /** A derived map may make its own ids here, before they are split. */
  calculateMapData(): void {}

  /** A derived map may turn its own ids into places in the tileset. */
  convertTileId(
    id: number,
    _index: number,
    _columns: number,
    _x: number,
    _y: number,
    _layer: number,
  ): number {
    return id;
  }

  splitMapData(): void {
    this.lowerMapData = this.tileIdsOfHalf(false);
    this.upperMapData = this.tileIdsOfHalf(true);
  }

  /** The cells of all layers; those that belong to the other half are empty. */
  private tileIdsOfHalf(isUpper: boolean): number[][] {
    const { mapData, priorities, width, height, depth } = this;
    const cells = width * height;
    return Array.from({ length: depth }, (_, layer) =>
      Array.from({ length: cells }, (_, cell) => {
        const index = layer * cells + cell;
        const id = mapData?.[index];
        if (id === undefined || (priorities[id] ?? 0) > 0 !== isUpper)
          return this.tilesetConfig.invisibleTileId;
        return this.convertTileId(id, index, 8, cell % width, Math.floor(cell / width), layer);
      }),
    );
  }

  /** Merges layers that never fill the same cell, in place. */
  shrinkLayers(layers: number[][]): void {
    const isEmpty = (id?: number): boolean => id === this.tilesetConfig.invisibleTileId;
    const merged: number[][] = [];
    for (const layer of layers) {
      const below = merged.at(-1);
      if (below?.every((id, cell) => isEmpty(id) || isEmpty(layer[cell]))) {
        merged[merged.length - 1] = layer.map((id, cell) => (isEmpty(id) ? (below[cell] ?? id) : id));
      } else {
        merged.push(layer);
      }
    }
    layers.splice(0, layers.length, ...merged);
  }

  // For derived maps that keep something, or hide their layers; this one does neither.
  clearCache(): void {}
  show(_isShown: boolean): void {}
  hide(_isHidden: boolean): void {}

  createLayers(): void {
    const [firstTileset] = this.expandedTilesets;
    if (!firstTileset) return;
    const createLayer = (data: number[], place: number, z: number): TilemapLayer => {
      const tileset = this.expandedTilesets[place] ?? firstTileset;
      const { viewport, width, height, tileSize, animationSpeed } = this;
      const layer = new TilemapLayer(viewport, this, width, height, data, tileSize, tileset, animationSpeed);
      layer.z = z;
      return layer;
    };
    this.layers = [
      ...this.lowerMapData.map((data, place) => createLayer(data, place, place)),
      ...this.upperMapData.map((data, place) => createLayer(data, place, UPPER_Z + place)),
    ];
  }

  private get areImagesLoaded(): boolean {
    return [...this.tilesets, ...this.autotiles].every((image) => !image || image.loaded);
  }

  override update(): void {
    if (!this.visible || !this.tileset) return;
    if (!this.layers) {
      if (!this.areImagesLoaded) return;
      if (this.lowerMapData.length === 0) {
        if (!this.isRestored || !this.mapData) return;
        this.setup();
      }
      this.createLayers();
    }
    for (const layer of this.layers ?? []) {
      layer.ox = this.ox;
      layer.oy = this.oy;
      layer.tone = this.tone;
      layer.color = this.color;
      layer.mask = this.mask;
    }
  }

  override onDataBundleRestore(): void {
    super.onDataBundleRestore();
    this.isRestored = true;
  }

  override dispose(): void {
    if (!this.tilesetConfig.useOriginalTileset)
      for (const tileset of this.expandedTilesets) tileset.dispose();
    for (const image of this.expandedAutotiles) image?.dispose();
    for (const layer of this.layers ?? []) layer.dispose();
    super.dispose();
  }
}
