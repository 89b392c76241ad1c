import { Colors } from "../../engine/platform/enumerations";
import { type Formula, formula } from "../../runtime/Formula";
import type { CharacterRecord } from "../../runtime/records";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { CAPITALS_MARGIN } from "./Constants";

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
    margin: CAPITALS_MARGIN,
    zIndex: 5100,
    ...keys,
  };
}

/** Formula of a text: shows what is read for it, also when that changes; nothing for null and undefined. */
export function labelText(read: (label: Object_UIElement) => unknown): Formula {
  return formula((label) => {
    (label as Object_Text).text = read(label) ?? "";
  });
}

/** Formula of a text: shows a character's name in the character's colour. */
export function speakerName(
  read: (label: Object_UIElement) => Partial<CharacterRecord> | null | undefined,
): Formula {
  return formula((control) => {
    const { name, textColor } = read(control) ?? {};
    const label = control as Object_Text;
    label.text = name ?? "";
    label.font.color.set(textColor ?? Colors.WHITE);
  });
}
