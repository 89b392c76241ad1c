/*
 * Builds the page with the message settings out of sliders, on/off rows and small option buttons.
 * Each row gets its own access to the settings: `settingAccess` and `autoMessageAccess` supply it
 * for most rows, while the duration slider brings its own `read` and `write`. Both sliders work
 * with step numbers that start at 0, so the order of the label lists is part of the meaning of the
 * stored values. Nothing is kept in this module, because the values live in the settings of
 * `getDataFields()`.
 */
import type { LocalizableText } from "../../runtime/documents";
import { formula } from "../../runtime/Formula";
import type { UIDescriptor } from "../framework/descriptors";
import { getDataFields } from "./DataSources";
import type { ScreenSize } from "./ScreenSize";
import { settingRow } from "./settingRow";
import { autoMessageAccess, settingAccess, settingsPage } from "./settingsPage";

const text = (lcId: string, defaultText: string): LocalizableText => ({ lcId, defaultText });

/**
 * The position in the list is the message speed: a stored speed of 2 shows "Normal". A reordered
 * list would give existing settings another label.
 */
const SPEEDS = [
  text("41A878A74A390447FB9AB956122AD13373D1", "Slowest"),
  text("3D840F7D30D472419059F342ACF0C846B0ED", "Slow"),
  text("12C3DA314B22614AC67890D37019784EDFA9", "Normal"),
  text("889AFB7C545AE8477889E11480BE6871ECA1", "Fast"),
  text("DE5E3CF01CDA784C378B428533F4D6E03C96", "Fastest"),
  text("FB31C7F852F3C04DE95AD7E4D3ABA68B14BA", "Instant"),
];

/**
 * The entry at index n stands for n + 1 seconds. The list's length is also the upper limit when
 * the duration is read, so an added sixth entry would raise the limit to 6.
 */
const DURATIONS = [
  text("4FE0B4B30E8789487D7B88D2839ECBCE5C70", "1 Second"),
  text("1C20A916753BC840952864867489B576DBD5", "2 Seconds"),
  text("FBF01A7B3C1BB2489F2B2D0581A257A102E6", "3 Seconds"),
  text("DE0D08A67E84B1476E4A1B604CB64E4BC942", "4 Seconds"),
  text("964CF20A55D2F3404B389B67AAF1CDA51656", "5 Seconds"),
];

/** Settings page for message speed, automatic messages and skipping. */
export function Layout_SettingsMessage(screen: ScreenSize): UIDescriptor {
  // In the speed row, `read` stands after the spread of `settingAccess`, so it replaces a `read`
  // from there. A speed of 2.4 is shown as step 2, and the stored value keeps its fraction until
  // the player moves the slider.
  return settingsPage(screen, {
    title: text("B5E0981F6D6A9240653B23A0D09B3383048E", "Message Settings"),
    rows: [
      {
        type: "ui.SettingsStepSlider",
        params: {
          label: text("179347604CAF0640628824725774FFBD07B6", "Message Speed"),
          steps: SPEEDS.length,
          data: SPEEDS,
          ...settingAccess("messageSpeed"),
          // Rounded, because the story can set a speed between two steps of the slider.
          read: formula(() => Math.round(getDataFields().settings.messageSpeed)),
        },
      },
      onOffRow(
        text("ED439B0C58174541F17B79280D5763C674AB", "Auto-Message"),
        "autoMessage",
        autoMessageAccess("enabled"),
      ),
      autoMessageDurationRow(),
      onOffRow(
        text("994D4B5C1BFA5445385B8AE32706997132F1", "Wait for Voice"),
        "waitForVoice",
        autoMessageAccess("waitForVoice"),
      ),
      onOffRow(
        text("BF3E948519A9084E721AF585C8C7D51235A7", "Stop on Click"),
        "stopOnAction",
        autoMessageAccess("stopOnAction"),
      ),
      onOffRow(
        text("3538F7E582FC20467E7947F77FB45789115E", "Time Message to Voice"),
        "timeMessageToVoice",
        settingAccess("timeMessageToVoice"),
      ),
      skipOptionsRow(),
    ],
  });
}

function onOffRow(
  label: LocalizableText,
  group: string,
  access: ReturnType<typeof settingAccess>,
): UIDescriptor {
  // `access` is spread last, so its keys would win over `label` and `group` if they had the same
  // names.
  return { type: "ui.SettingsOptionSet", params: { label, group, ...access } };
}

/** Row for the display time of automatic messages. The slider shows the step that is nearest to the stored time. */
function autoMessageDurationRow(): UIDescriptor {
  // The settings are looked up again on each call, so the row still works when the settings object
  // is replaced. Reading rounds, limits to 1 to 5 and subtracts 1: a time of 0.3 gives step 0, 2.6
  // gives step 2 and 9 gives step 4.
  const autoMessage = (): { time: number } => getDataFields().settings.autoMessage;
  return {
    type: "ui.SettingsStepSlider",
    params: {
      label: text("D073E5F78F4FF8423249BBC5E61064361B09", "Auto-Message Duration"),
      data: DURATIONS,
      read: formula(() => Math.min(Math.max(1, Math.round(autoMessage().time)), DURATIONS.length) - 1),
      write: formula<unknown, number>((_o, _d, step) => {
        // Inverse of `read`: step 2 is stored as 3 seconds, which reads back as step 2.
        autoMessage().time = step + 1;
      }),
    },
  };
}

function skipOptionsRow(): UIDescriptor {
  // Each call puts two options side by side into one cell, so four options fit into two cells of
  // the settings row.
  const row = (...controls: UIDescriptor[]): UIDescriptor => ({
    type: "ui.StackLayout",
    sizeToFit: true,
    controls,
  });
  const options = settingRow(
    text("0B7D6CF76F833444EF39BBC8B590114C97A4", "Skip"),
    [220, 37],
    row(
      skipOption(text("C138CE3C9564C54707492AA264690B5BBB90", "Videos"), "allowVideoSkip"),
      skipOption(text("E4A4BA053854774F582852D558E4E5C23AC5", "Voices"), "skipVoiceOnAction"),
    ),
    row(
      skipOption(text("469C50C92465724C9F48BD86BB799E781F3C", "Unread"), "allowSkipUnreadMessages"),
      skipOption(text("F84B92944EA3354A49184BF155F42220FE9B", "Choices"), "allowChoiceSkip"),
    ),
  );
  // The margin comes after the spread so that it takes precedence over a margin from `settingRow`.
  return { ...options, margin: [10, 0, 0, 0] };
}

/**
 * The type of `name` is taken from `settingAccess`, so the compiler accepts just the names that
 * function accepts.
 */
function skipOption(label: LocalizableText, name: Parameters<typeof settingAccess>[0]): UIDescriptor {
  return { type: "ui.OptionButton", params: { label, ...settingAccess(name) } };
}
