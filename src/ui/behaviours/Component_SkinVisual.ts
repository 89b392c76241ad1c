import { Component_Visual } from "../../components/Component_Visual";
import type { DisplayObject } from "../../components/DisplayObject";
import type { SkinObject } from "../../engine/graphics/SkinObject";
import type { Viewport } from "../../engine/graphics/Viewport";
import { picturePath } from "../../runtime/picturePath";
import { Graphics, ResourceManager } from "../../services";

/**
 * Draws an object with a skin image, `object.image`, in the size of the object. Draws nothing until the object has an
 * image.
 */
export abstract class Component_SkinVisual<
  Drawable extends SkinObject,
  Host extends DisplayObject,
> extends Component_Visual<Host> {
  static override objectCodecBlackList = ["drawable_", "image"];

  private drawable_: Drawable | null = null;
  /** Name of the most recently loaded skin image. */
  image: string | null = null;

  protected abstract createDrawable(viewport: Viewport): Drawable;

  /** Draws in `viewport`, or on the whole screen if it is null. A viewport of the object itself takes precedence. */
  constructor(public viewport: Viewport | null = null) {
    super();
  }

  /**
   * Drawable of the component, created when it is first read. The components that loading a game creates and then
   * replaces therefore leave no drawable on the screen.
   */
  get drawable(): Drawable {
    this.drawable_ ??= this.createDrawable(this.viewport ?? Graphics.viewport);
    return this.drawable_;
  }

  override setup(): void {
    this.restoreDrawableId(this.drawable);
    super.setup();
    this.update();
  }

  override setupEventHandlers(): void {
    this.trackDrawingOrder(this.drawable);
  }

  override dispose(): void {
    super.dispose();
    this.drawable_?.dispose();
  }

  override update(): void {
    super.update();
    if (!this.isSetup) {
      this.setup();
      return;
    }
    this.object.rIndex = this.drawable.index;
    this.updateProperties();
    this.updatePadding();
    this.updateImage();
  }

  updateProperties(): void {
    const { drawable } = this;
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

  /** Reduces the drawn area by the padding. Negative padding extends it, for example for a shadow. */
  updatePadding(): void {
    const { padding } = this.object;
    if (!padding) return;
    const { drawable } = this;
    drawable.x += padding.left;
    drawable.y += padding.top;
    drawable.width -= padding.left + padding.right;
    drawable.height -= padding.top + padding.bottom;
  }

  updateImage(): void {
    const { image, imageFolder } = this.object;
    if (!image || image === this.image) return;
    this.image = image;
    this.drawable.skin = ResourceManager.getBitmap(picturePath(image, imageFolder));
  }
}
