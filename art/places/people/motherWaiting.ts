import { shinta } from "../../people/cast/shinta";
import { drawSeated } from "./seated";

/** Mama at the table, her hands folded until everybody has sat down. */
export const motherWaiting = (): string =>
  drawSeated(
    { ...shinta, outfit: { ...shinta.outfit, over: "" } },
    { elbow: [-142, 410], wrist: [-40, 424], hand: { pose: "flat", angle: -90 } },
    { elbow: [134, 410], wrist: [48, 426], hand: { pose: "flat", angle: 90, thumbLeft: true } },
  );
