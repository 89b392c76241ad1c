import { Rect } from "../../engine/platform/Rect";
import { watchFields } from "./watchedFields";

/** The rectangle of a control; the control is updated again whenever a side changes. */
export class UIElementRectangle extends Rect {
  /** Whoever takes over a saved one says whose it is. */
  static objectCodecBlackList = ["object"];

  object: { needsUpdate: boolean } | null;

  constructor(object: { needsUpdate: boolean } | null = null) {
    super();
    this.object = object;
    if (object) object.needsUpdate = true;
  }

  static {
    watchFields(UIElementRectangle.prototype, ["x", "y", "width", "height"], ({ object }) => {
      if (object) object.needsUpdate = true;
    });
  }

  /** A plain copy that tells nobody. */
  toRect(): Rect {
    return new Rect(this.x, this.y, this.width, this.height);
  }

  static fromRect(
    object: { needsUpdate: boolean } | null,
    { x, y, width, height }: Rect,
  ): UIElementRectangle {
    const rectangle = new UIElementRectangle(object);
    rectangle.set(x, y, width, height);
    return rectangle;
  }
}
