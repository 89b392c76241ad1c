import { Viewport } from "../engine/graphics/Viewport";
import { Point } from "../engine/platform/Point";
import { Graphics } from "../services";
import { Component_Visual } from "./Component_Visual";

/** Gives the object a viewport of its own, so that all it holds moves, turns and changes colour as one. */
export class Component_Viewport extends Component_Visual {
  /** Moves what the viewport holds, in pixels. */
  scroll: Point = new Point();

  /** Other objects refer to the viewport, so a saved game holds it. */
  override onDataBundleRestore(): void {}

  /** Without a viewport, setup makes one that covers the screen. */
  constructor(public viewport: Viewport | null = null) {
    super();
  }

  override setup(): void {
    super.setup();
    this.viewport ??= new Viewport(0, 0, Graphics.width, Graphics.height);
  }

  /** Takes every drawable along that is still in the viewport. */
  override dispose(): void {
    super.dispose();
    this.viewport?.dispose();
  }

  /** Parents do not move a viewport. */
  override updateOrigin(): void {}

  override update(): void {
    super.update();
    if (!this.isSetup) this.setup();
    this.viewport!.update();
    this.updatePadding();
    this.updateProperties();
    this.updateOptionalProperties();
  }

  /** For components of a page: what a viewport holds has no padding. */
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
