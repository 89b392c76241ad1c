import { Component_TilingSprite } from "../../components/Component_TilingSprite";
import type { Font } from "../../engine/graphics/Font";
import { Color } from "../../engine/platform/Color";
import { Point } from "../../engine/platform/Point";
import { Tone } from "../../engine/platform/Tone";
import { Fonts } from "../../runtime/Fonts";
import type { UIAnimationRecord } from "../behaviours/animationSteps";
import { Component_AnimationExecutor } from "../behaviours/Component_AnimationExecutor";
import { Component_AnimationHandler } from "../behaviours/Component_AnimationHandler";
import { Space } from "../values/Space";
import { copyDescriptor } from "./copyDescriptor";
import type { Looping } from "./descriptors";
import type { Object_UIElement } from "./Object_UIElement";
import type { Style } from "./Style";

type FieldName = Exclude<
  { [Key in keyof Style]: null extends Style[Key] ? Key : never }[keyof Style],
  "descriptor" | undefined
>;

/** One of the looks that styles set: how it is written to a control, and what it is without any style. */
export interface StyleField {
  name: FieldName;
  write(control: Object_UIElement, value: unknown): void;
  initial(): unknown;
}

/** Ties the written value to the type that the style has for the field. */
function field<Name extends FieldName>(
  name: Name,
  initial: () => Style[Name],
  write: (control: Object_UIElement, value: NonNullable<Style[Name]>) => void,
): StyleField {
  return { name, initial, write: write as StyleField["write"] };
}

/** In the order in which they are applied. */
export const styleFields: StyleField[] = [
  field(
    "font",
    () => Fonts.TEXT,
    (control, font) => control.font?.set(font as Font),
  ),
  field(
    "color",
    () => new Color(255, 255, 255, 0),
    (control, color) => control.color.set(color),
  ),
  field(
    "tone",
    () => new Tone(),
    (control, tone) => control.tone?.set(tone),
  ),
  field(
    "image",
    () => null,
    (control, image) => {
      control.image = image;
    },
  ),
  field(
    "anchor",
    () => new Point(0, 0),
    (control, { x, y }) => control.anchor.set(x, y),
  ),
  field(
    "zoom",
    () => new Point(1, 1),
    (control, { x, y }) => control.zoom.set(x, y),
  ),
  field(
    "padding",
    () => new Space(),
    (control, padding) => control.padding.setFromObject(padding),
  ),
  field(
    "margin",
    () => new Space(),
    (control, margin) => control.margin.setFromObject(margin),
  ),
  field(
    "opacity",
    () => 255,
    (control, opacity) => {
      control.opacity = opacity;
    },
  ),
  field(
    "alignment",
    () => 0,
    (control, alignment) => {
      control.alignment = alignment;
    },
  ),
  field(
    "frameThickness",
    () => 16,
    (control, thickness) => {
      control.frameThickness = thickness;
    },
  ),
  field(
    "frameCornerSize",
    () => 16,
    (control, size) => {
      control.frameCornerSize = size;
    },
  ),
  field(
    "zIndex",
    () => 0,
    (control, zIndex) => {
      control.zIndex = zIndex;
    },
  ),
  field(
    "alignmentX",
    () => 0,
    (control, alignment) => {
      control.alignmentX = alignment;
    },
  ),
  field(
    "alignmentY",
    () => 0,
    (control, alignment) => {
      control.alignmentY = alignment;
    },
  ),
  field(
    "resizable",
    () => false,
    (control, resizable) => {
      control.resizable = resizable;
    },
  ),
  field("looping", () => ({ vertical: false, horizontal: false }), tileImage),
  field("animations", () => null, setAnimations),
];

/** Repeats the control's image over its rectangle; from then on the image no longer decides the control's size. */
export function tileImage(control: Object_UIElement, looping: Looping): void {
  let { visual } = control;
  if (!(visual instanceof Component_TilingSprite)) {
    if (visual) {
      visual.dispose();
      control.removeComponent(visual);
    }
    visual = new Component_TilingSprite();
    control.visual = visual;
    control.addComponent(visual);
  }
  (visual as Component_TilingSprite).looping = { ...looping };
}

/** Gives a control animations of its own, and what runs them. */
export function setAnimations(control: Object_UIElement, animations: UIAnimationRecord[] | null): void {
  control.animations = copyDescriptor(animations);
  if (!animations || control.animationExecutor) return;
  control.animationExecutor = new Component_AnimationExecutor();
  control.addComponent(control.animationExecutor, "animationExecutor");
  control.addComponent(new Component_AnimationHandler(), "animationHandler");
}
