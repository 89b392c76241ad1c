import type { UIDescriptor } from "../framework/descriptors";
import { characterKey, targetOfKey } from "./inputKeys";

/** Types a digit into the number input that `target` names. */
export function Template_Number(): UIDescriptor {
  return characterKey(70, "numberInputDigitText", {
    name: "action_addNumber",
    target: targetOfKey,
    params: { number: ({ number }: { number: number }) => number },
  });
}
