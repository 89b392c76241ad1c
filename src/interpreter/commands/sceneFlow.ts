import { Object_Layout } from "../../objects/Object_Layout";
import { Object_Scene } from "../../objects/Object_Scene";
import type { GraphicReference } from "../../runtime/records";
import type { SceneData } from "../../runtime/SceneData";
import { GameManager, SceneManager, UIManager } from "../../services";
import { type Command, type FieldFlags, type Flag, isLocked } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";

interface SceneReference {
  uid: string;
}

/**
 * Another change is under way, such as one by a tap in the same frame. The command runs again if the player comes back
 * to this scene, so that neither change is lost in the other.
 */
export function retryIfSceneChanges(interpreter: Component_CommandInterpreter): boolean {
  const isChanging = SceneManager.nextScene !== SceneManager.scene;
  if (isChanging) interpreter.retryCommand();
  return isChanging;
}

interface ChangeSceneParams {
  /** None ends the game. */
  scene?: SceneReference | null;
  /** Keeps this scene with all its objects, to come back to. */
  savePrevious?: Flag;
  // What does not come along into the next scene.
  erasePictures?: Flag;
  eraseTexts?: Flag;
  eraseVideos?: Flag;
}

/** Goes on in another scene. The commands behind it run when the player comes back. */
function commandChangeScene(this: Command<ChangeSceneParams>): void {
  const { interpreter, params } = this;
  if (GameManager.inLivePreview || retryIfSceneChanges(interpreter)) return;
  GameManager.tempSettings.skip = false;
  const savePrevious = Boolean(params.savePrevious);
  if (!savePrevious) SceneManager.clear();
  const resume = interpreter.waitForCallback();
  if (!params.scene) {
    SceneManager.switchTo(null, savePrevious);
    return;
  }
  const sceneData = savePrevious ? {} : extractKeptObjects(interpreter.scene, params);
  SceneManager.switchTo(new Object_Scene({ ...sceneData, uid: params.scene.uid }), savePrevious, resume);
}

/** Takes what comes along out of a scene that is about to end. */
function extractKeptObjects({ behavior }: Object_Scene, params: ChangeSceneParams): SceneData {
  return {
    pictures: params.erasePictures ? {} : behavior.handOverObjects("picture"),
    texts: params.eraseTexts ? {} : behavior.handOverObjects("text"),
    videos: params.eraseVideos ? {} : behavior.handOverObjects("video"),
  };
}

/** Goes back to the scene that was kept last; without one the commands go on. */
function commandReturnToPreviousScene(this: Command): void {
  const { interpreter } = this;
  if (
    GameManager.inLivePreview ||
    SceneManager.previousScenes.length === 0 ||
    retryIfSceneChanges(interpreter)
  )
    return;
  SceneManager.returnToPrevious(interpreter.waitForCallback());
}

/** Changes to a screen of the interface; an unknown one changes nothing. */
function commandSwitchToLayout(
  this: Command<{ layout?: { name: string } | null; savePrevious?: Flag }>,
): void {
  const { interpreter, params } = this;
  const name = params.layout?.name ?? "";
  if (GameManager.inLivePreview || !UIManager.layouts[name] || retryIfSceneChanges(interpreter)) return;
  const resume = interpreter.waitForCallback();
  SceneManager.switchTo(new Object_Layout(name), Boolean(params.savePrevious), resume);
}

/** Carries out a command that opens one screen of the interface, over this scene or in its place. */
function layoutCommand(name: string, savePrevious: boolean): (this: Command) => void {
  return function () {
    const { interpreter } = this;
    if (retryIfSceneChanges(interpreter)) return;
    if (!savePrevious) SceneManager.clear();
    SceneManager.switchTo(new Object_Layout(name), savePrevious, interpreter.waitForCallback());
  };
}

/** Runs the commands of another scene on this stage, then goes on. */
function commandCallScene(this: Command<{ scene?: { uid: Value<string> } | Value<string> | null }>): void {
  const { interpreter, params } = this;
  const { scene } = params;
  const uid = typeof scene === "object" && scene && "uid" in scene ? scene.uid : scene;
  interpreter.callScene(interpreter.stringValueOf(uid));
}

interface ChangeTransitionParams {
  duration?: Value<number>;
  graphic?: GraphicReference | null;
  vague?: number;
  fieldFlags?: FieldFlags;
}

/** How scenes give way to each other from now on; locked fields stay as they are. */
function commandChangeTransition(this: Command<ChangeTransitionParams>): void {
  const { interpreter, params } = this;
  const { transitionData } = SceneManager;
  if (!isLocked(params, "duration")) transitionData.duration = interpreter.durationValueOf(params.duration);
  if (!isLocked(params, "graphic")) transitionData.graphic = params.graphic ?? null;
  if (!isLocked(params, "vague")) transitionData.vague = params.vague ?? 0;
}

/** For commands of a page's own: no document names these. */
export const layoutMethods = {
  commandOpenMenu: layoutCommand("menuLayout", true),
  commandOpenLoadMenu: layoutCommand("loadMenuLayout", true),
  commandOpenSaveMenu: layoutCommand("saveMenuLayout", true),
  commandReturnToTitle: layoutCommand("titleLayout", false),
};

export const sceneFlowCommands = {
  "vn.ChangeScene": commandChangeScene,
  "vn.ReturnToPreviousScene": commandReturnToPreviousScene,
  "vn.SwitchToLayout": commandSwitchToLayout,
  "vn.CallScene": commandCallScene,
  "gs.ChangeTransition": commandChangeTransition,
};
