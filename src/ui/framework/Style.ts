import type { Looping } from "../../components/Component_TilingSprite";
import { Font } from "../../engine/graphics/Font";
import { Color } from "../../engine/platform/Color";
import { Point } from "../../engine/platform/Point";
import { Tone } from "../../engine/platform/Tone";
import type { UIAnimationRecord } from "../behaviours/animationSteps";
import { ViewState, type ViewStateNumber } from "../values/enumerations";
import { Space } from "../values/Space";
import { alignmentOf } from "./alignments";
import type { FontDescriptor } from "./descriptors";
import { applyFontDescriptor } from "./fontDescriptor";
import type { Object_UIElement } from "./Object_UIElement";
import { type StyleField, styleFields } from "./styleFields";

/** Values that a style sets. Omitted values leave the control unchanged. */
export interface StyleDescriptor {
  image?: string;
  font?: FontDescriptor;
  color?: number[];
  tone?: number[];
  anchor?: number[];
  /** Size factors for x and y; 1 is the original size. */
  zoom?: number[];
  margin?: number[];
  padding?: number[];
  opacity?: number;
  alignment?: number;
  alignmentX?: string | number;
  alignmentY?: string | number;
  /** 0 counts as omitted, also for `frameThickness` and `zIndex`. */
  frameCornerSize?: number;
  frameThickness?: number;
  zIndex?: number;
  resizable?: boolean;
  looping?: Looping;
  animations?: UIAnimationRecord[];
}

/**
 * Set of visual properties that can be applied to a control and reverted. Null and negative numbers do not change the
 * control, except inside fields such as `margin`. A number that is not set is -1.
 */
export class Style {
  /**
   * Style id of the ancestor whose view state decides when to apply this style. If -1, the control's own state decides.
   */
  target = -1;
  descriptor: StyleDescriptor | null = null;
  font: Font | null = null;
  image: string | null = null;
  color: Color | null = null;
  tone: Tone | null = null;
  anchor: Point | null = null;
  zoom: Point | null = null;
  margin: Space | null = null;
  padding: Space | null = null;
  opacity: number | null = -1;
  alignment: number | null = -1;
  alignmentX: number | null = -1;
  alignmentY: number | null = -1;
  frameCornerSize: number | null = -1;
  frameThickness: number | null = -1;
  zIndex: number | null = -1;
  resizable: boolean | null = null;
  looping: Looping | null = null;
  animations: UIAnimationRecord[] | null = null;

  constructor(
    descriptor?: StyleDescriptor,
    public id: number = 0,
    /** View state in which the style is applied. */
    public selector: ViewStateNumber = ViewState.NORMAL,
  ) {
    if (descriptor) this.setFromDescriptor(descriptor);
  }

  /**
   * Copies the values of a descriptor. Omitted values stay unchanged, except `image` and `animations`, which become
   * null.
   */
  setFromDescriptor(descriptor: StyleDescriptor): void {
    const { anchor, color, margin, padding, tone, zoom } = descriptor;
    this.descriptor = descriptor;
    this.setupFont(descriptor);
    this.image = descriptor.image ?? null;
    if (color) this.color = Color.fromArray(color);
    if (tone) this.tone = Tone.fromArray(tone);
    if (anchor) this.anchor = new Point(anchor[0], anchor[1]);
    if (zoom) this.zoom = new Point(zoom[0], zoom[1]);
    if (margin) this.margin = Space.fromArray(margin);
    if (padding) this.padding = Space.fromArray(padding);
    this.opacity = descriptor.opacity ?? this.opacity;
    this.alignment = descriptor.alignment ?? this.alignment;
    this.alignmentX = givenAlignment(descriptor.alignmentX) ?? this.alignmentX;
    this.alignmentY = givenAlignment(descriptor.alignmentY) ?? this.alignmentY;
    this.frameCornerSize = descriptor.frameCornerSize || this.frameCornerSize;
    this.frameThickness = descriptor.frameThickness || this.frameThickness;
    this.zIndex = descriptor.zIndex || this.zIndex;
    this.resizable = descriptor.resizable ?? this.resizable;
    this.looping = descriptor.looping ?? this.looping;
    this.animations = descriptor.animations ?? null;
  }

  /** Copies only the fields in the parameter list from another style. */
  set({ image, color, tone, anchor, zoom, font, opacity, alignment, margin, padding }: Style): void {
    Object.assign(this, { image, color, tone, anchor, zoom, font, opacity, alignment, margin, padding });
  }

  /**
   * Creates or changes the font. Only styles for links and ruby texts may omit the size, which then depends on the
   * surrounding text.
   */
  setupFont({ font }: StyleDescriptor): void {
    if (!font) return;
    this.font ??= new Font(font.name, 0);
    this.font.name = font.name ?? this.font.name;
    this.font.size = font.size ?? 0;
    applyFontDescriptor(this.font, font);
  }

  /** Applies the style to a control, unless it is already applied. */
  apply(control: Object_UIElement): void {
    if (control.activeStyles.includes(this)) return;
    control.activeStyles.push(this);
    for (const field of styleFields) {
      const value = styleValue(this, field);
      if (value !== null) field.write(control, value);
    }
  }

  /** Removes the style. The control then has the values of its remaining styles, or initial values. */
  revert(control: Object_UIElement): void {
    const index = control.activeStyles.indexOf(this);
    if (index < 0) return;
    control.activeStyles.splice(index, 1);
    for (const field of styleFields) {
      if (styleValue(this, field) !== null) field.write(control, remainingValue(control, field));
    }
  }
}

const givenAlignment = (name: string | number = 0): number | null =>
  name && name !== -1 ? alignmentOf(name) : null;

/** Returns the value that a style sets for a field, or null if it does not set the field. */
function styleValue(style: Style, { name }: StyleField): unknown {
  const value = style[name];
  return typeof value === "number" && value < 0 ? null : value;
}

function remainingValue({ activeStyles }: Object_UIElement, field: StyleField): unknown {
  const values = activeStyles.map((style) => styleValue(style, field)).filter((value) => value !== null);
  return values.at(field.revertsToOldest ? 0 : -1) ?? field.initial;
}
