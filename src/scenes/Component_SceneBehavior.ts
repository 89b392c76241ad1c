import { Component_Container } from "../components/Component_Container";
import { Bitmap } from "../engine/graphics/Bitmap";
import { Sprite } from "../engine/graphics/Sprite";
import { Platform } from "../engine/platform/Platform";
import { Rect } from "../engine/platform/Rect";
import type { SceneObject } from "../objects/stageKinds";
import type { ResourceManagerContext } from "../runtime/ResourceManagerContext";
import type { TransitionData } from "../runtime/SceneManager";
import { $PARAMS, DataManager, GameManager, Graphics, ResourceManager, SceneManager } from "../services";

const MASKS = "Graphics/Masks/";
const DEFAULT_VAGUE = 30;
/** Shorter loading passes without a word, or the words would flash up at every change of scene. */
const WORDLESS_FRAMES = 30;

/**
 * Carries a scene from its first frame to its end: waits for documents and resources behind a loading screen,
 * lets the scene prepare its data and its visuals once, and from then on runs its content in every frame in
 * which nothing is pending and the screen is not frozen.
 */
export class Component_SceneBehavior<
  Host extends SceneObject = SceneObject,
> extends Component_Container<Host> {
  /** Owns everything that this scene loads. */
  resourceContext: ResourceManagerContext | null = null;
  loadingScreenVisible = false;
  loadingBackgroundSprite: Sprite | null = null;
  /** How long the loading screen has been on show. */
  loadingFrames = 0;

  /** The scene becomes current for the first time. */
  initialize(): void {}

  /** Sets up data and requests documents and resources; runs again after each batch that it asked for. */
  prepareData(): void {}

  /** Builds the scene's objects and starts the transition into it. */
  prepareVisual(): void {}

  /** A scene that is still preparing finds the screen released. */
  start(): void {}

  /** One frame of the running scene. */
  updateContent(): void {}

  /** The scene is kept under another one, or comes back. */
  show(_visible: boolean): void {}

  override dispose(): void {
    super.dispose();
    // A scene may be left before its first frame.
    this.clearLoadingScreen();
    // A preview shows the same scene again and again.
    if (this.resourceContext && !GameManager.inLivePreview) ResourceManager.release(this.resourceContext);
    this.object.events?.emit("dispose", this.object);
  }

  /** Requests the mask of a transition, so that it is there when the transition starts. */
  prepareTransition(transitionData?: Partial<TransitionData> | null): Bitmap | null {
    const name = transitionData?.graphic?.name;
    return name ? ResourceManager.getBitmap(MASKS + name) : null;
  }

  /** Blends from the frozen picture to the scene as it stands; without data the way that is set for the game. */
  transition(transitionData?: Partial<TransitionData> | null): void {
    if ($PARAMS.preview) {
      Graphics.transition(0);
      return;
    }
    const { graphic, duration = 0, vague } = transitionData ?? SceneManager.transitionData;
    if (graphic?.name) {
      Graphics.transition(duration, ResourceManager.getBitmap(MASKS + graphic.name), vague || DEFAULT_VAGUE);
    } else {
      Graphics.transition(duration);
    }
  }

  prepareLoadingScreen(): void {
    this.loadingBackgroundSprite = new Sprite(Graphics.viewport);
  }

  private writeLoadingText(): void {
    const sprite = this.loadingBackgroundSprite;
    if (!sprite || !Platform.isWeb || GameManager.inLivePreview) return;
    const bitmap = new Bitmap(300, 100);
    bitmap.font.name = "Times New Roman";
    bitmap.drawText(0, 0, bitmap.width, bitmap.height, "NOW LOADING", 1, 1);
    sprite.bitmap = bitmap;
    sprite.x = (Graphics.width - bitmap.width) / 2;
    sprite.y = (Graphics.height - bitmap.height) / 2;
    sprite.srcRect = new Rect(0, 0, bitmap.width, bitmap.height);
  }

  clearLoadingScreen(): void {
    const sprite = this.loadingBackgroundSprite;
    if (!sprite) return;
    sprite.bitmap?.dispose();
    sprite.dispose();
    this.loadingBackgroundSprite = null;
  }

  /** The first pending frame shows the loading screen at once instead of the frozen picture. */
  loading(): void {
    if (this.loadingFrames === 0 && Graphics.frozen) this.transition({ duration: 0 });
    if (this.loadingFrames === WORDLESS_FRAMES) this.writeLoadingText();
    this.loadingFrames++;
  }

  override update(): void {
    super.update();
    this.updateDataStep();
    this.updateResourceStep();
    if (DataManager.documentsLoaded && ResourceManager.resourcesLoaded) {
      this.object.loading = false;
      this.updateLoaded();
    } else {
      this.loadingScreenVisible = true;
      Graphics.update();
      this.loading();
    }
  }

  private updateDataStep(): void {
    if (!DataManager.documentsLoaded) return;
    const { object } = this;
    if (object.loadingData && !object.initialized) this.prepareData();
    // What was just requested holds the next steps back, and brings `prepareData` round again.
    object.loadingData = !DataManager.documentsLoaded;
  }

  private updateResourceStep(): void {
    const { object } = this;
    if (object.loadingData || !ResourceManager.resourcesLoaded) return;
    if (object.loadingResources && !object.initialized) {
      if (!this.loadingScreenVisible) this.build();
      object.initialized = true;
    }
    object.loadingResources = false;
  }

  private updateLoaded(): void {
    const { object } = this;
    if (Graphics.frozen && object.preparing) {
      Graphics.update();
      return;
    }
    if (this.loadingScreenVisible && object.loaded) {
      this.loadingScreenVisible = false;
      this.updateContent();
    } else if (this.loadingScreenVisible) {
      this.leaveLoadingScreen();
    } else {
      this.clearLoadingScreen();
      if (object.preparing) {
        object.preparing = false;
        this.start();
      }
      Graphics.update();
      if (!Graphics.frozen) this.updateContent();
    }
  }

  /** Everything has arrived: the scene is built behind the frozen loading screen. */
  private leaveLoadingScreen(): void {
    if (!Graphics.frozen) Graphics.freeze();
    this.clearLoadingScreen();
    this.build();
    this.loadingScreenVisible = false;
    Graphics.update();
  }

  /** Happens once: pictures that are asked for later only hold the scene up for a moment. */
  private build(): void {
    this.object.loaded = true;
    this.object.setup();
    this.prepareVisual();
    ResourceManager.releaseLeftovers();
  }
}
