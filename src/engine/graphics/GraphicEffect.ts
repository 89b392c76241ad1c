import type { Effect } from "./Effect";
import { GraphicEffectType } from "./enumerations";
import type { RenderTask } from "./RenderTask";
import type { Texture2D } from "./Texture2D";

export interface GraphicEffectOptions {
  type?: number;
  enabled?: boolean;
  id?: number;
  name?: string;
}

/** A switchable change to a drawable's pixels. Its shader piece is found by `name`. */
export class GraphicEffect {
  type: number;
  enabled: boolean;
  /** The flag of the shader piece; the collection that holds the effect sets it. */
  id: number;
  name: string;
  /** A screen copy drawn with this effect needs mipmaps. */
  mipmap = false;
  /** The filter (TextureFilter) for a screen copy drawn with this effect; null keeps the current one. */
  textureFilter: number | null = null;

  constructor(options?: GraphicEffectOptions) {
    this.type = options?.type ?? GraphicEffectType.ADDON;
    this.enabled = options?.enabled ?? false;
    this.id = options?.id ?? 0;
    this.name = options?.name ?? "unknown";
  }

  /** Sets the uniforms of the effect on the program that the renderer has just chosen. */
  setup(_program: Effect, _task: RenderTask, _texture: Texture2D | null): void {}
}
