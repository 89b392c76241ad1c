import { Object_Layout } from "../../objects/Object_Layout";
import { Object_Scene } from "../../objects/Object_Scene";
import { activePreview } from "../../runtime/parameters";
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
 * Returns whether another scene change is pending, for instance after a tap. If so, the current command runs again when
 * the player returns to this scene.
 */
export function retryIfSceneChanges(interpreter: Component_CommandInterpreter): boolean {
  const isChanging = SceneManager.nextScene !== SceneManager.scene;
  if (isChanging) interpreter.retryCommand();
  return isChanging;
}

interface ChangeSceneParams {
  /** The next scene. If missing, the game ends. */
  scene?: SceneReference | null;
  /** Keeps this scene with all its objects for "vn.ReturnToPreviousScene". */
  savePrevious?: Flag;
  // Whether to erase objects that the next scene would otherwise inherit.
  erasePictures?: Flag;
  eraseTexts?: Flag;
  eraseVideos?: Flag;
}

/** Changes to another scene. The commands after this one run when the player returns. */
function commandChangeScene(this: Command<ChangeSceneParams>): void {
  const { interpreter, params } = this;
  if (activePreview() || retryIfSceneChanges(interpreter)) return;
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

/** Removes the objects that the next scene inherits from the current one, and returns them. */
function extractKeptObjects({ behavior }: Object_Scene, params: ChangeSceneParams): SceneData {
  return {
    pictures: params.erasePictures ? {} : behavior.handOverObjects("picture"),
    texts: params.eraseTexts ? {} : behavior.handOverObjects("text"),
    videos: params.eraseVideos ? {} : behavior.handOverObjects("video"),
  };
}

/** Returns to the most recently kept scene. If there is none, the next command runs. */
function commandReturnToPreviousScene(this: Command): void {
  const { interpreter } = this;
  if (activePreview() || SceneManager.previousScenes.length === 0 || retryIfSceneChanges(interpreter)) return;
  SceneManager.returnToPrevious(interpreter.waitForCallback());
}

/** Changes to a layout, such as a menu. An unknown layout is ignored. */
function commandSwitchToLayout(
  this: Command<{ layout?: { name: string } | null; savePrevious?: Flag }>,
): void {
  const { interpreter, params } = this;
  const name = params.layout?.name ?? "";
  if (activePreview() || !UIManager.layouts[name] || retryIfSceneChanges(interpreter)) return;
  const resume = interpreter.waitForCallback();
  SceneManager.switchTo(new Object_Layout(name), Boolean(params.savePrevious), resume);
}

/** Returns a command handler that changes to a layout. `savePrevious` keeps the current scene for a return. */
function layoutCommand(name: string, savePrevious: boolean): (this: Command) => void {
  return function () {
    const { interpreter } = this;
    if (retryIfSceneChanges(interpreter)) return;
    if (!savePrevious) SceneManager.clear();
    SceneManager.switchTo(new Object_Layout(name), savePrevious, interpreter.waitForCallback());
  };
}

/** Runs the commands of another scene within the current scene, then continues. */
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

/** Sets the transition for later scene changes. Ignores the command's locked fields. */
function commandChangeTransition(this: Command<ChangeTransitionParams>): void {
  const { interpreter, params } = this;
  const { transitionData } = SceneManager;
  if (!isLocked(params, "duration")) transitionData.duration = interpreter.durationValueOf(params.duration);
  if (!isLocked(params, "graphic")) transitionData.graphic = params.graphic ?? null;
  if (!isLocked(params, "vague")) transitionData.vague = params.vague ?? 0;
}

/** Interpreter methods for host pages. The game's documents contain no commands for them. */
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
