/*
 * Draws the same four full-size window layers as a plain window, but without actions, and puts the
 * title and a separator on them. The title starts 10 units from the top and the line lies at 45,
 * so a title taller than 35 units would reach it.
 */
import type { LocalizableText } from "../../runtime/documents";
import type { UIDescriptor } from "../framework/descriptors";
import { FULL_SIZE } from "./Constants";

/** Window with a title and a separator below it. */
export function Template_TitledWindow(): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    controls: [
      { type: "ui.Frame", style: "windowShadow", frame: FULL_SIZE },
      { type: "ui.Image", style: "windowTilePattern", frame: FULL_SIZE },
      { type: "ui.Image", style: "windowStretchPattern", frame: FULL_SIZE },
      { type: "ui.Frame", style: "windowFrame", frame: FULL_SIZE },
      {
        type: "ui.Text",
        style: "smallUIText",
        text: ({ title }: { title: LocalizableText }) => title,
        frame: [10, 10],
        sizeToFit: true,
      },
      { type: "ui.Panel", style: "windowContentSeparator", frame: [0, 45, "100%", 1] },
    ],
  };
}
