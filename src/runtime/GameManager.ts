import { Viewport } from "../engine/graphics/Viewport";
import { Application } from "../engine/platform/Application";
import { Debounced } from "../engine/platform/Debounced";
import { gs } from "../namespaces";
import type { Object_CommonEvent } from "../objects/Object_CommonEvent";
import type { Object_Scene } from "../objects/Object_Scene";
import type { Object_Viewport } from "../objects/Object_Viewport";
import {
  $PARAMS,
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
import { completeGlobalData, createGlobalData, type GlobalData } from "./globalData";
import { createObjectDefaults, type ObjectDefaults } from "./objectDefaults";
import { SaveSlots } from "./SaveSlots";
import type { BacklogEntry, SavedScene, SceneData } from "./SceneData";
import { SharedRecord } from "./SharedRecord";
import { completeSettings, createSettings, type Settings, STORAGE_VERSION } from "./settings";
import { createTempSettings, type TempSettings } from "./tempSettings";
import { VariableStore } from "./VariableStore";
import { declaredDomains } from "./variableDeclarations";

/**
 * Holds the state of the game as a whole: the player's settings and progress, the variables and notes of the running
 * game, and its saved games.
 */
export class GameManager extends SaveSlots {
  /** The layer that all scenes draw their stage on. */
  sceneViewport: Object_Viewport | null = null;
  /** In the order of their records; scripts also find them by the records' ids. */
  commonEvents: Object_CommonEvent[] = [];
  initialized = false;
  tempSettings: TempSettings = createTempSettings();
  tempFields: GameTemp = new GameTemp();
  defaults: ObjectDefaults = createObjectDefaults();
  /** The scene of the story that ran last. */
  scene: Object_Scene | null = null;
  inLivePreview = false;
  backlog: BacklogEntry[] = [];
  characterParams: CharacterParams = {};
  chapters: GameDocument[] = [];
  variableStore: VariableStore = new VariableStore();

  settings: Settings = createSettings();
  globalData: GlobalData = createGlobalData();
  private readonly storedSettings = new SharedRecord("settings", completeSettings);
  private readonly storedProgress = new SharedRecord("globalData", completeGlobalData);
  private readonly debouncedSave = new Debounced(() => this.saveGlobalData());

  /** Runs once, before the first scene prepares itself. */
  initialize(): void {
    this.initialized = true;
    this.inLivePreview = $PARAMS.preview !== undefined;
    this.saveSlotCount = RecordManager.system.saveSlotCount || this.saveSlotCount;
    this.tempFields = new GameTemp();
    this.invalidateSlots();
    // Variables are looked up by name in it.
    DataManager.getDocumentsByType("persistent_variables");
    this.variableStore = new VariableStore();
    this.variableStore.setupDomains(declaredDomains());
    this.variableStore.linkPersistent(this.globalData);
    this.sceneViewport = new gs.Object_Viewport(
      new Viewport(0, 0, Graphics.width, Graphics.height, Graphics.viewport),
    );
    this.characterParams = completeCharacterParams();
    this.setupCommonEvents();
    this.chapters = DataManager.getDocumentsByType("vn.chapter").sort(compareOrder);
  }

  /** Once in each frame of a running scene, for a page that has something to do there. */
  update(): void {}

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

  /** Takes over what is stored from earlier days. What another version of the game has stored is put aside. */
  loadPlayerData(): void {
    this.settings = this.storedSettings.read();
    if (this.settings.version !== STORAGE_VERSION) this.resetSettings();
    this.settings.fullScreen = Graphics.isFullscreen();
    this.saveSettings();
    this.globalData = this.storedProgress.read();
    if (this.globalData.version !== STORAGE_VERSION) {
      this.storedProgress.moveToBackup();
      this.globalData = completeGlobalData(createGlobalData(this.globalData));
    }
    // A long story fills it with lines, which a cheap phone takes long to write.
    if (!GameStorage.exists("globalData")) this.saveGlobalData();
    GameStorage.on("change", null, ({ params: key }) => this.refreshFromStorage(key));
  }

  /** Another page of the game has read on, or saved, or one of the site has emptied the storage. */
  private refreshFromStorage(key?: string): void {
    if (key === "globalData") this.storedProgress.mergeFromStorage(this.globalData);
    else if (!key || key.startsWith("SaveGame_")) this.invalidateSlots();
  }

  /** Fresh settings, and free places. The saved games belong to another version of the game: they are put aside. */
  resetSettings(): void {
    this.settings = completeSettings();
    this.moveSaveGamesToBackup();
    this.storedSettings.moveToBackup();
    this.saveSettings();
  }

  saveSettings(): void {
    this.storedSettings.write(this.settings);
  }

  saveGlobalData(): void {
    this.storedProgress.write(this.globalData);
  }

  /**
   * Skipping passes over what was read in any game. The tap that ends a message does not wait for the storage, which
   * takes the persistent variables as well: they may be others when all is read again.
   */
  markMessageRead(message: string): void {
    this.globalData.messages[message] = { read: true };
    this.debouncedSave.schedule();
  }

  /** Forgets what was read and unlocked. The persistent variables stay. */
  resetGlobalData(): void {
    // What another page has noted is forgotten as well.
    this.storedProgress.mergeFromStorage(this.globalData);
    this.globalData = completeGlobalData(createGlobalData(this.globalData));
    this.variableStore.linkPersistent(this.globalData);
    this.saveGlobalData();
  }

  /** Takes over the state of a saved game whose objects live again: its `data` is the scene that they belong to. */
  restore({ data }: { data: SceneData }): void {
    const { backlog, defaults, variableStore, tempFields, transitionData } = data as SavedScene;
    this.backlog = backlog;
    this.defaults = defaults;
    this.variableStore = variableStore;
    this.variableStore.migrateDomains(declaredDomains());
    this.variableStore.linkPersistent(this.globalData);
    this.tempFields = tempFields;
    this.characterParams = completeCharacterParams(data.characterParams);
    SceneManager.transitionData = transitionData;
    this.sceneData = data;
    this.saveGame = null;
  }
}

function compareOrder(a: GameDocument, b: GameDocument): number {
  return (a.items.order ?? 0) - (b.items.order ?? 0);
}
