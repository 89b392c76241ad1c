import { gameDataFields, type ReadableField, type WritableField } from "../../src/runtime/gameDataFields";
import {
  localNumber,
  localText,
  type NumberValue,
  type SwitchValue,
  type TextValue,
  type Variable,
} from "../names/variables";
import { type Command, command, lockFields, toFlag } from "./command";

/** Values that the steps of the game can pass, by the kind of variable that can contain them. */
interface Values {
  switch: SwitchValue;
  number: NumberValue;
  text: TextValue;
}

/** Values of the game that `readGameData` and `writeGameData` can access. */
export const { settings, autoMessage, session } = gameDataFields;

/** Copies a setting or another value of the game into a variable. */
export const readGameData = <Kind extends "switch" | "number" | "text">(
  { readNumber }: ReadableField<Kind>,
  targetVariable: Variable<Kind>,
): Command => command("vn.GetGameData", { field: readNumber, targetVariable });

/** Changes a setting, the language or the skip mode. A new language appears in the next scene. */
export const writeGameData = <Kind extends keyof Values>(
  { writeNumber, parameter }: WritableField<Kind>,
  value: Values[Kind],
): Command =>
  command("vn.SetGameData", {
    field: writeNumber,
    [parameter]: typeof value === "boolean" ? toFlag(value) : value,
  });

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
