import { BlurEffect } from "./BlurEffect";
import { Effect } from "./Effect";
import { GraphicEffectType } from "./enumerations";
import { GraphicEffect } from "./GraphicEffect";
import { PixelateEffect } from "./PixelateEffect";
import { WobbleEffect } from "./WobbleEffect";

/** Visual effects that can be enabled for a drawable or a game object. */
export class EffectCollection {
  wobble: WobbleEffect;
  blur: BlurEffect;
  pixelate: PixelateEffect;
  /** All effects that have a shader piece. `wobble` has none, because it only shifts texture coordinates. */
  list: GraphicEffect[];

  constructor() {
    this.createEffects();
    this.wobble = new WobbleEffect();
    this.blur = new BlurEffect();
    this.pixelate = new PixelateEffect();
    this.list = [];
    this.initialize();
  }

  /** Subclasses create their own effects here. In `list`, these precede the built-in effects. */
  protected createEffects(): void {}

  /**
   * Adapts `list` after a game is loaded: updates the flags of the effects, and removes effects whose class or shader
   * piece no longer exists.
   */
  onDataBundleRestore(): void {
    const pieces = Effect.fragmentShaderInfos;
    const isKnown = (effect: GraphicEffect): boolean =>
      effect instanceof GraphicEffect && Object.hasOwn(pieces, effect.name);
    this.list = this.list.filter(isKnown);
    for (const effect of this.list) effect.id = pieces[effect.name]!.id;
  }

  /** Rebuilds `list`. Throws if the shader piece of an effect is not registered. */
  initialize(): void {
    this.list = Object.values(this).filter(
      (field): field is GraphicEffect =>
        field instanceof GraphicEffect && field.type !== GraphicEffectType.INTERNAL,
    );
    for (const effect of this.list) {
      const piece = Effect.fragmentShaderInfos[effect.name];
      if (!piece) throw new Error(`the graphic effect "${effect.name}" has no registered shader piece`);
      effect.id = piece.id;
    }
  }
}
