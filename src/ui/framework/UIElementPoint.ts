import { Point } from "../../engine/platform/Point";
import { markOwnerForUpdate, type OwnedValue, watchFields } from "./watchedFields";

/** Point that belongs to a control. Changing `x` or `y` requests an update of the control. */
export class UIElementPoint extends Point {
  /** Saved points do not refer to their control. */
  static objectCodecBlackList = ["object"];

  static {
    watchFields(UIElementPoint.prototype, ["x", "y"], markOwnerForUpdate);
  }

  constructor(public object: OwnedValue["object"] = null) {
    super();
    markOwnerForUpdate(this);
  }
}
