import { Rect } from "../../engine/platform/Rect";
import { markOwnerForUpdate, type OwnedValue, watchFields } from "./watchedFields";

/** Rectangle that belongs to a control. Changing the rectangle requests an update of the control. */
export class UIElementRectangle extends Rect {
  /** Saved rectangles do not refer to their control. */
  static objectCodecBlackList = ["object"];

  static {
    watchFields(UIElementRectangle.prototype, ["x", "y", "width", "height"], markOwnerForUpdate);
  }

  constructor(public object: OwnedValue["object"] = null) {
    super();
    markOwnerForUpdate(this);
  }

  /** Returns a copy that can be changed without updating the control. */
  toRect(): Rect {
    return new Rect(this.x, this.y, this.width, this.height);
  }

  static fromRect(object: OwnedValue["object"], { x, y, width, height }: Rect): UIElementRectangle {
    const rectangle = new UIElementRectangle(object);
    rectangle.set(x, y, width, height);
    return rectangle;
  }
}
