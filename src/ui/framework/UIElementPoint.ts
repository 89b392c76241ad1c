import { Point } from "../../engine/platform/Point";
import { markOwner, type OwnedValue, watchFields } from "./watchedFields";

/** A place that belongs to a control. */
export class UIElementPoint extends Point {
  /** Whoever takes over a saved one says whose it is. */
  static objectCodecBlackList = ["object"];

  static {
    watchFields(UIElementPoint.prototype, ["x", "y"], markOwner);
  }

  constructor(public object: OwnedValue["object"] = null) {
    super();
    markOwner(this);
  }
}
