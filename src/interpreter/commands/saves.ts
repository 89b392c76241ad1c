import { GameManager } from "../../services";
import type { Command, Flag } from "../Command";
import type { Value } from "../Component_CommandValues";
import { isTooLate } from "./sceneFlow";

/** Captures the game; loaded again, it goes on behind this command. */
function commandPrepareSaveGame(this: Command<{ snapshot?: Flag }>): void {
  if (GameManager.inLivePreview || isTooLate(this.interpreter)) return;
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
  GameManager.save(interpreter.numberValueOf(params.slot) - 1, width, height);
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
