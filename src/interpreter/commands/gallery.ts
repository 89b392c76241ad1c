import { GameManager, RecordManager } from "../../services";
import type { Command } from "../Command";
import type { Value } from "../Component_CommandValues";

/** Unlocks a picture in the gallery, permanently and for all saved games. */
function commandUnlockCG(this: Command<{ cgId: Value<string> }>): void {
  const record = RecordManager.cgGallery[this.interpreter.stringValueOf(this.params.cgId)];
  if (!record) return;
  GameManager.globalData.cgGallery[record.index] = { unlocked: true };
  GameManager.saveGlobalData();
}

export const galleryCommands = { "vn.UnlockCG": commandUnlockCG };
