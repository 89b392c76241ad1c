import { formula } from "../../runtime/Formula";
import { bottomMessageBox, fullScreenMessageBox } from "../../runtime/messageBoxes";
import type { UIDescriptor } from "../framework/descriptors";
import { getDataFields } from "./DataSources";
import type { ScreenSize } from "./ScreenSize";

/** What lies over every scene of the story: the message boxes, the default messages and the way to the settings. */
export function Layout_Game({ width, height }: ScreenSize): UIDescriptor {
  const fullScreen = [0, 0, width, height];
  // A story that shows its messages in a way of its own never needs them.
  const box = { frame: fullScreen, visible: false, managementMode: "just_in_time" };
  const text = ({ textId: id }: typeof bottomMessageBox) => ({ id, params: { id } });
  return {
    type: "ui.FreeLayout",
    frame: fullScreen,
    controls: [
      {
        type: "ui.Panel",
        frame: fullScreen,
        // Without access the game may have a use of its own for the button.
        action: {
          event: "onCancel",
          condition: { field: formula(() => getDataFields().tempSettings.menuAccess), equalTo: true },
          name: "switchLayout",
          params: { name: "settingsMenuLayout", savePrevious: true },
        },
      },
      { type: "ui.MessageBox", id: bottomMessageBox.id, ...box },
      { type: "ui.MessageBoxNVL", id: fullScreenMessageBox.id, ...box },
      { type: "ui.MessageMenu", id: "messageMenu", ...box },
      { type: "ui.GameMessage", frame: [320, height - 220], ...text(bottomMessageBox) },
      { type: "ui.GameMessageNVL", frame: [0, 0], ...text(fullScreenMessageBox) },
    ],
  };
}
