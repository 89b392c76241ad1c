import { Graphics } from "../../services";
import type { Rect } from "../platform/Rect";
import type { Bitmap } from "./Bitmap";
import { BitmapRenderer } from "./BitmapRenderer";
import { REPLACE, setGpuState } from "./drawTasks";
import { MaskingType } from "./enumerations";
import type { GpuBuffer } from "./GpuBuffer";
import { gl } from "./gpu";
import { Mask } from "./Mask";
import { setVertexAttribPointers } from "./QuadBuffers";
import { QuadQueue } from "./QuadQueue";
import { RenderTask } from "./RenderTask";
import { prepareBlurProgram } from "./screenBlur";
import { resetGpuState } from "./screenCanvas";
import { Texture2D } from "./Texture2D";

/** One step of a transition from one bitmap to another. */
interface PictureTransition {
  sourceBitmap: Bitmap;
  targetBitmap: Bitmap;
  /**
   * Mask image. `targetBitmap` appears where the mask is darker than `currentAlpha` (0-255), with a soft edge of
   * `vague` levels.
   */
  transitionBitmap: Bitmap;
  currentAlpha: number;
  vague: number;
}

/** The renderer of the screen. Draws quads, images of the whole screen, and effects on parts of the screen. */
export class Renderer_OpenGL extends BitmapRenderer {
  /** Quads of the last finished frame, kept for `redrawLastFrame`. */
  private lastQueue = new QuadQueue();
  private isLastQueueComplete = false;

  // Buffers of the queued quads. Host pages bind them again after drawing with their own buffers.

  get vertexBuffer(): GpuBuffer {
    return this.buffers.getOrCreate().vertices;
  }

  get indexBuffer(): GpuBuffer {
    return this.buffers.getOrCreate().indices;
  }

  /** Draws the remaining quads of a frame. With `skipSame`, usually skips a frame that equals the previous one. */
  finishFrame(skipSame: boolean): void {
    const isQueueComplete = this.clear;
    if (skipSame && isQueueComplete && this.isLastQueueComplete && this.queue.drawsSameAs(this.lastQueue)) {
      this.clear = false;
    } else {
      this.drawQueue();
      if (!isQueueComplete) this.replaceQueueWithCopy();
      [this.queue, this.lastQueue] = [this.lastQueue, this.queue];
      this.isLastQueueComplete = isQueueComplete;
    }
    this.queue.clear();
    Texture2D.deleteReleased();
  }

  /**
   * Replaces the queued quads by a copy of the screen. Otherwise, `redrawLastFrame` would draw only the last quads of a
   * frame that was drawn in several steps.
   */
  private replaceQueueWithCopy(): void {
    this.queue.clear();
    Graphics.offscreenTexture.copyRenderTarget();
    this.replaceScreen(Graphics.offscreenTexture);
  }

  /** Draws the last finished frame again, with the current pixels of its textures. */
  redrawLastFrame(): void {
    this.clear = true;
    this.drawQueue(this.lastQueue);
  }

  /** Queues a captured image of the screen. Captures store the bottom row first. */
  drawCapture(texture: Texture2D): void {
    const { width, height } = texture;
    this.setTexture(texture);
    this.setTargetRect(0, 0, width, height);
    this.setSourceRectangle(0, height, width, -height);
    this.drawTransform();
  }

  /** Replaces everything on the screen by a captured image. */
  replaceScreen(texture: Texture2D): void {
    this.reset();
    this.blendType = REPLACE;
    this.clipTo(0, 0, texture.width, texture.height);
    this.drawCapture(texture);
    this.reset();
  }

  /** Draws all queued quads and copies the screen to the offscreen texture, which `drawScreenRect` reads. */
  prepareScreenRect(): void {
    this.render();
    Graphics.offscreenTexture.copyRenderTarget();
  }

  /**
   * Redraws an area of the screen from its offscreen copy, with the current tone, colour, mask and effects. `mipmap`
   * creates mipmaps of the copy; `filter` is a `TextureFilter`, or null to leave the copy's filter unchanged.
   */
  drawScreenRect({ x, y, width, height }: Rect, mipmap = false, filter: number | null = null): void {
    const { offscreenTexture } = Graphics;
    if (mipmap) {
      offscreenTexture.bind();
      offscreenTexture.makeMipmaps();
    }
    if (filter !== null) offscreenTexture.setFilter(filter);
    this.blendType = REPLACE;
    this.setTexture(offscreenTexture);
    this.clipTo(x, y, width, height);
    this.setTargetRect(x, y, width, height);
    this.setSourceRectangle(x, offscreenTexture.height - y, width, -height);
    this.drawTransform();
    this.render();
  }

  /** Alias of `drawTransform`, without tiling. */
  drawQuad(): void {
    this.drawTransform();
  }

  /** Does nothing, because the renderer always uses the current size of the screen. Kept for host pages. */
  resize(): void {}

  /** Uploads a bitmap's changed pixels to the GPU. */
  updateBitmap(bitmap: Bitmap): void {
    bitmap.updateTexture();
  }

  /** Applies the current tone to an area of the screen. Call `prepareScreenRect` first. */
  changeTone(rect: Rect): void {
    this.drawScreenRect(rect);
  }

  /** Blurs an area of the screen `passes` + 1 times along each axis. */
  blur(rect: Rect, passes = 0): void {
    this.blurV(rect, passes);
    this.blurH(rect, passes);
  }

  blurV(rect: Rect, passes = 0): void {
    this.blurAlong(rect, passes, 0, 1 / Graphics.offscreenTexture.realHeight);
  }

  blurH(rect: Rect, passes = 0): void {
    this.blurAlong(rect, passes, 1 / Graphics.offscreenTexture.realWidth, 0);
  }

  private blurAlong(rect: Rect, passes: number, stepX: number, stepY: number): void {
    for (let pass = 0; pass <= passes; pass++) {
      this.prepareScreenRect();
      this.visualEffect = prepareBlurProgram(stepX, stepY);
      this.drawScreenRect(rect);
      this.reset();
    }
  }

  /** Fills the screen with one step of a transition between two bitmaps. */
  drawTransition({
    sourceBitmap,
    targetBitmap,
    transitionBitmap,
    currentAlpha,
    vague,
  }: PictureTransition): void {
    this.reset();
    this.drawFullScreen(targetBitmap);
    this.mask = new Mask({ type: MaskingType.DYNAMIC, value: currentAlpha, vague });
    this.mask.source = transitionBitmap;
    this.drawFullScreen(sourceBitmap);
    this.reset();
  }

  private drawFullScreen(bitmap: Bitmap): void {
    if (!this.setBitmap(bitmap)) return;
    this.clipRect(Graphics.viewport.rect);
    this.setTargetRect(0, 0, Graphics.width, Graphics.height);
    this.setSourceRectangle(0, 0, bitmap.width, bitmap.height);
    this.drawTransform();
  }

  /**
   * Draws all triangles of an index buffer in the current state. The vertices come from the bound vertex buffer, which
   * must have the format of `QuadBuffers`.
   */
  drawBuffer(indices: GpuBuffer): void {
    const vertices = gl.getParameter(gl.ARRAY_BUFFER_BINDING) as WebGLBuffer | null;
    this.render();
    gl.bindBuffer(gl.ARRAY_BUFFER, vertices);
    setVertexAttribPointers();
    indices.bind();
    const task = new RenderTask();
    task.copyState(this, this.prepareShaderFlags(), false, 0);
    setGpuState(task, null);
    gl.drawElements(gl.TRIANGLES, indices.itemCount, gl.UNSIGNED_SHORT, 0);
  }

  /** Draws a Live2D model immediately, over everything that was queued before. */
  drawLive2D(object: { draw_(): void }): void {
    object.draw_();
  }

  /**
   * Clears the offscreen texture and calls `draw`, which draws into it with WebGL. Restores the WebGL settings
   * afterwards.
   */
  drawOffscreen(draw: () => void): void {
    const { target, offscreenTexture } = Graphics;
    this.render();
    Graphics.setRenderTarget(offscreenTexture);
    gl.disable(gl.SCISSOR_TEST);
    gl.clearColor(0, 0, 0, 0);
    gl.clear(gl.COLOR_BUFFER_BIT);
    draw();
    resetGpuState(gl);
    Graphics.setRenderTarget(target);
  }
}
