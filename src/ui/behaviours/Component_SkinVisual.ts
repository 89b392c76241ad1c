import { Component_Visual } from "../../components/Component_Visual";
import type { DisplayObject } from "../../components/DisplayObject";
import type { SkinObject } from "../../engine/graphics/SkinObject";
import type { Viewport } from "../../engine/graphics/Viewport";
import { picturePath } from "../../runtime/picturePath";
import { Graphics, ResourceManager } from "../../services";

/**
 * Shows an object through a drawable that stretches a skin image to any size. The skin is the object's `image`; an
 * object without one draws nothing until it gets its first.
 */
export abstract class Component_SkinVisual<
  Drawable extends SkinObject,
  Host extends DisplayObject,
> extends Component_Visual<Host> {
  static override objectCodecBlackList = ["drawable", "image"];

  drawable: Drawable | null = null;
  /** Name of the skin that was loaded last. */
  image: string | null = null;

  protected abstract createDrawable(viewport: Viewport): Drawable;

  /** Draws in that viewport, unless the object names one; else on the screen. */
  constructor(public viewport: Viewport | null = null) {
    super();
  }

  override setup(): void {
    this.drawable = this.createDrawable(this.viewport ?? Graphics.viewport);
    this.restoreDrawableId(this.drawable);
    super.setup();
    this.update();
  }

  override setupEventHandlers(): void {
    this.trackDrawingOrder(this.drawable);
  }

  override dispose(): void {
    super.dispose();
    this.drawable?.dispose();
  }

  override update(): void {
    super.update();
    if (!this.isSetup) {
      this.setup();
      return;
    }
    this.object.rIndex = this.drawable!.index;
    this.updateProperties();
    this.updatePadding();
    this.updateImage();
  }

  updateProperties(): void {
    const drawable = this.drawable!;
    const { anchor, angle, dstRect, origin, visible } = this.object;
    drawable.x = dstRect.x;
    drawable.y = dstRect.y;
    drawable.width = dstRect.width;
    drawable.height = dstRect.height;
    drawable.visible = visible;
    drawable.ox = -origin.x;
    drawable.oy = -origin.y;
    drawable.z = this.screenZ();
    drawable.angle = angle ?? 0;
    if (!anchor) return;
    drawable.anchor.x = anchor.x;
    drawable.anchor.y = anchor.y;
  }

  /** Draws inside the padding; a negative one reaches beyond the object, as shadows do. */
  updatePadding(): void {
    const { padding } = this.object;
    if (!padding) return;
    const drawable = this.drawable!;
    drawable.x += padding.left;
    drawable.y += padding.top;
    drawable.width -= padding.left + padding.right;
    drawable.height -= padding.top + padding.bottom;
  }

  updateImage(): void {
    const { image, imageFolder } = this.object;
    if (!image || image === this.image) return;
    this.image = image;
    this.drawable!.skin = ResourceManager.getBitmap(picturePath(image, imageFolder));
  }
}
