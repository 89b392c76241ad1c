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

/** A visual effect that can be enabled for a drawable. `name` selects the effect's shader piece. */
export class GraphicEffect {
  type: number;
  enabled: boolean;
  /** Bit flag that selects the effect's shader code. Set by `EffectCollection`. */
  id: number;
  name: string;
  /** Whether the effect samples the texture's mipmaps. */
  mipmap = false;
  /** `TextureFilter` that a viewport uses when it applies the effect. Null keeps the current filter. */
  textureFilter: number | null = null;

  constructor(options?: GraphicEffectOptions) {
    this.type = options?.type ?? GraphicEffectType.ADDON;
    this.enabled = options?.enabled ?? false;
    this.id = options?.id ?? 0;
    this.name = options?.name ?? "unknown";
  }

  /** Sets the effect's uniforms in the current program. */
  setup(_program: Effect, _task: RenderTask, _texture: Texture2D | null): void {}
}
