import type { UIDescriptor } from "../framework/descriptors";
import { acceptInput, confirmKey } from "./inputKeys";

/** Ends the input of a text. */
export function Template_TextAccept(): UIDescriptor {
  return confirmKey(acceptInput("textField", "text", ({ textInput }) => textInput?.text));
}
