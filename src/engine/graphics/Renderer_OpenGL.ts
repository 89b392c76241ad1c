import { Graphics } from "../../services";
import type { Rect } from "../platform/Rect";
import { BitmapRenderer } from "./BitmapRenderer";
import { REPLACE } from "./drawTasks";
import { gl } from "./gpu";
import { prepareContext } from "./screenSurface";
import type { Texture2D } from "./Texture2D";

/** The one renderer: quads, and pictures of the whole screen. */
export class Renderer_OpenGL extends BitmapRenderer {
  /** Lays a captured picture over the screen. Captures hold their lowest row first. */
  drawCapture(texture: Texture2D): void {
    const { width, height } = texture;
    this.setTexture(texture);
    this.clipTo(0, 0, width, height);
    this.setPlace(0, 0, width, height);
    this.setSourceRectangle(0, height, width, -height);
    this.drawTransform();
  }

  /** The captured picture takes the place of all that is on the screen. */
  replaceScreen(texture: Texture2D): void {
    this.reset();
    this.blendType = REPLACE;
    this.drawCapture(texture);
    this.reset();
  }

  /** Draws what is queued and copies the screen into the offscreen texture. */
  prepareScreenRect(): void {
    this.render();
    Graphics.offscreenTexture.copyTarget();
  }

  /**
   * Replaces an area of the screen by its own copy, drawn with the current tone, colour, mask and effects. The
   * filter is a TextureFilter; null keeps the one in use.
   */
  drawScreenRect({ x, y, width, height }: Rect, filter: number | null = null): void {
    const { offscreenTexture } = Graphics;
    if (filter !== null) offscreenTexture.setFilter(filter);
    this.blendType = REPLACE;
    this.setTexture(offscreenTexture);
    this.clipTo(x, y, width, height);
    this.setPlace(x, y, width, height);
    this.setSourceRectangle(x, offscreenTexture.height - y, width, -height);
    this.drawTransform();
    this.render();
  }

  /** Lets other code draw into the empty offscreen texture with the GPU, whose settings it may change. */
  drawAside(draw: () => void): void {
    const { target, offscreenTexture } = Graphics;
    this.render();
    Graphics.drawInto(offscreenTexture);
    gl.disable(gl.SCISSOR_TEST);
    gl.clearColor(0, 0, 0, 0);
    gl.clear(gl.COLOR_BUFFER_BIT);
    draw();
    prepareContext(gl);
    this.buffers.bind();
    Graphics.drawInto(target);
  }
}
