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
/** Lowest z-index of the layers for tiles with a priority. */
const UPPER_Z = 64;

/**
 * A tile map with several layers. Tiles with a priority are drawn above the objects on the map. The owner sets the
 * fields, calls `setup` once and `update` every frame. The map itself draws nothing; its layers are drawables.
 */
export class Tilemap extends GraphicObject {
  /** Fields that are not saved, because `update` creates them again after a game is loaded. */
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
  /** Up to seven autotile sheets. They are used only if `tilesetConfig.useOriginalTileset` is false. */
  autotiles: (Bitmap | null)[] = new Array(AUTOTILES).fill(null);
  tileset: Bitmap | null = null;
  /** Tileset of each map layer. Layers without a tileset use the first one. */
  tilesets: Bitmap[] = [];
  expandedTilesets: Bitmap[] = [];
  /** Filled only by subclasses that expand autotiles themselves. `dispose` disposes these bitmaps. */
  expandedAutotiles: (Bitmap | null)[] = new Array(AUTOTILES).fill(null);
  /** Priority of each tile id. Tiles with a priority above 0 are in the upper layers. */
  priorities: number[] = [];
  /** Tile ids. The index of cell (x, y) in layer z is x + y × width + z × width × height. */
  mapData: number[] | null = null;
  tileSize = 32;
  /** Game frames per animation frame of the animated tiles. */
  animationSpeed = 16;
  /** Width in cells. */
  width = 50;
  height = 50;
  depth = 3;
  lowerMapData: number[][] = [];
  upperMapData: number[][] = [];
  layers: TilemapLayer[] | null = null;
  tilesetConfig: TilesetConfiguration = new TilesetConfiguration();
  /** Whether the map was loaded from a saved game. `update` then calls `setup` once the images have loaded. */
  private isRestored = false;

  /** Prepares the tilesets and cells of new layers. Existing layers do not change. */
  setup(): void {
    this.expandAutotiles();
  }

  /** Creates the tilesets that the layers draw, and splits the map data into layers. */
  expandAutotiles(): void {
    if (this.tileset) this.tilesets[0] = this.tileset;
    this.tileset = this.tilesets[0] ?? null;
    this.expandedTilesets = this.tilesetConfig.useOriginalTileset
      ? [...this.tilesets]
      : this.tilesets.map((tileset) => this.expandTileset(tileset));
    this.calculateMapData();
    this.splitMapData();
  }

  /** Returns a copy of the tileset with all expanded autotiles next to it. */
  private expandTileset(tileset: Bitmap): Bitmap {
    const { expandedSize, regularTiles, specialTiles } = this.tilesetConfig;
    const expanded = new Bitmap(expandedSize.width, expandedSize.height, 1);
    const copyWhole = (source: Bitmap, x: number, y: number): void =>
      expanded.blt(x, y, source, { x: 0, y: 0, width: source.width, height: source.height });
    copyWhole(tileset, regularTiles.x, regularTiles.y);
    AutotileExpander.tileSize = this.tileSize;
    AutotileExpander.tilesetConfig = this.tilesetConfig;
    for (const [index, sheet] of this.autotiles.entries()) {
      if (!sheet) continue;
      const tiles = AutotileExpander.expand(sheet);
      copyWhole(tiles, specialTiles.x, specialTiles.y + ROWS_PER_AUTOTILE * this.tileSize * index);
      if (tiles !== sheet) tiles.dispose();
    }
    return expanded;
  }

  /** Subclasses may override this to fill `mapData` before it is split into layers. */
  calculateMapData(): void {}

  /** Subclasses may override this to convert their own tile ids to tile indices in the tileset. */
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

  /**
   * Returns each layer's tile ids: with `isUpper` only tiles that have a priority, otherwise only the rest. All other
   * cells are empty.
   */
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

  /** Merges consecutive layers, in place, unless both have a tile in the same cell. */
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

  // Subclasses with a cache or hidden layers may override these methods.
  clearCache(): void {}
  show(_isShown: boolean): void {}
  hide(_isHidden: boolean): void {}

  createLayers(): void {
    const [firstTileset] = this.expandedTilesets;
    if (!firstTileset) return;
    const createLayer = (data: number[], layerIndex: number, z: number): TilemapLayer => {
      const tileset = this.expandedTilesets[layerIndex] ?? firstTileset;
      const { viewport, width, height, tileSize, animationSpeed } = this;
      const layer = new TilemapLayer(viewport, this, width, height, data, tileSize, tileset, animationSpeed);
      layer.z = z;
      return layer;
    };
    this.layers = [
      ...this.lowerMapData.map((data, index) => createLayer(data, index, index)),
      ...this.upperMapData.map((data, index) => createLayer(data, index, UPPER_Z + index)),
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
