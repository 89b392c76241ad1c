import { GraphicEffectType } from "./enumerations";
import { GraphicEffect, type GraphicEffectOptions } from "./GraphicEffect";

interface WobbleOptions extends GraphicEffectOptions {
  power?: number;
  speed?: number;
  vertical?: boolean;
  horizontal?: boolean;
}

/** Makes a picture wobble: the renderer shifts the texture coordinates of its corners. */
export class WobbleEffect extends GraphicEffect {
  /** Largest shift of a picture, as a fraction of its texture's size. */
  power: number;
  /** Speed in radians per frame. */
  speed: number;
  vertical: boolean;
  horizontal: boolean;

  constructor(options?: WobbleOptions) {
    super(options);
    this.type = GraphicEffectType.INTERNAL;
    this.name = "wobble";
    this.power = options?.power ?? 0.001;
    this.speed = options?.speed ?? 0.1;
    this.vertical = options?.vertical ?? true;
    this.horizontal = options?.horizontal ?? true;
  }

  static fromObject(record: WobbleOptions): WobbleEffect {
    return new WobbleEffect(record);
  }
}
