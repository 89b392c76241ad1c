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

/**
 * Maximum number of canvas pixels per game pixel. More would not make text look sharper, and pictures have only one
 * pixel per game pixel.
 */
const MAX_PIXEL_RATIO = 2;
/** Time budget of a frame: after it, `tryBeginBuilding` defers work to the next frame. */
const BUILD_BUDGET_MS = 8;
const CONTEXT_RESTORE_TIMEOUT_MS = 5000;

/**
 * The game's screen and its frame loop. The screen is `width` by `height` game pixels large, scaled to the window, and
 * usually drawn at the resolution of the device.
 */
export class Graphics_OpenGL extends ScreenSnapshots {
  /**
   * Whether the screen keeps its aspect ratio, which may leave borders. Otherwise it is stretched to the whole window.
   */
  keepRatio = true;
  /** Game frames per second, for converting seconds and milliseconds to frames. */
  frameRate = 60;
  frameCount = 0;
  /** Whether the game is paused, because its window is hidden or does not have the focus. */
  paused = false;
  /** Ends all frame loops until `restartFrameLoop` starts them again. */
  stopped = false;
  /** Whether a still image covers the screen, until the next transition ends. */
  frozen = false;
  /** Scale factor for line spacing, set by start-up: screen height divided by 480. */
  scale = 1;

  canvas!: HTMLCanvasElement;
  context!: GpuContext;
  /** False if the next frame must be drawn even when nothing has changed. */
  private isCanvasCurrent = false;
  private uploadsAtLastDraw = 0;
  /** Start time of the current frame in milliseconds. Infinity before the first frame, so that no work is deferred. */
  frameStart = Number.POSITIVE_INFINITY;
  /** Whether `tryBeginBuilding` has deferred work in this frame. */
  private hasDeferredWork = false;
  /**
   * Whether the previous frame deferred work. The next `tryBeginBuilding` then succeeds even late in a frame, so that
   * building never stops completely.
   */
  private isBuildOverdue = false;

  /** Top left corner of the canvas in the window, in CSS pixels. */
  x = 0;
  y = 0;
  /** Game pixels per CSS pixel. */
  scaleFactorX = 1;
  scaleFactorY = 1;

  private contextTimer: ReturnType<typeof setTimeout> | undefined;
  private contextLossNotice: HTMLElement | undefined;
  private readonly frameCallbacks = new Set<(timestamp: number) => void>();
  onFocusReceive: (() => void) | null = null;
  onFocusLost: (() => void) | null = null;
  onDispose: (() => void) | null = null;

  /** Sets up the canvas and WebGL. Throws if the device does not support WebGL. */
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
    // Builds the GPU program for pictures now, while the first picture is still loading.
    Effect.get(Effect.fragmentShaderInfos.texture_color.id);
    this.renderer = new Renderer_OpenGL();
    this.frameBuffer = new ScreenBuffer();
    this.viewport = new Viewport(0, 0, width, height);
    this.canvas.addEventListener("webglcontextlost", (event) => {
      // Without this call, browsers never restore a lost context.
      event.preventDefault();
      this.hideWhileContextLost();
    });
    this.canvas.addEventListener("webglcontextrestored", () => this.restoreContext());
    addEventListener("resize", () => this.onResize());
    // Observes the page's size as well, because some phones send "resize" before the page has its new size.
    new ResizeObserver(() => this.onResize()).observe(document.documentElement);
    // While the page is hidden, the browser may discard the image on the canvas.
    document.addEventListener("visibilitychange", () => {
      this.redraw();
      this.hideWhileContextLost();
    });
    pauseWithoutFocus(this);
    this.onResize();
    // A GPU context that the host page created may already be lost.
    this.hideWhileContextLost();
  }

  /**
   * Hides the canvas while the GPU context is lost. If a visible page does not get the context back in time, a notice
   * offers to reload the page. Browsers restore the context of a hidden page only when the page is shown again.
   */
  private hideWhileContextLost(): void {
    const isLost = this.context.isContextLost();
    // A canvas with a lost context would be shown in white.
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

  /** Redraws the screen with a restored GPU context. Textures, programs and buffers are recreated on their next use. */
  private restoreContext(): void {
    this.hideWhileContextLost();
    resetGpuState(this.context);
    publishContext(this.context);
    this.redraw();
    if (this.transitionData) this.endTransition();
    // The context loss has erased the frozen image, so the current scene replaces it.
    else if (this.frozenScreenTexture) this.snapshotToTexture(this.frozenScreenTexture);
  }

  /** Starts a frame loop, which calls `callback` once per game frame. Loops of other callbacks continue. */
  onEachFrame(callback: (timestamp: number) => void): void {
    this.frameCallbacks.add(callback);
    startFrameLoop(this, callback);
  }

  /** Starts all frame loops again after `stopped` has ended them. */
  restartFrameLoop(): void {
    this.stopped = false;
    for (const callback of this.frameCallbacks) startFrameLoop(this, callback);
  }

  /** Fits the canvas into the window, if possible at the resolution of the device. */
  onResize(windowWidth: number = innerWidth, windowHeight: number = innerHeight): void {
    fitIntoWindow(this, windowWidth, windowHeight);
    this.resizeCanvas(devicePixelRatio / Math.min(this.scaleFactorX, this.scaleFactorY));
  }

  private resizeCanvas(wantedRatio: number): void {
    const ratio = Math.min(Math.max(wantedRatio, 1), MAX_PIXEL_RATIO);
    // Rounds the ratio so that the canvas width is a whole number. A canvas pixel is then usually one device pixel.
    const pixelRatio = Math.round(ratio * this.width) / this.width;
    const [width, height] = [this.width, this.height].map((side) => Math.round(side * pixelRatio));
    this.pixelRatio = pixelRatio;
    // Setting the size allocates new GPU memory, even if the size is unchanged.
    if (width === this.canvas.width && height === this.canvas.height) return;
    Object.assign(this.canvas, { width, height });
    this.replaceOffscreen(null)?.dispose();
    this.redraw();
  }

  /** Fills the render target with black. */
  clear(): void {
    clearTarget();
  }

  /**
   * Returns whether the caller may build the next part of the scene in this frame; otherwise the caller must try again
   * in the next frame. Building in parts avoids slow frames, and the canvas keeps its image until all parts are built.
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

  /** Forces the next frame to be drawn even if nothing has changed. Call it when the canvas may have lost its image. */
  redraw(): void {
    this.isCanvasCurrent = false;
  }

  /** Draws one frame. If nothing has changed, the GPU usually does no work and the canvas keeps its image. */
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

  /** Shows a still image of the scene until a transition ends. Does nothing while the host page covers the screen. */
  freeze(): void {
    if (this.frozen || isScreenCovered()) return;
    this.frozenScreenTexture = this.createScreenTexture();
    this.snapshotToTexture(this.frozenScreenTexture);
    this.frozen = true;
  }

  /**
   * Blends from the frozen image to the current scene in `duration` frames; does nothing if the screen is not frozen.
   * `ScreenTransition` explains the mask image and `vague`.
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

  /** Shows a bitmap as the mouse pointer, whose hot spot is given in pixels. Null restores the default pointer. */
  setCursorBitmap(bitmap: Bitmap | null, hotSpotX = 0, hotSpotY = 0): void {
    const address = bitmap?.image && cursorDataUrl(bitmap);
    this.canvas.style.cursor = address ? `url(${address}) ${hotSpotX} ${hotSpotY}, default` : "default";
  }

  /**
   * Switches the desktop app to fullscreen. Does nothing on phones and in browsers, which control fullscreen
   * themselves.
   */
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

/** Returns the bitmap as a data URL with one pixel per game pixel. More pixels would enlarge the mouse pointer. */
function cursorDataUrl(bitmap: Bitmap): string | null {
  const { width, height } = bitmap;
  const pointer = new Bitmap(width, height, 1, true);
  pointer.blt(0, 0, bitmap, { x: 0, y: 0, width, height });
  const address = pointer.toDataURL();
  pointer.dispose();
  return address;
}
