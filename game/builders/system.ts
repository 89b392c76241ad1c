import {
  localNumber,
  localText,
  type NumberValue,
  type SwitchValue,
  type TextValue,
  type Variable,
} from "../names/variables";
import { type Command, command, lockFields, toFlag } from "./command";

/** Facts of the running game and the player's settings, by the numbers that reading takes. */
const readableFields = {
  allowSkipUnreadMessages: 9,
  messageSpeed: 10,
  autoMessage: 11,
  autoMessageTime: 12,
  allowChoiceSkip: 17,
  skipVoiceOnAction: 18,
  fullScreen: 19,
  musicVolume: 22,
  voiceVolume: 23,
  soundVolume: 24,
  skipMode: 30,
} as const;

/** The same, by the numbers that writing takes. */
const writableSwitches = {
  allowSkipUnreadMessages: 1,
  autoMessage: 3,
  allowChoiceSkip: 9,
  skipVoiceOnAction: 10,
  fullScreen: 11,
  skipMode: 21,
} as const;
const writableNumbers = { autoMessageTime: 4, musicVolume: 14, voiceVolume: 15, soundVolume: 16 } as const;

export const readSetting = (
  field: keyof typeof readableFields,
  targetVariable: Variable<"number"> | Variable<"switch">,
): Command => command("vn.GetGameData", { field: readableFields[field], targetVariable });

export const writeSwitchSetting = (field: keyof typeof writableSwitches, value: SwitchValue): Command =>
  command("vn.SetGameData", {
    field: writableSwitches[field],
    switchValue: typeof value === "boolean" ? toFlag(value) : value,
  });

export const writeNumberSetting = (field: keyof typeof writableNumbers, numberValue: NumberValue): Command =>
  command("vn.SetGameData", { field: writableNumbers[field], numberValue });

export const writeMessageSpeed = (decimalValue: NumberValue): Command =>
  command("vn.SetGameData", { field: 2, decimalValue });

/** Texts are shown in the language of that code from the next scene on. */
export const setLanguage = (code: TextValue): Command =>
  command("vn.SetGameData", { field: 20, textValue: code });

export const saveSettings = (): Command => command("gs.SaveSettings", {});
export const resetGlobalData = (): Command => command("gs.ResetGlobalData", {});

/** The gallery shows the picture from now on, in every game that the player starts. */
export const unlockGalleryPicture = (cgId: string): Command => command("vn.UnlockCG", { cgId });

/** Takes a picture of the screen and the state of the game, for `saveGame` to write. */
export const prepareSaveGame = (): Command => command("gs.PrepareSaveGame", { snapshot: 1 });

/** Slots count from 1. */
export const saveGame = (
  slot: NumberValue,
  thumbnail: { readonly width: number; readonly height: number },
): Command => command("gs.SaveGame", { slot, thumbWidth: thumbnail.width, thumbHeight: thumbnail.height });
export const loadGame = (slot: NumberValue): Command => command("gs.LoadGame", { slot });

/** Jobs that the engine does by name, because no other command offers them. */
export const engineOperations = [
  "storeCurrentCharacterName",
  "storeLogOpened",
  "showSaveSlotImage",
  "storeGalleryThumbName",
  "storeGalleryImageName",
] as const;

/** What the jobs read and write, among the variables of the event that asks for them: the engine knows the places. */
export const operationVariables = {
  showSaveSlotImage: { picture: localNumber(0, "Picture ID"), slot: localNumber(3, "Slot") },
  storeGalleryThumbName: { slot: localNumber(3, "Slot"), name: localText(0) },
  storeGalleryImageName: { slot: localNumber(2) },
} as const;

export const runEngineOperation = (script: (typeof engineOperations)[number]): Command =>
  command("gs.Script", { script });

/** Opens or closes the engine's own menus; the game brings its own. */
export const disableBuiltInMenus = (): Command =>
  command("vn.UIAccess", {
    generalMenu: 0,
    saveMenu: 0,
    loadMenu: 0,
    backlog: 1,
    fieldFlags: lockFields("backlog"),
  });

export const waitForPress = (): Command => command("gs.WaitForInput", { key: 1, state: 1 });

/**
 * Waits for a tap that nothing on the screen takes, such as a button or a message that is being typed: with a finger or
 * the left button, or with two or the right.
 */
export const waitForTap = (button: "left" | "right"): Command =>
  command("gs.WaitForInput", { key: button === "left" ? 1 : 3, state: 2 });
