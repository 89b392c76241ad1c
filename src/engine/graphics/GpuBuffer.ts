import { gl } from "./gpu";

/** Vertices or indices on the GPU. They are gone when the GPU loses everything; their owner makes them again. */
export class GpuBuffer {
  id: WebGLBuffer | null = gl.createBuffer();

  /** `type` is the GPU's binding target; an item is made of `itemSize` numbers. */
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

  /** Takes other numbers as the whole content, and stays bound. */
  setData(values: ArrayLike<number>): void {
    this.bind();
    gl.bufferData(this.type, new Float32Array(values), this.usage);
  }

  /** Replaces a part, counted in bytes. The buffer must be bound. */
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
