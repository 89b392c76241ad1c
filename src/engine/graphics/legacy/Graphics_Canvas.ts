import { Input } from "../../../services";
import { Bitmap } from "../Bitmap";
import { startFrameLoop } from "../frameLoop";
import type { GraphicObject } from "../GraphicObject";
import { Viewport } from "../Viewport";
import { fitIntoWindow } from "../windowFit";
import { CanvasTransition } from "./CanvasTransition";
import { Renderer_Canvas } from "./Renderer_Canvas";
import { TouchButton } from "./TouchButton";

/** Touch buttons. Positions are in pixels from the left, middle or right and from the bottom of the window. */
const BUTTONS = [
  { field: "buttonA", key: "A", right: 42, bottom: 132 },
  { field: "buttonB", key: "B", right: 79, bottom: 132 },
  { field: "buttonX", key: "X", right: 42, bottom: 169 },
  { field: "buttonY", key: "Y", right: 79, bottom: 169 },
  { field: "buttonLeft", key: "LEFT", left: 5, bottom: 134 },
  { field: "buttonUp", key: "UP", left: 23, bottom: 171 },
  { field: "buttonRight", key: "RIGHT", left: 42, bottom: 134 },
  { field: "buttonDown", key: "DOWN", left: 23, bottom: 97 },
  { field: "buttonStart", key: "START", middle: -32, bottom: 64 },
  { field: "buttonSelect", key: "SELECT", middle: 32, bottom: 64 },
] as const;

/** A screen that draws on a 2D canvas instead of the GPU. It can only show planes and windows. */
export class Graphics_Canvas {
  width = 0;
  height = 0;
  keepRatio = true;
  frameCount = 0;
  paused = false;
  stopped = false;
  /** Whether `freeze` has copied the screen for the next transition. The screen itself is still updated. */
  frozen = false;
  x = 0;
  y = 0;
  scaleFactorX = 1;
  scaleFactorY = 1;
  /** Height of the window minus the height of the screen, in pixels. `screenDiffW` is the same for the width. */
  screenDiff = 0;
  screenDiffW = 0;
  pixelRatio = 1;
  canvas!: HTMLCanvasElement;
  context!: CanvasRenderingContext2D;
  parent!: HTMLElement;
  renderer!: Renderer_Canvas;
  viewport!: Viewport;
  frozenScreenBitmap: Bitmap | null = null;
  transitionData: CanvasTransition | null = null;
  // Touch buttons; null until `createButtons` is called.
  buttonA: TouchButton | null = null;
  buttonB: TouchButton | null = null;
  buttonX: TouchButton | null = null;
  buttonY: TouchButton | null = null;
  buttonLeft: TouchButton | null = null;
  buttonUp: TouchButton | null = null;
  buttonRight: TouchButton | null = null;
  buttonDown: TouchButton | null = null;
  buttonStart: TouchButton | null = null;
  buttonSelect: TouchButton | null = null;

  initialize(width: number, height: number, parent: HTMLElement, keepRatio = true): void {
    Object.assign(this, { width, height, parent, keepRatio, frameCount: 0, transitionData: null });
    this.canvas = document.createElement("canvas");
    Object.assign(this.canvas, { width, height });
    this.canvas.style.position = "absolute";
    this.context = this.canvas.getContext("2d")!;
    this.context.imageSmoothingEnabled = false;
    this.renderer = new Renderer_Canvas(this.context);
    this.viewport = new Viewport(0, 0, width, height);
    parent.append(this.canvas);
    document.body.style.backgroundColor = "black";
    addEventListener("resize", () => this.onResize());
    this.onResize();
  }

  /** Starts the frame loop, which calls `callback` once per game frame. */
  onEachFrame(callback: (timestamp: number) => void): void {
    startFrameLoop(this, callback);
  }

  dispose(): void {
    this.stopped = true;
  }

  /** Fits the canvas into the window. */
  onResize(windowWidth: number = innerWidth, windowHeight: number = innerHeight): void {
    this.screenDiff = windowHeight - this.height;
    this.screenDiffW = windowWidth - this.width;
    fitIntoWindow(this, windowWidth, windowHeight);
  }

  /** Adds ten touch buttons to the page, for phones. They do not move when the window is resized. */
  createButtons(): void {
    for (const { field, key, bottom, ...position } of BUTTONS) {
      const button = new TouchButton(Input[key]);
      let x = "left" in position ? position.left : innerWidth / 2;
      if ("middle" in position) x += position.middle;
      if ("right" in position) x = innerWidth - position.right;
      button.setPosition(x, innerHeight - bottom);
      this.parent.append(button.element);
      this[field] = button;
    }
  }

  /** Draws one frame. */
  update(): void {
    this.clear();
    this.viewport.update();
    if (!this.transitionData) {
      this.viewport.draw();
    } else if (this.transitionData.drawStep(this.context)) {
      this.transitionData = this.frozenScreenBitmap = null;
      this.frozen = false;
    }
  }

  private clear(): void {
    this.renderer.reset();
    this.context.fillStyle = "black";
    this.context.fillRect(0, 0, this.width, this.height);
  }

  /** Keeps a copy of the screen for the next `transition`. */
  freeze(): void {
    this.frozen = true;
    this.frozenScreenBitmap = this.snapshot();
  }

  /** Blends from the frozen image to the current scene; does nothing if the screen is not frozen. */
  transition(duration: number, maskBitmap: Bitmap | null = null, vague = 0): void {
    if (!this.frozenScreenBitmap) return;
    this.clear();
    this.viewport.update();
    this.viewport.draw();
    const target = this.snapshot();
    this.transitionData = new CanvasTransition(this.frozenScreenBitmap, target, duration, maskBitmap, vague);
  }

  snapshot(): Bitmap {
    return new Bitmap(this.canvas);
  }

  addGraphicObject(object: GraphicObject): void {
    this.viewport?.addGraphicObject(object);
  }

  removeGraphicObject(object: GraphicObject): void {
    this.viewport?.removeGraphicObject(object);
  }
}
