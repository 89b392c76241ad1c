/*
 * Connects the "Back" key to `action_removeNumber` on the input that the key targets.
 */
import type { UIDescriptor } from "../framework/descriptors";
import { targetOfKey, wordKey } from "./inputKeys";

/** Takes the last digit away. */
export function Template_NumberBackspace(): UIDescriptor {
  return wordKey("Back", { name: "action_removeNumber", target: targetOfKey });
}
