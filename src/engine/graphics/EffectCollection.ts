import { BlurEffect } from "./BlurEffect";
import { Effect } from "./Effect";
import { GraphicEffectType } from "./enumerations";
import { GraphicEffect } from "./GraphicEffect";
import { PixelateEffect } from "./PixelateEffect";
import { WobbleEffect } from "./WobbleEffect";

/** The effects that a drawable or game object can switch on. */
export class EffectCollection {
  wobble: WobbleEffect;
  blur: BlurEffect;
  pixelate: PixelateEffect;
  /** The effects that have a shader piece, in the order of the fields. */
  list: GraphicEffect[];

  constructor() {
    this.createEffects();
    this.wobble = new WobbleEffect();
    this.blur = new BlurEffect();
    this.pixelate = new PixelateEffect();
    this.list = [];
    this.initialize();
  }

  /** A subclass adds the effects of its own here, so that they come first. */
  protected createEffects(): void {}

  /**
   * A page may have registered other pieces since the game was saved: then the flags differ, and some are gone. An
   * effect of a class that saved games do not know has come back as a plain record.
   */
  onDataBundleRestore(): void {
    const pieces = Effect.fragmentShaderInfos;
    const isKnown = (effect: GraphicEffect): boolean =>
      effect instanceof GraphicEffect && Object.hasOwn(pieces, effect.name);
    this.list = this.list.filter(isKnown);
    for (const effect of this.list) effect.id = pieces[effect.name]!.id;
  }

  /** Gathers `list` anew. Throws when an effect names a shader piece that nobody registered. */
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
