import { Graphics } from "../../services";
import { type DrawState, RenderTask } from "./RenderTask";
import { mapX, mapY, type Transform } from "./transform";
import type { WobbleEffect } from "./WobbleEffect";

/** Maximum number of quads in a queue, usually enough for a whole frame. 16-bit indices allow up to 16384. */
export const MAX_QUADS = 2048;
/**
 * Size of a quad in 32-bit words. Each of its four corners has x, y, u, v and a colour. The colour's alpha is the
 * opacity, its red the index of the texture in `RenderTask.textures`.
 */
export const QUAD_WORDS = 20;
export const VERTEX_WORDS = 5;

/** Everything that determines how a quad looks. */
export interface QuadState extends DrawState {
  /** Maps the unit square to the quad, in game pixels. */
  transform: Transform;
  /** Maps the unit square to the visible part of the texture, in texture coordinates. */
  source: Transform;
}

/** Quads that wait to be drawn: their vertices in one array, and one task per draw call. */
export class QuadQueue {
  readonly vertices = new Float32Array(MAX_QUADS * QUAD_WORDS);
  /** Integer view of `vertices`, for writing the colours. */
  readonly colors = new Uint32Array(this.vertices.buffer);
  readonly tasks: RenderTask[] = [];
  /** Unused tasks, kept for reuse. */
  private readonly taskPool: RenderTask[] = [];
  quadCount = 0;

  /** Adds a quad to the last task if their settings match, otherwise to a new task. */
  add(quad: QuadState, flags: number, tiling: boolean): RenderTask {
    const last = this.tasks.at(-1);
    const textureIndex = last ? last.tryAddTexture(quad, flags, tiling) : -1;
    const task = last && textureIndex >= 0 ? last : this.addTask(quad, flags, tiling);
    this.writeCorners(quad, Math.max(textureIndex, 0));
    if (quad.effects?.wobble.enabled) this.applyWobble(quad, quad.effects.wobble);
    task.quadCount++;
    this.quadCount++;
    return task;
  }

  private addTask(state: DrawState, flags: number, tiling: boolean): RenderTask {
    const task = this.taskPool.pop() ?? new RenderTask();
    task.copyState(state, flags, tiling, this.quadCount);
    this.tasks.push(task);
    return task;
  }

  private writeCorners({ transform, source, opacity }: QuadState, textureIndex: number): void {
    const { vertices, colors } = this;
    // Clamps the opacity, because an animated opacity may briefly leave the range 0-255.
    const color = ((Math.max(0, Math.min(opacity, 255)) << 24) | textureIndex) >>> 0;
    for (let corner = 0; corner < 4; corner++) {
      const word = this.quadCount * QUAD_WORDS + corner * VERTEX_WORDS;
      const across = corner & 1;
      const down = corner >> 1;
      vertices[word] = mapX(transform, across, down);
      vertices[word + 1] = mapY(transform, across, down);
      vertices[word + 2] = mapX(source, across, down);
      vertices[word + 3] = mapY(source, across, down);
      colors[word + 4] = color;
    }
  }

  /** Shifts the texture coordinates of the quad's corners along a sine and a cosine wave. */
  private applyWobble({ source, texture }: QuadState, wobble: WobbleEffect): void {
    const { power, speed, horizontal, vertical } = wobble;
    const [swayX, swayY] = texture?.sway ?? [1, 1];
    for (let corner = 0; corner < 4; corner++) {
      const word = this.quadCount * QUAD_WORDS + corner * VERTEX_WORDS;
      const phase = Graphics.frameCount * speed + corner;
      const u = mapX(source, corner & 1, corner >> 1);
      const v = mapY(source, corner & 1, corner >> 1);
      if (horizontal) this.vertices[word + 2] = u + Math.sin(phase) * power * swayX;
      if (vertical) this.vertices[word + 3] = v + Math.cos(phase) * power * swayY;
    }
  }

  /**
   * Whether both queues draw the same image. False with shader effects or tile maps, because their settings may have
   * changed.
   */
  drawsSameAs(other: QuadQueue): boolean {
    if (this.quadCount !== other.quadCount || this.tasks.length !== other.tasks.length) return false;
    if (!this.tasks.every((task, index) => task.drawsSameAs(other.tasks[index]))) return false;
    const words = this.quadCount * QUAD_WORDS;
    for (let i = 0; i < words; i++) {
      if (this.colors[i] !== other.colors[i]) return false;
    }
    return true;
  }

  clear(): void {
    this.taskPool.push(...this.tasks);
    this.tasks.length = this.quadCount = 0;
  }
}
