import { Component_Animation } from "../animation/Component_Animation";
import { setMaskSource } from "../animation/Component_MaskAnimation";
import type { Coordinates, DisplayObject } from "../components/DisplayObject";
import { EffectCollection } from "../engine/graphics/EffectCollection";
import { Mask, type MaskBundle } from "../engine/graphics/Mask";
import { MotionBlur } from "../engine/graphics/MotionBlur";
import type { Viewport } from "../engine/graphics/Viewport";
import { Color } from "../engine/platform/Color";
import { Point } from "../engine/platform/Point";
import { Rect } from "../engine/platform/Rect";
import { assignData, copyData } from "../engine/platform/records";
import { Tone } from "../engine/platform/Tone";
import { Graphics } from "../services";
import { type ComponentBundle, Object_Base } from "./Object_Base";

/** What a page may give to a new object; the object's other values are changed once it is there. */
export interface ObjectData {
  x?: number;
  y?: number;
  zoom?: Coordinates;
  /** Attached behind its own. */
  components?: ComponentBundle[];
}

/**
 * Base of everything on the stage. It holds how the object is to look; its visual component draws that, animations
 * and commands change it.
 */
export class Object_Visual extends Object_Base implements DisplayObject {
  static override objectCodecBlackList = ["parent"];
  /** Names of the fields that a bundle holds. */
  static bundledFields = [
    "dstRect",
    "srcRect",
    "opacity",
    "zIndex",
    "mask",
    "motionBlur",
    "zoom",
    "angle",
    "anchor",
    "offset",
    "mirror",
  ];

  visible_ = true;
  /** Place in the viewport, and size before zoom. */
  dstRect: Rect = new Rect();
  origin: Point = new Point();
  offset: Point = new Point();
  /** The part of the picture that is shown, in its own pixels. */
  srcRect: Rect = new Rect();
  mirror = false;
  /** In degrees. */
  angle = 0;
  /** Centre of rotation and zoom, as a fraction of the size. */
  anchor: Point = new Point();
  /** The point of the object that stands at its position, as a fraction of the size. */
  positionAnchor: Point = new Point();
  zoom: Point = new Point(1, 1);
  /** Larger values are drawn on top. */
  zIndex = 700;
  blendMode = 0;
  viewport: Viewport | null = Graphics.viewport;
  motionBlur: MotionBlur = new MotionBlur();
  effects: EffectCollection = new EffectCollection();
  mask: Mask = new Mask();
  /** 0 to 255. */
  opacity = 255;
  tone: Tone = new Tone();
  /** Mixed in as strongly as its alpha says. */
  color: Color = new Color(255, 255, 255, 0);
  /** On its way off the stage: whoever shows something in its place begins with a new object. */
  isLeaving = false;

  constructor(data?: ObjectData | null) {
    super();
    if (!data) return;
    const { x = 0, y = 0, zoom } = data;
    this.dstRect.x = x;
    this.dstRect.y = y;
    if (zoom) this.zoom.set(zoom.x, zoom.y);
  }

  get visible(): boolean {
    return this.visible_;
  }

  set visible(visible: boolean) {
    this.visible_ = visible;
  }

  /** Its fields as plain data, and its animations. */
  override toDataBundle(): object {
    const { bundledFields } = this.constructor as typeof Object_Visual;
    const fields = bundledFields.map((name) => {
      const value = (this as unknown as Record<string, unknown>)[name];
      return [name, (value as Partial<Mask> | null)?.toDataBundle?.() ?? value];
    });
    const components = this.componentsToDataBundle(Component_Animation);
    return copyData({ ...Object.fromEntries(fields), components });
  }

  /** Takes over what the bundle holds, in place of whatever is moving here. The image of a mask is in none. */
  override restore(bundle: object): void {
    for (const component of [...this.components]) {
      if (!(component instanceof Component_Animation)) continue;
      component.end();
      this.removeComponent(component);
    }
    this.componentsFromDataBundle(bundle);
    const { mask, ...looks } = bundle as { mask?: MaskBundle };
    assignData(this, looks);
    if (!mask) return;
    setMaskSource(this.mask, null);
    this.mask = new Mask(mask);
  }
}
