import { Component_Animator } from "../animation/Component_Animator";
import { Component_TilingPlane } from "../components/Component_TilingPlane";
import type { Looping } from "../components/Component_TilingSprite";
import type { Bitmap } from "../engine/graphics/Bitmap";
import { Object_Visual, type ObjectData } from "./Object_Visual";

/** Picture on a background layer. It can be tiled (`looping`). */
export class Object_Background extends Object_Visual {
  static override bundledFields = [...Object_Visual.bundledFields, "origin", "tone", "image", "looping"];

  /** Name of a file in "Graphics/Backgrounds". */
  image: string | null = "";
  bitmap: Bitmap | null = null;
  animator: Component_Animator = new Component_Animator();
  visual: Component_TilingPlane = new Component_TilingPlane();

  constructor(_parent?: unknown, data?: ObjectData | null) {
    super(data);
    this.zIndex = 0;
    this.visual.imageFolder = "Graphics/Backgrounds";
    this.addComponent(this.visual);
    this.addComponent(this.animator);
    this.componentsFromDataBundle(data);
  }

  /** Yields this background, then the replaced backgrounds that are still visible under it, topmost first. */
  *selfAndReplaced(): Generator<Object_Background> {
    yield this;
    if (this.animator.otherObject) yield* this.animator.otherObject.selfAndReplaced();
  }

  /** If either axis is set, copies of the picture fill the whole screen. */
  get looping(): Looping {
    return this.visual.looping;
  }

  set looping(looping: Looping) {
    this.visual.looping = looping;
  }
}
