/*
 * Declares the general settings page: three option pairs and, near the bottom edge, a button that
 * resets global data. Each pair is bound to its setting through `settingAccess`. The display mode
 * and screen adjustment pairs also name an action for each side, while the confirmation pair has
 * none. The `confirmation` setting is one of the two values that decide whether the load menu asks
 * before it loads.
 */
import type { UIDescriptor } from "../framework/descriptors";
import { closeConfirmationAction } from "./confirmation";
import type { ScreenSize } from "./ScreenSize";
import { settingAccess, settingsPage } from "./settingsPage";

/** Settings page for the display mode, confirmations and the reset of read messages and unlocked pictures. */
export function Layout_SettingsGeneral(screen: ScreenSize): UIDescriptor {
  // The button has to fit the footer: on a screen 720 high it spans 660 to 705, within the lowest
  // 70 pixels, so change `footerHeight` and the button's frame together. `adjustAspectRatio` gets
  // false for the ratio side and true for the stretch side, so labels and parameters must be
  // swapped as pairs. Accepting runs the reset and then closes the question; rejecting only closes
  // it.
  return settingsPage(screen, {
    title: { lcId: "4D3EC62F007AF64B0C68E8081C003D041370", defaultText: "General Settings" },
    footerHeight: 70,
    rows: [
      {
        type: "ui.SettingsOptionSet",
        params: {
          label: { lcId: "2BB9D02557CFE84BAE8B7401501783BA6FBF", defaultText: "Display Mode" },
          group: "displayMode",
          offLabel: { lcId: "C5BB4D477FDFE54D2B5A0473BEC61239C219", defaultText: "Windowed" },
          offAction: { name: "leaveFullScreen" },
          onLabel: { lcId: "06C8957A5B6A0949DD28B96486586E93FCD4", defaultText: "Fullscreen" },
          onAction: { name: "enterFullScreen" },
          ...settingAccess("fullScreen"),
        },
      },
      {
        type: "ui.SettingsOptionSet",
        params: {
          label: { lcId: "1C7C50BC434287404B392232B960C5701039", defaultText: "Screen Adjustment" },
          group: "screenAdjust",
          offLabel: { lcId: "A583EEF38BB725426A6AB8965DCCDDED2982", defaultText: "Ratio" },
          offAction: { name: "adjustAspectRatio", params: false },
          onLabel: { lcId: "33B51B1130853144E4888263A53B022C4ADB", defaultText: "Stretch" },
          onAction: { name: "adjustAspectRatio", params: true },
          ...settingAccess("aspectRatio"),
        },
      },
      {
        type: "ui.SettingsOptionSet",
        params: {
          label: { lcId: "4F0DB69F055E3742208BE803F70C506572A3", defaultText: "Confirmation" },
          group: "confirmation",
          ...settingAccess("confirmation"),
        },
      },
    ],
    extraControls: [
      {
        type: "ui.ConfirmationButton",
        frame: [20, screen.height - 60, 300, 45],
        params: {
          text: { lcId: "4272A0BC5880A64DA49AEBD4D60905347726", defaultText: "Reset Global Data" },
          confirmationMessage: {
            lcId: "92D58F0C1B58A94ADF791B81E9479CF2A27D",
            defaultText: "Do you really want to reset global data?",
          },
          acceptActions: [{ name: "resetGlobalData" }, closeConfirmationAction],
          rejectActions: [closeConfirmationAction],
        },
      },
    ],
  });
}
