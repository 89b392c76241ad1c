import { Point } from "../../engine/platform/Point";
import { watchFields } from "./watchedFields";

/** A place that belongs to a control; the control is updated again whenever a coordinate changes. */
export class UIElementPoint extends Point {
  /** Whoever takes over a saved one says whose it is. */
  static objectCodecBlackList = ["object"];

  object: { needsUpdate: boolean } | null;

  constructor(object: { needsUpdate: boolean } | null = null) {
    super();
    this.object = object;
    if (object) object.needsUpdate = true;
  }

  static {
    watchFields(UIElementPoint.prototype, ["x", "y"], ({ object }) => {
      if (object) object.needsUpdate = true;
    });
  }
}
