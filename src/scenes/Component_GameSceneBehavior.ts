import { Bitmap } from "../engine/graphics/Bitmap";
import { Effect } from "../engine/graphics/Effect";
import { ShaderFlag } from "../engine/graphics/enumerations";
import { Sprite } from "../engine/graphics/Sprite";
import { Viewport } from "../engine/graphics/Viewport";
import { dataCache } from "../engine/platform/Data";
import { showNotice } from "../engine/platform/notice";
import { Rect } from "../engine/platform/Rect";
import { gs, vn } from "../namespaces";
import type { Object_Viewport } from "../objects/Object_Viewport";
import { setDataFields } from "../runtime/dataFields";
import type { GameDocument, StoredCommand } from "../runtime/documents";
import { hasInterface } from "../runtime/hasInterface";
import { ObjectManager } from "../runtime/ObjectManager";
import {
  $PARAMS,
  DataManager,
  GameManager,
  GlobalEventManager,
  Graphics,
  LanguageManager,
  RecordManager,
  ResourceLoader,
  ResourceManager,
  SceneManager,
  UIManager,
} from "../services";
import { announceScene, emptyLayout } from "./Component_LayoutSceneBehavior";
import { Component_SceneStage } from "./Component_SceneStage";
import { hideInterface, showInterface } from "./interfaceVisibility";
import { setupCommonEvents } from "./sceneEvents";
import { setupSceneObjects } from "./sceneObjects";
import {
  giveUpSavedGame,
  reopenInputBoxes,
  restoreAudio,
  restoreMessageAreas,
  restoreMessageBoxes,
  restoreScene,
} from "./sceneRestore";
import { takePress, updateShortcuts, updateVideo } from "./sceneShortcuts";
import { skipContent } from "./sceneSkipping";

const GAME_LAYOUT = "gameLayout";
const SCENE_TYPE = "vn.scene";
/** A loaded game that has run for so long is whole. */
const TRIAL_FRAMES = 60;
const SCENE_UNREADABLE = "Bagian cerita ini tidak dapat dimuat. Ketuk dengan dua jari untuk membuka menu.";

/**
 * A scene of the story, or a screen that is written like one: finds its document, builds or restores everything
 * on the stage in a fixed order, and runs its commands until it is left.
 */
export class Component_GameSceneBehavior extends Component_SceneStage {
  uiVisible = false;
  private hasInterface = true;
  /** Went with the interface. */
  private hiddenPictures: { visible: boolean }[] = [];
  /** The scene's document did not come: nothing but the menu works until it does. */
  private isWaitingForDocument = false;
  /** While a loaded game is on trial, what fails is taken for its damage. */
  private trialFrames = 0;
  /** Tells an author that there is nothing to show. */
  private missingSceneNotice: Sprite | null = null;

  /** Before everything that stands in the scene. */
  override setupEventHandlers(): void {
    GlobalEventManager.offByOwner("press", this.object);
    GlobalEventManager.on("press", (event) => takePress(this, event), null, this.object, 1);
  }

  override initialize(): void {
    const scene = this.object;
    // What earlier scenes registered goes, unless one of them waits to come back.
    if (SceneManager.previousScenes.length === 0) {
      GlobalEventManager.clearExcept(scene.commonEventContainer.subObjects);
    }
    this.resourceContext = ResourceManager.createContext();
    ResourceManager.context = this.resourceContext;
    Graphics.freeze();
    // The GPU builds what draws panels while the scene loads. Else the log would wait for it.
    Effect.get(ShaderFlag.COLOR_QUAD | ShaderFlag.COLOR);
    const document = this.findDocument();
    if (document?.items?.type !== SCENE_TYPE) {
      this.missingSceneNotice = showMissingScene();
      return;
    }
    scene.sceneDocument = document;
    scene.chapter = DataManager.getDocument(document.items.chapterUid as string);
    scene.currentCharacter = { name: "" };
    if (!GameManager.initialized) GameManager.initialize();
    LanguageManager.loadBundles();
    // The last picture is still fading: time in which all that is known of the scene begins to load.
    ResourceLoader.loadEventCommandsGraphics(dataCache[document.uid]?.items.commands as StoredCommand[]);
  }

  private findDocument(): GameDocument | null {
    const { saveGame, uid: named } = this.object.sceneData;
    const uid =
      saveGame?.sceneUid ||
      $PARAMS.preview?.scene?.uid ||
      named ||
      RecordManager.system?.startInfo?.scene?.uid;
    return uid ? DataManager.getDocument(uid) : null;
  }

  override prepareData(): void {
    const scene = this.object;
    if (!scene.sceneDocument) return;
    reportEmptyScene(scene.sceneDocument);
    GameManager.scene = scene;
    ObjectManager.current = this.objectManager;
    scene.sceneData.uid = scene.sceneDocument.uid;
    const commands = scene.sceneDocument.items.commands;
    // Scenes that choices lead to must be there before the choice; this runs again when they have come.
    if (ResourceLoader.loadEventCommandsData(commands)) return;
    ResourceLoader.loadEventCommandsGraphics(commands);
    GameManager.backlog = scene.sceneData.backlog ?? [];
    ResourceLoader.loadSystemSounds();
    this.hasInterface = scene.sceneData.saveGame !== undefined || hasInterface(commands);
    if (this.hasInterface) ResourceLoader.loadInterface(UIManager.layouts[GAME_LAYOUT]);
    GameManager.tempFields.choiceTimer = scene.choiceTimer;
    GameManager.variableStore.setupTempVariables({ id: scene.sceneDocument.uid, owner: scene });
  }

  override prepareVisual(): void {
    const scene = this.object;
    if (scene.layout || !scene.sceneDocument) return;
    announceScene(scene.sceneDocument.items.name as string);
    scene.commands = scene.sceneDocument.items.commands;
    this.isWaitingForDocument = scene.sceneDocument.error !== undefined;
    const saveGame = this.isWaitingForDocument ? undefined : scene.sceneData.saveGame;
    if (saveGame) {
      this.trialFrames = TRIAL_FRAMES;
      restoreScene(this, saveGame);
    }
    scene.messageMode = vn.MessageMode.ADV;
    this.setupMainViewport();
    setupSceneObjects(scene, scene.sceneData, this.resourceContext!);
    this.setupInterpreter();
    this.setupLayout();
    restoreMessageBoxes(scene.sceneData);
    restoreMessageAreas(scene);
    setupCommonEvents(this);
    reopenInputBoxes(this);
    restoreAudio(scene.sceneData);
    this.show(true);
    if (!this.isWaitingForDocument) scene.sceneData = {};
    Graphics.update();
    // A scene that stands over another one, such as a menu, leads back to it.
    if (SceneManager.previousScenes.length === 0) ResourceLoader.loadNextScenes(scene.commands);
    // A new scene fades its places and people in by itself; those of a loaded game stand there already.
    this.transition(saveGame ? null : { duration: 0 });
  }

  /** The native viewport outlives the scene, so pictures that are carried over stay on screen throughout. */
  private setupMainViewport(): void {
    const scene = this.object;
    const saved = scene.sceneData.viewport;
    const { sceneViewport: last } = GameManager;
    // A kept scene needs its own when it comes back.
    const isFree = !SceneManager.previousScenes.some((kept) => "viewport" in kept && kept.viewport === last);
    if (saved) {
      if (isFree) last?.dispose();
      scene.viewport = reviveViewport(saved);
    } else {
      const native = isFree ? last?.visual.viewport : null;
      if (native) last!.removeComponent(last!.visual);
      if (native) last!.dispose();
      scene.viewport = new gs.Object_Viewport(
        native ?? new Viewport(0, 0, Graphics.width, Graphics.height, Graphics.viewport),
      );
    }
    GameManager.sceneViewport = scene.viewport;
    this.viewport = scene.viewport.visual.viewport;
  }

  /** A scene that stood over this one had a viewport of its own. */
  private takeBackViewport(): void {
    const { viewport } = this.object;
    if (!viewport || viewport === GameManager.sceneViewport) return;
    GameManager.sceneViewport?.dispose();
    GameManager.sceneViewport = viewport;
  }

  private setupInterpreter(): void {
    const scene = this.object;
    const document = scene.sceneDocument!;
    const saved = scene.sceneData.interpreter;
    if (saved) {
      scene.removeComponent(scene.interpreter);
      scene.interpreter = saved;
      scene.addComponent(saved);
    } else {
      scene.interpreter.setup();
    }
    scene.interpreter.object = scene;
    scene.interpreter.context.set(document.uid, scene);
    if (saved) return;
    scene.interpreter.start();
    // The frame that builds a scene has enough to do.
    scene.interpreter.wait(1);
  }

  private setupLayout(): void {
    const scene = this.object;
    const descriptor = UIManager.layouts[GAME_LAYOUT] ?? emptyLayout();
    this.dataFields = UIManager.createDataFields(descriptor.dataSource);
    this.dataFields.scene = scene;
    setDataFields(this.dataFields);
    const isVisible = scene.messageMode === vn.MessageMode.ADV;
    this.uiVisible = isVisible;
    if (!this.hasInterface) return;
    scene.layout = UIManager.createFromDescriptor(descriptor, scene);
    scene.layout.visible = isVisible;
    const control = this.objectManager.objectById("gameMessage_message") as { visible: boolean } | null;
    if (control) control.visible = isVisible;
    scene.layout.ui.prepare();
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

  override show(visible: boolean): void {
    const scene = this.object;
    if (visible) {
      ResourceManager.context = this.resourceContext;
      if (this.dataFields) setDataFields(this.dataFields);
      this.takeBackViewport();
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
    if (visible) setupCommonEvents(this);
  }

  override dispose(): void {
    const scene = this.object;
    // The game keeps its common events for as long as it runs.
    scene.removeObject(scene.commonEventContainer);
    ResourceManager.askFor(this.resourceContext, () => this.show(false));
    // The next scene takes over the viewport that is in use.
    if (scene.viewport !== GameManager.sceneViewport) scene.viewport?.dispose();
    for (const event of GameManager.commonEvents) {
      event?.events.offByOwner("start", scene);
      event?.events.offByOwner("finish", scene);
    }
    GlobalEventManager.offByOwner("press", scene);
    if (scene.video) {
      scene.video.dispose();
      scene.video.onEnded?.();
    }
    this.missingSceneNotice?.bitmap?.dispose();
    this.missingSceneNotice?.dispose();
    super.dispose();
  }

  override updateContent(): void {
    if (!this.object.sceneDocument) return;
    if (this.trialFrames > 0) this.trialFrames--;
    if (this.isWaitingForDocument) this.askForDocument(this.object.sceneDocument);
    GameManager.scene = this.object;
    Graphics.viewport.update();
    this.object.viewport?.update();
    this.updateSkipping();
    updateVideo(this);
    updateShortcuts(this);
  }

  /** The scene begins, or the saved game goes on, as soon as the document is there. */
  private askForDocument({ uid }: GameDocument): void {
    const document = DataManager.getDocument(uid);
    if (!document?.loaded || document.error || SceneManager.nextScene !== this.object) return;
    const [pictures, texts] = [this.handOverObjects("picture"), this.handOverObjects("text")];
    const videos = this.handOverObjects("video");
    SceneManager.switchTo(new vn.Object_Scene({ ...this.object.sceneData, pictures, texts, videos }));
  }

  /** A frame of the scene has thrown. */
  fail(error: unknown): void {
    if (this.trialFrames === 0) throw error;
    giveUpSavedGame(this.object, error);
  }

  private updateSkipping(): void {
    if (!this.object.settings.allowSkip) this.object.tempSettings.skip = false;
    if (GameManager.tempSettings.skip) skipContent(this.object);
  }

  changeUIVisibility(visible: boolean): void {
    if (visible === this.uiVisible) return;
    this.uiVisible = visible;
    if (visible) showInterface(this.object, this.hiddenPictures);
    else this.hiddenPictures = hideInterface(this.object);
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
    scene.pictureContainer.active = active;
    scene.characterContainer.active = active;
    scene.backgroundContainer.active = active;
    scene.textContainer.active = active;
    scene.hotspotContainer.active = active;
    scene.videoContainer.active = active;
    const control = this.objectManager.objectById("gameMessage_message");
    if (control) control.active = active;
  }
}

/** Games that were saved after a visit to a menu hold one that had been given up. */
function reviveViewport(saved: Object_Viewport): Object_Viewport {
  saved.disposed = saved.visual.disposed = false;
  if (!saved.components.includes(saved.visual)) saved.insertComponent(saved.visual, 0);
  if (saved.visual.viewport) saved.visual.viewport.viewport = Graphics.viewport;
  return saved;
}

/** Without a word the player would wait for ever. */
function reportEmptyScene({ error, uid, items }: GameDocument): void {
  const isEmpty = !error && !items.commands?.length;
  if (isEmpty) console.error(`[Scene] "${items.name ?? uid}" has no commands; nothing will happen in it`);
  if (error || isEmpty) showNotice(SCENE_UNREADABLE);
}

function showMissingScene(): Sprite {
  const bitmap = new Bitmap(Graphics.width, 50);
  bitmap.drawText(0, 0, bitmap.width, bitmap.height, "No Start Scene selected", 1, 0);
  const sprite = new Sprite(Graphics.viewport);
  sprite.bitmap = bitmap;
  sprite.srcRect = new Rect(0, 0, bitmap.width, bitmap.height);
  sprite.y = (Graphics.height - bitmap.height) / 2;
  sprite.z = 10000;
  return sprite;
}
