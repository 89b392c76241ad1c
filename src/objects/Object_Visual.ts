import type { ComponentBundle } from "../components/componentBundles";
import type { DisplayObject } from "../components/DisplayObject";
import { EffectCollection } from "../engine/graphics/EffectCollection";
import { MotionBlur } from "../engine/graphics/MotionBlur";
import type { Viewport } from "../engine/graphics/Viewport";
import { Point } from "../engine/platform/Point";
import { Rect } from "../engine/platform/Rect";
import { Graphics } from "../services";
import { Object_Base } from "./Object_Base";

/** What a visual object may be made from. Zoom is a factor, 1 being unchanged size. */
export interface VisualData {
  x?: number;
  y?: number;
  zoom?: { x: number; y: number };
  components?: ComponentBundle[];
}

/**
 * Base of everything on the stage. It holds how the object is to look; its visual component draws that, animations
 * and commands change it.
 */
export class Object_Visual extends Object_Base implements DisplayObject {
  visible_ = true;
  /** Place in the viewport, and size before zoom. */
  dstRect: Rect;
  origin: Point = new Point();
  offset: Point = new Point();
  /** Centre of rotation and zoom, as a fraction of the size. */
  anchor: Point = new Point();
  /** The point of the object that stands at its position, as a fraction of the size. */
  positionAnchor: Point = new Point();
  zoom: Point;
  /** Larger values are drawn on top. */
  zIndex = 700;
  blendMode = 0;
  viewport: Viewport | null = Graphics.viewport;
  motionBlur: MotionBlur = new MotionBlur();
  effects: EffectCollection = new EffectCollection();
  /** 0 to 255. */
  opacity = 255;
  /** On its way off the stage: whoever shows something in its place begins with a new object. */
  isLeaving = false;

  constructor(data?: VisualData | null) {
    super();
    this.dstRect = new Rect(data?.x, data?.y);
    this.zoom = new Point(data?.zoom?.x ?? 1, data?.zoom?.y ?? 1);
  }

  get visible(): boolean {
    return this.visible_;
  }

  set visible(visible: boolean) {
    this.visible_ = visible;
  }

  /** Takes over an explicit bundle; what it lacks stays as it is. */
  restore(bundle: Record<string, unknown>): void {
    this.componentsFromDataBundle(bundle);
    const { dstRect, motionBlur, ...fields } = bundle;
    Object.assign(this, fields);
    if (dstRect) this.dstRect = Rect.fromObject(dstRect as Rect);
    if (motionBlur) this.motionBlur = new MotionBlur(motionBlur);
  }
}
