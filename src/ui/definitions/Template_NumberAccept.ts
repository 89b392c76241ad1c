import type { UIDescriptor } from "../framework/descriptors";
import { acceptInput, wordKey } from "./inputKeys";

/** Ends the input of a number. */
export function Template_NumberAccept(): UIDescriptor {
  return wordKey(
    "Confirm",
    acceptInput("numberField", "number", ({ numberInput }) => numberInput?.number),
  );
}
