import type { UIDescriptor } from "../framework/descriptors";
import { FULL_SIZE } from "./Constants";
import { messageCaret, messageControl } from "./messageCaret";

/** Message area that a story command creates. The command also sets the area's frame. */
export function Template_CustomGameMessage(): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    controls: [messageControl("customMessageText", FULL_SIZE), messageCaret([0, 0, 0, 0], 20)],
  };
}
