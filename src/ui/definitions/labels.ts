import { Colors } from "../../engine/platform/enumerations";
import { type Formula, formula } from "../../runtime/Formula";
import type { CharacterRecord } from "../../runtime/records";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { SMALL_CAPS_MARGIN } from "./Constants";

/** A text in the middle of a button. */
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

/** Formula of a text: shows what is read for it, also when that changes; nothing for null and undefined. */
export function textFormula(read: (label: Object_UIElement) => unknown): Formula {
  return formula((label) => {
    (label as Object_Text).text = read(label) ?? "";
  });
}

/** Room between a text and each end of its window. */
const TEXT_MARGIN = 16;
/** The entry of a formula's numbers that remembers how large a text was before it had to fit. */
const INITIAL_SIZE = 1;

/** Formula of a text in a window, its parent's first control: sets a text smaller that is wider than that. */
export function fitTextFormula(): Formula {
  return formula((control, _d, _value, self) => {
    const label = control as Object_Text;
    const { font } = label;
    if (self.onInitialize) self.numbers[INITIAL_SIZE] = font.size;
    const firstSize = self.numbers[INITIAL_SIZE]!;
    const [window] = (control.parent as Object_UIElement).controls ?? [];
    const room = (window?.dstRect.width ?? 0) - 2 * TEXT_MARGIN;
    const { width } = label.dstRect;
    const hasOtherRoom = self.onChange(room);
    if (self.onTextChange(label.text as string)) font.size = firstSize;
    else if (room > 0 && (hasOtherRoom || width > room))
      font.size = Math.min(firstSize, Math.floor((font.size * room) / width));
    else return;
    // The text is measured behind its formulas, in the same update.
    label.needsUpdate = true;
  });
}

/** Formula of a text: shows a character's name in the character's colour, or else in that of the text's style. */
export function speakerNameFormula(
  read: (label: Object_UIElement) => Partial<CharacterRecord> | null | undefined,
): Formula {
  return formula((control) => {
    const { name, textColor } = read(control) ?? {};
    const label = control as Object_Text;
    label.text = name ?? "";
    const styled = label.activeStyles.filter(({ font }) => font).at(-1);
    label.font.color.set(textColor ?? styled?.font?.color ?? Colors.WHITE);
  });
}
