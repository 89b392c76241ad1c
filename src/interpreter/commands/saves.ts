import { activePreview } from "../../runtime/parameters";
import { GameManager, ResourceManager } from "../../services";
import type { Command, Flag } from "../Command";
import type { Value } from "../Component_CommandValues";
import { retryIfSceneChanges } from "./sceneFlow";

/** Captures the state of the game, which "gs.SaveGame" can then save. A loaded game continues after this command. */
function commandPrepareSaveGame(this: Command<{ snapshot?: Flag }>): void {
  if (activePreview() || retryIfSceneChanges(this.interpreter)) return;
  GameManager.prepareSaveGame(Boolean(this.params.snapshot));
}

interface SlotParams {
  /** Number of the save slot, starting at 1. */
  slot: Value<number>;
}

interface SaveGameParams extends SlotParams {
  /** Width of the thumbnail in pixels; 0 for the default size. */
  thumbWidth?: Value<number>;
  thumbHeight?: Value<number>;
}

/** Saves the state that "gs.PrepareSaveGame" has captured. */
function commandSaveGame(this: Command<SaveGameParams>): void {
  const { interpreter, params } = this;
  if (activePreview()) return;
  const width = interpreter.numberValueOf(params.thumbWidth);
  const height = interpreter.numberValueOf(params.thumbHeight);
  const slot = interpreter.numberValueOf(params.slot) - 1;
  if (!GameManager.save(slot, width, height)) return;
  // Start loading the thumbnail now, since a menu that opens in the next frame would otherwise show an empty slot.
  const { image } = GameManager.saveGameSlots[slot]!;
  if (image) ResourceManager.getBitmap(image);
}

function commandLoadGame(this: Command<SlotParams>): void {
  if (!activePreview()) GameManager.load(this.interpreter.numberValueOf(this.params.slot) - 1);
}

export const saveCommands = {
  "gs.PrepareSaveGame": commandPrepareSaveGame,
  "gs.SaveGame": commandSaveGame,
  "gs.LoadGame": commandLoadGame,
  "gs.SaveSettings": () => GameManager.saveSettings(),
  "gs.SavePersistentData": () => GameManager.saveGlobalData(),
  "gs.ResetGlobalData": () => GameManager.resetGlobalData(),
};
