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

/** A step of the change from one picture to another. */
interface PictureTransition {
  sourceBitmap: Bitmap;
  targetBitmap: Bitmap;
  /** Where it is darker than `currentAlpha` (0-255) the target shows, with a soft edge of `vague` levels. */
  transitionBitmap: Bitmap;
  currentAlpha: number;
  vague: number;
}

/** The one renderer: quads, pictures of the whole screen, and what changes an area of it. */
export class Renderer_OpenGL extends BitmapRenderer {
  /** The picture that was finished last, and whether it was drawn in one go. */
  private lastQueue = new QuadQueue();
  private isLastQueueComplete = false;

  // A page that draws with buffers of its own binds these two again when it is done.

  get vertexBuffer(): GpuBuffer {
    return this.buffers.getOrCreate().vertices;
  }

  get indexBuffer(): GpuBuffer {
    return this.buffers.getOrCreate().indices;
  }

  /**
   * Draws the rest of the picture. With `skipSame` nothing is drawn when the picture is the one that was finished
   * before.
   */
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

  /** Of a picture that was drawn in several steps only a copy can be drawn again. */
  private replaceQueueWithCopy(): void {
    this.queue.clear();
    Graphics.offscreenTexture.copyRenderTarget();
    this.replaceScreen(Graphics.offscreenTexture);
  }

  /** Draws the picture that was finished last once more, as it was then. */
  redrawLastFrame(): void {
    this.clear = true;
    this.drawQueue(this.lastQueue);
  }

  /** Lays a captured picture over the screen. Captures hold their lowest row first. */
  drawCapture(texture: Texture2D): void {
    const { width, height } = texture;
    this.setTexture(texture);
    this.setTargetRect(0, 0, width, height);
    this.setSourceRectangle(0, height, width, -height);
    this.drawTransform();
  }

  /** The captured picture takes the place of all that is on the screen. */
  replaceScreen(texture: Texture2D): void {
    this.reset();
    this.blendType = REPLACE;
    this.clipTo(0, 0, texture.width, texture.height);
    this.drawCapture(texture);
    this.reset();
  }

  /** Draws what is queued and copies the screen into the offscreen texture. */
  prepareScreenRect(): void {
    this.render();
    Graphics.offscreenTexture.copyRenderTarget();
  }

  /**
   * Replaces an area of the screen by its own copy, drawn with the current tone, colour, mask and effects. The copy
   * gets mipmaps if asked for. The filter is a TextureFilter; null keeps the one in use.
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

  /** Queues the current texture where the transform has the unit square, as `drawTransform` does. */
  drawQuad(): void {
    this.drawTransform();
  }

  /** Brings a bitmap's newest pixels to the GPU. */
  updateBitmap(bitmap: Bitmap): void {
    bitmap.updateTexture();
  }

  /** Applies the current tone to an area of the screen, as `prepareScreenRect` has copied it. */
  changeTone(rect: Rect): void {
    this.drawScreenRect(rect);
  }

  /** Softens an area of the screen, more with each further pass. */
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

  /** Covers the screen with a step of the change from one picture to another. */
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
   * Draws triangles in the current state: all of an index buffer, with the vertices of the buffer that is bound. These
   * are made like those of `QuadBuffers`.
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

  /** Draws a Live2D model now, over all that was queued before. */
  drawLive2D(object: { draw_(): void }): void {
    object.draw_();
  }

  /** Lets other code draw into the empty offscreen texture with the GPU, whose settings it may change. */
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
