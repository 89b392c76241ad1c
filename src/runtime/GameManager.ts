import { Viewport } from "../engine/graphics/Viewport";
import { Application } from "../engine/platform/Application";
import { showNotice } from "../engine/platform/notice";
import { gs, vn } from "../namespaces";
import type { Object_CommonEvent } from "../objects/Object_CommonEvent";
import type { Object_Scene } from "../objects/Object_Scene";
import type { Object_Viewport } from "../objects/Object_Viewport";
import {
  $PARAMS,
  AudioManager,
  DataManager,
  GameStorage,
  Graphics,
  RecordManager,
  ResourceManager,
  SceneManager,
} from "../services";
import { type CharacterParams, completeCharacterParams } from "./characterParams";
import { createCommonEvents } from "./commonEvents";
import type { GameDocument } from "./documents";
import { GameTemp } from "./GameTemp";
import { addGalleryEntries, completeGlobalData, createGlobalData, type GlobalData } from "./globalData";
import { createObjectDefaults, type ObjectDefaults } from "./objectDefaults";
import type { BacklogEntry, SavedScene, SceneData } from "./SceneData";
import { SharedRecord } from "./SharedRecord";
import * as saves from "./saveGames";
import { completeSettings, createSettings, type Settings, STORAGE_VERSION } from "./settings";
import { createTempSettings, type TempSettings } from "./tempSettings";
import { createThumbnail, takeSnapshot } from "./thumbnails";
import { VariableStore } from "./VariableStore";

const DEFAULT_SLOT_COUNT = 100;
const MUSIC_FADE_FRAMES = 30;
const NOTHING_TO_SAVE = "Belum ada yang bisa disimpan. Kembalilah ke cerita, lalu coba lagi.";
const NOT_STORED = "Permainan belum tersimpan: penyimpanan perangkat ini penuh atau terkunci.";
const SAVE_UNREADABLE = "Simpanan ini rusak atau dari versi lain. Permainanmu tidak berubah.";

/**
 * Holds the state of the game as a whole: the player's settings and progress, the variables and notes of the running
 * game, and its saved games. Slots are numbered from 0.
 */
export class GameManager {
  /** The layer that all scenes draw their stage on. */
  sceneViewport: Object_Viewport | null = null;
  scene: Object_Scene | null = null;
  /** In the order of their records; scripts also find them by the records' ids. */
  commonEvents: Object_CommonEvent[] = [];
  initialized = false;
  inLivePreview = false;
  tempSettings: TempSettings = createTempSettings();
  tempFields: GameTemp = new GameTemp();
  defaults: ObjectDefaults = createObjectDefaults();
  backlog: BacklogEntry[] = [];
  characterParams: CharacterParams = {};
  chapters: GameDocument[] = [];
  variableStore: VariableStore = new VariableStore();

  settings: Settings = createSettings();
  globalData: GlobalData = createGlobalData();
  private readonly storedSettings = new SharedRecord("settings", completeSettings);
  private readonly storedProgress = new SharedRecord("globalData", completeGlobalData);

  saveSlotCount = DEFAULT_SLOT_COUNT;
  saveGameSlots: saves.SaveGameSlot[] = [];
  /** The captured game that `save` writes. */
  saveGame: saves.SaveGame | null = null;

  /** What the scene on its way begins with. */
  get sceneData(): SceneData {
    return (SceneManager.nextScene as Partial<Object_Scene> | null)?.sceneData ?? {};
  }

  /** The game that this scene brings back. */
  get loadedSaveGame(): saves.SaveGame | null {
    return this.sceneData.saveGame ?? null;
  }

  /** Runs once, before the first scene prepares itself. */
  initialize(): void {
    this.initialized = true;
    this.inLivePreview = $PARAMS.preview !== undefined;
    this.saveSlotCount = RecordManager.system.saveSlotCount || DEFAULT_SLOT_COUNT;
    this.tempFields = new GameTemp();
    this.createSaveGameIndex();
    // Variables are looked up by name in it.
    DataManager.getDocumentsByType("persistent_variables");
    const domains = DataManager.getDocumentsByType("global_variables").map(({ items }) => items.domain ?? "");
    this.variableStore = new VariableStore();
    this.variableStore.setupDomains(domains as string[], this.globalData);
    this.sceneViewport = new gs.Object_Viewport(
      new Viewport(0, 0, Graphics.width, Graphics.height, Graphics.viewport),
    );
    this.characterParams = completeCharacterParams();
    this.setupCommonEvents();
    this.chapters = DataManager.getDocumentsByType("vn.chapter").sort(compareOrder);
  }

  /** Gives up the running game. The page that asks for it chooses the next scene. */
  reset(): void {
    this.initialize();
  }

  setupCommonEvents(): void {
    for (const event of this.commonEvents) event.dispose();
    this.commonEvents = createCommonEvents();
  }

  /** Finds a common event by the id of its record or by its place among them. */
  findCommonEvent(id: string | number): Object_CommonEvent | null {
    const place = id === "" ? Number.NaN : Number(id);
    return this.commonEvents.find(({ rid }) => rid === id) ?? this.commonEvents[place] ?? null;
  }

  /** Shows the game's own mouse cursor, where it has one. */
  setupCursor(): void {
    const { cursor } = RecordManager.system;
    const bitmap = cursor?.name ? ResourceManager.getBitmap(`Graphics/Pictures/${cursor.name}`) : null;
    Graphics.setCursorBitmap(bitmap, cursor?.hx ?? 0, cursor?.hy ?? 0);
  }

  newGame(): void {
    this.variableStore.clearAllGlobalVariables();
    this.variableStore.clearAllLocalVariables();
    this.characterParams = completeCharacterParams();
    RecordManager.resetCharacterNames();
    this.tempFields.clear();
    this.tempFields.inGame = true;
    this.setupCommonEvents();
    const isAllowed = { menuAccess: true, saveMenuAccess: true, loadMenuAccess: true, backlogAccess: true };
    Object.assign(this.tempSettings, isAllowed, { skip: false });
  }

  /** Ends the app, where the platform lets it. */
  exit(): void {
    Application.exit();
  }

  /** Notes that the player leaves the game; the change to the title is up to the caller. */
  exitGame(): void {
    this.tempFields.inGame = false;
    this.tempFields.isExitingGame = true;
  }

  // Settings and progress

  /** Takes over what is stored from earlier days. Records of another version of the game give way to fresh ones. */
  loadPlayerData(): void {
    this.settings = this.storedSettings.read();
    if (this.settings.version !== STORAGE_VERSION) this.resetSettings();
    this.settings.fullScreen = Graphics.isFullscreen();
    this.saveSettings();
    this.globalData = this.storedProgress.read();
    if (this.globalData.version !== STORAGE_VERSION) this.globalData = createGlobalData(this.globalData);
    addGalleryEntries(this.globalData);
    this.saveGlobalData();
    GameStorage.on("change", null, ({ params: key }) => this.onStoredElsewhere(key));
  }

  /** Another page of the game has read on, or saved. */
  private onStoredElsewhere(key: string): void {
    if (key === "globalData") this.storedProgress.refresh(this.globalData);
    else if (this.initialized && key.startsWith("SaveGame_")) this.createSaveGameIndex();
  }

  /** Fresh settings. Saved games go as well: they belong to another version of the game. */
  resetSettings(): void {
    this.settings = completeSettings();
    for (let slot = 0; slot < this.saveSlotCount; slot++) saves.removeSaveGame(slot);
    this.saveGameSlots = Array.from({ length: this.saveSlotCount }, saves.emptySlot);
    this.saveSettings();
  }

  saveSettings(): void {
    this.storedSettings.write(this.settings);
  }

  saveGlobalData(): void {
    this.storedProgress.write(this.globalData);
  }

  /** Forgets what was read and unlocked. The persistent variables stay. */
  resetGlobalData(): void {
    // What another page has noted is forgotten as well.
    this.storedProgress.refresh(this.globalData);
    this.globalData = createGlobalData(this.globalData);
    addGalleryEntries(this.globalData);
    this.variableStore.linkPersistent(this.globalData);
    this.saveGlobalData();
  }

  // Saved games

  createSaveGameIndex(): saves.SaveGameSlot[] {
    this.saveGameSlots = Array.from({ length: this.saveSlotCount }, (_, slot) => {
      const header = this.inLivePreview ? null : saves.readHeader(slot);
      return header ? saves.describeSlot(header) : saves.emptySlot();
    });
    return this.saveGameSlots;
  }

  /**
   * Captures the running game scene, and if asked the picture on screen as well. While scenes change there is none to
   * capture.
   */
  prepareSaveGame(withSnapshot = false): saves.SaveGame | null {
    const { scene } = this;
    const isCurrent = scene !== null && scene === SceneManager.scene && scene === SceneManager.nextScene;
    this.saveGame = isCurrent && scene.layout && !scene.loading ? saves.captureScene(scene) : null;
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
  save(slot: number, thumbWidth?: number, thumbHeight?: number): saves.SaveGame | null {
    const { saveGame } = this;
    if (!saveGame) {
      showNotice(NOTHING_TO_SAVE);
      return null;
    }
    if (!(slot in this.saveGameSlots)) {
      console.error(`[GameManager] there is no place ${slot + 1} for saved games; nothing is saved`);
      return null;
    }
    const header = createHeader(saveGame.sceneUid, createThumbnail(thumbWidth, thumbHeight));
    if (!saves.writeSaveGame(slot, saveGame, header)) {
      showNotice(NOT_STORED);
      return null;
    }
    GameStorage.askToLast();
    this.saveGameSlots[slot] = saves.describeSlot(header);
    return saveGame;
  }

  /** What a slot holds; null when it is empty or cannot be played. */
  getSaveGame(slot: number): saves.SaveGame | null {
    return saves.readSaveGame(slot);
  }

  /** The same for a game that is stored under another name. */
  loadSaveGame(name: string): saves.SaveGame | null {
    return saves.readStoredGame(name);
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
      showNotice(SAVE_UNREADABLE);
      return;
    }
    this.prepareLoadGame();
    SceneManager.switchTo(new vn.Object_Scene({ saveGame }));
    SceneManager.clear();
  }

  /** Takes over the state of a saved game whose objects live again. */
  restore(data: SceneData): void {
    const { backlog, defaults, variableStore, tempFields, transitionData } = data as SavedScene;
    this.backlog = backlog;
    this.defaults = defaults;
    this.variableStore = variableStore;
    this.variableStore.linkPersistent(this.globalData);
    this.tempFields = tempFields;
    this.characterParams = completeCharacterParams(data.characterParams);
    SceneManager.transitionData = transitionData;
    this.saveGame = null;
  }
}

function createHeader(sceneUid: string, image?: string): saves.SaveGameHeader {
  const chapterUid = DataManager.getDocumentSummary(sceneUid)?.items.chapterUid ?? "";
  return { date: new Date().toDateString(), chapterUid, sceneUid, image };
}

function compareOrder(a: GameDocument, b: GameDocument): number {
  return (a.items.order ?? 0) - (b.items.order ?? 0);
}
