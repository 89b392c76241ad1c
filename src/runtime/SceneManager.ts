import { Audio } from "../engine/audio/Audio";
import { Application } from "../engine/platform/Application";
import { removeFirst } from "../engine/platform/lists";
import type { SceneObject } from "../objects/stageKinds";
import { AudioManager, DataManager, Graphics, Input, RecordManager, ResourceManager } from "../services";
import { ObjectManager } from "./ObjectManager";
import type { GraphicReference } from "./records";

/** How one scene gives way to the next: a plain fade, or along a mask whose softness `vague` is. */
export interface TransitionData {
  graphic: GraphicReference | null;
  /** In frames. */
  duration: number;
  vague: number;
}

const END_FADE_FRAMES = 30;

/**
 * Holds the current scene and those that wait under it, and does the work of each frame. A change of scene that is
 * asked for freezes the screen at once and is carried out in the next frame.
 */
export class SceneManager extends ObjectManager {
  scene: SceneObject | null = null;
  /** Becomes current with the next frame; the same as `scene` while no change is pending. */
  nextScene: SceneObject | null = null;
  /** Kept scenes, the one to come back first on top. */
  previousScenes: SceneObject[] = [];
  transitionData: TransitionData = { graphic: null, duration: 20, vague: 30 };
  /** Whether messages take taps. */
  input = true;
  callback: (() => void) | null = null;
  /** The picture of the last scene is fading; nothing else runs until it is gone. */
  isFadeOut = false;
  /** Kept scenes that were on their way back when another request passed them over. They end with the change. */
  private skippedScenes: SceneObject[] = [];

  constructor() {
    super();
    ObjectManager.current = this;
  }

  /**
   * Changes to another scene, or ends the game with none. The present scene is disposed unless it is to be kept.
   * The last request of a frame wins; one for the present scene calls a pending change off.
   */
  switchTo(scene: SceneObject | null, savePrevious = false, callback: (() => void) | null = null): void {
    const { scene: current, previousScenes } = this;
    // Neither this scene nor the next one waits under others any more.
    for (const shown of [current, scene]) if (shown) removeFirst(previousScenes, shown);
    if (scene !== current) {
      if (savePrevious && current) previousScenes.push(current);
      if (!savePrevious && previousScenes.length === 0) Audio.reset();
    }
    this.requestSceneChange(scene, callback);
  }

  /** Changes back to the scene that was kept last; without one nothing happens. */
  returnToPrevious(callback: (() => void) | null = null): void {
    const scene = this.previousScenes.pop();
    if (scene) this.requestSceneChange(scene, callback);
  }

  /** Disposes all kept scenes. */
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

  /** The present scene goes on as if no change had been asked for. */
  private cancelSceneChange(): void {
    if (this.nextScene === this.scene) return;
    if (this.isReturnPending()) this.previousScenes.push(this.nextScene as SceneObject);
    this.nextScene = this.scene;
    if (this.scene) this.add(this.scene);
    Graphics.transition(0);
  }

  /** Whether the scene to come is one that was kept: it left its place among them when it was asked for. */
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
    // Before the first scene there is nothing to fade out.
    if (this.scene) this.enterScene(this.scene, last ? null : { duration: 0 });
    else this.fadeOutGame();
  }

  private enterScene(scene: SceneObject, fade: Partial<TransitionData> | null): void {
    this.add(scene);
    const comesBack = scene.initialized;
    scene.phase = comesBack ? "built" : "documents";
    if (comesBack) {
      // The scene that it comes back from may still have been fading in.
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
    // Behind the transition, whose mask the last scene may have brought.
    if (comesBack) ResourceManager.releaseLeftovers();
  }

  private fadeOutGame(): void {
    Graphics.freeze();
    Graphics.update();
    Graphics.transition(END_FADE_FRAMES);
    this.isFadeOut = true;
  }

  private completeFadeOut(): void {
    AudioManager.stopAllSounds();
    this.isFadeOut = false;
    // The new scene keeps its loading screen until it starts a transition of its own.
    if (this.scene) Graphics.freeze();
    else Application.exit();
  }
}
