import { ATTRIBUTES } from "./Effect";
import { GpuBuffer } from "./GpuBuffer";
import { gl, gpuGeneration } from "./gpu";
import { MAX_QUADS, QUAD_WORDS, type QuadQueue, VERTEX_WORDS } from "./QuadQueue";

const BYTES_PER_WORD = 4;

/** Once bound, it is what all programs read. */
class QuadVertices extends GpuBuffer {
  override bind(): void {
    super.bind();
    setVertexAttribPointers();
  }
}

/** The vertices and the indices of the quads on the GPU. */
export class QuadBuffers {
  private generation = 0;
  private current!: { vertices: GpuBuffer; indices: GpuBuffer };

  /**
   * Copies the corners of the queued quads to the GPU, where the next draw calls read them. Other code may have bound
   * buffers of its own at any time, if only to make them.
   */
  upload(queue: QuadQueue): void {
    this.bind();
    // A new store each time: the GPU may still be reading the last one.
    const length = queue.quadCount * QUAD_WORDS;
    if ("texStorage2D" in gl) gl.bufferData(gl.ARRAY_BUFFER, queue.vertices, gl.STREAM_DRAW, 0, length);
    else gl.bufferData(gl.ARRAY_BUFFER, queue.vertices.subarray(0, length), gl.STREAM_DRAW);
  }

  /** Made anew when the GPU has lost them. */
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

  /** Makes these the buffers that all programs read. */
  private bind(): void {
    const { vertices, indices } = this.getOrCreate();
    indices.bind();
    vertices.bind();
  }
}

/** Lets all programs read the vertices of the buffer that is bound: place, place in the texture, colour. */
export function setVertexAttribPointers(): void {
  const stride = VERTEX_WORDS * BYTES_PER_WORD;
  gl.vertexAttribPointer(0, 2, gl.FLOAT, false, stride, 0);
  gl.vertexAttribPointer(1, 2, gl.FLOAT, false, stride, 2 * BYTES_PER_WORD);
  gl.vertexAttribPointer(2, 4, gl.UNSIGNED_BYTE, true, stride, 4 * BYTES_PER_WORD);
  for (const place of ATTRIBUTES.keys()) gl.enableVertexAttribArray(place);
}

/** The corners of the two triangles that make a quad. */
const TRIANGLES = [0, 1, 3, 2, 0, 3];

function createQuadIndices(): Uint16Array<ArrayBuffer> {
  const indices = new Uint16Array(MAX_QUADS * TRIANGLES.length);
  for (let index = 0, corner = 0; index < indices.length; corner += 4) {
    for (const offset of TRIANGLES) indices[index++] = corner + offset;
  }
  return indices;
}
