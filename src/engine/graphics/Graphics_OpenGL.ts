import { $PARAMS, provide } from "../../services";
import { hosts } from "../platform/hosts";
import { builtInNotices, showNotice } from "../platform/notice";
import { Bitmap } from "./Bitmap";
import { clearTarget } from "./drawTasks";
import { Effect } from "./Effect";
import { ScreenBuffer } from "./FrameBuffer";
import { startFrameLoop } from "./frameLoop";
import type { GraphicObject } from "./GraphicObject";
import { type GpuContext, publishContext } from "./gpu";
import { isScreenCovered } from "./nextFrame";
import { Renderer_OpenGL } from "./Renderer_OpenGL";
import { ScreenSnapshots } from "./ScreenSnapshots";
import { ScreenTransition } from "./ScreenTransition";
import { createContext, findOrCreateCanvas, resetGpuState } from "./screenCanvas";
import { Texture2D } from "./Texture2D";
import { Viewport } from "./Viewport";
import { fitIntoWindow } from "./windowFit";
import { pauseWithoutFocus } from "./windowFocus";

/** The art is as fine as the screen in game pixels; text gains nothing beyond twice that. */
const MAX_PIXEL_RATIO = 2;
/** A frame that took so long begins to build nothing that can wait. */
const BUILD_BUDGET_MS = 8;
const CONTEXT_RESTORE_TIMEOUT_MS = 5000;

/**
 * The screen: a picture of `width` by `height` pixels of the game, scaled to the window, and the loop that drives the
 * game. It has as many pixels as the device shows in the window.
 */
export class Graphics_OpenGL extends ScreenSnapshots {
  /** Scale both directions alike and leave a border, instead of filling the window. */
  keepRatio = true;
  /** Frames a second; whatever lasts is counted in frames. */
  frameRate = 60;
  frameCount = 0;
  /** The window has lost the focus. */
  paused = false;
  /** Ends the frame loop, until `onEachFrame` starts it again. */
  stopped = false;
  /** A held picture covers the screen until the next transition ends. */
  frozen = false;
  /** Start-up sets it: how much larger than 240 lines texts and line spacings are made. */
  scale = 1;

  canvas!: HTMLCanvasElement;
  context!: GpuContext;
  /** The window shows the picture that was drawn last, as it was after so many uploads. */
  private isCanvasCurrent = false;
  private uploadsAtLastDraw = 0;
  /** The time at which the frame began. Before the first one there is no hurry. */
  frameStart = Number.POSITIVE_INFINITY;
  /** Something was put off in this frame. */
  private hasDeferredWork = false;
  /** Something was put off in the last frame: the first piece of this one is built, however late it is. */
  private isBuildOverdue = false;

  /** The picture's corner in the window. */
  x = 0;
  y = 0;
  /** Pixels of the game for each pixel of the window. */
  scaleFactorX = 1;
  scaleFactorY = 1;

  private contextTimer: ReturnType<typeof setTimeout> | undefined;
  private contextLossNotice: HTMLElement | undefined;
  private frameCallback: ((timestamp: number) => void) | null = null;
  onFocusReceive: (() => void) | null = null;
  onFocusLost: (() => void) | null = null;
  onDispose: (() => void) | null = null;

  /** Builds the screen. Throws when the device draws no WebGL. */
  initialize(width: number, height: number, parent: HTMLElement = document.body, keepRatio = true): void {
    this.width = width;
    this.height = height;
    this.keepRatio = keepRatio;
    this.frameCount = 0;
    this.paused = this.stopped = this.frozen = false;
    provide({ Graphics: this });
    this.canvas = findOrCreateCanvas(parent);
    this.context = createContext(this.canvas);
    publishContext(this.context);
    Effect.initialize();
    // The GPU builds what draws pictures while the first of them is on its way.
    Effect.get(Effect.fragmentShaderInfos.texture_color.id);
    this.renderer = new Renderer_OpenGL();
    this.frameBuffer = new ScreenBuffer();
    this.viewport = new Viewport(0, 0, width, height);
    this.canvas.addEventListener("webglcontextlost", (event) => {
      // Else it would never come back.
      event.preventDefault();
      this.hideWhileContextLost();
    });
    this.canvas.addEventListener("webglcontextrestored", () => this.restoreContext());
    addEventListener("resize", () => this.onResize());
    // Some phones send "resize" before the page has its new size.
    new ResizeObserver(() => this.onResize()).observe(document.documentElement);
    // While the page was hidden the browser may have dropped the picture.
    document.addEventListener("visibilitychange", () => {
      this.redraw();
      this.hideWhileContextLost();
    });
    pauseWithoutFocus(this);
    this.onResize();
    // The page made it, and may have lost it since.
    this.hideWhileContextLost();
  }

  /**
   * Phones take the GPU away and give it back by themselves, a hidden page only when it is shown again. One that does
   * not needs the page anew. Nobody misses the picture of a canvas that the page has taken out.
   */
  private hideWhileContextLost(): void {
    const isLost = this.context.isContextLost();
    // Else browsers show a white page there.
    this.canvas.style.visibility = isLost ? "hidden" : "";
    clearTimeout(this.contextTimer);
    if (!isLost) {
      this.contextLossNotice?.remove();
      return;
    }
    this.contextTimer = setTimeout(() => {
      if (!document.hidden && this.canvas.isConnected && this.context.isContextLost())
        this.contextLossNotice = showNotice(builtInNotices.contextLost, () => location.reload());
    }, CONTEXT_RESTORE_TIMEOUT_MS);
  }

  /** Textures, programs and buffers make themselves again when they are next used. */
  private restoreContext(): void {
    this.hideWhileContextLost();
    resetGpuState(this.context);
    publishContext(this.context);
    this.redraw();
    if (this.transitionData) this.endTransition();
    // What was held is lost as well; the nearest to it is what stands behind it now.
    else if (this.frozenScreenTexture) this.snapshotToTexture(this.frozenScreenTexture);
  }

  /** Calls back for every frame of the game. */
  onEachFrame(callback: (timestamp: number) => void): void {
    this.frameCallback = callback;
    startFrameLoop(this, callback);
  }

  /** Goes on after `stopped` has ended the loop. */
  restartFrameLoop(): void {
    this.stopped = false;
    if (this.frameCallback) startFrameLoop(this, this.frameCallback);
  }

  /** Fits the picture into the window, in as many pixels as the device has for it. */
  onResize(windowWidth: number = innerWidth, windowHeight: number = innerHeight): void {
    fitIntoWindow(this, windowWidth, windowHeight);
    this.resizeCanvas(devicePixelRatio / Math.min(this.scaleFactorX, this.scaleFactorY));
  }

  private resizeCanvas(wanted: number): void {
    const ratio = Math.min(Math.max(wanted, 1), MAX_PIXEL_RATIO);
    // Whole pixels across, so that each one of the canvas is one of the device.
    const pixelRatio = Math.round(ratio * this.width) / this.width;
    const [width, height] = [this.width, this.height].map((side) => Math.round(side * pixelRatio));
    // A new size costs new memory on the GPU, even if it is the old one.
    if (width === this.canvas.width && height === this.canvas.height) return;
    this.pixelRatio = pixelRatio;
    Object.assign(this.canvas, { width, height });
    this.replaceOffscreen(null)?.dispose();
    this.redraw();
  }

  /** Makes what is being drawn into black. */
  clear(): void {
    clearTarget();
  }

  /**
   * Begins to build a piece of a screen, or puts it off and says false: then it is the next frame's, and until that the
   * window keeps its picture. So a screen that takes long to build appears at once, and nothing stalls.
   */
  tryBeginBuilding(): boolean {
    const hasTime = this.frozen || isScreenCovered() || performance.now() - this.frameStart < BUILD_BUDGET_MS;
    if (!hasTime && !this.isBuildOverdue) {
      this.hasDeferredWork = true;
      return false;
    }
    this.isBuildOverdue = false;
    return true;
  }

  /** Has the next frame drawn even if its picture is the same: the window may have lost it. */
  redraw(): void {
    this.isCanvasCurrent = false;
  }

  /** Draws one frame. A picture that did not change costs the GPU nothing: the window still shows it. */
  update(): void {
    if (isScreenCovered()) return;
    this.isBuildOverdue = this.hasDeferredWork;
    this.hasDeferredWork = false;
    if (this.context.isContextLost() || (this.isBuildOverdue && this.isCanvasCurrent)) return;
    this.setRenderTarget(null);
    this.viewport.update();
    this.renderer.beginFrame();
    const isLastStep = this.transitionData?.drawStep(this.renderer);
    if (!this.frozen) this.viewport.draw();
    else if (!this.transitionData) this.renderer.replaceScreen(this.frozenScreenTexture!);
    this.renderer.finishFrame(this.isCanvasCurrent && this.uploadsAtLastDraw === Texture2D.uploads);
    this.isCanvasCurrent = true;
    this.uploadsAtLastDraw = Texture2D.uploads;
    if (isLastStep) this.endTransition();
  }

  /** Holds the picture of this moment until a transition has ended. What nobody sees needs no holding. */
  freeze(): void {
    if (this.frozen || isScreenCovered()) return;
    this.frozenScreenTexture = this.createScreenTexture();
    this.snapshotToTexture(this.frozenScreenTexture);
    this.frozen = true;
  }

  /**
   * Blends from the held picture to the scene as it is now, in `duration` frames; nothing happens unless the screen
   * is frozen. `ScreenTransition` tells what the mask image and `vague` do.
   */
  transition(duration: number, maskBitmap: Bitmap | null = null, vague = 0): void {
    if (!this.frozenScreenTexture) return;
    this.transitionData?.targetTexture.dispose();
    const target = this.createScreenTexture();
    this.snapshotToTexture(target);
    this.transitionData = new ScreenTransition(this.frozenScreenTexture, target, duration, maskBitmap, vague);
    this.update();
  }

  private endTransition(): void {
    this.transitionData?.dispose();
    this.transitionData = this.frozenScreenTexture = null;
    this.frozen = false;
  }

  addGraphicObject(object: GraphicObject): void {
    this.viewport?.addGraphicObject(object);
  }

  removeGraphicObject(object: GraphicObject): void {
    this.viewport?.removeGraphicObject(object);
  }

  /** Shows a bitmap as the mouse pointer, whose tip is at the given pixel; null brings the usual one back. */
  setCursorBitmap(bitmap: Bitmap | null, hotSpotX = 0, hotSpotY = 0): void {
    const address = bitmap?.image && cursorDataUrl(bitmap);
    this.canvas.style.cursor = address ? `url(${address}) ${hotSpotX} ${hotSpotY}, default` : "default";
  }

  /** Phones and browsers decide by themselves: only a desktop shell can change its window. */
  enterFullscreen(): void {
    if (!$PARAMS.platform.isSteamOS) hosts.desktopShell?.setFullscreen(true);
  }

  leaveFullscreen(): void {
    if (!$PARAMS.platform.isSteamOS) hosts.desktopShell?.setFullscreen(false);
  }

  isFullscreen(): boolean {
    return hosts.desktopShell?.isFullscreen() ?? true;
  }

  dispose(): void {
    this.onDispose?.();
    this.stopped = true;
    for (const part of [this.offscreen, this.frameBuffer]) part?.dispose();
  }
}

/** The browser shows all pixels of a pointer, however fine the picture is painted. */
function cursorDataUrl(bitmap: Bitmap): string | null {
  const { width, height } = bitmap;
  const pointer = new Bitmap(width, height, 1, true);
  pointer.blt(0, 0, bitmap, { x: 0, y: 0, width, height });
  const address = pointer.toDataURL();
  pointer.dispose();
  return address;
}
