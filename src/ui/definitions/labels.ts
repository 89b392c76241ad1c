import { Colors } from "../../engine/platform/enumerations";
import { type Formula, formula } from "../../runtime/Formula";
import type { CharacterRecord } from "../../runtime/records";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { SMALL_CAPS_MARGIN } from "./Constants";

/** Returns a text in the centre of its parent, such as a button. */
export function buttonLabel(keys: Partial<UIDescriptor>): UIDescriptor {
  return {
    type: "ui.Text",
    style: "regularUIText",
    text: "",
    frame: [0, 0],
    sizeToFit: true,
    alignmentX: "center",
    alignmentY: "center",
    margin: SMALL_CAPS_MARGIN,
    zIndex: 5100,
    ...keys,
  };
}

/** Returns a formula that shows the result of `read`, or an empty text for null and undefined. */
export function textFormula(read: (label: Object_UIElement) => unknown): Formula {
  return formula((label) => {
    (label as Object_Text).text = read(label) ?? "";
  });
}

/** Space between a text and each side of its window. */
const TEXT_MARGIN = 16;
/** Index of the original font size in `Formula.numbers`. */
const INITIAL_SIZE = 1;

/** Returns a formula that shrinks a text to fit its window, which must be the first control in the same parent. */
export function fitTextFormula(): Formula {
  return formula((control, _d, _value, self) => {
    const label = control as Object_Text;
    const { font } = label;
    if (self.onInitialize) self.numbers[INITIAL_SIZE] = font.size;
    const initialSize = self.numbers[INITIAL_SIZE]!;
    const [window] = (control.parent as Object_UIElement).controls ?? [];
    const available = (window?.dstRect.width ?? 0) - 2 * TEXT_MARGIN;
    const { width } = label.dstRect;
    const isResized = self.onChange(available);
    if (self.onTextChange(label.text as string)) font.size = initialSize;
    else if (available > 0 && (isResized || width > available))
      font.size = Math.min(initialSize, Math.floor((font.size * available) / width));
    else return;
    // The new width is measured only after this formula, so check the width again in the next update.
    label.needsUpdate = true;
  });
}

/** Returns a formula that shows a character's name in the character's colour, or else in the style's colour. */
export function speakerNameFormula(
  read: (label: Object_UIElement) => Partial<CharacterRecord> | null | undefined,
): Formula {
  return formula((control) => {
    const { name, textColor } = read(control) ?? {};
    const label = control as Object_Text;
    label.text = name ?? "";
    const style = label.activeStyles.filter(({ font }) => font).at(-1);
    label.font.color.set(textColor ?? style?.font?.color ?? Colors.WHITE);
  });
}
