import { Graphics } from "../../services";
import { type DrawState, RenderTask } from "./RenderTask";
import { mapX, mapY, type Transform } from "./transform";
import type { WobbleEffect } from "./WobbleEffect";

/** Quads that fit into one queue: more than a picture has, as a rule. 16-bit indices reach eight times as many. */
export const MAX_QUADS = 2048;
/**
 * 32-bit words of one quad: four corners of x, y, u, v and a colour. Its alpha is the opacity, its red the place of the
 * texture among those of the task.
 */
export const QUAD_WORDS = 20;
export const VERTEX_WORDS = 5;

/** All that decides how a quad looks. */
export interface QuadState extends DrawState {
  /** Maps the unit square onto the quad, in pixels of the game. */
  transform: Transform;
  /** Maps it onto what the quad shows, in texture coordinates. */
  source: Transform;
}

/** Quads waiting to be drawn: their corners in one block, and the tasks that draw them. */
export class QuadQueue {
  readonly vertices = new Float32Array(MAX_QUADS * QUAD_WORDS);
  /** The same block, for the colours. */
  readonly colors = new Uint32Array(this.vertices.buffer);
  readonly tasks: RenderTask[] = [];
  /** Records that wait for their next use. */
  private readonly taskPool: RenderTask[] = [];
  quadCount = 0;

  /** Takes in a quad as it is now. It belongs to the last task if that can draw it, else to a new one. */
  add(quad: QuadState, flags: number, tiling: boolean): RenderTask {
    const last = this.tasks.at(-1);
    const place = last ? last.tryAddTexture(quad, flags, tiling) : -1;
    const task = last && place >= 0 ? last : this.addTask(quad, flags, tiling);
    this.writeCorners(quad, Math.max(place, 0));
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
    // An easing may overshoot.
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

  /** Shifts what the quad shows at its corners, along two waves. */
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

  /** Whether both would draw the same, as far as that can be told: effects and tile maps always count as new. */
  drawsSameAs(other: QuadQueue): boolean {
    if (this.quadCount !== other.quadCount || this.tasks.length !== other.tasks.length) return false;
    if (!this.tasks.every((task, place) => task.drawsSameAs(other.tasks[place]))) return false;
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
