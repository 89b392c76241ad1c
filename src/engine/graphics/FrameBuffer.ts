import { gl, gpuGeneration } from "./gpu";
import type { Texture2D } from "./Texture2D";

/** Framebuffer of the GPU: while bound, everything is drawn into its texture instead of the canvas. */
export class FrameBuffer {
  id: WebGLFramebuffer | null = null;
  texture: Texture2D | null = null;
  private generation = 0;

  /** Attaches a texture; null detaches the current one. The framebuffer must be bound. */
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

  /** Directs drawing to the canvas again. */
  unbind(): void {
    gl.bindFramebuffer(gl.FRAMEBUFFER, null);
  }

  dispose(): void {
    if (this.id) gl.deleteFramebuffer(this.id);
    this.id = null;
  }
}

/** Render target of the screen: a texture, or the canvas if no texture is set. */
export class ScreenBuffer extends FrameBuffer {
  override setTexture(texture: Texture2D | null): void {
    super.bind();
    super.setTexture(texture);
    this.bind();
  }

  /** Makes the screen the render target again after other code has bound its own framebuffer. */
  override bind(): void {
    super.bind();
    if (!this.texture) this.unbind();
  }
}
