import type { DisplayObject } from "../../components/DisplayObject";
import { ThreePartImage } from "../../engine/graphics/ThreePartImage";
import type { Viewport } from "../../engine/graphics/Viewport";
import { Component_SkinVisual } from "./Component_SkinVisual";

interface ThreePartObject extends DisplayObject {
  /** Length of the first part, in pixels of the skin image. 0 means `DEFAULT_END`. */
  firstPartSize?: number;
  middlePartSize?: number;
  lastPartSize?: number;
}

const DEFAULT_END = 16;
const DEFAULT_MIDDLE = 1;

/** Draws a bar from a skin image: two ends of fixed length and a stretched middle. */
export class Component_ThreePartImage extends Component_SkinVisual<ThreePartImage, ThreePartObject> {
  /** 0 is horizontal; 1 or undefined is vertical. */
  orientation?: number;

  get threePartImage(): ThreePartImage {
    return this.drawable;
  }

  protected override createDrawable(viewport: Viewport): ThreePartImage {
    return new ThreePartImage(viewport);
  }

  override updateProperties(): void {
    super.updateProperties();
    const { object, orientation, threePartImage: bar } = this;
    const { anchor, clipRect, dstRect, viewport, zoom } = object;
    // Zoom changes the position of the bar, but not its size.
    bar.x -= dstRect.width * (zoom.x - 1) * anchor.x;
    bar.y -= dstRect.height * (zoom.y - 1) * anchor.y;
    bar.clipRect = clipRect ?? null;
    if (viewport) bar.viewport = viewport;
    bar.firstPartSize = object.firstPartSize || DEFAULT_END;
    bar.middlePartSize = object.middlePartSize || DEFAULT_MIDDLE;
    bar.lastPartSize = object.lastPartSize || DEFAULT_END;
    if (orientation !== undefined) bar.orientation = orientation;
  }
}
