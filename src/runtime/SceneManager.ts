import { Audio } from "../engine/audio/Audio";
import { Application } from "../engine/platform/Application";
import { removeFirst } from "../engine/platform/lists";
import type { SceneObject } from "../objects/stageKinds";
import { AudioManager, DataManager, Graphics, Input, RecordManager, ResourceManager } from "../services";
import { ObjectManager } from "./ObjectManager";
import type { GraphicReference } from "./records";

/**
 * Transition between two scenes: a plain fade, or a fade that follows the grey levels of the mask `graphic`. `vague` is
 * the softness of the mask's edges.
 */
export interface TransitionData {
  graphic: GraphicReference | null;
  /** Duration in frames. */
  duration: number;
  vague: number;
}

const END_FADE_FRAMES = 30;

/**
 * Manages the current scene and the hidden scenes below it, and updates the game once a frame. A request for another
 * scene freezes the screen immediately; the scene changes in the next frame.
 */
export class SceneManager extends ObjectManager {
  scene: SceneObject | null = null;
  /** Scene that becomes current in the next frame. Equal to `scene` if no other scene is requested. */
  nextScene: SceneObject | null = null;
  /** Hidden scenes under the current one, such as the story under a menu. The most recent one is last. */
  previousScenes: SceneObject[] = [];
  transitionData: TransitionData = { graphic: null, duration: 20, vague: 30 };
  /** Whether messages react to taps. */
  input = true;
  callback: (() => void) | null = null;
  /**
   * True while a scene fades out before a new scene or the end of the game. The game is not updated during this time.
   */
  isFadeOut = false;
  /** Hidden scenes that were about to return when another scene was requested. Disposed at the next scene change. */
  private skippedScenes: SceneObject[] = [];

  constructor() {
    super();
    ObjectManager.current = this;
  }

  /** Called when the database has loaded. Does nothing; a host page can replace this method. */
  initialize(): void {}

  /**
   * Changes to another scene; null ends the game. With `savePrevious`, the current scene is hidden and can return,
   * otherwise it is disposed. The last request in a frame wins. A request for the current scene cancels an earlier
   * request.
   */
  switchTo(scene: SceneObject | null, savePrevious = false, callback: (() => void) | null = null): void {
    const { scene: current, previousScenes } = this;
    // Remove the current and the next scene from `previousScenes`, so that neither returns by mistake.
    for (const shown of [current, scene]) if (shown) removeFirst(previousScenes, shown);
    if (scene !== current) {
      if (savePrevious && current) previousScenes.push(current);
      if (!savePrevious && previousScenes.length === 0) Audio.reset();
    }
    this.requestSceneChange(scene, callback);
  }

  /** Returns to the last scene in `previousScenes`. Does nothing if there is none. */
  returnToPrevious(callback: (() => void) | null = null): void {
    const scene = this.previousScenes.pop();
    if (scene) this.requestSceneChange(scene, callback);
  }

  /** Disposes all scenes in `previousScenes`. */
  clear(): void {
    for (const scene of this.previousScenes.splice(0)) scene.dispose();
  }

  override update(): void {
    if (this.nextScene !== this.scene) this.changeScene();
    if (this.isFadeOut && Graphics.frozen) {
      Graphics.update();
      return;
    }
    if (this.isFadeOut) this.completeFadeOut();
    DataManager.update();
    ResourceManager.update();
    if (RecordManager.initialized) AudioManager.update();
    super.update();
  }

  private requestSceneChange(scene: SceneObject | null, callback: (() => void) | null): void {
    if (scene === this.scene) {
      this.cancelSceneChange();
      callback?.();
      return;
    }
    if (this.isReturnPending()) this.skippedScenes.push(this.nextScene as SceneObject);
    this.callback = callback;
    this.remove(this.scene);
    this.nextScene = scene;
    Graphics.freeze();
  }

  /** Keeps the current scene running as if no change had been requested. */
  private cancelSceneChange(): void {
    if (this.nextScene === this.scene) return;
    if (this.isReturnPending()) this.previousScenes.push(this.nextScene as SceneObject);
    this.nextScene = this.scene;
    if (this.scene) this.add(this.scene);
    Graphics.transition(0);
  }

  /**
   * Whether `nextScene` is a hidden scene that is about to return. Store this scene in `skippedScenes`, or again in
   * `previousScenes`, before replacing `nextScene`.
   */
  private isReturnPending(): boolean {
    return this.nextScene !== this.scene && this.nextScene?.initialized === true;
  }

  private changeScene(): void {
    Input.clear();
    for (const scene of this.skippedScenes.splice(0)) scene.dispose();
    const { scene: last, callback } = this;
    if (last && this.previousScenes.includes(last)) last.behavior.show(false);
    else last?.dispose();
    this.scene = this.nextScene;
    this.callback = null;
    callback?.();
    // At the start of the game, no previous scene fades out, so the duration is 0.
    if (this.scene) this.enterScene(this.scene, last ? null : { duration: 0 });
    else this.fadeOutGame();
  }

  private enterScene(scene: SceneObject, fade: Partial<TransitionData> | null): void {
    this.active = true;
    this.add(scene);
    const isReturning = scene.initialized;
    scene.phase = isReturning ? "built" : "documents";
    if (isReturning) {
      // `isFadeOut` is still true if the previous scene was replaced while its loading screen was fading in.
      this.isFadeOut = false;
      scene.behavior.show(true);
      scene.update();
    } else {
      scene.behavior.initialize();
      scene.behavior.prepareLoadingScreen();
      this.isFadeOut = true;
    }
    Graphics.update();
    scene.behavior.transition(fade);
    // Release resources after the transition has started, since the previous scene may own the transition's mask.
    if (isReturning) ResourceManager.releaseLeftovers();
  }

  private fadeOutGame(): void {
    Graphics.freeze();
    Graphics.update();
    Graphics.transition(END_FADE_FRAMES);
    this.isFadeOut = true;
  }

  /** Ends the fade-out: the next scene continues to load, or the game ends if there is none. */
  private completeFadeOut(): void {
    AudioManager.stopAllSounds();
    this.isFadeOut = false;
    // Keep showing the loading screen of the new scene until that scene starts its own transition.
    if (this.scene) Graphics.freeze();
    else Application.exit();
  }
}
