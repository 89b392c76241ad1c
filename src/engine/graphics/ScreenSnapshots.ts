import { nextPow2 } from "../platform/numbers";
import { Bitmap } from "./Bitmap";
import type { ScreenBuffer } from "./FrameBuffer";
import { gl } from "./gpu";
import type { Renderer_OpenGL } from "./Renderer_OpenGL";
import type { ScreenTransition } from "./ScreenTransition";
import { Texture2D } from "./Texture2D";
import type { Viewport } from "./Viewport";

/** Base class of the screen, with its render targets and snapshots. */
export abstract class ScreenSnapshots {
  width = 0;
  height = 0;
  /** Canvas pixels per game pixel, across and down. */
  pixelRatio = 1;

  viewport!: Viewport;
  renderer!: Renderer_OpenGL;
  frameBuffer!: ScreenBuffer;
  /** Current render target; null is the canvas. */
  target: Texture2D | null = null;
  protected offscreen: Texture2D | null = null;
  frozenScreenTexture: Texture2D | null = null;
  transitionData: ScreenTransition | null = null;

  /** Image of the new screen during a transition. */
  get transitionSnapshot(): Texture2D | null {
    return this.transitionData?.targetTexture ?? null;
  }

  protected createScreenTexture(resolution = this.pixelRatio): Texture2D {
    const texture = new Texture2D();
    texture.resolution = resolution;
    texture.createTexture(this.width, this.height);
    return texture;
  }

  /** Texture for a copy of the render target or for a Live2D model, created on first use. */
  get offscreenTexture(): Texture2D {
    if (!this.offscreen) {
      this.offscreen = this.createScreenTexture(this.targetResolution);
      // Games set the strength of the wobble for a texture whose sides are powers of two, such as 2048 instead of 1280
      // pixels. The second factor is negative because the texture stores the bottom row first.
      this.offscreen.sway = [nextPow2(this.width) / this.width, -nextPow2(this.height) / this.height];
    }
    return this.offscreen;
  }

  /** Sets another offscreen texture, or none, and returns the previous one. */
  protected replaceOffscreen(texture: Texture2D | null): Texture2D | null {
    const { offscreen } = this;
    this.offscreen = texture;
    return offscreen;
  }

  /** Stored pixels per game pixel in the current render target. */
  get targetResolution(): number {
    return this.target?.resolution ?? this.pixelRatio;
  }

  /** Directs all drawing into a texture of the screen's size; null is the canvas. */
  setRenderTarget(target: Texture2D | null): void {
    this.target = target;
    this.frameBuffer.setTexture(target);
    const { targetResolution } = this;
    gl.viewport(0, 0, Math.round(this.width * targetResolution), Math.round(this.height * targetResolution));
  }

  /** Draws the current scene into a texture, with the bottom row first. */
  snapshotToTexture(texture: Texture2D): void {
    // Without an offscreen texture, effects create one in the resolution of `texture`. `redrawLastFrame` still needs
    // the removed texture.
    const copyOfWindow = this.replaceOffscreen(null);
    this.setRenderTarget(texture);
    this.viewport.update();
    this.renderer.beginFrame();
    this.viewport.draw();
    this.renderer.render();
    this.replaceOffscreen(copyOfWindow)?.dispose();
  }

  /** Returns the current scene as RGBA bytes, with the bottom row first. */
  snapshotAsData(): Uint8Array<ArrayBuffer> {
    const texture = new Texture2D(this.width, this.height);
    this.snapshotToTexture(texture);
    return this.readPixelsAndDispose(texture);
  }

  /** Returns an upright image of the current scene. */
  snapshotAsTexture(): Texture2D {
    return new Texture2D(this.snapshotAsData(), this.width, this.height, false, true);
  }

  /**
   * Returns the image that the screen shows: the last drawn frame, or the frozen image. A `resolution` of 1/2, 1/4 and
   * so on returns fewer pixels, which is faster.
   */
  snapshot(resolution = 1): Bitmap {
    return this.startSnapshot(resolution)();
  }

  /**
   * Takes a snapshot on the GPU and returns a function that reads it into a bitmap. Called immediately, this function
   * waits for the GPU. If the GPU context is lost before the call, the bitmap is empty and not `loaded`.
   */
  startSnapshot(resolution = 1): () => Bitmap {
    let texture = this.createScreenTexture(1);
    this.setRenderTarget(texture);
    if (this.frozenScreenTexture && !this.transitionData) {
      this.renderer.replaceScreen(this.frozenScreenTexture);
      this.renderer.render();
    } else {
      this.renderer.redrawLastFrame();
    }
    while (texture.resolution > resolution) texture = this.downscaleByHalf(texture);
    return () => this.readBitmapAndDispose(texture);
  }

  private readBitmapAndDispose(texture: Texture2D): Bitmap {
    const bitmap = new Bitmap(this.width, this.height, texture.resolution, true);
    bitmap.loaded = texture.isOnGpu;
    const { width, height } = bitmap.image!;
    const pixels = flipRows(this.readPixelsAndDispose(texture), width * 4);
    bitmap.context!.putImageData(new ImageData(pixels, width, height), 0, 0);
    return bitmap;
  }

  /** Returns a copy with half the width and height, and disposes `texture`. Each pixel is the mean of four. */
  private downscaleByHalf(texture: Texture2D): Texture2D {
    const half = this.createScreenTexture(texture.resolution / 2);
    this.setRenderTarget(half);
    this.renderer.replaceScreen(texture);
    this.renderer.render();
    texture.dispose();
    return half;
  }

  private readPixelsAndDispose(texture: Texture2D): Uint8Array<ArrayBuffer> {
    this.setRenderTarget(texture);
    const width = Math.round(this.width * texture.resolution);
    const height = Math.round(this.height * texture.resolution);
    const pixels = new Uint8Array(width * height * 4);
    gl.readPixels(0, 0, width, height, gl.RGBA, gl.UNSIGNED_BYTE, pixels);
    texture.dispose();
    return pixels;
  }
}

function flipRows(pixels: Uint8Array, rowLength: number): Uint8ClampedArray<ArrayBuffer> {
  const turned = new Uint8ClampedArray(pixels.length);
  for (let start = 0; start < pixels.length; start += rowLength) {
    turned.set(pixels.subarray(start, start + rowLength), pixels.length - rowLength - start);
  }
  return turned;
}
