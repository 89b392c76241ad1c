import { Component_Container } from "../components/Component_Container";
import { Bitmap } from "../engine/graphics/Bitmap";
import { Sprite } from "../engine/graphics/Sprite";
import { Platform } from "../engine/platform/Platform";
import type { SceneObject } from "../objects/stageKinds";
import type { LocalizableText } from "../runtime/documents";
import { activePreview } from "../runtime/parameters";
import type { ResourceManagerContext } from "../runtime/ResourceManagerContext";
import type { TransitionData } from "../runtime/SceneManager";
import { lcs } from "../runtime/texts";
import { DataManager, GameManager, Graphics, ResourceManager, SceneManager } from "../services";
import { showCentered } from "./showCentered";

const MASK_FOLDER = "Graphics/Masks/";
const DEFAULT_SOFTNESS = 30;
/** Delay before the loading screen shows a text, so that the text does not flash during a short wait. */
const FRAMES_BEFORE_TEXT = 30;
const LOADING: LocalizableText = { lcId: "B60EB1B58FE45567267F417DA1650300B301", defaultText: "NOW LOADING" };

/**
 * Controls the phases of a scene: loads its documents and resources behind a loading screen, builds its objects once,
 * and then updates its content in every frame, except while something is loading or the screen is frozen.
 */
export class Component_SceneBehavior<
  Host extends SceneObject = SceneObject,
> extends Component_Container<Host> {
  /** Owner of the resources that this scene loads. */
  resourceContext: ResourceManagerContext | null = null;
  loadingBackgroundSprite: Sprite | null = null;
  /** Number of frames in which the scene has waited for documents or resources. */
  loadingFrames = 0;

  /** Called when the scene becomes current, unless it has already been built. */
  initialize(): void {}

  /** Requests the scene's documents and resources. Called again when requested documents have loaded. */
  prepareData(): void {}

  /** Creates the scene's objects and starts the transition to the scene. */
  prepareVisual(): void {}

  /** Called once, in the first frame after the transition to the scene. */
  start(): void {}

  /** Called once a frame while the scene is running. */
  updateContent(): void {}

  /** Hides the scene while it waits under another one, and shows it again. */
  show(_visible: boolean): void {}

  override dispose(): void {
    super.dispose();
    // The scene may end while it is still loading.
    this.clearLoadingScreen();
    // The live preview restarts the same scene repeatedly, so its resources stay loaded.
    if (this.resourceContext && !activePreview()) ResourceManager.release(this.resourceContext);
    this.object.events?.emit("dispose", this.object);
  }

  /** Requests the mask image of a transition, so that it has loaded when the transition starts. */
  prepareTransition(transitionData?: Partial<TransitionData> | null): Bitmap | null {
    const name = transitionData?.graphic?.name;
    return name ? ResourceManager.getBitmap(MASK_FOLDER + name) : null;
  }

  /** Starts the transition from the frozen screen to the scene. Without data, the game's default transition is used. */
  transition(transitionData?: Partial<TransitionData> | null): void {
    if (activePreview()) {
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
    if (!sprite || sprite.bitmap || !Platform.isWeb || activePreview()) return;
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

  /**
   * Called in each frame in which something is loading. The first call replaces the frozen picture of the previous
   * scene with the loading screen.
   */
  loading(): void {
    if (this.loadingFrames === 0 && Graphics.frozen) this.transition({ duration: 0 });
    if (this.loadingFrames === FRAMES_BEFORE_TEXT) this.drawLoadingText();
    this.loadingFrames++;
  }

  /** Whether documents or resources are still loading. */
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

  /** Performs at most one loading step per frame, so that the game does not stutter. */
  private runLoadingStep(): void {
    const { object } = this;
    if (object.phase === "documents" && DataManager.documentsLoaded) {
      this.prepareData();
      // `prepareData` may have requested more documents. If so, call it again when they have loaded.
      if (DataManager.documentsLoaded) object.phase = "resources";
    } else if (object.phase === "resources" && !this.loadingScreenVisible) {
      this.buildScene();
    }
  }

  /**
   * Builds the scene once, when its first resources have loaded. Resources that are requested later pause the scene
   * while they are loading, but do not rebuild it.
   */
  private buildScene(): void {
    // Freeze the loading screen, so that the transition to the scene starts from it.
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
