import {
  localNumber,
  localText,
  type NumberValue,
  type SwitchValue,
  type TextValue,
  type Variable,
} from "../names/variables";
import { type Command, command, lockFields, toFlag } from "./command";

/** Field numbers of "vn.GetGameData": the player's settings and the state of the running game. */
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

/** Field numbers of "vn.SetGameData". They differ from those of "vn.GetGameData". */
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

/** Selects the language by its code, such as "jp". The texts change in the next scene. */
export const setLanguage = (code: TextValue): Command =>
  command("vn.SetGameData", { field: 20, textValue: code });

export const saveSettings = (): Command => command("gs.SaveSettings", {});
export const resetGlobalData = (): Command => command("gs.ResetGlobalData", {});

/** Unlocks a gallery picture permanently, also for new games. */
export const unlockGalleryPicture = (cgId: string): Command => command("vn.UnlockCG", { cgId });

/** Captures the screen and the state of the game for the next `saveGame`. */
export const prepareSaveGame = (): Command => command("gs.PrepareSaveGame", { snapshot: 1 });

/** Stores the state that `prepareSaveGame` has captured. Slots are counted from 1. */
export const saveGame = (
  slot: NumberValue,
  thumbnail: { readonly width: number; readonly height: number },
): Command => command("gs.SaveGame", { slot, thumbWidth: thumbnail.width, thumbHeight: thumbnail.height });
export const loadGame = (slot: NumberValue): Command => command("gs.LoadGame", { slot });

/** Names of the engine operations that the command "gs.Script" can run. */
export const engineOperations = [
  "storeCurrentCharacterName",
  "storeLogOpened",
  "showSaveSlotImage",
  "storeGalleryThumbName",
  "storeGalleryImageName",
] as const;

/** Local variables for the arguments and results of the engine operations. The engine accesses them by index. */
export const operationVariables = {
  showSaveSlotImage: { picture: localNumber(0, "Picture ID"), slot: localNumber(3, "Slot") },
  storeGalleryThumbName: { slot: localNumber(3, "Slot"), name: localText(0) },
  storeGalleryImageName: { slot: localNumber(2) },
} as const;

export const runEngineOperation = (script: (typeof engineOperations)[number]): Command =>
  command("gs.Script", { script });

/** Disables the engine's built-in menus, because the game has its own. */
export const disableBuiltInMenus = (): Command =>
  command("vn.UIAccess", {
    generalMenu: 0,
    saveMenu: 0,
    loadMenu: 0,
    backlog: 1,
    fieldFlags: lockFields("backlog"),
  });

export const waitForPress = (): Command => command("gs.WaitForInput", { key: 1, state: 1 });

/** Waits for a tap that no button or message uses. A tap with two fingers counts as the right mouse button. */
export const waitForTap = (button: "left" | "right"): Command =>
  command("gs.WaitForInput", { key: button === "left" ? 1 : 3, state: 2 });
