import { formula } from "../../runtime/Formula";
import { bottomMessageBox, fullScreenMessageBox } from "../../runtime/messageBoxes";
import type { UIDescriptor } from "../framework/descriptors";
import { getDataFields } from "./DataSources";
import type { ScreenSize } from "./ScreenSize";

/** Controls over each scene of the story: message boxes, their texts and a panel that opens the settings. */
export function Layout_Game({ width, height }: ScreenSize): UIDescriptor {
  const fullScreen = [0, 0, width, height];
  // Create each box when it is first shown, because a story with its own message areas never needs them.
  const box = { frame: fullScreen, visible: false, managementMode: "just_in_time" };
  const text = ({ textId: id }: typeof bottomMessageBox) => ({ id, params: { id } });
  return {
    type: "ui.FreeLayout",
    frame: fullScreen,
    controls: [
      {
        type: "ui.Panel",
        frame: fullScreen,
        // While `menuAccess` is off, a right click does not open the settings, so the story can react to the click.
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
