import { nextPow2 } from "../platform/numbers";
import { Bitmap } from "./Bitmap";
import type { ScreenBuffer } from "./FrameBuffer";
import { gl } from "./gpu";
import type { Renderer_OpenGL } from "./Renderer_OpenGL";
import type { ScreenTransition } from "./ScreenTransition";
import { Texture2D } from "./Texture2D";
import type { Viewport } from "./Viewport";

/** Draws the screen into textures of its size as well as into the window, and hands out copies of its picture. */
export abstract class ScreenSnapshots {
  width = 0;
  height = 0;
  /** Device pixels for each pixel of the game. */
  pixelRatio = 1;

  viewport!: Viewport;
  renderer!: Renderer_OpenGL;
  frameBuffer!: ScreenBuffer;
  /** The texture that everything is drawn into just now; null is the window. */
  target: Texture2D | null = null;
  protected offscreen: Texture2D | null = null;
  frozenScreenTexture: Texture2D | null = null;
  transitionData: ScreenTransition | null = null;

  protected createScreenTexture(resolution = this.pixelRatio): Texture2D {
    const texture = new Texture2D();
    texture.resolution = resolution;
    texture.createTexture(this.width, this.height);
    return texture;
  }

  /** Room for a copy of what is being drawn, made when an effect first needs it. */
  get offscreenTexture(): Texture2D {
    if (!this.offscreen) {
      this.offscreen = this.createScreenTexture(this.targetResolution);
      // A wobble is given for a copy with sides of powers of two. This one holds its lowest row first.
      this.offscreen.sway = [nextPow2(this.width) / this.width, -nextPow2(this.height) / this.height];
    }
    return this.offscreen;
  }

  /** Puts another texture in its place, or none, and hands out the old one. */
  protected replaceOffscreen(texture: Texture2D | null): Texture2D | null {
    const { offscreen } = this;
    this.offscreen = texture;
    return offscreen;
  }

  /** Device pixels for each pixel of the game, in what everything is drawn into just now. */
  get targetResolution(): number {
    return this.target?.resolution ?? this.pixelRatio;
  }

  /** Lets everything be drawn into a texture of the screen's size, or into the window. */
  setRenderTarget(target: Texture2D | null): void {
    this.target = target;
    this.frameBuffer.setTexture(target);
    const { targetResolution } = this;
    gl.viewport(0, 0, Math.round(this.width * targetResolution), Math.round(this.height * targetResolution));
  }

  /** Draws the scene as it is now into a texture, its lowest row first. */
  snapshotToTexture(texture: Texture2D): void {
    // The texture may be coarser than the window, and the window's last frame may yet be drawn again from its copy.
    const copyOfWindow = this.replaceOffscreen(null);
    this.setRenderTarget(texture);
    this.viewport.update();
    this.renderer.beginFrame();
    this.viewport.draw();
    this.renderer.render();
    this.replaceOffscreen(copyOfWindow)?.dispose();
  }

  /** The scene as it is now: RGBA, the lowest row first. */
  snapshotAsData(): Uint8Array<ArrayBuffer> {
    const texture = new Texture2D(this.width, this.height);
    this.snapshotToTexture(texture);
    return this.readPixelsAndDispose(texture);
  }

  /** An upright copy of the scene as it is now. */
  snapshotAsTexture(): Texture2D {
    return new Texture2D(this.snapshotAsData(), this.width, this.height, false, true);
  }

  /**
   * The last drawn frame, or the picture that is held. With a `resolution` of a half, a quarter and so on it has fewer
   * pixels, and the game waits less for them.
   */
  snapshot(resolution = 1): Bitmap {
    return this.startSnapshot(resolution)();
  }

  /**
   * The same, fetched when the result is called: whoever does so at once waits until the GPU has drawn everything. If
   * the GPU has lost it by then, the bitmap is empty and does not count as loaded.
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

  /** A copy with half as many pixels each way, the mean of four in each; the larger texture goes. */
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

/** The last row first. */
function flipRows(pixels: Uint8Array, rowLength: number): Uint8ClampedArray<ArrayBuffer> {
  const turned = new Uint8ClampedArray(pixels.length);
  for (let start = 0; start < pixels.length; start += rowLength) {
    turned.set(pixels.subarray(start, start + rowLength), pixels.length - rowLength - start);
  }
  return turned;
}
