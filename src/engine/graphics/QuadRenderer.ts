import { Graphics } from "../../services";
import { Color } from "../platform/Color";
import { Rect, type RectRecord } from "../platform/Rect";
import { Tone } from "../platform/Tone";
import { bindToUnit, clearTarget, drawTasks, setBlending, setScissor } from "./drawTasks";
import type { Effect } from "./Effect";
import type { EffectCollection } from "./EffectCollection";
import { GraphicEffectType, MaskingType, ShaderFlag } from "./enumerations";
import type { MaskRecord } from "./Mask";
import { QuadBuffers } from "./QuadBuffers";
import { MAX_QUADS, QuadQueue, type QuadState } from "./QuadQueue";
import type { Texture2D } from "./Texture2D";
import type { TilemapRenderInfo } from "./TilemapRenderInfo";
import { identity, setToRect, type Transform } from "./transform";

/** An object whose image is stored in a texture, such as a bitmap or a video. */
interface TextureOwner {
  /** Returns the texture with the current pixels, or null while there is nothing to show. */
  updateTexture(): Texture2D | null;
}

/** How a drawable looks. Missing fields have no effect. */
interface Appearance {
  opacity: number;
  color: Color;
  tone?: Tone;
  blendingMode: number;
  mask?: MaskRecord | null;
  effects: EffectCollection | null;
  /** Visible area in game pixels; the whole screen if missing. */
  clipRect?: Rect | null;
}

/**
 * Queues textured and coloured quads, and draws them in few draw calls. To draw itself, a drawable sets its appearance,
 * texture, visible part and transform, queues the quad and resets the renderer.
 */
export class QuadRenderer implements QuadState {
  /** Maps the unit square to the next quad, in game pixels. */
  transform: Transform = identity();
  /** Maps the unit square to the visible part of the texture, in texture coordinates. */
  readonly source: Transform = identity();
  texture: Texture2D | null = null;
  tiledPart: Rect | null = null;
  /** Opacity of the next quads, 0-255. */
  opacity = 255;
  /** Colour that is blended over the quad; its alpha is the strength. */
  color: Color = new Color(255, 255, 255, 0);
  /** One of `BlendMode`, or `REPLACE`. */
  blendType = 0;
  mask: MaskRecord | null = null;
  effects: EffectCollection | null = null;
  /** Custom GPU program for the next quads. Null selects the program by the other settings. */
  visualEffect: Effect | null = null;
  readonly clip: Rect = new Rect();
  /** Flips the visible part of the texture from left to right. */
  mirror = false;
  mirrorY = false;

  private readonly rectTransform: Transform = identity();
  private readonly neutralTone: Tone = new Tone();
  private tone_ = this.neutralTone;
  private readonly neutralColor = this.color;
  /** Whether to repeat the texture where the source rectangle extends beyond it. */
  private repeatsTexture = false;
  protected queue = new QuadQueue();
  /** Whether to clear the render target before the next quads are drawn. */
  protected clear = false;
  protected readonly buffers = new QuadBuffers();

  /** Width of the screen in game pixels. */
  get width(): number {
    return Graphics.width;
  }

  get height(): number {
    return Graphics.height;
  }

  /** 4 x 4 matrix from game pixels to WebGL clip coordinates, in column-major order. */
  get projectionMatrix(): number[] {
    return [2 / this.width, 0, 0, 0, 0, -2 / this.height, 0, 0, 0, 0, -1, 0, -1, 1, 0, 1];
  }

  get tone(): Tone {
    return this.tone_;
  }

  /** Sets the tone of the next quads; null removes it. */
  set tone(tone: Tone | null) {
    this.tone_ = tone ?? this.neutralTone;
  }

  /** Sets the texture of the next quads. With `unit`, binds an additional texture to that texture unit instead. */
  setTexture(texture: Texture2D | null, unit?: number): void {
    if (unit === undefined) this.texture = texture;
    else if (texture) bindToUnit(unit, texture);
  }

  /** Like `setTexture`, for a bitmap or video. Returns false while there is nothing to show. */
  setBitmap(bitmap: TextureOwner | null, unit?: number): boolean {
    const texture = bitmap?.updateTexture() ?? null;
    this.setTexture(texture, unit);
    return texture !== null;
  }

  /** Selects the part of the current texture that the next quad shows, in pixels. */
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

  /** Like `setSourceRectangle`, but for any texture and never flipped. */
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
   * Like `setSourceRectangle`, but keeps neighbouring pixels from blending into the edges of an enlarged part. Set the
   * transform first, since it determines the enlargement.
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
    this.updateGpuState();
  }

  /** Applies a drawable's appearance to the next quads. */
  setAppearance({ opacity, color, tone, blendingMode, mask, effects, clipRect }: Appearance): void {
    this.opacity = opacity;
    this.color = color;
    this.tone = tone ?? null;
    this.blendType = blendingMode;
    this.mask = mask ?? null;
    this.effects = effects;
    this.clipRect(clipRect ?? Graphics.viewport.rect);
  }

  /** Restores the default appearance except the clip rectangle. Textures are then shown unchanged. */
  reset(): void {
    this.opacity = 255;
    // Drawing code may have changed the fields of `neutralColor` and `neutralTone` through `color` and `tone`.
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
    this.updateGpuState();
  }

  /** Sets the area of the screen that the next quads cover, in game pixels. */
  setTargetRect(x: number, y: number, width: number, height: number): void {
    setToRect(this.rectTransform, x, y, width, height);
    this.transform = this.rectTransform;
  }

  /**
   * Queues a quad with the current texture, or in the current colour if no texture is set. `tiling` repeats the
   * texture, or only its `tiledPart`, if the source rectangle is larger.
   */
  drawTransform(tiling = false): void {
    this.enqueue(this.prepareShaderFlags(), tiling || this.repeatsTexture);
  }

  /** Queues a quad in the current colour. */
  drawRect(): void {
    this.texture = null;
    this.drawTransform();
  }

  /**
   * Queues a rectangle that is filled with copies of the texture. Here, `transform` maps positions in the rectangle,
   * from 0 to 1, to pixels of the texture.
   */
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

  /** Draws all queued quads into the render target. */
  render(): void {
    this.drawQueue();
    this.queue.clear();
    this.updateGpuState();
  }

  /**
   * Sets the current clip rectangle and blending on the GPU, for other code that draws with WebGL. Queued quads set
   * their own, so nothing is necessary until they are drawn.
   */
  private updateGpuState(): void {
    if (this.queue.quadCount > 0) return;
    setScissor(this.clip);
    setBlending(this.blendType);
  }

  /** Starts a new image: the next quads are drawn over a cleared render target, without clipping. */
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

  /** Queues a quad, and draws the queue when it is full. */
  protected enqueue(flags: number, tiling: boolean, tilemap: TilemapRenderInfo | null = null): void {
    const { queue, texture } = this;
    // GPUs can repeat only whole textures, and in WebGL 1 only some sizes. The shader repeats all others.
    const wraps = tiling && texture !== null && (this.tiledPart !== null || !texture.canRepeat);
    queue.add(this, wraps ? flags | ShaderFlag.WRAP : flags, tiling).tilemap = tilemap;
    if (queue.quadCount === MAX_QUADS) this.render();
  }

  /** Returns the flags of the shader pieces that the current state requires. Also uploads a changed mask image. */
  protected prepareShaderFlags(): number {
    const { tone, color, mask, effects } = this;
    let flags = this.texture ? ShaderFlag.TEXTURE : ShaderFlag.COLOR_QUAD;
    if (!Tone.compare(tone, Tone.NORMAL)) flags |= ShaderFlag.TONE;
    if (color.alpha > 0) flags |= ShaderFlag.COLOR;
    if (mask?.source) {
      // Uploads a changed mask image now, so that `finishFrame` notices the change.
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
    // An effect of type BASE replaces the shader piece that samples the texture.
    if (effect.type === GraphicEffectType.BASE) result &= ~ShaderFlag.TEXTURE;
  }
  return result;
}

/**
 * Returns how many pixels to cut off at each edge of an enlarged texture part, so that no neighbouring pixels blend
 * into it.
 */
function edgeInset(length: number, { resolution }: Texture2D, sideX: number, sideY: number): number {
  const stored = length * resolution;
  const shown = Math.hypot(sideX, sideY) * Graphics.pixelRatio;
  return shown > stored && shown > 1 ? (shown - stored) / (shown - 1) / 2 / resolution : 0;
}
