import { Point } from "../../engine/platform/Point";
import { markOwnerForUpdate, type OwnedValue, watchFields } from "./watchedFields";

/** A place that belongs to a control. */
export class UIElementPoint extends Point {
  /** Whoever takes over a saved one says whose it is. */
  static objectCodecBlackList = ["object"];

  static {
    watchFields(UIElementPoint.prototype, ["x", "y"], markOwnerForUpdate);
  }

  constructor(public object: OwnedValue["object"] = null) {
    super();
    markOwnerForUpdate(this);
  }
}
