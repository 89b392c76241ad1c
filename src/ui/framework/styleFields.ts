import { Component_Quad } from "../../components/Component_Quad";
import { Component_TilingSprite, type Looping } from "../../components/Component_TilingSprite";
import { Color } from "../../engine/platform/Color";
import { Point } from "../../engine/platform/Point";
import { Tone } from "../../engine/platform/Tone";
import { Fonts } from "../../runtime/Fonts";
import type { UIAnimationRecord } from "../behaviours/animationSteps";
import { Component_ActionHandler } from "../behaviours/Component_ActionHandler";
import { Component_AnimationExecutor } from "../behaviours/Component_AnimationExecutor";
import { Component_AnimationHandler } from "../behaviours/Component_AnimationHandler";
import { hasTapEvent } from "../behaviours/Component_Handler";
import { Space } from "../values/Space";
import { copyDescriptor } from "./copyDescriptor";
import type { Object_UIElement } from "./Object_UIElement";
import type { Style } from "./Style";

type FieldName = Exclude<
  { [Key in keyof Style]: null extends Style[Key] ? Key : never }[keyof Style],
  "descriptor" | undefined
>;

/** One of the looks that styles set: what it is without any style, and how it is written to a control. */
export interface StyleField {
  name: FieldName;
  initial: unknown;
  /** When a style is taken off, the oldest of the others that set the field gives it, not the latest. */
  revertsToOldest?: boolean;
  write(control: Object_UIElement, value: unknown): void;
}

/** Ties the written value to the type that the style has for the field. */
function styleField<Name extends FieldName>(
  name: Name,
  initial: Style[Name],
  write: (control: Object_UIElement, value: NonNullable<Style[Name]>) => void,
): StyleField {
  return { name, initial, write: write as StyleField["write"] };
}

/** A field of the control with the same name and meaning. */
function plainField<Name extends FieldName & keyof Object_UIElement>(
  name: Name,
  initial: Style[Name],
): StyleField {
  return {
    name,
    initial,
    write(control, value) {
      (control as unknown as Record<string, unknown>)[name] = value;
    },
  };
}

/** In the order in which they are applied. */
export const styleFields: StyleField[] = [
  styleField("font", null, (control, font) => control.font?.set(font ?? Fonts.TEXT)),
  styleField("color", null, (control, color) => control.color.set(color ?? initialColor(control))),
  styleField("tone", new Tone(), (control, tone) => control.tone.set(tone)),
  plainField("image", null),
  styleField("anchor", new Point(0, 0), (control, anchor) => control.anchor.setFromObject(anchor)),
  styleField("zoom", new Point(1, 1), (control, zoom) => control.zoom.setFromObject(zoom)),
  styleField("padding", new Space(), (control, padding) => control.padding.setFromObject(padding)),
  styleField("margin", new Space(), (control, margin) => control.margin.setFromObject(margin)),
  plainField("opacity", 255),
  plainField("alignment", 0),
  plainField("frameThickness", 16),
  plainField("frameCornerSize", 16),
  plainField("zIndex", 0),
  plainField("alignmentX", 0),
  plainField("alignmentY", 0),
  plainField("resizable", false),
  { ...styleField("looping", { vertical: false, horizontal: false }, tileImage), revertsToOldest: true },
  { ...styleField("animations", null, setAnimations), revertsToOldest: true },
];

/** A panel is its colour; on everything else a colour is laid over the picture. */
function initialColor({ visual }: Object_UIElement): Color {
  return new Color(255, 255, 255, visual instanceof Component_Quad ? 255 : 0);
}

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
  if (animations?.some(hasTapEvent) && !control.findComponentById("actionHandler")) {
    const handler = new Component_ActionHandler();
    control.addComponent(handler, "actionHandler");
    // A style may come at any time.
    if (control.initialized) handler.setup();
  }
  if (!animations || control.animationExecutor) return;
  control.animationExecutor = new Component_AnimationExecutor();
  control.addComponent(control.animationExecutor, "animationExecutor");
  control.addComponent(new Component_AnimationHandler(), "animationHandler");
}
