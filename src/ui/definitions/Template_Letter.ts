import type { UIDescriptor } from "../framework/descriptors";
import { characterKey, targetOfKey } from "./inputKeys";

/** Types a character into the text input that `target` names. */
export function Template_Letter(): UIDescriptor {
  return characterKey(50, "textInputLetterText", {
    name: "action_addLetter",
    target: targetOfKey,
    params: { letter: ({ text }: { text: string }) => text },
  });
}
