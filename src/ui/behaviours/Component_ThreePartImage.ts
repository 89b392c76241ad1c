import type { DisplayObject } from "../../components/DisplayObject";
import { ThreePartImage } from "../../engine/graphics/ThreePartImage";
import type { Viewport } from "../../engine/graphics/Viewport";
import { Component_SkinVisual } from "./Component_SkinVisual";

interface ThreePartObject extends DisplayObject {
  /** Pixels of the skin along the bar; 0 counts as the default. */
  firstPartSize?: number;
  middlePartSize?: number;
  lastPartSize?: number;
}

const DEFAULT_END = 16;
const DEFAULT_MIDDLE = 1;

/** Draws a bar from a skin image: two ends of fixed length and a middle that is stretched between them. */
export class Component_ThreePartImage extends Component_SkinVisual<ThreePartImage, ThreePartObject> {
  /** 0 horizontal, 1 vertical; without a value vertical. */
  orientation?: number;

  get threePartImage(): ThreePartImage | null {
    return this.drawable;
  }

  protected override createDrawable(viewport: Viewport): ThreePartImage {
    return new ThreePartImage(viewport);
  }

  override updateProperties(): void {
    super.updateProperties();
    const { object, orientation } = this;
    const bar = this.threePartImage!;
    const { anchor, clipRect, dstRect, viewport, zoom } = object;
    // Zoom moves the bar as if it grew around its anchor, but it keeps its size.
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
