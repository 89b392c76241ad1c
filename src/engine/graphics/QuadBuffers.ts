import { ATTRIBUTES } from "./Effect";
import { GpuBuffer } from "./GpuBuffer";
import { gl, gpuGeneration } from "./gpu";
import { MAX_QUADS, QUAD_WORDS, type QuadQueue, VERTEX_WORDS } from "./QuadQueue";

const BYTES_PER_WORD = 4;

/** Vertex buffer for queued quads. Binding it also tells WebGL the format of the vertices. */
class QuadVertices extends GpuBuffer {
  override bind(): void {
    super.bind();
    setVertexAttribPointers();
  }
}

/** The vertex buffer and the index buffer for queued quads. */
export class QuadBuffers {
  private generation = 0;
  private current!: { vertices: GpuBuffer; indices: GpuBuffer };

  /**
   * Uploads the vertices of the queued quads. Binds both buffers first, because other code may have bound different
   * ones.
   */
  upload(queue: QuadQueue): void {
    this.bind();
    const length = queue.quadCount * QUAD_WORDS;
    // Allocates new GPU memory, because overwriting the previous vertices would wait for the GPU. Only WebGL 2, which
    // has `texStorage2D`, accepts a length.
    if ("texStorage2D" in gl) gl.bufferData(gl.ARRAY_BUFFER, queue.vertices, gl.STREAM_DRAW, 0, length);
    else gl.bufferData(gl.ARRAY_BUFFER, queue.vertices.subarray(0, length), gl.STREAM_DRAW);
  }

  /** Returns both buffers. Creates new ones after the GPU context was lost. */
  getOrCreate(): { vertices: GpuBuffer; indices: GpuBuffer } {
    if (this.generation !== gpuGeneration) {
      const none = new Float32Array();
      this.current = {
        vertices: new QuadVertices(gl.ARRAY_BUFFER, none, VERTEX_WORDS, MAX_QUADS * 4, gl.STREAM_DRAW),
        indices: new GpuBuffer(gl.ELEMENT_ARRAY_BUFFER, createQuadIndices(), 3, MAX_QUADS * 6),
      };
      this.generation = gpuGeneration;
    }
    return this.current;
  }

  private bind(): void {
    const { vertices, indices } = this.getOrCreate();
    indices.bind();
    vertices.bind();
  }
}

/** Tells WebGL how the bound buffer stores a vertex: position, texture coordinates, colour. */
export function setVertexAttribPointers(): void {
  const stride = VERTEX_WORDS * BYTES_PER_WORD;
  gl.vertexAttribPointer(0, 2, gl.FLOAT, false, stride, 0);
  gl.vertexAttribPointer(1, 2, gl.FLOAT, false, stride, 2 * BYTES_PER_WORD);
  gl.vertexAttribPointer(2, 4, gl.UNSIGNED_BYTE, true, stride, 4 * BYTES_PER_WORD);
  for (const location of ATTRIBUTES.keys()) gl.enableVertexAttribArray(location);
}

/** Corners of the two triangles that form a quad. */
const TRIANGLES = [0, 1, 3, 2, 0, 3];

function createQuadIndices(): Uint16Array<ArrayBuffer> {
  const indices = new Uint16Array(MAX_QUADS * TRIANGLES.length);
  for (let index = 0, corner = 0; index < indices.length; corner += 4) {
    for (const offset of TRIANGLES) indices[index++] = corner + offset;
  }
  return indices;
}
