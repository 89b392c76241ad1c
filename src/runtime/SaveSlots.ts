import type { Bitmap } from "../engine/graphics/Bitmap";
import { vn } from "../namespaces";
import type { Object_Scene } from "../objects/Object_Scene";
import { AudioManager, DataManager, GameStorage, SceneManager } from "../services";
import { captureScene, captureWaitingScene, type SaveGame } from "./captureScene";
import { notifyPlayer } from "./notices";
import type { SceneData } from "./SceneData";
import * as saves from "./saveGames";
import { createThumbnail, takeSnapshot, toDataUrlAndDispose } from "./thumbnails";

const DEFAULT_SLOT_COUNT = 100;
const MUSIC_FADE_FRAMES = 30;

/**
 * The player's saved games, in slots that are numbered from 0, and the running game as it was captured for the next of
 * them.
 */
export abstract class SaveSlots {
  /** What is captured. */
  abstract scene: Object_Scene | null;
  abstract inLivePreview: boolean;
  saveSlotCount = DEFAULT_SLOT_COUNT;
  /** The captured game that `save` writes. */
  saveGame: SaveGame | null = null;
  /** What the game scene begins with that was made last. It is empty once that stands. */
  sceneData: SceneData = {};
  private slots: saves.SaveGameSlot[] | null = null;

  /** What each slot shows. They are read when a menu first asks for them: the title does not wait for that. */
  get saveGameSlots(): saves.SaveGameSlot[] {
    return this.slots ?? this.createSaveGameIndex();
  }

  set saveGameSlots(slots: saves.SaveGameSlot[]) {
    this.slots = slots;
  }

  /** What is stored may have changed: the slots are read again when somebody asks. */
  protected forgetSlots(): void {
    this.slots = null;
  }

  /** The game that the next scene brings back. A page that keeps one under a name of its own sets it here. */
  get loadedSaveGame(): SaveGame | null {
    return this.sceneData.saveGame ?? null;
  }

  set loadedSaveGame(saveGame: SaveGame | null) {
    this.sceneData.saveGame = saveGame ?? undefined;
  }

  createSaveGameIndex(): saves.SaveGameSlot[] {
    this.slots = Array.from({ length: this.saveSlotCount }, (_, slot) => {
      const header = this.inLivePreview ? null : saves.readHeader(slotKey(slot));
      return header ? this.createSaveGameSlot(header) : saves.emptySlot();
    });
    return this.slots;
  }

  /**
   * Captures the scene of the story, which runs or waits under a menu, and if asked the picture on screen as well. While
   * scenes change there is none to capture.
   */
  prepareSaveGame(withSnapshot = false): SaveGame | null {
    const { scene } = this;
    const { scene: current, nextScene } = SceneManager;
    // Whatever happens now, the game that was captured last must not pass for this one.
    this.saveGame = null;
    if (!scene?.layout || scene.loading || current !== nextScene) return null;
    if (scene === current) this.saveGame = captureScene(scene);
    else if (SceneManager.previousScenes.includes(scene)) this.saveGame = captureWaitingScene(scene);
    if (this.saveGame && withSnapshot) {
      takeSnapshot();
      saves.packSoon(this.saveGame);
    }
    return this.saveGame;
  }

  /**
   * Writes the captured game into a slot. When there is none, or no room for it, the slot keeps what it had, the
   * player is told, and the result is null.
   */
  save(slot: number, thumbWidth?: number, thumbHeight?: number): SaveGame | null {
    const { saveGame } = this;
    const header = this.createSaveGameHeader(thumbWidth, thumbHeight);
    if (!saveGame || !header) {
      notifyPlayer("nothingToSave");
      return null;
    }
    if (!(slot in this.saveGameSlots)) {
      console.error(`[GameManager] there is no place ${slot + 1} for saved games; nothing is saved`);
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

  /** What a slot holds; null when it is empty or cannot be played. */
  getSaveGame(slot: number): SaveGame | null {
    return this.loadSaveGame(slotKey(slot));
  }

  // A page may keep games beside the slots, under names of its own.

  /** What a menu needs to know of the captured game; null when there is none. */
  createSaveGameHeader(thumbWidth?: number, thumbHeight?: number): saves.SaveGameHeader | null {
    const sceneUid = this.saveGame?.sceneUid;
    if (!sceneUid) return null;
    const thumbnail = this.createSaveGameThumbImage(thumbWidth, thumbHeight);
    const chapterUid = DataManager.getDocumentSummary(sceneUid)?.items.chapterUid ?? "";
    const image = thumbnail ? toDataUrlAndDispose(thumbnail) : undefined;
    return { date: new Date().toDateString(), chapterUid, sceneUid, image };
  }

  /** The picture that was captured with the game, as small as asked; null when there is none. */
  createSaveGameThumbImage(width?: number, height?: number): Bitmap | null {
    return createThumbnail(width, height);
  }

  /** What a menu shows of a saved game. */
  createSaveGameSlot(header: saves.SaveGameHeader): saves.SaveGameSlot {
    return saves.describeSlot(header);
  }

  /** False when there is no room. */
  storeSaveGame(name: string, saveGame: SaveGame, header?: saves.SaveGameHeader): boolean {
    return saves.writeSaveGame(name, saveGame, header);
  }

  loadSaveGame(name: string): SaveGame | null {
    return saves.readSaveGame(name);
  }

  prepareLoadGame(): void {
    AudioManager.stopAllMusic(MUSIC_FADE_FRAMES);
  }

  /**
   * Changes to the saved game. An empty slot changes nothing, nor does one whose game cannot be played: then the
   * player is told.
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

  protected putSaveGamesAside(): void {
    for (let slot = 0; slot < this.saveSlotCount; slot++) saves.putSaveGameAside(slotKey(slot));
    this.forgetSlots();
  }
}

const slotKey = (slot: number): string => `SaveGame_${slot}`;
