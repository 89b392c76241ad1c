import { Viewport } from "../engine/graphics/Viewport";
import { Point } from "../engine/platform/Point";
import { Graphics } from "../services";
import { Component_Visual } from "./Component_Visual";

/** Gives the object its own viewport, so that everything in the viewport moves, rotates and changes colour together. */
export class Component_Viewport extends Component_Visual {
  /** Shift of the viewport's contents in pixels. */
  scroll: Point = new Point();

  /** Does nothing, because saved games contain the viewport itself. */
  override onDataBundleRestore(): void {}

  /** Without a viewport, `setup` creates one that covers the screen. */
  constructor(public viewport: Viewport | null = null) {
    super();
  }

  override setup(): void {
    super.setup();
    this.viewport ??= new Viewport(0, 0, Graphics.width, Graphics.height);
  }

  /** Disposes the viewport and everything in it. */
  override dispose(): void {
    super.dispose();
    this.viewport?.dispose();
  }

  /** Does nothing: the position of a viewport does not depend on its parents. */
  override updateOrigin(): void {}

  override update(): void {
    super.update();
    if (!this.isSetup) this.setup();
    this.viewport!.update();
    this.updatePadding();
    this.updateProperties();
    this.updateOptionalProperties();
  }

  /** Does nothing: a viewport has no padding. Subclasses in a host page may override this. */
  updatePadding(): void {}

  updateProperties(): void {
    const { object, scroll } = this;
    const viewport = this.viewport!;
    viewport.rect.set(object.dstRect);
    viewport.ox = scroll.x + object.offset.x;
    viewport.oy = scroll.y + object.offset.y;
    viewport.anchor.x = object.anchor.x;
    viewport.anchor.y = object.anchor.y;
    viewport.zoomX = object.zoom.x;
    viewport.zoomY = object.zoom.y;
    viewport.angle = object.angle ?? 0;
    viewport.z = this.screenZ();
  }

  updateOptionalProperties(): void {
    const { object } = this;
    const viewport = this.viewport!;
    viewport.visible = object.visible;
    if (object.tone) viewport.tone = object.tone;
    if (object.color) viewport.color = object.color;
    if (object.effects) viewport.effects = object.effects;
  }
}
