import type { Delivery } from "../components/Component_EventEmitter";
import { Effect } from "../engine/graphics/Effect";
import { ShaderFlag } from "../engine/graphics/enumerations";
import { dataCache } from "../engine/platform/Data";
import { setDataFields } from "../runtime/dataFields";
import type { StoredCommand } from "../runtime/documents";
import { bottomMessageBox } from "../runtime/messageBoxes";
import { needsInterface } from "../runtime/needsInterface";
import { notifyPlayer } from "../runtime/notices";
import { hasMessages } from "../runtime/ResourceLoader";
import {
  DataManager,
  GameManager,
  GlobalEventManager,
  Graphics,
  LanguageManager,
  ResourceLoader,
  ResourceManager,
  SceneManager,
  UIManager,
} from "../services";
import { GlobalListeners } from "../ui/behaviours/GlobalListeners";
import type { UIDescriptor } from "../ui/framework/descriptors";
import { announceScene, emptyLayout } from "./Component_LayoutSceneBehavior";
import { Component_SceneStage } from "./Component_SceneStage";
import { hideInterface, showInterface } from "./interfaceVisibility";
import {
  findSceneToOpen,
  reportEmptyScene,
  reportMissingScene,
  restartIfDocumentsLoaded,
} from "./sceneDocument";
import { addCommonEvents } from "./sceneEvents";
import { interceptKey, interceptPress, updateFullScreenMovie, updateShortcuts } from "./sceneInput";
import { addCarriedOrSavedObjects } from "./sceneObjects";
import {
  reopenQuestions,
  restoreAudio,
  restoreMessageAreas,
  restoreMessageBoxes,
  restoreScene,
  stopDamagedGame,
} from "./sceneRestore";
import { updateSkipping } from "./sceneSkipping";
import { disposeUnlessCurrent, reactivateViewport, replaceSceneViewport } from "./sceneViewport";

/**
 * Number of frames after which a loaded game counts as intact. An error before then means that the saved game is
 * damaged.
 */
const FRAMES_UNTIL_TRUSTED = 60;
/** Number of frames after loading in which taps do nothing, so that the player first sees the scene. */
const FRAMES_IGNORING_TAPS = 20;

const gameLayout = (): UIDescriptor => UIManager.layouts.gameLayout ?? emptyLayout();

/**
 * Behaviour of a scene that runs commands: a part of the story, or a menu. Finds the scene's document, builds or
 * restores the scene's objects in a fixed order, and runs the commands.
 */
export class Component_GameSceneBehavior extends Component_SceneStage {
  static override objectCodecBlackList = ["listeners"];

  uiVisible = false;
  /**
   * Whether the scene needs message boxes or menus. If so, the scene waits for the fonts and pictures of the interface.
   */
  private needsInterface = true;
  /** Pictures that were hidden together with the interface. */
  private hiddenPictures: { visible: boolean }[] = [];
  /**
   * True while the document of this scene, or of another scene that the commands call, cannot be loaded. The scene then
   * runs no commands.
   */
  private isWaitingForDocument = false;
  /**
   * Number of frames since a saved game was loaded. A scene without a saved game starts at `FRAMES_UNTIL_TRUSTED`, so
   * that its errors are never blamed on saved data.
   */
  private framesSinceLoading = FRAMES_UNTIL_TRUSTED;
  protected override listeners = new GlobalListeners();

  get hasJustLoaded(): boolean {
    return this.framesSinceLoading < FRAMES_IGNORING_TAPS;
  }

  /** Listens to presses and keys with priority 1, so that the scene receives them before its objects do. */
  override setupEventHandlers(): void {
    const onKey = (event: Delivery): void => interceptKey(this, event);
    this.listeners.replaceHandlers(
      this.object,
      { press: (event) => interceptPress(this, event), keyDown: onKey, keyUp: onKey },
      1,
    );
  }

  override initialize(): void {
    const scene = this.object;
    // Remove the listeners of ended scenes, except for pictures that this scene continues to show. Keep all listeners
    // while another scene is waiting under this one.
    if (SceneManager.previousScenes.length === 0) {
      GlobalEventManager.clearExcept(Object.values(scene.sceneData.pictures ?? {}).flat());
    }
    this.resourceContext ??= ResourceManager.createContext();
    ResourceManager.context = this.resourceContext;
    Graphics.freeze();
    LanguageManager.loadBundles();
    const document = findSceneToOpen(scene.sceneData);
    if (!document) {
      reportMissingScene(scene);
      return;
    }
    scene.sceneDocument = document;
    scene.chapter = DataManager.getDocument(document.items.chapterUid as string);
    scene.currentCharacter = { name: "" };
    if (!GameManager.initialized) GameManager.initialize();
    // Start to load the pictures of a prefetched document while the previous scene is still fading out.
    ResourceLoader.loadEventCommandsGraphics(dataCache[document.uid]?.items.commands as StoredCommand[]);
  }

  override prepareData(): void {
    const scene = this.object;
    if (!scene.sceneDocument) return;
    GameManager.scene = scene;
    scene.sceneData.uid = scene.sceneDocument.uid;
    const commands = scene.sceneDocument.items.commands;
    // The documents of all scenes that the commands call are needed too. If some are still loading, `prepareData` is
    // called again when they have loaded.
    const isIncomplete = ResourceLoader.loadEventCommandsData(commands);
    if (isIncomplete && !DataManager.documentsLoaded) return;
    this.isWaitingForDocument = isIncomplete || scene.sceneDocument.error !== undefined;
    if (this.isWaitingForDocument) notifyPlayer("sceneUnreadable");
    else reportEmptyScene(scene.sceneDocument);
    ResourceLoader.loadEventCommandsGraphics(commands);
    // A scene that covers another one, such as a menu, keeps the message log of the covered scene.
    const { backlog } = scene.sceneData;
    if (backlog || SceneManager.previousScenes.length === 0) GameManager.backlog = backlog ?? [];
    // System sounds belong to no scene, so they stay loaded.
    ResourceManager.withContext(null, () => ResourceLoader.loadSystemSounds());
    // A scene whose document cannot be loaded needs no interface: it shows no messages and cannot be saved.
    this.needsInterface =
      !this.isWaitingForDocument && (scene.sceneData.saveGame !== undefined || needsInterface(commands));
    if (this.needsInterface) {
      ResourceLoader.loadInterface(gameLayout());
      ResourceLoader.requireImageMapGrounds(commands);
      // Compile the shader of panels while the scene is loading. Otherwise, the message log would open with a delay.
      Effect.get(ShaderFlag.COLOR_QUAD | ShaderFlag.COLOR);
    }
  }

  override prepareVisual(): void {
    const scene = this.object;
    if (scene.layout || !scene.sceneDocument) return;
    announceScene(scene.sceneDocument.items.name as string);
    scene.commands = this.isWaitingForDocument ? [] : scene.sceneDocument.items.commands;
    const saveGame = this.isWaitingForDocument ? undefined : scene.sceneData.saveGame;
    if (saveGame) {
      this.framesSinceLoading = 0;
      // Restore the saved game first: this fills `sceneData`, which all following steps use.
      restoreScene(this, saveGame);
    }
    // Set the viewport before adding the objects, some of which are drawn in it.
    scene.viewport = replaceSceneViewport(scene.sceneData.viewport);
    addCarriedOrSavedObjects(scene, scene.sceneData, this.resourceContext!);
    // Set up the interpreter before adding the common events, which may pause it immediately.
    this.setupInterpreter();
    // Build the layout before restoring the messages, since its controls receive the saved texts.
    this.setupLayout();
    restoreMessageBoxes(scene.sceneData);
    restoreMessageAreas(scene);
    this.show(true);
    // Run the first command in the next frame. This frame has already taken long, and it no longer updates the objects
    // that the command may animate.
    if (scene.components.includes(scene.interpreter)) scene.interpreter.skipNextUpdate();
    // Reopen the questions after adding the common events, since these may also wait for the player's answer.
    reopenQuestions(this);
    restoreAudio(scene.sceneData);
    if (!this.isWaitingForDocument) {
      scene.sceneData = {};
      GameManager.sceneData = {};
    }
    // Show the scene in this frame, if the screen is not frozen.
    Graphics.update();
    // Prefetch the next scenes, except in a menu, which returns to the scene under it.
    if (SceneManager.previousScenes.length === 0 || hasMessages(scene.commands)) {
      ResourceLoader.loadNextScenes(scene.commands);
    }
    // The commands of a new scene fade in its objects, so the screen needs no transition. In a loaded game, all objects
    // are already visible, so fade in the whole screen.
    this.transition(saveGame ? null : { duration: 0 });
  }

  /** Starts the scene's commands, or attaches the saved interpreter of a loaded game. */
  private setupInterpreter(): void {
    const scene = this.object;
    const saved = scene.sceneData.interpreter;
    if (saved) {
      scene.removeComponent(scene.interpreter);
      scene.interpreter = saved;
      scene.addComponent(saved);
    } else {
      scene.interpreter.setup();
      scene.interpreter.start();
    }
    scene.interpreter.context.set(scene.sceneDocument!.uid, scene);
  }

  /** Creates the data that the interface's formulas read. Also builds the interface if the scene needs it. */
  private setupLayout(): void {
    const scene = this.object;
    this.dataFields = UIManager.createDataFields(gameLayout().dataSource);
    this.dataFields.scene = scene;
    setDataFields(this.dataFields);
    this.uiVisible = true;
    if (this.needsInterface) this.buildInterface();
  }

  private buildInterface(): void {
    const scene = this.object;
    scene.layout = UIManager.createFromDescriptor(gameLayout(), scene);
    const control = SceneManager.objectById(bottomMessageBox.messageId) as { visible: boolean } | null;
    if (control) control.visible = true;
    scene.layout.ui.prepare();
  }

  /**
   * Adds the interface to a scene without one, such as the title, so that a host page can show messages. Returns
   * whether the fonts of the interface have loaded.
   */
  ensureInterface(): boolean {
    if (this.needsInterface) return true;
    if (!this.object.layout) {
      ResourceLoader.loadInterface(gameLayout());
      this.buildInterface();
    }
    return ResourceManager.fontsLoaded;
  }

  override updateContent(): void {
    if (!this.object.sceneDocument) return;
    this.framesSinceLoading++;
    if (this.isWaitingForDocument) restartIfDocumentsLoaded(this.object);
    // Use the local variables of the running commands by default. A host page may have changed this default.
    GameManager.variableStore.context = null;
    Graphics.viewport.update();
    this.object.viewport?.update();
    this.closeDisposedQuestions();
    updateSkipping(this.object);
    updateFullScreenMovie(this);
    updateShortcuts(this);
  }

  /**
   * Handles an error in a frame. If a game has just been loaded, stops the game, since its saved data must be damaged.
   * Otherwise, throws the error again.
   */
  stopDamagedGameOrRethrow(error: unknown): void {
    if (this.framesSinceLoading >= FRAMES_UNTIL_TRUSTED) throw error;
    stopDamagedGame(this.object, error);
  }

  changeUIVisibility(visible: boolean): void {
    if (visible === this.uiVisible) return;
    this.uiVisible = visible;
    if (visible) showInterface(this.object, this.hiddenPictures);
    else this.hiddenPictures = hideInterface(this.object);
  }

  /** Pauses the scene's commands while an automatic common event is running. */
  onAutoCommonEventStart(): void {
    this.object.removeComponent(this.object.interpreter);
    this.object.interpreter.stop();
  }

  onAutoCommonEventFinish(): void {
    this.object.addComponent(this.object.interpreter);
    this.object.interpreter.resume();
  }

  /** Pauses most objects of the scene and the bottom message box, but not the scene's commands. */
  pauseScene(): void {
    this.setStageActive(false);
  }

  resumeScene(): void {
    this.setStageActive(true);
  }

  private setStageActive(active: boolean): void {
    const scene = this.object;
    for (const object of [
      scene.pictureContainer,
      scene.characterContainer,
      scene.backgroundContainer,
      scene.textContainer,
      scene.hotspotContainer,
      scene.videoContainer,
      SceneManager.objectById(bottomMessageBox.messageId),
    ]) {
      if (object) object.active = active;
    }
  }

  override show(visible: boolean): void {
    const scene = this.object;
    if (visible) {
      GameManager.scene = scene;
      GameManager.tempFields.choiceTimer = scene.choiceTimer;
      ResourceManager.context = this.resourceContext;
      if (this.dataFields) setDataFields(this.dataFields);
      reactivateViewport(scene.viewport);
    }
    scene.visible = visible;
    this.showControls(visible);
    for (const container of [
      scene.pictureContainer,
      scene.hotspotContainer,
      scene.textContainer,
      scene.videoContainer,
      scene.messageAreaContainer,
      scene.viewportContainer,
      scene.characterContainer,
      scene.backgroundContainer,
    ]) {
      container.behavior.setVisible(visible);
    }
    if (this.viewport) this.viewport.visible = visible;
    if (visible) addCommonEvents(this);
  }

  override dispose(): void {
    const scene = this.object;
    // Do not dispose the common events: other scenes use them too.
    scene.removeObject(scene.commonEventContainer);
    ResourceManager.withContext(this.resourceContext, () => this.show(false));
    disposeUnlessCurrent(scene.viewport);
    for (const event of GameManager.commonEvents) {
      event?.events.offByOwner("start", scene);
      event?.events.offByOwner("finish", scene);
      if (event?.behavior.endedCall?.ownScene() === scene) event.behavior.endedCall = null;
    }
    if (scene.video) {
      scene.video.dispose();
      scene.video.onEnded?.();
    }
    super.dispose();
  }
}
