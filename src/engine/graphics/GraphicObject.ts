import { Graphics } from "../../services";
import { Point } from "../platform/Point";
import { EffectCollection } from "./EffectCollection";
import {
  copyTransform,
  identity,
  resetTransform,
  rotateAbout,
  scale,
  type Transform,
  translate,
} from "./transform";
import type { Viewport } from "./Viewport";

/**
 * Everything that is drawn. A managed drawable joins its viewport when it is made (the screen's root viewport when
 * none is given) and leaves it when it is disposed; an unmanaged one is added and removed by its owner. Drawables
 * with a lower `z` are drawn first, then those made earlier.
 */
export class GraphicObject {
  /** Counts the drawables ever made; after loading a game it stands above the highest `id` loaded. */
  static instanceCount = 0;
  /** What the next frame sets anew is not saved. */
  static objectCodecBlackList = ["onIndexChange", "transform"];

  viewport_: Viewport | null;
  managed: boolean;
  z_ = 0;
  /** Place in the drawing order of the last frame. */
  index = 0;
  onIndexChange: ((index: number) => void) | null = null;
  /** Subtracted from the position. */
  ox = 0;
  oy = 0;
  /** Maps the unit square onto the drawable, in pixels of the screen. */
  transform: Transform = identity();
  /** The point, as fraction of the size, about which it zooms and turns. */
  anchor: Point = new Point(0, 0);
  /** The point, as fraction of the size, that stands at the position while it is neither zoomed nor turned. */
  positionAnchor: Point = new Point(0, 0);
  visible = true;
  disposed = false;
  zoomX = 1;
  zoomY = 1;
  /** Degrees, clockwise. */
  angle = 0;
  effects: EffectCollection = new EffectCollection();
  /** Number of the drawable, which decides the order of equal `z`. */
  id: number;

  constructor(viewport: Viewport | null = null, managed = true) {
    this.viewport_ = viewport;
    this.managed = managed;
    this.id = GraphicObject.instanceCount++;
    this.initialize();
  }

  get viewport(): Viewport | null {
    return this.viewport_;
  }

  /** Moves a managed drawable to another viewport; null is the root. */
  set viewport(viewport: Viewport | null) {
    if (viewport === this.viewport_) return;
    if (this.managed) this.leaveViewport();
    this.viewport_ = viewport;
    if (this.managed) this.initialize();
  }

  get z(): number {
    return this.z_;
  }

  set z(z: number) {
    if (z === this.z_) return;
    this.z_ = z;
    if (Graphics?.viewport) Graphics.viewport.needsSort = true;
  }

  /** Joins the viewport. */
  initialize(): void {
    if (!this.managed) return;
    if (this.viewport_) this.viewport_.addGraphicObject(this);
    else Graphics?.addGraphicObject(this);
  }

  private leaveViewport(): void {
    if (this.viewport_) this.viewport_.removeGraphicObject(this);
    else Graphics?.removeGraphicObject(this);
  }

  dispose(): void {
    this.disposed = true;
    if (this.managed) this.leaveViewport();
  }

  /** Whatever a viewport holds moves with it: the transform begins as the viewport's. */
  protected copyViewportTransform(): Transform {
    const { transform, viewport_ } = this;
    if (viewport_) copyTransform(transform, viewport_.transform);
    else resetTransform(transform);
    return transform;
  }

  /** Places the drawable: x, y, width and height are those of the unzoomed picture in its viewport. */
  updateTransform(x: number, y: number, width: number, height: number): void {
    const { anchor, positionAnchor, angle, zoomX, zoomY } = this;
    const transform = this.copyViewportTransform();
    if (angle === 0 && zoomX === 1 && zoomY === 1) {
      translate(transform, x - width * positionAnchor.x, y - height * positionAnchor.y);
      scale(transform, width, height);
      return;
    }
    const anchorX = width * anchor.x;
    const anchorY = height * anchor.y;
    translate(transform, x - anchorX * (zoomX - 1), y - anchorY * (zoomY - 1));
    if (angle !== 0) rotateAbout(transform, angle, anchorX * zoomX, anchorY * zoomY);
    scale(transform, width * zoomX, height * zoomY);
  }

  /** The owner calls it once a frame. */
  update(): void {}

  /** The root viewport calls it while the drawable is visible. */
  draw(): void {}

  /**
   * Joins its viewport again, which does not save its members, unless it was gone. Drawables made from now on stand above
   * this one.
   */
  onDataBundleRestore(_data?: unknown, _context?: unknown): void {
    if (this.disposed) this.leaveViewport();
    else if (this.managed) this.viewport_?.addGraphicObject(this);
    GraphicObject.instanceCount = Math.max(GraphicObject.instanceCount, this.id + 1);
    if (Graphics.viewport) Graphics.viewport.needsSort = true;
  }
}
