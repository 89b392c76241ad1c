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
import type { UIDescriptor } from "../ui/framework/descriptors";
import { announceScene, emptyLayout } from "./Component_LayoutSceneBehavior";
import { Component_SceneStage } from "./Component_SceneStage";
import { hideInterface, showInterface } from "./interfaceVisibility";
import {
  findSceneDocument,
  reportEmptyScene,
  reportMissingScene,
  restartIfDocumentsLoaded,
} from "./sceneDocument";
import { addCommonEvents } from "./sceneEvents";
import { interceptPress, runKeyboardShortcuts, updateFullScreenMovie } from "./sceneInput";
import { addCarriedOrSavedObjects } from "./sceneObjects";
import {
  reopenQuestions,
  restoreAudio,
  restoreMessageAreas,
  restoreMessageBoxes,
  restoreSavedGame,
  stopDamagedGame,
} from "./sceneRestore";
import { applySkipMode } from "./sceneSkipping";
import { disposeUnlessCurrent, reactivateViewport, replaceSceneViewport } from "./sceneViewport";

/** A loaded game that has run for so long is whole; until then, what fails is taken for its damage. */
const FRAMES_UNTIL_TRUSTED = 60;
/** The time that a player has to see what a loaded game shows. */
const FRAMES_IGNORING_TAPS = 20;

const gameLayout = (): UIDescriptor => UIManager.layouts.gameLayout ?? emptyLayout();

/**
 * A scene of the story, or a screen that is written like one: finds its document, builds or restores everything
 * on the stage in a fixed order, and runs its commands until it is left.
 */
export class Component_GameSceneBehavior extends Component_SceneStage {
  uiVisible = false;
  /** Its commands write something, or open what does. */
  private needsInterface = true;
  /** Went with the interface. */
  private hiddenPictures: { visible: boolean }[] = [];
  /** The scene's document, or that of one which it calls, did not come: nothing but the menu works until it does. */
  private isWaitingForDocument = false;
  /** A scene that no saved game has brought back is past its trial from the start. */
  private framesSinceLoading = FRAMES_UNTIL_TRUSTED;

  get hasJustLoaded(): boolean {
    return this.framesSinceLoading < FRAMES_IGNORING_TAPS;
  }

  /** Before everything that stands in the scene. */
  override setupEventHandlers(): void {
    GlobalEventManager.offByOwner("press", this.object);
    GlobalEventManager.on("press", (event) => interceptPress(this, event), null, this.object, 1);
  }

  // The scene begins

  override initialize(): void {
    const scene = this.object;
    // What earlier scenes registered goes, unless one of them waits to come back. The buttons that they hand over stay.
    if (SceneManager.previousScenes.length === 0) {
      GlobalEventManager.clearExcept(Object.values(scene.sceneData.pictures ?? {}).flat());
    }
    this.resourceContext ??= ResourceManager.createContext();
    ResourceManager.context = this.resourceContext;
    Graphics.freeze();
    LanguageManager.loadBundles();
    const document = findSceneDocument(scene.sceneData);
    if (!document) {
      reportMissingScene(scene);
      return;
    }
    scene.sceneDocument = document;
    scene.chapter = DataManager.getDocument(document.items.chapterUid as string);
    scene.currentCharacter = { name: "" };
    if (!GameManager.initialized) GameManager.initialize();
    // The last picture is still fading: time in which all that is known of the scene begins to load.
    ResourceLoader.loadEventCommandsGraphics(dataCache[document.uid]?.items.commands as StoredCommand[]);
  }

  override prepareData(): void {
    const scene = this.object;
    if (!scene.sceneDocument) return;
    GameManager.scene = scene;
    scene.sceneData.uid = scene.sceneDocument.uid;
    const commands = scene.sceneDocument.items.commands;
    // Scenes that choices lead to must be there before the choice; this runs again when they have come.
    const isIncomplete = ResourceLoader.loadEventCommandsData(commands);
    if (isIncomplete && !DataManager.documentsLoaded) return;
    this.isWaitingForDocument = isIncomplete || scene.sceneDocument.error !== undefined;
    if (this.isWaitingForDocument) notifyPlayer("sceneUnreadable");
    else reportEmptyScene(scene.sceneDocument);
    ResourceLoader.loadEventCommandsGraphics(commands);
    // What stands over another scene, such as a menu, leaves it its log.
    const { backlog } = scene.sceneData;
    if (backlog || SceneManager.previousScenes.length === 0) GameManager.backlog = backlog ?? [];
    // They stay for the whole run.
    ResourceManager.withContext(null, () => ResourceLoader.loadSystemSounds());
    // A scene that waits has nothing to read, nor to save.
    this.needsInterface =
      !this.isWaitingForDocument && (scene.sceneData.saveGame !== undefined || needsInterface(commands));
    if (this.needsInterface) {
      ResourceLoader.loadInterface(gameLayout());
      ResourceLoader.requireImageMapGrounds(commands);
      // The GPU builds what draws panels while the scene loads. Else the log would wait for it.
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
      // First: it fills the scene's data, from which all that follows is built.
      this.framesSinceLoading = 0;
      restoreSavedGame(this, saveGame);
    }
    // Before the objects, which are drawn in it.
    scene.viewport = replaceSceneViewport(scene.sceneData.viewport);
    addCarriedOrSavedObjects(scene, scene.sceneData, this.resourceContext!);
    // Before the events, one of which may hold it up at once.
    this.setupInterpreter();
    // Before the messages, whose saved texts its controls take over.
    this.setupLayout();
    restoreMessageBoxes(scene.sceneData);
    restoreMessageAreas(scene);
    this.show(true);
    // The frame that builds a scene has enough to do, and nothing on the stage moves in it: commands would run ahead.
    if (scene.components.includes(scene.interpreter)) scene.interpreter.skipNextUpdate();
    // Behind the events, which may wait for an answer as well.
    reopenQuestions(this);
    restoreAudio(scene.sceneData);
    if (!this.isWaitingForDocument) {
      scene.sceneData = {};
      GameManager.sceneData = {};
    }
    // Where no picture is held, the scene shows in this very frame.
    Graphics.update();
    // A menu over another scene leads back to it.
    if (SceneManager.previousScenes.length === 0 || hasMessages(scene.commands)) {
      ResourceLoader.loadNextScenes(scene.commands);
    }
    // A new scene fades its places and people in by itself; those of a loaded game stand there already.
    this.transition(saveGame ? null : { duration: 0 });
  }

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
   * For a page that speaks in a scene without an interface, such as the title. Tells whether it is there with its
   * letters.
   */
  ensureInterface(): boolean {
    if (this.needsInterface) return true;
    if (!this.object.layout) {
      ResourceLoader.loadInterface(gameLayout());
      this.buildInterface();
    }
    return ResourceManager.fontsLoaded;
  }

  // It runs

  override updateContent(): void {
    if (!this.object.sceneDocument) return;
    this.framesSinceLoading++;
    if (this.isWaitingForDocument) restartIfDocumentsLoaded(this.object);
    // Whoever chose other local variables has read them by now; a page means those of the scene again.
    GameManager.variableStore.context = null;
    Graphics.viewport.update();
    this.object.viewport?.update();
    this.closeDisposedQuestions();
    applySkipMode(this.object);
    updateFullScreenMovie(this);
    runKeyboardShortcuts(this);
  }

  /** A frame of the scene has thrown. */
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

  /** An automatic event has begun that holds the scene's commands as long as it runs. */
  onAutoCommonEventStart(): void {
    this.object.removeComponent(this.object.interpreter);
    this.object.interpreter.stop();
  }

  onAutoCommonEventFinish(): void {
    this.object.addComponent(this.object.interpreter);
    this.object.interpreter.resume();
  }

  /** Holds everything on the stage still. */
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

  // It is left, and perhaps shown again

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
    // The game keeps its common events for as long as it runs.
    scene.removeObject(scene.commonEventContainer);
    ResourceManager.withContext(this.resourceContext, () => this.show(false));
    disposeUnlessCurrent(scene.viewport);
    for (const event of GameManager.commonEvents) {
      event?.events.offByOwner("start", scene);
      event?.events.offByOwner("finish", scene);
    }
    GlobalEventManager.offByOwner("press", scene);
    if (scene.video) {
      scene.video.dispose();
      scene.video.onEnded?.();
    }
    super.dispose();
  }
}
