import { gl } from "./gpu";

/** Vertices or indices on the GPU. If the GPU context is lost, the owner must create a new buffer. */
export class GpuBuffer {
  id: WebGLBuffer | null = gl.createBuffer();

  /** `type` is the WebGL binding target, `itemCount` the number of vertices or indices. */
  constructor(
    readonly type: number,
    data: BufferSource,
    readonly itemSize: number,
    readonly itemCount: number,
    readonly usage: number = gl.STATIC_DRAW,
  ) {
    this.bind();
    gl.bufferData(type, data, usage);
    this.unbind();
  }

  /** Replaces the whole content and leaves the buffer bound. */
  setData(values: ArrayLike<number>): void {
    this.bind();
    gl.bufferData(this.type, new Float32Array(values), this.usage);
  }

  /** Replaces a part of the content; `offset` is in bytes. The buffer must be bound. */
  setSubData(data: BufferSource, offset: number): void {
    gl.bufferSubData(this.type, offset, data);
  }

  bind(): void {
    gl.bindBuffer(this.type, this.id);
  }

  unbind(): void {
    gl.bindBuffer(this.type, null);
  }

  dispose(): void {
    gl.deleteBuffer(this.id);
    this.id = null;
  }
}
