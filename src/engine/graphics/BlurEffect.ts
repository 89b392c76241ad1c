/*
 * The constructor requests the mipmaps and linear filtering that the blur depends on, and `setup`
 * passes its strength and the screen's resolution to the shader program.
 */
import { Graphics } from "../../services";
import type { Effect } from "./Effect";
import { GraphicEffectType, TextureFilter } from "./enumerations";
import { GraphicEffect, type GraphicEffectOptions } from "./GraphicEffect";

interface BlurOptions extends GraphicEffectOptions {
  power?: number;
}

/** Blurs a drawable by sampling the mipmaps of its texture. */
export class BlurEffect extends GraphicEffect {
  power: number;

  constructor(options?: BlurOptions) {
    super(options);
    this.type = GraphicEffectType.BASE;
    this.name = "lod_blur";
    this.mipmap = true;
    this.textureFilter = TextureFilter.LINEAR;
    this.power = options?.power ?? 0;
  }

  override setup(program: Effect): void {
    program.setFloatValue("LodBlurPower", this.power - 1);
    // Each mipmap level halves the size, so a resolution of 2 counts as one finer level and 4 as
    // two.
    program.setFloatValue("FinerLevels", Math.log2(Graphics.targetResolution));
  }

  static fromObject(record: BlurOptions): BlurEffect {
    return new BlurEffect(record);
  }
}
