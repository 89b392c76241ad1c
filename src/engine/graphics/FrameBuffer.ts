import { gl, gpuGeneration } from "./gpu";
import type { Texture2D } from "./Texture2D";

/** Lets everything be drawn into a texture instead of the window. */
export class FrameBuffer {
  id: WebGLFramebuffer | null = null;
  texture: Texture2D | null = null;
  private generation = 0;

  /** Attaches a texture, or none. The frame buffer must be bound. */
  setTexture(texture: Texture2D | null): void {
    if (texture === this.texture) return;
    texture?.bind();
    texture?.unbind();
    gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, gl.TEXTURE_2D, texture?.id ?? null, 0);
    this.texture = texture;
  }

  bind(): void {
    if (this.generation !== gpuGeneration) {
      this.id = gl.createFramebuffer();
      this.texture = null;
      this.generation = gpuGeneration;
    }
    gl.bindFramebuffer(gl.FRAMEBUFFER, this.id);
  }

  /** Drawing goes to the window again. */
  unbind(): void {
    gl.bindFramebuffer(gl.FRAMEBUFFER, null);
  }

  dispose(): void {
    if (this.id) gl.deleteFramebuffer(this.id);
    this.id = null;
  }
}

/** What the screen is drawn into: a texture, or while there is none the window. */
export class ScreenBuffer extends FrameBuffer {
  override setTexture(texture: Texture2D | null): void {
    super.bind();
    super.setTexture(texture);
    this.bind();
  }

  /** Code that has drawn into a frame buffer of its own goes on here. */
  override bind(): void {
    super.bind();
    if (!this.texture) this.unbind();
  }
}
