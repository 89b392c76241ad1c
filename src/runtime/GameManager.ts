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
 * Holds the state of the game: the player's settings and progress, the variables and temporary data of the running
 * game, and the saved games.
 */
export class GameManager extends SaveSlots {
  /** Viewport in which the current game scene draws its objects. */
  sceneViewport: Object_Viewport | null = null;
  /** Common events, by database index and by record id. */
  commonEvents: Object_CommonEvent[] = [];
  initialized = false;
  tempSettings: TempSettings = createTempSettings();
  tempFields: GameTemp = new GameTemp();
  defaults: ObjectDefaults = createObjectDefaults();
  /**
   * Scene that runs the commands of the story or of the game's own menus, even while a menu of the engine covers it.
   * Null at first.
   */
  scene: Object_Scene | null = null;
  /** Whether the authoring editor has requested a preview. Stays true after a click has ended the preview. */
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

  /** Creates new variables, temporary data and common events. Called by the first scene and by `reset`. */
  initialize(): void {
    this.initialized = true;
    this.inLivePreview = $PARAMS.preview !== undefined;
    this.saveSlotCount = RecordManager.system.saveSlotCount || this.saveSlotCount;
    this.tempFields = new GameTemp();
    this.invalidateSlots();
    // Request the declarations of the persistent variables now, so that `VariableStore` can find variables by name
    // later.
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

  /** Called in each frame of a running scene. Does nothing; a host page can replace this method. */
  update(): void {}

  /** Called by `reset`. Does nothing; a host page can replace this method. */
  dispose(): void {}

  /** Replaces the variables, temporary data and common events by new ones. The caller chooses the next scene. */
  reset(): void {
    this.dispose();
    this.initialize();
  }

  /** Deletes the current common events and creates new ones from the database. */
  setupCommonEvents(): void {
    for (const event of this.commonEvents) event.dispose();
    this.commonEvents = createCommonEvents();
  }

  /** Finds a common event by its record id or its index. */
  findCommonEvent(id: string | number): Object_CommonEvent | null {
    const index = id === "" ? Number.NaN : Number(id);
    return this.commonEvents.find(({ rid }) => rid === id) ?? this.commonEvents[index] ?? null;
  }

  /** Shows the mouse cursor from the database, if there is one. */
  setupCursor(): void {
    const { cursor } = RecordManager.system;
    const bitmap = cursor?.name ? ResourceManager.getBitmap(`Graphics/Pictures/${cursor.name}`) : null;
    Graphics.setCursorBitmap(bitmap, cursor?.hx ?? 0, cursor?.hy ?? 0);
  }

  /** Resets the global and local variables, characters and common events. The caller starts the first scene. */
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

  /** Closes the app if the platform allows it, or else restarts the game. */
  exit(): void {
    Application.exit();
  }

  /** Records that the player is leaving the game. The caller has to open the title scene. */
  exitGame(): void {
    this.tempFields.inGame = false;
    this.tempFields.isExitingGame = true;
  }

  /**
   * Loads the stored settings and progress. Data of another `STORAGE_VERSION` is backed up and reset, except for the
   * persistent variables.
   */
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
    // Write the progress only if it is missing, because writing takes a long time on a cheap phone.
    if (!GameStorage.exists("globalData")) this.saveGlobalData();
    GameStorage.on("change", null, ({ params: key }) => this.refreshFromStorage(key));
  }

  /**
   * Updates the progress or the save slots after another browser tab has changed the storage. `key` is the changed key,
   * or undefined if the tab has deleted all data.
   */
  private refreshFromStorage(key?: string): void {
    if (key === "globalData") this.storedProgress.mergeFromStorage(this.globalData);
    else if (!key || key.startsWith("SaveGame_")) this.invalidateSlots();
  }

  /** Restores the default settings and empties all save slots. The old data is kept as a backup. */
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
   * Marks a message as read, so that it can be skipped in every game. Schedules a save of the progress even if the
   * message was already read, since the persistent variables may have changed.
   */
  markMessageRead(message: string): void {
    this.globalData.messages[message] = { read: true };
    this.debouncedSave.schedule();
  }

  /** Clears the read messages and unlocked pictures. The persistent variables stay. */
  resetGlobalData(): void {
    // Load the progress of other browser tabs first, so that it is cleared as well.
    this.storedProgress.mergeFromStorage(this.globalData);
    this.globalData = completeGlobalData(createGlobalData(this.globalData));
    this.variableStore.linkPersistent(this.globalData);
    this.saveGlobalData();
  }

  /** Restores the game's state from the decoded `data` of a saved game. */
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
