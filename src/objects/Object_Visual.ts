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

/** Initial values that a host page can pass to a constructor. */
export interface ObjectData {
  x?: number;
  y?: number;
  zoom?: Coordinates;
  /** Components to add to the object's own components. */
  components?: ComponentBundle[];
}

/** Base class of the visible objects on the stage. Its fields describe the appearance; `visual` draws it. */
export class Object_Visual extends Object_Base implements DisplayObject {
  static override objectCodecBlackList = ["parent"];
  /** Names of the fields that `toDataBundle` returns. */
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
  /** Position in the viewport, and size before zoom. */
  dstRect: Rect = new Rect();
  origin: Point = new Point();
  offset: Point = new Point();
  /** Visible part of the picture, in pixels of the picture. */
  srcRect: Rect = new Rect();
  mirror = false;
  /** Rotation in degrees. */
  angle = 0;
  /** Centre of rotation and zoom, as a fraction of the size. */
  anchor: Point = new Point();
  /**
   * Point of the object that is placed at its position, as a fraction of the size. Ignored while the object is zoomed
   * or rotated.
   */
  positionAnchor: Point = new Point();
  zoom: Point = new Point(1, 1);
  /** Objects with larger values are drawn on top. */
  zIndex = 700;
  blendMode = 0;
  viewport: Viewport | null = Graphics.viewport;
  motionBlur: MotionBlur = new MotionBlur();
  effects: EffectCollection = new EffectCollection();
  mask: Mask = new Mask();
  /** From 0 (invisible) to 255. */
  opacity = 255;
  tone: Tone = new Tone();
  /** Colour that is mixed into the picture. Its alpha is the strength. */
  color: Color = new Color(255, 255, 255, 0);
  /** True during the exit animation. Meanwhile, a command that shows the object again creates a new object. */
  isLeaving = false;

  constructor(data?: ObjectData | null) {
    super();
    if (!data) return;
    const { x = 0, y = 0, zoom } = data;
    this.dstRect.x = x;
    this.dstRect.y = y;
    if (zoom) this.zoom.set(zoom.x, zoom.y);
  }

  /** Whether the object is drawn and receives taps. Menus, the Space key, entrances and exits change this. */
  get visible(): boolean {
    return this.visible_;
  }

  set visible(visible: boolean) {
    this.visible_ = visible;
  }

  /** Returns the fields of `bundledFields` and most running animations as plain data. */
  override toDataBundle(): object {
    const { bundledFields } = this.constructor as typeof Object_Visual;
    const fields = bundledFields.map((name) => {
      const value = (this as unknown as Record<string, unknown>)[name];
      return [name, (value as Partial<Mask> | null)?.toDataBundle?.() ?? value];
    });
    const components = this.componentsToDataBundle(Component_Animation);
    return copyData({ ...Object.fromEntries(fields), components });
  }

  /** Replaces the fields and animations with those of a bundle. The caller must load the mask's image. */
  override restore(bundle: object): void {
    for (const component of [...this.components]) {
      if (!(component instanceof Component_Animation)) continue;
      component.end();
      this.removeComponent(component);
    }
    this.componentsFromDataBundle(bundle);
    const { mask, ...fields } = bundle as { mask?: MaskBundle };
    assignData(this, fields);
    if (!mask) return;
    setMaskSource(this.mask, null);
    this.mask = new Mask(mask);
  }
}
