/*
 * Lays out the audio page as two groups of sliders: three for the general volumes, and one for
 * each character in the database. The general sliders are bound through `settingAccess`, whereas a
 * character's slider reads and writes `settings.voicesByCharacter` directly, keyed by the
 * character's index. Rows find their character through `itemOf` when a formula runs. A cancel
 * first saves the settings and then returns to the previous layout.
 */
import type { LocalizableText } from "../../runtime/documents";
import { formula } from "../../runtime/Formula";
import type { CharacterRecord } from "../../runtime/records";
import { lcs } from "../../runtime/texts";
import type { UIDescriptor } from "../framework/descriptors";
import { UIConstants } from "./Constants";
import { getDataFields } from "./DataSources";
import { textFormula } from "./labels";
import { itemOf } from "./rowOf";
import type { ScreenSize } from "./ScreenSize";
import { settingAccess, settingsPage } from "./settingsPage";

const {
  LAYOUT_SETTINGS_WINDOW_LABEL_W,
  LAYOUT_SETTINGS_WINDOW_W,
  LAYOUT_SETTINGS_WINDOW_X,
  OPTION_BUTTON_H,
} = UIConstants;
/**
 * Upper end of the character sliders, and also the value shown for a character whose volume has
 * not been stored yet.
 */
const FULL_VOLUME = 100;
/** Label for the narrator, whose own name is blank so that messages do not show it. */
const NARRATOR_LABEL: LocalizableText = {
  lcId: "126313E724720D1473FF960366F05C7D0C2D",
  defaultText: "Narrator",
};

/** Settings page for the volumes of music, sounds, voices and each character's voice. */
export function Layout_SettingsAudio(screen: ScreenSize): UIDescriptor {
  // The panel at the left takes its width of 80 from the same constant as the left margin of both
  // slider groups, so the two change together. It starts at 45 and is 45 shorter than the screen,
  // so it reaches the bottom edge.
  return settingsPage(screen, {
    title: { lcId: "9EDC6A1760DE464C3469A5B77772305ACB56", defaultText: "Audio Settings" },
    backgroundActions: [
      { event: "onCancel", name: "saveSettings" },
      { event: "onCancel", name: "previousLayout" },
    ],
    rows: [
      categoryHeading({ lcId: "26260DB310D5D540721AF635B495750C03A5", defaultText: "Audio" }),
      {
        type: "ui.StackLayout",
        id: "volumeControl",
        orientation: "vertical",
        sizeToFit: true,
        margin: [LAYOUT_SETTINGS_WINDOW_LABEL_W, 0, 0, 0],
        controls: [
          volumeSlider("bgmVolume", { lcId: "DBE389A484EE65464E583082C1A3A9410B6C", defaultText: "Music" }),
          volumeSlider("seVolume", {
            lcId: "64F490CD4547394ADA4B4D67693D24289F4B",
            defaultText: "Sound Effects",
          }),
          volumeSlider("voiceVolume", { lcId: "4BA0665E3B4D05412D4B81373A88DB3543EB", defaultText: "Voice" }),
        ],
      },
      categoryHeading({ lcId: "DD4C5C8987E8B7493A2B4139B342CA461DC9", defaultText: "Voices" }),
      {
        type: "ui.StackLayout",
        orientation: "vertical",
        sizeToFit: true,
        margin: [LAYOUT_SETTINGS_WINDOW_LABEL_W, 0, 0, 0],
        dataField: formula(() => getDataFields().database.charactersArray),
        template: characterVolumeRow(),
      },
    ],
    extraControls: [
      {
        type: "ui.Panel",
        style: "windowSubPanel",
        frame: [LAYOUT_SETTINGS_WINDOW_X, 45, LAYOUT_SETTINGS_WINDOW_LABEL_W, screen.height - 45],
      },
    ],
  });
}

function categoryHeading(text: LocalizableText): UIDescriptor {
  return { type: "ui.Text", style: "windowCategoryUIText", text, sizeToFit: true, margin: [10, 5, 0, 0] };
}

/**
 * The name serves both as the id of the slider and as the key that `settingAccess` binds it to.
 */
function volumeSlider(name: "bgmVolume" | "seVolume" | "voiceVolume", label: LocalizableText): UIDescriptor {
  return { type: "ui.SettingsMenuSlider", params: { id: name, label, ...settingAccess(name) } };
}

/**
 * Template that is repeated for each character, with the name above its slider. The slider is 630
 * - 80 - 30 = 520 wide: the window less the label column and 30 pixels more.
 */
function characterVolumeRow(): UIDescriptor {
  return {
    type: "ui.StackLayout",
    orientation: "vertical",
    sizeToFit: true,
    controls: [
      {
        type: "ui.Text",
        style: "regularUIText",
        text: "",
        sizeToFit: true,
        margin: [10, 0, 0, 0],
        formulas: [textFormula((label) => nameOrNarrator(itemOf<CharacterRecord>(label)?.name))],
      },
      {
        type: "ui.Slider",
        frame: [0, 0, LAYOUT_SETTINGS_WINDOW_W - LAYOUT_SETTINGS_WINDOW_LABEL_W - 30, OPTION_BUTTON_H],
        margin: [10, 0, 0, 0],
        params: {
          max: FULL_VOLUME,
          read: formula((knob) => {
            // `??` keeps a stored 0, so a muted character stays at 0, while a missing entry counts
            // as 100.
            const character = itemOf<CharacterRecord>(knob);
            return getDataFields().settings.voicesByCharacter[character?.index ?? ""] ?? FULL_VOLUME;
          }),
          write: formula<unknown, number>((knob, _d, percent) => {
            // Without a character there is no index to store the volume under, so the change is
            // dropped.
            const character = itemOf<CharacterRecord>(knob);
            if (character) getDataFields().settings.voicesByCharacter[character.index] = percent;
          }),
        },
      },
    ],
  };
}

/**
 * Tests the text that `lcs` returns, since a name can be a localizable object, but returns the
 * name or label unresolved. A name of two spaces is trimmed to nothing and gives the narrator
 * label. An undefined name counts as blank through the default value.
 */
function nameOrNarrator(name: CharacterRecord["name"] = ""): CharacterRecord["name"] {
  return lcs(name).trim() === "" ? NARRATOR_LABEL : name;
}
