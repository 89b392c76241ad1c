import type { UIDescriptor } from "../framework/descriptors";
import { acceptInput, wordKey } from "./inputKeys";

/** Ends the input of a text. */
export function Template_TextAccept(): UIDescriptor {
  return wordKey(
    "Confirm",
    acceptInput("textField", "text", ({ textInput }) => textInput?.text),
  );
}
