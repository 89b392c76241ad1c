import type { ImageMapEntryData } from "../components/ImageMapEntry";
import { Object_Picture } from "./Object_Picture";

interface HotspotState {
  enabled: boolean;
  selected: boolean;
}

/** One button of an image map. A saved game keeps only its state; the map makes its buttons anew. */
export class Object_ImageMapHotspot extends Object_Picture {
  selected = false;
  enabled = true;
  data: ImageMapEntryData = {};

  static toDataBundle({ enabled, selected }: HotspotState): HotspotState {
    return { enabled, selected };
  }

  static fromDataBundle(state: HotspotState): HotspotState {
    return state;
  }
}
