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

/** Field of a control that styles can set. `write` receives `initial` when no style sets the field any more. */
export interface StyleField {
  name: FieldName;
  initial: unknown;
  /** Whether reverting a style restores the value of the oldest remaining style, not of the latest. */
  revertsToOldest?: boolean;
  write(control: Object_UIElement, value: unknown): void;
}

function styleField<Name extends FieldName>(
  name: Name,
  initial: Style[Name],
  write: (control: Object_UIElement, value: NonNullable<Style[Name]>) => void,
): StyleField {
  return { name, initial, write: write as StyleField["write"] };
}

/** Creates a `StyleField` that copies the value to the field of the same name in the control. */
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

/** All fields that styles can set, in the order in which a style applies them. */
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

/** Returns a control's colour when no style sets it: opaque white for a panel, otherwise transparent. */
function initialColor({ visual }: Object_UIElement): Color {
  return new Color(255, 255, 255, visual instanceof Component_Quad ? 255 : 0);
}

/** Repeats the control's image along the axes in `looping`. The image then no longer determines the control's size. */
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

/** Copies animations to a control and adds the components that run them. */
export function setAnimations(control: Object_UIElement, animations: UIAnimationRecord[] | null): void {
  control.animations = copyDescriptor(animations);
  if (animations?.some(hasTapEvent) && !control.findComponentById("actionHandler")) {
    const handler = new Component_ActionHandler();
    control.addComponent(handler, "actionHandler");
    // A style can add animations to a control that is already set up, so set up the new component here.
    if (control.initialized) handler.setup();
  }
  if (!animations || control.animationExecutor) return;
  control.animationExecutor = new Component_AnimationExecutor();
  control.addComponent(control.animationExecutor, "animationExecutor");
  control.addComponent(new Component_AnimationHandler(), "animationHandler");
}
