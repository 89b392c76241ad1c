/*
 * Connects the "Back" key to `action_removeLetter` on the input that the key targets.
 */
import type { UIDescriptor } from "../framework/descriptors";
import { targetOfKey, wordKey } from "./inputKeys";

/** Takes the last character away. */
export function Template_TextBackspace(): UIDescriptor {
  return wordKey("Back", { name: "action_removeLetter", target: targetOfKey });
}
