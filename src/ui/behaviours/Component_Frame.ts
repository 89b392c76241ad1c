import type { DisplayObject } from "../../components/DisplayObject";
import { Frame } from "../../engine/graphics/Frame";
import type { Viewport } from "../../engine/graphics/Viewport";
import { Component_SkinVisual } from "./Component_SkinVisual";

interface FramedObject extends DisplayObject {
  /** Width of the edges, in pixels of the skin image. 0 means `DEFAULT_SIZE`, as for `frameCornerSize`. */
  frameThickness?: number;
  frameCornerSize?: number;
}

const DEFAULT_SIZE = 16;

/** Draws a frame from a skin image: four corners and four stretched edges. The inside stays empty. */
export class Component_Frame extends Component_SkinVisual<Frame, FramedObject> {
  get frame(): Frame {
    return this.drawable;
  }

  protected override createDrawable(viewport: Viewport): Frame {
    return new Frame(viewport);
  }

  override updateProperties(): void {
    super.updateProperties();
    const { frame, object } = this;
    frame.thickness = object.frameThickness || DEFAULT_SIZE;
    frame.cornerSize = object.frameCornerSize || DEFAULT_SIZE;
    frame.clipRect = object.clipRect ?? null;
    frame.zoomX = object.zoom.x;
    frame.zoomY = object.zoom.y;
    frame.opacity = object.opacity;
    this.updateOptionalProperties();
  }

  updateOptionalProperties(): void {
    const { frame, object } = this;
    if (object.tone) frame.tone = object.tone;
    if (object.color) frame.color = object.color;
    if (object.viewport) frame.viewport = object.viewport;
  }
}
