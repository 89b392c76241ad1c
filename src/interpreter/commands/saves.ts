import { GameManager, ResourceManager } from "../../services";
import type { Command, Flag } from "../Command";
import type { Value } from "../Component_CommandValues";
import { retryIfSceneChanges } from "./sceneFlow";

/** Captures the game; loaded again, it goes on behind this command. */
function commandPrepareSaveGame(this: Command<{ snapshot?: Flag }>): void {
  if (GameManager.inLivePreview || retryIfSceneChanges(this.interpreter)) return;
  GameManager.prepareSaveGame(Boolean(this.params.snapshot));
}

interface SlotParams {
  /** Counts from 1. */
  slot: Value<number>;
}

interface SaveGameParams extends SlotParams {
  /** Pixels of the thumbnail; 0 takes its usual size. */
  thumbWidth?: Value<number>;
  thumbHeight?: Value<number>;
}

/** Writes what was captured last. */
function commandSaveGame(this: Command<SaveGameParams>): void {
  const { interpreter, params } = this;
  if (GameManager.inLivePreview) return;
  const width = interpreter.numberValueOf(params.thumbWidth);
  const height = interpreter.numberValueOf(params.thumbHeight);
  const slot = interpreter.numberValueOf(params.slot) - 1;
  if (!GameManager.save(slot, width, height)) return;
  // A menu shows it in the next frame, and would show an empty slot until it has come.
  const { image } = GameManager.saveGameSlots[slot]!;
  if (image) ResourceManager.getBitmap(image);
}

function commandLoadGame(this: Command<SlotParams>): void {
  if (!GameManager.inLivePreview) GameManager.load(this.interpreter.numberValueOf(this.params.slot) - 1);
}

export const saveCommands = {
  "gs.PrepareSaveGame": commandPrepareSaveGame,
  "gs.SaveGame": commandSaveGame,
  "gs.LoadGame": commandLoadGame,
  "gs.SaveSettings": () => GameManager.saveSettings(),
  "gs.SavePersistentData": () => GameManager.saveGlobalData(),
  "gs.ResetGlobalData": () => GameManager.resetGlobalData(),
};
