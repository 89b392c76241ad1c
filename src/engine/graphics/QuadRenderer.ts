import { Graphics } from "../../services";
import { Color } from "../platform/Color";
import { Rect, type RectRecord } from "../platform/Rect";
import { Tone } from "../platform/Tone";
import { bindToUnit, clearTarget, drawTasks } from "./drawTasks";
import type { Effect } from "./Effect";
import type { EffectCollection } from "./EffectCollection";
import { GraphicEffectType, MaskingType, ShaderFlag } from "./enumerations";
import type { MaskRecord } from "./Mask";
import { QuadBuffers } from "./QuadBuffers";
import { MAX_QUADS, QuadQueue, type QuadState } from "./QuadQueue";
import type { Texture2D } from "./Texture2D";
import type { TilemapRenderInfo } from "./TilemapRenderInfo";
import { identity, setToRect, type Transform } from "./transform";

/** Whatever has its picture in a texture: a bitmap, a video. */
interface TextureOwner {
  /** The texture with the newest pixels; null while there is nothing to show. */
  updateTexture(): Texture2D | null;
}

/** What a drawable says about its looks; what it leaves out is neutral. */
interface Appearance {
  opacity: number;
  color: Color;
  tone?: Tone;
  blendingMode: number;
  mask?: MaskRecord | null;
  effects: EffectCollection | null;
  /** In pixels of the screen; the whole screen when there is none. */
  clipRect?: Rect | null;
}

/**
 * Queues textured and coloured quads and draws them in as few calls as their order allows. A drawable hands
 * over its appearance, sets the texture, its part and its place, queues the quad, and resets the renderer.
 */
export class QuadRenderer implements QuadState {
  /** Maps the unit square onto the quad, in pixels of the game. */
  transform: Transform = identity();
  /** Maps it onto what the quad shows, in texture coordinates. */
  readonly source: Transform = identity();
  texture: Texture2D | null = null;
  tiledPart: Rect | null = null;
  /** 0-255. */
  opacity = 255;
  /** Laid over the quad as strongly as its alpha says. */
  color: Color = new Color(255, 255, 255, 0);
  /** A BlendMode, or REPLACE. */
  blendType = 0;
  mask: MaskRecord | null = null;
  effects: EffectCollection | null = null;
  /** Draws the next quads instead of the program that their state calls for. */
  visualEffect: Effect | null = null;
  readonly clip: Rect = new Rect();
  /** Flip the source rectangle. */
  mirror = false;
  mirrorY = false;

  private readonly rectTransform: Transform = identity();
  private readonly neutralTone: Tone = new Tone();
  private tone_ = this.neutralTone;
  private readonly neutralColor = this.color;
  /** The source rectangle reaches beyond a texture that begins again there. */
  private repeatsTexture = false;
  protected queue = new QuadQueue();
  /** The target is cleared before the next quads are drawn. */
  protected clear = false;
  protected readonly buffers = new QuadBuffers();

  /** Size of the screen in pixels of the game. */
  get width(): number {
    return Graphics.width;
  }

  get height(): number {
    return Graphics.height;
  }

  /** From pixels of the game, y down, to the GPU's coordinates: 4 x 4, column by column. */
  get projectionMatrix(): number[] {
    return [2 / this.width, 0, 0, 0, 0, -2 / this.height, 0, 0, 0, 0, -1, 0, -1, 1, 0, 1];
  }

  get tone(): Tone {
    return this.tone_;
  }

  /** Null is no tone. */
  set tone(tone: Tone | null) {
    this.tone_ = tone ?? this.neutralTone;
  }

  /** The texture of the next quads; with a unit, one more that a program reads, bound at once. */
  setTexture(texture: Texture2D | null, unit?: number): void {
    if (unit === undefined) this.texture = texture;
    else if (texture) bindToUnit(unit, texture);
  }

  /** The same for a picture. False when there is nothing of it to draw yet. */
  setBitmap(bitmap: TextureOwner | null, unit?: number): boolean {
    const texture = bitmap?.updateTexture() ?? null;
    this.setTexture(texture, unit);
    return texture !== null;
  }

  /** The part of the current texture that the next quad shows, in pixels. */
  setSourceRectangle(x: number, y: number, width: number, height: number): void {
    const { texture, mirror, mirrorY } = this;
    if (!texture) return;
    const isInside = x >= 0 && y >= 0 && x + width <= texture.realWidth && y + height <= texture.realHeight;
    this.repeatsTexture = !isInside && texture.repeatsBeyondEdges;
    this.setSourceRectangleForTexture(
      texture,
      mirror ? x + width : x,
      mirrorY ? y + height : y,
      mirror ? -width : width,
      mirrorY ? -height : height,
    );
  }

  /** The same for another texture, never flipped. */
  setSourceRectangleForTexture(
    texture: Texture2D | null,
    x: number,
    y: number,
    width: number,
    height: number,
  ): void {
    if (!texture) return;
    const { realWidth, realHeight } = texture;
    setToRect(this.source, x / realWidth, y / realHeight, width / realWidth, height / realHeight);
  }

  /**
   * The same for a part of a larger picture, once the quad has its place: where the part is enlarged, what lies
   * around it would shine through at its edges.
   */
  setSourcePart({ x, y, width, height }: RectRecord): void {
    const { texture, transform } = this;
    if (!texture) return;
    const insetX = width === texture.width ? 0 : edgeInset(width, texture, transform[0], transform[1]);
    const insetY = height === texture.height ? 0 : edgeInset(height, texture, transform[2], transform[3]);
    this.setSourceRectangle(x + insetX, y + insetY, width - 2 * insetX, height - 2 * insetY);
  }

  clipRect({ x, y, width, height }: Rect): void {
    this.clipTo(x, y, width, height);
  }

  clipTo(x: number, y: number, width: number, height: number): void {
    this.clip.x = x;
    this.clip.y = y;
    this.clip.width = width;
    this.clip.height = height;
  }

  /** The next quads look as the drawable says. */
  setAppearance({ opacity, color, tone, blendingMode, mask, effects, clipRect }: Appearance): void {
    this.opacity = opacity;
    this.color = color;
    this.tone = tone ?? null;
    this.blendType = blendingMode;
    this.mask = mask ?? null;
    this.effects = effects;
    this.clipRect(clipRect ?? Graphics.viewport.rect);
  }

  /** The next quads show their texture as it is. */
  reset(): void {
    this.opacity = 255;
    // Whoever had the renderer may have changed them.
    this.color = this.neutralColor;
    this.color.set(255, 255, 255, 0);
    this.tone = this.neutralTone;
    this.tone.set(0, 0, 0, 0);
    this.blendType = 0;
    this.mask = null;
    this.effects = null;
    this.visualEffect = null;
    this.tiledPart = null;
    this.mirror = this.mirrorY = false;
  }

  /** Lays the next quads over a rectangle of the screen. */
  setTargetRect(x: number, y: number, width: number, height: number): void {
    setToRect(this.rectTransform, x, y, width, height);
    this.transform = this.rectTransform;
  }

  /**
   * Queues the current texture, or a quad of the current colour when there is none. With `tiling` the texture, or its
   * current part, repeats where the source rectangle leaves it.
   */
  drawTransform(tiling = false): void {
    this.enqueue(this.prepareShaderFlags(), tiling || this.repeatsTexture);
  }

  /** Queues a quad of the current colour. */
  drawRect(): void {
    this.texture = null;
    this.drawTransform();
  }

  /** Queues a rectangle filled with copies of the texture; the transform maps the unit square to its pixels. */
  drawTextureTransform({ x, y, width, height }: Rect): void {
    const { texture, transform, source } = this;
    if (!texture) return;
    const { realWidth, realHeight } = texture;
    source[0] = transform[0] / realWidth;
    source[1] = transform[1] / realHeight;
    source[2] = transform[2] / realWidth;
    source[3] = transform[3] / realHeight;
    source[4] = transform[4] / realWidth;
    source[5] = transform[5] / realHeight;
    this.setTargetRect(x, y, width, height);
    this.enqueue(this.prepareShaderFlags(), true);
  }

  /** Draws what is queued into the current target. */
  render(): void {
    this.drawQueue();
    this.queue.clear();
  }

  /** Everything queued from now on makes one picture, over a target that is cleared first. Nothing clips it yet. */
  beginFrame(): void {
    this.clear = true;
    this.clipTo(0, 0, this.width, this.height);
  }

  protected drawQueue(queue = this.queue): void {
    if (this.clear) clearTarget();
    this.clear = false;
    if (queue.quadCount === 0) return;
    this.buffers.upload(queue);
    drawTasks(queue);
  }

  protected enqueue(flags: number, tiling: boolean, tilemap: TilemapRenderInfo | null = null): void {
    const { queue, texture } = this;
    // Devices repeat whole textures only, and old ones not all of them.
    const wraps = tiling && texture !== null && (this.tiledPart !== null || !texture.canRepeat);
    queue.add(this, wraps ? flags | ShaderFlag.WRAP : flags, tiling).tilemap = tilemap;
    if (queue.quadCount === MAX_QUADS) this.render();
  }

  /** The shader pieces that the current state calls for. */
  protected prepareShaderFlags(): number {
    const { tone, color, mask, effects } = this;
    let flags = this.texture ? ShaderFlag.TEXTURE : ShaderFlag.COLOR_QUAD;
    if (!Tone.compare(tone, Tone.NORMAL)) flags |= ShaderFlag.TONE;
    if (color.alpha > 0) flags |= ShaderFlag.COLOR;
    if (mask?.source) {
      // Noticed before the drawing, since a picture with a changed mask is a new one.
      mask.source.updateTexture();
      flags |= maskFlag(mask.type);
    }
    return effects ? addEffectFlags(flags, effects) : flags;
  }
}

function maskFlag(type: number): number {
  if (type === MaskingType.STATIC) return ShaderFlag.STATIC_MASK;
  return type === MaskingType.DYNAMIC ? ShaderFlag.DYNAMIC_MASK : 0;
}

function addEffectFlags(flags: number, effects: EffectCollection): number {
  let result = flags;
  for (const effect of effects.list) {
    if (!effect.enabled) continue;
    result |= effect.id;
    // It samples the texture itself.
    if (effect.type === GraphicEffectType.BASE) result &= ~ShaderFlag.TEXTURE;
  }
  return result;
}

/** How far the outermost pixels shown must lie inside a part, so that their centres are those of its own pixels. */
function edgeInset(length: number, { resolution }: Texture2D, sideX: number, sideY: number): number {
  const stored = length * resolution;
  const shown = Math.hypot(sideX, sideY) * Graphics.pixelRatio;
  return shown > stored && shown > 1 ? (shown - stored) / (shown - 1) / 2 / resolution : 0;
}
