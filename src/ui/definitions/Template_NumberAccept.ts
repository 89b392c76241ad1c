import type { UIDescriptor } from "../framework/descriptors";
import { acceptInput, confirmKey } from "./inputKeys";

/** Ends the input of a number. */
export function Template_NumberAccept(): UIDescriptor {
  return confirmKey(acceptInput("numberField", "number", ({ numberInput }) => numberInput?.number));
}
