/*
 * Passes a block size to the shader as a fraction of the texture's size, so that the picture
 * appears in coarse blocks.
 */
import type { Effect } from "./Effect";
import { GraphicEffectType, TextureFilter } from "./enumerations";
import { GraphicEffect, type GraphicEffectOptions } from "./GraphicEffect";
import type { RenderTask } from "./RenderTask";
import type { Texture2D } from "./Texture2D";

interface PixelateOptions extends GraphicEffectOptions {
  width?: number;
  height?: number;
}

/** Shows the picture in coarse blocks of `width` by `height` pixels, at least 1 by 1. */
export class PixelateEffect extends GraphicEffect {
  width: number;
  height: number;

  constructor(options?: PixelateOptions) {
    super(options);
    // With `BASE`, `QuadRenderer` drops its `TEXTURE` flag, so this effect's shader piece samples
    // the picture instead.
    this.type = GraphicEffectType.BASE;
    this.name = "pixelate";
    this.textureFilter = TextureFilter.NEAREST;
    this.width = options?.width ?? 0;
    this.height = options?.height ?? 0;
  }

  override setup(program: Effect, _task: RenderTask, texture: Texture2D | null): void {
    if (!texture) return;
    // 8 pixels on a texture 256 pixels wide give 0.03125. The default size 0 is raised to 1 here.
    program.setVector2Value(
      "PixelateSize",
      Math.max(this.width, 1) / texture.realWidth,
      Math.max(this.height, 1) / texture.realHeight,
    );
  }

  static fromObject(record: PixelateOptions): PixelateEffect {
    return new PixelateEffect(record);
  }
}
