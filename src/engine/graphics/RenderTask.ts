import { Color } from "../platform/Color";
import { isSameRect, Rect } from "../platform/Rect";
import { Tone } from "../platform/Tone";
import { Effect } from "./Effect";
import type { EffectCollection } from "./EffectCollection";
import { ShaderFlag } from "./enumerations";
import { texturesPerCall } from "./gpu";
import { Mask, type MaskRecord } from "./Mask";
import { isBuiltInPiece } from "./straightAlpha";
import type { Texture2D } from "./Texture2D";
import type { TilemapRenderInfo } from "./TilemapRenderInfo";

/**
 * Quads with only these flags can share draw calls even if their tones, colours or masks differ. Coloured quads also
 * have the flag COLOR.
 */
const TEXTURE_FLAGS = ShaderFlag.TEXTURE | ShaderFlag.WRAP | ShaderFlag.COLOR_QUAD;
const MASK_FLAGS = ShaderFlag.STATIC_MASK | ShaderFlag.DYNAMIC_MASK;

/** Settings of a draw call. */
export interface DrawState {
  /** 0-255. May differ between the quads of one draw call. */
  opacity: number;
  texture: Texture2D | null;
  /** Part of the texture that is repeated; null repeats all of it. */
  tiledPart: Rect | null;
  clip: Rect;
  tone: Tone;
  color: Color;
  blendType: number;
  mask: MaskRecord | null;
  effects: EffectCollection | null;
  /** Custom GPU program, which replaces the one built from shader pieces. */
  visualEffect: Effect | null;
}

/** Consecutive quads that share their settings and are drawn in one call. */
export class RenderTask implements DrawState {
  /** Opacity of the first quad, for custom effects. A quad with an effect is always alone in its task. */
  opacity = 255;
  flags = 0;
  firstQuad = 0;
  quadCount = 0;
  texture: Texture2D | null = null;
  /** All textures that the quads show, starting with `texture`. */
  textures: Texture2D[] = [];
  /** Whether the texture repeats beyond its edges. */
  tiling = false;
  tiledPart: Rect | null = null;
  clip: Rect = new Rect();
  tone: Tone = new Tone();
  color: Color = new Color();
  blendType = 0;
  mask: Mask = new Mask();
  effects: EffectCollection | null = null;
  visualEffect: Effect | null = null;
  tilemap: TilemapRenderInfo | null = null;

  // Alternative names of some fields, for custom effects whose `setup` receives the task.

  get blendMode(): number {
    return this.blendType;
  }

  get effect(): Effect | null {
    return this.visualEffect;
  }

  /** Always false, because no task clears the render target. Custom effects may read it. */
  get clear(): boolean {
    return false;
  }

  /** Copies all settings except the effects, so that the caller may change the originals before the task is drawn. */
  copyState(state: DrawState, flags: number, tiling: boolean, firstQuad: number): void {
    this.flags = flags;
    this.firstQuad = firstQuad;
    this.quadCount = 0;
    this.opacity = state.opacity;
    this.texture = state.texture;
    this.textures.length = 0;
    if (state.texture) this.textures.push(state.texture);
    this.tiling = tiling;
    this.tiledPart = state.tiledPart && Rect.fromObject(state.tiledPart);
    this.clip.setFromObject(state.clip);
    this.tone.setFromObject(state.tone);
    this.color.setFromObject(state.color);
    this.blendType = state.blendType;
    this.mask.set(flags & MASK_FLAGS ? state.mask : null);
    this.effects = state.effects;
    this.visualEffect = state.visualEffect;
    this.tilemap = null;
  }

  /**
   * Adds the texture of another quad to `textures` if necessary, and returns its index there. Returns -1 if this task
   * cannot draw the quad.
   */
  tryAddTexture(state: DrawState, flags: number, tiling: boolean): number {
    if (!this.matchesState(state, flags, tiling)) return -1;
    const { texture } = state;
    if (texture === this.texture) return 0;
    if (flags !== ShaderFlag.TEXTURE || tiling || !isBuiltInPiece(Effect.fragmentShaderInfos.texture_color))
      return -1;
    const index = this.textures.indexOf(texture!);
    if (index >= 0 || this.textures.length === texturesPerCall) return index;
    return this.textures.push(texture!) - 1;
  }

  drawsSameAs(other?: RenderTask): boolean {
    return (
      other !== undefined &&
      this.quadCount === other.quadCount &&
      this.textures.length === other.textures.length &&
      this.textures.every((texture, index) => texture === other.textures[index]) &&
      this.matchesState(other, other.flags, other.tiling)
    );
  }

  /** Whether the settings match the task's. Ignores the texture and settings that `flags` does not use. */
  private matchesState(state: DrawState, flags: number, tiling: boolean): boolean {
    return (
      this.flags === flags &&
      this.tiling === tiling &&
      isSameRect(this.tiledPart, state.tiledPart) &&
      this.blendType === state.blendType &&
      // Custom programs never match, because their uniforms may have changed.
      this.visualEffect === null &&
      state.visualEffect === null &&
      !hasEnabledEffects(this) &&
      !hasEnabledEffects(state) &&
      isSameRect(this.clip, state.clip) &&
      ((flags & ~TEXTURE_FLAGS) === 0 || this.matchesColorsAndMask(state, flags))
    );
  }

  private matchesColorsAndMask(state: DrawState, flags: number): boolean {
    if (flags & ShaderFlag.TILEMAP) return false;
    if (flags & ShaderFlag.TONE && !Tone.compare(this.tone, state.tone)) return false;
    if (flags & ShaderFlag.COLOR && !this.color.equals(state.color)) return false;
    return !(flags & MASK_FLAGS) || isSameMask(this.mask, state.mask!);
  }
}

function hasEnabledEffects({ effects }: DrawState): boolean {
  return effects?.list.some((effect) => effect.enabled) ?? false;
}

function isSameMask(a: MaskRecord, b: MaskRecord): boolean {
  return (
    a.source === b.source && a.value === b.value && a.vague === b.vague && a.ox === b.ox && a.oy === b.oy
  );
}
