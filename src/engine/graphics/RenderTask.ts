import { Color } from "../platform/Color";
import { Rect } from "../platform/Rect";
import { Tone } from "../platform/Tone";
import { Effect } from "./Effect";
import type { EffectCollection } from "./EffectCollection";
import { ShaderFlag } from "./enumerations";
import { texturesPerCall } from "./gpu";
import { Mask, type MaskRecord } from "./Mask";
import { isBuiltInPiece } from "./straightAlpha";
import type { Texture2D } from "./Texture2D";
import type { TilemapRenderInfo } from "./TilemapRenderInfo";

/** Pieces that nothing but the texture decides about. */
const TEXTURE_FLAGS = ShaderFlag.TEXTURE | ShaderFlag.WRAP | ShaderFlag.COLOR_QUAD;
const MASK_FLAGS = ShaderFlag.STATIC_MASK | ShaderFlag.DYNAMIC_MASK;

/** What a quad is drawn with, beside its place and its opacity. */
export interface DrawState {
  /** 0-255. Quads of one task may differ in it. */
  opacity: number;
  texture: Texture2D | null;
  /** What repeats where the texture is tiled; null is all of it. */
  tiledPart: Rect | null;
  clip: Rect;
  tone: Tone;
  color: Color;
  blendType: number;
  mask: MaskRecord | null;
  effects: EffectCollection | null;
  /** A program of the caller's own, in place of the one that the shader pieces make. */
  visualEffect: Effect | null;
}

/** A run of neighbouring quads that share their state, drawn in one call. */
export class RenderTask implements DrawState {
  /** Of the first quad; one with an effect has its task to itself. */
  opacity = 255;
  flags = 0;
  firstQuad = 0;
  quadCount = 0;
  texture: Texture2D | null = null;
  /** That one and the others that its quads show. */
  textures: Texture2D[] = [];
  /** The texture repeats beyond its edges. */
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

  // Effects of other authors, which are handed the task, know some of it by these names.

  get blendMode(): number {
    return this.blendType;
  }

  get effect(): Effect | null {
    return this.visualEffect;
  }

  /** Nothing clears the target before a task. */
  get clear(): boolean {
    return false;
  }

  /** Takes over a state by value, so that its owner may change it before the task is drawn. */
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

  /** Where the texture of another quad stands among those of the task; -1 when the task cannot draw the quad. */
  tryAddTexture(state: DrawState, flags: number, tiling: boolean): number {
    if (!this.matchesState(state, flags, tiling)) return -1;
    const { texture } = state;
    if (texture === this.texture) return 0;
    if (flags !== ShaderFlag.TEXTURE || tiling || !isBuiltInPiece(Effect.fragmentShaderInfos.texture_color))
      return -1;
    const place = this.textures.indexOf(texture!);
    if (place >= 0 || this.textures.length === texturesPerCall) return place;
    return this.textures.push(texture!) - 1;
  }

  drawsSameAs(other?: RenderTask): boolean {
    return (
      other !== undefined &&
      this.quadCount === other.quadCount &&
      this.textures.length === other.textures.length &&
      this.textures.every((texture, place) => texture === other.textures[place]) &&
      this.matchesState(other, other.flags, other.tiling)
    );
  }

  /** Whether quads of that state look the same but for their texture. What the flags leave out does not count. */
  private matchesState(state: DrawState, flags: number, tiling: boolean): boolean {
    return (
      this.flags === flags &&
      this.tiling === tiling &&
      isSameRect(this.tiledPart, state.tiledPart) &&
      this.blendType === state.blendType &&
      // Its owner may have changed its uniforms.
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

export function isSameRect(a: Rect | null, b: Rect | null): boolean {
  return a?.x === b?.x && a?.y === b?.y && a?.width === b?.width && a?.height === b?.height;
}

function isSameMask(a: MaskRecord, b: MaskRecord): boolean {
  return (
    a.source === b.source && a.value === b.value && a.vague === b.vague && a.ox === b.ox && a.oy === b.oy
  );
}
