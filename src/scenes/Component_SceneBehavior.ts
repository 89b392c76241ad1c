import { Component_Container } from "../components/Component_Container";
import { Bitmap } from "../engine/graphics/Bitmap";
import { Sprite } from "../engine/graphics/Sprite";
import { Platform } from "../engine/platform/Platform";
import type { SceneObject } from "../objects/stageKinds";
import type { LocalizableText } from "../runtime/documents";
import type { ResourceManagerContext } from "../runtime/ResourceManagerContext";
import type { TransitionData } from "../runtime/SceneManager";
import { lcs } from "../runtime/texts";
import { $PARAMS, DataManager, GameManager, Graphics, ResourceManager, SceneManager } from "../services";
import { showCentered } from "./showCentered";

const MASK_FOLDER = "Graphics/Masks/";
const DEFAULT_SOFTNESS = 30;
/** Shorter loading passes without a word, or the words would flash up at every change of scene. */
const FRAMES_BEFORE_TEXT = 30;
const LOADING: LocalizableText = { lcId: "B60EB1B58FE45567267F417DA1650300B301", defaultText: "NOW LOADING" };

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
  loadingBackgroundSprite: Sprite | null = null;
  /** How long the loading screen has been on show. */
  loadingFrames = 0;

  /** The scene becomes current for the first time, or comes back though it was left before it had loaded. */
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
    return name ? ResourceManager.getBitmap(MASK_FOLDER + name) : null;
  }

  /** Blends from the frozen picture to the scene as it stands; without data the way that is set for the game. */
  transition(transitionData?: Partial<TransitionData> | null): void {
    if ($PARAMS.preview) {
      Graphics.transition(0);
      return;
    }
    const { graphic, duration = 0, vague } = transitionData ?? SceneManager.transitionData;
    if (graphic?.name) {
      Graphics.transition(
        duration,
        ResourceManager.getBitmap(MASK_FOLDER + graphic.name),
        vague || DEFAULT_SOFTNESS,
      );
    } else {
      Graphics.transition(duration);
    }
  }

  prepareLoadingScreen(): void {
    this.loadingBackgroundSprite ??= new Sprite(Graphics.viewport);
  }

  private drawLoadingText(): void {
    const sprite = this.loadingBackgroundSprite;
    if (!sprite || !Platform.isWeb || GameManager.inLivePreview) return;
    const bitmap = new Bitmap(300, 100);
    bitmap.font.name = "Times New Roman";
    bitmap.drawText(0, 0, bitmap.width, bitmap.height, lcs(LOADING), 1, 1);
    showCentered(sprite, bitmap);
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
    if (this.loadingFrames === FRAMES_BEFORE_TEXT) this.drawLoadingText();
    this.loadingFrames++;
  }

  /** Documents or resources are on their way. */
  get loadingScreenVisible(): boolean {
    return !DataManager.documentsLoaded || !ResourceManager.resourcesLoaded;
  }

  override update(): void {
    super.update();
    this.runLoadingStep();
    const { object } = this;
    if (this.loadingScreenVisible) {
      Graphics.update();
      this.loading();
      return;
    }
    if (!object.loaded) {
      Graphics.update();
      return;
    }
    object.phase = "running";
    this.clearLoadingScreen();
    Graphics.update();
    if (Graphics.frozen) return;
    if (object.preparing) {
      object.preparing = false;
      this.start();
    }
    GameManager.update();
    this.updateContent();
  }

  /** One step a frame, so that none of them is felt. */
  private runLoadingStep(): void {
    const { object } = this;
    if (object.phase === "documents" && DataManager.documentsLoaded) {
      this.prepareData();
      // What was just requested comes first, and brings `prepareData` round again.
      if (DataManager.documentsLoaded) object.phase = "resources";
    } else if (object.phase === "resources" && !this.loadingScreenVisible) {
      this.buildScene();
    }
  }

  /** Happens once: pictures that are asked for later only hold the scene up for a moment. */
  private buildScene(): void {
    // The loading screen gives way to the scene as any other picture does.
    if (!Graphics.frozen) {
      Graphics.freeze();
      this.clearLoadingScreen();
    }
    this.object.phase = "built";
    this.object.setup();
    this.prepareVisual();
    ResourceManager.releaseLeftovers();
  }
}
