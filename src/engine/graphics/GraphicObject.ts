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
 * Base class of everything that is drawn. A managed drawable adds itself to its viewport (by default the root viewport
 * of the screen) and removes itself in `dispose`. An unmanaged drawable is added and removed by its owner. Drawables
 * are drawn in ascending order of `z`, then in order of creation.
 */
export class GraphicObject {
  /** `id` of the next drawable. Loading a game raises it above the ids of all loaded drawables. */
  static instanceCount = 0;
  /** Fields that are not saved, because they are set again after a game is loaded. */
  static objectCodecBlackList = ["onIndexChange", "transform"];

  viewport_: Viewport | null;
  managed: boolean;
  z_ = 0;
  /** Index in the drawing order, updated when the drawables are sorted. */
  index = 0;
  onIndexChange: ((index: number) => void) | null = null;
  /** Offset in pixels. A viewport adds it to its position; most other drawables subtract it. */
  ox = 0;
  oy = 0;
  /** Usually maps the unit square to the drawable's area on the screen, in game pixels. */
  transform: Transform = identity();
  /** Centre of zoom and rotation, as a fraction of the size. */
  anchor: Point = new Point(0, 0);
  /**
   * Point placed at the drawable's position, as a fraction of the size (0.5 is the centre). Counts as 0, the top left
   * corner, while the drawable is zoomed or rotated.
   */
  positionAnchor: Point = new Point(0, 0);
  visible = true;
  disposed = false;
  zoomX = 1;
  zoomY = 1;
  /** Clockwise rotation in degrees. */
  angle = 0;
  effects: EffectCollection = new EffectCollection();
  /** Number in order of creation. Decides the drawing order of drawables with equal `z`. */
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

  /** Moves a managed drawable to another viewport; null is the root viewport. */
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

  /** Adds a managed drawable to its viewport. */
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

  /** Sets `transform` to the viewport's transform, so that the drawable moves with its viewport. */
  protected copyViewportTransform(): Transform {
    const { transform, viewport_ } = this;
    if (viewport_) copyTransform(transform, viewport_.transform);
    else resetTransform(transform);
    return transform;
  }

  /** Calculates `transform`. The parameters are the drawable's rectangle in the viewport, before zoom and rotation. */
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

  /** Called by the drawable's owner, usually once per frame. */
  update(): void {}

  /** Called by the root viewport in every drawn frame while the drawable is visible. */
  draw(): void {}

  /**
   * After a game is loaded, adds the drawable to its viewport, which is saved without its drawables. Raises
   * `instanceCount`, so that new drawables get higher ids.
   */
  onDataBundleRestore(_data?: unknown, _context?: unknown): void {
    if (this.disposed) this.leaveViewport();
    else if (this.managed) this.viewport_?.addGraphicObject(this);
    GraphicObject.instanceCount = Math.max(GraphicObject.instanceCount, this.id + 1);
    if (Graphics.viewport) Graphics.viewport.needsSort = true;
  }
}
