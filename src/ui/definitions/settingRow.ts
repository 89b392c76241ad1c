import type { UIDescriptor } from "../framework/descriptors";

/** Returns a row of a settings page: a label with controls below it. */
export function settingRow(
  text: UIDescriptor["text"],
  labelSize: [width: number, height: number],
  ...controls: UIDescriptor[]
): UIDescriptor {
  return {
    type: "ui.StackLayout",
    orientation: "vertical",
    sizeToFit: true,
    margin: [10, 10, 0, 0],
    controls: [{ type: "ui.Text", style: "regularUIText", text, frame: [0, 0, ...labelSize] }, ...controls],
  };
}
