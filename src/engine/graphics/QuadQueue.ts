import { type DrawState, RenderTask } from "./RenderTask";

/** Quads that fit into one queue: 16-bit indices reach four times as many corners. */
export const MAX_QUADS = 4096;
/** 32-bit words of one quad: four corners of x, y, u, v and a colour whose alpha is the opacity. */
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

  /** Files the next quad, whose corners stand in the block, under the last task or a new one. */
  add(state: DrawState, flags: number, tiling: boolean): RenderTask {
    let task = this.tasks[this.taskCount - 1];
    if (this.taskCount === 0 || !task.hasState(state, flags, tiling)) {
      task = this.tasks[this.taskCount] ??= new RenderTask();
      this.taskCount++;
      task.begin(state, flags, tiling, this.quadCount);
    }
    task.quadCount++;
    this.quadCount++;
    return task;
  }

  /** Whether both would draw the same, as far as that can be told: effects and tile maps always count as new. */
  drawsSameAs(other: QuadQueue): boolean {
    if (this.quadCount !== other.quadCount || this.taskCount !== other.taskCount) return false;
    for (let i = 0; i < this.taskCount; i++) {
      const task = this.tasks[i];
      const { flags, tiling, quadCount } = other.tasks[i];
      if (task.quadCount !== quadCount || !task.hasState(other.tasks[i], flags, tiling)) return false;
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
