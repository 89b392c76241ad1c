/*
 * Describes a button whose single click triggers two actions, listed so that saving comes before
 * the change of screen.
 */
import { RecordManager } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";

/** Button that saves the settings and returns to the previous screen. */
export function Template_BackButton(): UIDescriptor {
  return {
    type: "ui.Button",
    params: {
      text: { lcId: "B0FD4BF121D9E44E7589CDD35869F86F2227", defaultText: "Back" },
      actions: [
        {
          event: "onMouseClick",
          name: "saveSettings",
          // Set here because a button with an `actions` list gets no default sound.
          sound: () => RecordManager.system?.menuSelectSound,
        },
        { event: "onMouseClick", name: "previousLayout" },
      ],
    },
  };
}
