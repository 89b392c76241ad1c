/*
 * Checks the legacy drawing classes by drawing small painted pictures and reading back pixels.
 * Colours usually encode where a pixel came from, so an expected colour names a position on the
 * source picture. Objects are created first, then `Graphics.update` or a map's own `update` runs,
 * and only then are colours read. Some tests replace the global `Graphics` with a canvas screen,
 * and later uses of `Graphics` in those tests must reach the new screen.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { saveObject } from "../../../../tests/testSaving";
import { addTestPicture, drawnColor, openTestScreen } from "../../../../tests/testScreen";
import { publishGlobals } from "../../../globals";
import { Graphics, Input } from "../../../services";
import { Color } from "../../platform/Color";
import { Rect } from "../../platform/Rect";
import { Tone } from "../../platform/Tone";
import { Bitmap } from "../Bitmap";
import { Sprite } from "../Sprite";
import { AutotileExpander } from "./AutotileExpander";
import { Graphics_Canvas } from "./Graphics_Canvas";
import { Plane } from "./Plane";
import { Renderer_Canvas } from "./Renderer_Canvas";
import { Tilemap } from "./Tilemap";
import { TilesetConfiguration } from "./TilesetConfiguration";
import { TouchButton } from "./TouchButton";
import { Window } from "./Window";

beforeEach(() => openTestScreen());

/** Creates a bitmap whose pixels all differ, so that a wrong piece is noticed. */
function paintPattern(width: number, height: number): Bitmap {
  // Red is twice the column and green twice the row, so halving a colour gives back its position:
  // (10, 40) becomes [20, 80, 128]. This is unambiguous up to 128 pixels a side, because 2 * 127 =
  // 254 still fits a byte.
  const block = new ImageData(width, height);
  for (let i = 0; i < width * height; i++) {
    block.data.set([(i % width) * 2, Math.floor(i / width) * 2, 128, 255], 4 * i);
  }
  const bitmap = new Bitmap(width, height, 1);
  bitmap.setImageData(block, 0, 0);
  return bitmap;
}

function openCanvasScreen(): void {
  publishGlobals();
  const screen = new Graphics_Canvas();
  // Host pages replace the screen by this assignment.
  Object.assign(globalThis, { Graphics: screen });
  screen.initialize(1280, 720, document.body);
}

/**
 * Builds the scene on whichever screen is current and returns its RGBA bytes, four per pixel, row
 * by row. Bytes 0 to 2 are therefore the colour of the top left pixel.
 */
function drawAndRead(create: () => void): Uint8ClampedArray {
  create();
  // Planes and windows must ignore the angle of earlier drawings.
  Graphics.renderer.angle = 1;
  Graphics.update();
  return Graphics.snapshot().getImageData(0, 0, 1280, 720).data;
}

describe("the canvas and the GPU renderer", () => {
  it.each<{ name: string; create(): void; corner: number[] }>([
    {
      name: "a plane",
      // The offsets wrap around the 100 x 60 picture: column 10 and row -20 + 60 = 40 land in the
      // corner, which gives the colour [20, 80, 128].
      create: () => Object.assign(new Plane(), { bitmap: paintPattern(100, 60), ox: 10, oy: -20 }),
      corner: [20, 80, 128],
    },
    {
      name: "a window with all of its pieces",
      // The window stays at its default position 0, 0, so the screen's corner shows the skin's
      // frame corner at (64, 0), painted [128, 0, 128]. Scrolling by 10 brings up the left arrow,
      // and contents 120 high exceed 110 - 12 = 98, which brings up the bottom arrow.
      create: () => {
        const window = new Window();
        const contents = paintPattern(120, 120);
        const fields = {
          windowSkin: paintPattern(128, 128),
          contents,
          width: 150,
          height: 110,
          pause: true,
          cx: 10,
        };
        Object.assign(window, fields);
        window.cursorRect.set(20, 20, 50, 30);
      },
      corner: [128, 0, 128],
    },
  ])("draw the same picture of $name", ({ create, corner }) => {
    // The GPU picture must be read before `openCanvasScreen` replaces the screen. `create` then
    // runs a second time, so that the canvas screen gets objects of its own.
    const onGpu = drawAndRead(create);
    expect([...onGpu.slice(0, 3)]).toEqual(corner);
    openCanvasScreen();
    const onCanvas = drawAndRead(create);
    // Compares channel by channel and accepts a deviation of up to 2 levels, since the two
    // renderers may round blended values differently.
    const differing = onGpu.filter((value, i) => Math.abs(value - onCanvas[i]) > 2);
    expect(differing.length).toBe(0);
  });
});

it("a window shows the pieces of its skin and its scrolled contents", () => {
  const window = new Window();
  // The contents are exactly 88 high, which equals 100 - 12, so no bottom arrow appears. It would
  // be drawn after the pause sign and cover the position that is read there. The width of 120 less
  // the scroll of 20 exceeds 104 - 12 = 92, so the right arrow does appear.
  const fields = { windowSkin: paintPattern(128, 128), contents: paintPattern(120, 88), pause: true, cx: 20 };
  Object.assign(window, fields, { x: 10, y: 20, width: 104, height: 100 });
  // With padding 12 and scroll 20, the cursor starts at 12 - 20 + 10 = 2 and 12 - 8 = 4 in the
  // window. Its corner thus lies outside the contents, which are drawn later and begin at (12,
  // 12).
  window.cursorRect.set(10, -8, 20, 10);
  Graphics.update();
  // For each piece: a position in the window, and the expected position on the skin or the contents.
  const pieces = {
    topLeft: [0, 0, 64, 0],
    bottomRight: [103, 99, 127, 63],
    secondPieceOfTheTop: [50, 3, 82, 3],
    secondPieceOfTheRight: [100, 62, 124, 30],
    leftArrow: [4, 42, 80, 24],
    rightArrow: [93, 42, 104, 24],
    pauseSign: [44, 90, 96, 70],
    cursorCorner: [2, 4, 64, 64],
    contents: [12, 12, 20, 0],
    lastOfTheContents: [91, 87, 99, 75],
  };
  // Positions in the table are relative to the window, which lies at (10, 20). As an example of a
  // repeated edge, column 50 is 34 pixels into the top edge; its pieces are 32 wide, so it shows
  // skin column 64 + 16 + 2 = 82.
  const shown = Object.entries(pieces).map(([name, [x, y]]) => [name, drawnColor(10 + x, 20 + y)]);
  const painted = Object.entries(pieces).map(([name, [, , x, y]]) => [name, [2 * x, 2 * y, 128]]);
  expect(shown).toEqual(painted);
});

it("the canvas renderer draws copies of a part into another bitmap", () => {
  const bitmap = new Bitmap(50, 50, 2);
  const renderer = new Renderer_Canvas(bitmap.context!);
  const before = bitmap.getPixel(45, 45).alpha;
  // Repeats the 10 x 10 part at (5, 5) over the area from (10, 10) to (49, 49). Pixel (45, 45) is
  // 35 pixels in, hence 5 pixels into a copy, and shows source pixel (10, 10). Pixel (9, 9) lies
  // just outside and must stay empty.
  renderer.drawTiledBitmap(paintPattern(20, 20), 10, 10, 40, 40, 5, 5, 10, 10);
  expect([before, bitmap.getPixel(45, 45), bitmap.isPixelSet(9, 9)]).toEqual([
    0,
    new Color(20, 20, 128),
    false,
  ]);
});

it("the canvas renderer changes a bitmap that is shown: mirrored pictures rotate counterclockwise, tones apply to an area", () => {
  const bitmap = new Bitmap(40, 40, 1.5);
  const sprite = Object.assign(new Sprite(), { bitmap, srcRect: new Rect(0, 0, 40, 40) });
  const renderer = new Renderer_Canvas(bitmap.context!);
  const halves = new Bitmap(20, 20, 1);
  halves.fillRect(0, 0, 20, 10, new Color(100, 0, 0));
  halves.fillRect(0, 10, 20, 10, new Color(0, 100, 50));
  // The halves differ only from top to bottom, so mirroring alone would be invisible and only the
  // direction of the turn shows. A quarter turn counterclockwise brings the red top half to the
  // left.
  Object.assign(renderer, { angle: Math.PI / 2, mirror: true });
  renderer.drawBitmap(halves, 10, 10, new Rect(0, 0, 20, 20));
  const before = [drawnColor(15, 20), drawnColor(25, 20)];
  renderer.tone = new Tone(0, 0, 100);
  // The area covers columns 20 to 29 and rows 10 to 19. Pixel (28, 18) gains 100 blue on top of
  // its 50, while (28, 22) below and (15, 15) to the left keep their colours.
  renderer.changeTone(new Rect(20, 10, 10, 10));
  expect([before, drawnColor(15, 15), drawnColor(28, 18), drawnColor(28, 22), sprite.visible]).toEqual([
    [
      [100, 0, 0],
      [0, 100, 50],
    ],
    [100, 0, 0],
    [0, 100, 150],
    [0, 100, 50],
    true,
  ]);
});

it("a transition on the canvas fades from the kept picture to the current one", () => {
  openCanvasScreen();
  const plane = Object.assign(new Plane(), { bitmap: new Bitmap(64, 64, 1) });
  plane.bitmap.fillRect(0, 0, 64, 64, new Color(200, 0, 0));
  Graphics.update();
  // Freezing has to come before the repaint, because it keeps the red picture as the start of the
  // fade. The three updates then show the old picture, an even mix and the new picture.
  Graphics.freeze();
  plane.bitmap.fillRect(0, 0, 64, 64, new Color(0, 0, 200));
  Graphics.transition(2);
  const shown = [1, 2, 3].map(() => {
    Graphics.update();
    const { red, green, blue } = Graphics.snapshot().getPixel(5, 5);
    return [red, green, blue];
  });
  expect(shown).toEqual([
    [200, 0, 0],
    [100, 0, 100],
    [0, 0, 200],
  ]);
  expect(Graphics.frozen).toBe(false);
});

it("touching a button on the page presses its key", () => {
  openCanvasScreen();
  Graphics.frameCount = 1;
  // The button is not added to the page. Its constructor attaches the listeners, and
  // `dispatchEvent` runs them before it returns, so the key state can be read right after each
  // event.
  const { element } = new TouchButton(Input.RIGHT);
  element.dispatchEvent(new Event("touchstart"));
  expect(Input.dir4()).toBe(8);
  element.dispatchEvent(new Event("touchend"));
  expect(Input.release(Input.RIGHT)).toBe(true);
});

it("an autotile sheet is expanded to complete tiles", () => {
  // These are static fields that `expand` depends on, so they are set first; the test does not
  // restore them. With tiles of 4 pixels, the 12 x 16 picture is one sheet of 3 by 4 tiles.
  AutotileExpander.tileSize = 4;
  AutotileExpander.tilesetConfig = new TilesetConfiguration(4);
  const expanded = AutotileExpander.expand(paintPattern(12, 16));
  expect([expanded.width, expanded.height]).toEqual([128, 32]);
  // Expected tiles: full, with an inner corner at the top left, isolated, and full again in the second animation frame.
  const sources = [
    [0, 0],
    [4, 0],
    [27, 23],
    [32, 0],
  ].map(([x, y]) => {
    const { red, green } = expanded.getPixel(x, y);
    return [red / 2, green / 2];
  });
  // Follows from `quarterSource`. A full tile starts at half tile (2, 4), which is pixel (4, 8),
  // and the inner corner comes from half tile (4, 0), pixel (8, 0). Position (27, 23) is the last
  // pixel of tile 46, whose bottom right quarter starts at (10, 14), so it shows (11, 15).
  expect(sources).toEqual([
    [4, 8],
    [8, 0],
    [11, 15],
    [4, 8],
  ]);
});

it("a tile map draws tiles with a priority above the objects on the map", () => {
  class CustomMap extends Tilemap {
    /**
     * Does not call the base method, so this map has to draw with its autotiles expanded and
     * nothing else prepared by `setup`.
     */
    override setup(): void {
      this.expandAutotiles();
    }
  }
  const tilemap = new CustomMap();
  const tileset = new Bitmap(64, 32, 1);
  tileset.fillRect(0, 0, 32, 32, new Color(200, 0, 0));
  tileset.fillRect(32, 0, 32, 32, new Color(0, 200, 0));
  const emptyCell = tilemap.tilesetConfig.invisibleTileId;
  Object.assign(tilemap, {
    tileset,
    width: 3,
    height: 1,
    depth: 1,
    mapData: [0, 1, emptyCell],
    priorities: [0, 1],
  });
  tilemap.setup();
  const objectOnMap = Object.assign(new Plane(), {
    bitmap: new Bitmap(32, 32, 1),
    z: 32,
    loopVertical: false,
    oy: -16,
  });
  objectOnMap.bitmap.fillRect(0, 0, 32, 32, new Color(0, 0, 200));
  tilemap.update();
  // The blue object covers rows 16 to 47 and repeats sideways. It hides tile 0, which has priority
  // 0, at (5, 20), but tile 1 with priority 1 hides the object at (40, 20). The third cell is
  // empty, so the background shows above the object.
  expect([drawnColor(5, 5), drawnColor(5, 20), drawnColor(40, 20), drawnColor(70, 5)]).toEqual([
    [200, 0, 0],
    [0, 0, 200],
    [0, 200, 0],
    [0, 0, 0],
  ]);
  tilemap.ox = 32;
  tilemap.update();
  expect(drawnColor(5, 20)).toEqual([0, 200, 0]);
  const expanded = new Bitmap(8, 8);
  // Writing to index 6 makes the array 7 long. Disposing the map must dispose this bitmap, which
  // the map owns, but not the tileset, which was handed in, and it leaves the array's length
  // unchanged.
  tilemap.expandedAutotiles[6] = expanded;
  tilemap.dispose();
  expect([tilemap.expandedAutotiles.length, expanded.disposed, tileset.disposed]).toEqual([7, true, false]);
});

it("a tile map draws nothing before setup, and then the layers that a subclass provides", () => {
  class CustomMap extends Tilemap {
    override splitMapData(): void {
      // Puts tile 1 in the first cell although `mapData` has 0 there. Tile 0 is left unpainted, so
      // green at (5, 5) proves that the subclass's layer was drawn.
      this.lowerMapData = [[1, 0]];
    }
  }
  const tileset = new Bitmap(64, 32, 1);
  tileset.fillRect(32, 0, 32, 32, new Color(0, 200, 0));
  const tilemap = Object.assign(new CustomMap(), { tileset, width: 2, height: 1, depth: 1, mapData: [0, 1] });
  const seen = [() => {}, () => tilemap.setup()].map((prepare) => {
    prepare();
    tilemap.update();
    return drawnColor(5, 5);
  });
  expect(seen).toEqual([
    [0, 0, 0],
    [0, 200, 0],
  ]);
});

it("a tile map looks the same after it was saved and loaded", () => {
  const tileset = addTestPicture("Graphics/Tilesets/ground", 64, 32, [
    new Color(200, 0, 0),
    new Color(0, 200, 0),
  ]);
  const saved = Object.assign(new Tilemap(), { tileset, width: 2, height: 1, depth: 1, mapData: [1, 0] });
  saved.setup();
  saved.update();
  const load = saveObject(saved, [Graphics.viewport]);
  // Disposing the original after saving, and checking for black, makes sure that the colours read
  // later come from the loaded copy.
  saved.dispose();
  expect(drawnColor(5, 5)).toEqual([0, 0, 0]);
  load().update();
  expect([drawnColor(5, 5), drawnColor(40, 5)]).toEqual([
    [0, 200, 0],
    [200, 0, 0],
  ]);
});
