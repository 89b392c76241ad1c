import type { Bitmap } from "../engine/graphics/Bitmap";
import { vn } from "../namespaces";
import type { Object_Scene } from "../objects/Object_Scene";
import { AudioManager, DataManager, GameStorage, SceneManager } from "../services";
import { captureScene, captureWaitingScene, type SaveGame } from "./captureScene";
import { notifyPlayer } from "./notices";
import { activePreview } from "./parameters";
import type { SceneData } from "./SceneData";
import * as saves from "./saveGames";
import { createThumbnail, takeSnapshot, toDataUrlAndDispose } from "./thumbnails";

const DEFAULT_SLOT_COUNT = 100;
const MUSIC_FADE_FRAMES = 30;
/** Text that menus show for a chapter or scene with an empty name. */
const UNNAMED = "DELETED";

/**
 * Manages the player's saved games in numbered slots, starting at 0. `prepareSaveGame` captures the running game, and
 * `save` writes it into a slot.
 */
export abstract class SaveSlots {
  /** Scene that `prepareSaveGame` captures. */
  abstract scene: Object_Scene | null;
  saveSlotCount = DEFAULT_SLOT_COUNT;
  /** Captured game that `save` writes. */
  saveGame: SaveGame | null = null;
  /** Initial data for the scene that opens next. Empty after this scene has started. */
  sceneData: SceneData = {};
  private slots: saves.SaveGameSlot[] | null = null;

  /**
   * All save slots, with the data that menus show. Read on first use, so that the title screen does not wait for the
   * storage.
   */
  get saveGameSlots(): saves.SaveGameSlot[] {
    return this.slots ?? this.createSaveGameIndex();
  }

  set saveGameSlots(slots: saves.SaveGameSlot[]) {
    this.slots = slots;
  }

  /** Makes the next use of `saveGameSlots` read the storage again. */
  protected invalidateSlots(): void {
    this.slots = null;
  }

  /** Saved game that the next scene restores. Host pages can set a game that they have stored. */
  get loadedSaveGame(): SaveGame | null {
    return this.sceneData.saveGame ?? null;
  }

  set loadedSaveGame(saveGame: SaveGame | null) {
    this.sceneData.saveGame = saveGame ?? undefined;
  }

  /** Reads the headers of all saved games from the storage and returns the slots that menus show. */
  createSaveGameIndex(): saves.SaveGameSlot[] {
    this.slots = Array.from({ length: this.saveSlotCount }, (_, index) => {
      const header = activePreview() ? null : saves.readHeader(slotKey(index));
      if (!header) return saves.createEmptySlot();
      const slot = this.createSaveGameSlot(header);
      slot.chapter ||= UNNAMED;
      slot.scene ||= UNNAMED;
      return slot;
    });
    return this.slots;
  }

  /**
   * Captures the state of the story scene, also while a menu covers it. `withSnapshot` also captures the screen for a
   * thumbnail. Returns null if no game can be saved, for example while scenes are changing.
   */
  prepareSaveGame(withSnapshot = false): SaveGame | null {
    const { scene } = this;
    const { scene: current, nextScene } = SceneManager;
    // Clear the earlier captured game: if capturing fails now, `save` must not write it.
    this.saveGame = null;
    if (!scene?.layout || scene.loading || current !== nextScene) return null;
    if (scene === current) this.saveGame = captureScene(scene);
    else if (SceneManager.previousScenes.includes(scene)) this.saveGame = captureWaitingScene(scene);
    if (this.saveGame && withSnapshot) {
      takeSnapshot();
      saves.schedulePacking(this.saveGame);
    }
    return this.saveGame;
  }

  /**
   * Writes the captured game into a slot. If no game is captured or the storage is full, the slot stays unchanged, the
   * player sees a notice, and the result is null.
   */
  save(slot: number, thumbWidth?: number, thumbHeight?: number): SaveGame | null {
    const { saveGame } = this;
    const header = this.createSaveGameHeader(thumbWidth, thumbHeight);
    if (!saveGame || !header) {
      notifyPlayer("nothingToSave");
      return null;
    }
    if (!(slot in this.saveGameSlots)) {
      console.error(`[GameManager] there is no save slot ${slot + 1}; nothing is saved`);
      return null;
    }
    if (!this.storeSaveGame(slotKey(slot), saveGame, header)) {
      notifyPlayer("saveNotStored");
      return null;
    }
    GameStorage.requestPersistence();
    this.saveGameSlots[slot] = this.createSaveGameSlot(header);
    return saveGame;
  }

  /** Returns the saved game in a slot, or null if the slot is empty or its game cannot be played. */
  getSaveGame(slot: number): SaveGame | null {
    return this.loadSaveGame(slotKey(slot));
  }

  // Host pages also call the following methods to store saved games under other names, outside the slots.

  /**
   * Creates the header of the captured game, which contains the data for menus. Returns null if no game is captured.
   */
  createSaveGameHeader(thumbWidth?: number, thumbHeight?: number): saves.SaveGameHeader | null {
    const sceneUid = this.saveGame?.sceneUid;
    if (!sceneUid) return null;
    const thumbnail = this.createSaveGameThumbImage(thumbWidth, thumbHeight);
    const chapterUid = DataManager.getDocumentSummary(sceneUid)?.items.chapterUid ?? "";
    const image = thumbnail ? toDataUrlAndDispose(thumbnail) : undefined;
    return { date: new Date().toDateString(), chapterUid, sceneUid, image };
  }

  /** Returns a thumbnail of the latest snapshot, or null if there is no snapshot. */
  createSaveGameThumbImage(width?: number, height?: number): Bitmap | null {
    return createThumbnail(width, height);
  }

  /** Converts the header of a saved game to the slot that menus show. */
  createSaveGameSlot(header: saves.SaveGameHeader): saves.SaveGameSlot {
    return saves.createSlot(header);
  }

  /** Stores a saved game under a name. Returns false if the storage is full. */
  storeSaveGame(name: string, saveGame: SaveGame, header?: saves.SaveGameHeader): boolean {
    return saves.writeSaveGame(name, saveGame, header);
  }

  loadSaveGame(name: string): SaveGame | null {
    return saves.readSaveGame(name);
  }

  // The engine does not call the following two methods. Extensions can replace them.

  readSaveGame(_saveGame: SaveGame): void {}

  writeSaveGame(_saveGame: SaveGame): void {}

  /** Fades out all music before a saved game starts. */
  prepareLoadGame(): void {
    AudioManager.stopAllMusic(MUSIC_FADE_FRAMES);
  }

  /**
   * Starts the saved game of a slot. An empty slot does nothing, and a game that cannot be played only shows a notice.
   */
  load(slot: number): void {
    if (!this.saveGameSlots[slot]?.date.trim()) return;
    const saveGame = this.getSaveGame(slot);
    if (!saveGame) {
      notifyPlayer("saveUnreadable");
      return;
    }
    this.prepareLoadGame();
    this.sceneData = { saveGame };
    SceneManager.switchTo(new vn.Object_Scene());
    SceneManager.clear();
  }

  protected moveSaveGamesToBackup(): void {
    for (let slot = 0; slot < this.saveSlotCount; slot++) saves.moveSaveGameToBackup(slotKey(slot));
    this.invalidateSlots();
  }
}

const slotKey = (slot: number): string => `SaveGame_${slot}`;
