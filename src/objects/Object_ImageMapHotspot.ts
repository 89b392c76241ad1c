import type { ImageMapEntryData } from "../components/ImageMapEntry";
import { Object_Picture } from "./Object_Picture";

interface HotspotState {
  enabled: boolean;
  selected: boolean;
}

/** Button of an image map. Saved games only contain the button's state; the image map creates the button again. */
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
