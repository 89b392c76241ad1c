import { type DrawState, RenderTask } from "./RenderTask";
import type { Transform } from "./transform";
import type { WobbleEffect } from "./WobbleEffect";

/** Quads that fit into one queue: 16-bit indices reach four times as many corners. */
export const MAX_QUADS = 8192;
/**
 * 32-bit words of one quad: four corners of x, y, u, v and a colour. Its alpha is the opacity, its red the place of the
 * texture among those of the task.
 */
export const QUAD_WORDS = 20;
export const VERTEX_WORDS = 5;

/** Quads waiting to be drawn: their corners in one block, and the tasks that draw them. */
export class QuadQueue {
  readonly vertices = new Float32Array(MAX_QUADS * QUAD_WORDS);
  /** The same block, for the colours. */
  readonly colors = new Uint32Array(this.vertices.buffer);
  /** Records that are used again and again; the first `taskCount` are waiting. */
  readonly tasks: RenderTask[] = [];
  taskCount = 0;
  quadCount = 0;

  /** Puts the next quad where a transform has the unit square. The opacity is 0-255. */
  setPlace(transform: Transform, opacity: number): void {
    const { vertices, colors } = this;
    const at = this.quadCount * QUAD_WORDS;
    // An easing may overshoot.
    const color = (Math.max(0, Math.min(opacity, 255)) << 24) >>> 0;
    const x = transform[4];
    const y = transform[5];
    const acrossX = transform[0];
    const acrossY = transform[1];
    const downX = transform[2];
    const downY = transform[3];
    vertices[at] = x;
    vertices[at + 1] = y;
    colors[at + 4] = color;
    vertices[at + 5] = x + acrossX;
    vertices[at + 6] = y + acrossY;
    colors[at + 9] = color;
    vertices[at + 10] = x + downX;
    vertices[at + 11] = y + downY;
    colors[at + 14] = color;
    vertices[at + 15] = x + acrossX + downX;
    vertices[at + 16] = y + acrossY + downY;
    colors[at + 19] = color;
  }

  /** What the next quad shows, in texture coordinates: its corner, and the ways across and down from there. */
  setSource(u: number, v: number, acrossU: number, acrossV: number, downU: number, downV: number): void {
    const { vertices } = this;
    const at = this.quadCount * QUAD_WORDS;
    vertices[at + 2] = u;
    vertices[at + 3] = v;
    vertices[at + 7] = u + acrossU;
    vertices[at + 8] = v + acrossV;
    vertices[at + 12] = u + downU;
    vertices[at + 13] = v + downV;
    vertices[at + 17] = u + acrossU + downU;
    vertices[at + 18] = v + acrossV + downV;
  }

  /** Shifts the source of the next quad at its corners, along two waves. */
  wobble({ power, speed, horizontal, vertical }: WobbleEffect, frameCount: number): void {
    for (let corner = 0; corner < 4; corner++) {
      const at = this.quadCount * QUAD_WORDS + corner * VERTEX_WORDS;
      const phase = frameCount * speed + corner;
      if (horizontal) this.vertices[at + 2] += Math.sin(phase) * power;
      if (vertical) this.vertices[at + 3] += Math.cos(phase) * power;
    }
  }

  /** Files the next quad, whose corners stand in the block, under the last task or a new one. */
  add(state: DrawState, flags: number, tiling: boolean): RenderTask {
    let task = this.tasks[this.taskCount - 1];
    const place = this.taskCount === 0 ? -1 : task.take(state, flags, tiling);
    if (place > 0) this.setTexturePlace(place);
    else if (place < 0) {
      task = this.tasks[this.taskCount] ??= new RenderTask();
      this.taskCount++;
      task.begin(state, flags, tiling, this.quadCount);
    }
    task.quadCount++;
    this.quadCount++;
    return task;
  }

  private setTexturePlace(place: number): void {
    const end = (this.quadCount + 1) * QUAD_WORDS;
    for (let at = end - 1; at > end - QUAD_WORDS; at -= VERTEX_WORDS) this.colors[at] |= place;
  }

  /** Whether both would draw the same, as far as that can be told: effects and tile maps always count as new. */
  drawsSameAs(other: QuadQueue): boolean {
    if (this.quadCount !== other.quadCount || this.taskCount !== other.taskCount) return false;
    for (let i = 0; i < this.taskCount; i++) {
      if (!this.tasks[i].drawsSameAs(other.tasks[i])) return false;
    }
    const words = this.quadCount * QUAD_WORDS;
    for (let i = 0; i < words; i++) {
      if (this.colors[i] !== other.colors[i]) return false;
    }
    return true;
  }

  clear(): void {
    this.taskCount = this.quadCount = 0;
  }
}
