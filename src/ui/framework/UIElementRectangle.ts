import { Rect } from "../../engine/platform/Rect";
import { markOwnerForUpdate, type OwnedValue, watchFields } from "./watchedFields";

/** The rectangle of a control. */
export class UIElementRectangle extends Rect {
  /** Whoever takes over a saved one says whose it is. */
  static objectCodecBlackList = ["object"];

  static {
    watchFields(UIElementRectangle.prototype, ["x", "y", "width", "height"], markOwnerForUpdate);
  }

  constructor(public object: OwnedValue["object"] = null) {
    super();
    markOwnerForUpdate(this);
  }

  /** A plain copy that tells nobody. */
  toRect(): Rect {
    return new Rect(this.x, this.y, this.width, this.height);
  }

  static fromRect(object: OwnedValue["object"], { x, y, width, height }: Rect): UIElementRectangle {
    const rectangle = new UIElementRectangle(object);
    rectangle.set(x, y, width, height);
    return rectangle;
  }
}
