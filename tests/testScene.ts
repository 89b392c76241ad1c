import { Object_Scene } from "../src/objects/Object_Scene";
import { captureScene } from "../src/runtime/captureScene";
import type { StoredCommand } from "../src/runtime/documents";
import { createObjectDefaults } from "../src/runtime/objectDefaults";
import type { SceneData } from "../src/runtime/SceneData";
import { DataManager, GameManager, RecordManager, SceneManager } from "../src/services";
import { openTestInterface } from "./testInterface";
import type { Step } from "./testStage";

/** Current scene. `saveAndLoad` and `changeSceneKeepingObjects` replace it. */
export let scene: Object_Scene;

/** Opens a complete game scene, with its layout and message box, but without commands. */
export function openTestScene(): void {
  openTestInterface();
  const document = { uid: "scene", items: { type: "vn.scene", name: "Scene", commands: [] } };
  DataManager.getDocument = () => document as never;
  DataManager.getDocumentsByType = () => [];
  Object.assign(RecordManager, { system: { index: "system", colors: [], sounds: [], objectPositions: [] } });
  startScene({});
}

function startScene(sceneData: SceneData): void {
  scene = new Object_Scene({ ...sceneData, uid: "scene" });
  SceneManager.scene = scene;
  SceneManager.nextScene = scene;
  SceneManager.add(scene);
  scene.behavior.initialize();
  scene.setup();
  scene.behavior.prepareVisual();
  updateInterpreter();
  scene.preparing = false;
  scene.phase = "running";
}

/** Runs the scene's commands, unless a common event has paused them by removing the interpreter. */
function updateInterpreter(): void {
  if (scene.components.includes(scene.interpreter)) scene.interpreter.update();
}

/** Saves the scene, starts a new game, and then loads the saved one. */
export function saveAndLoad(): void {
  const saved = JSON.stringify(captureScene(scene));
  scene.dispose();
  GameManager.newGame();
  Object.assign(GameManager, { backlog: [], defaults: createObjectDefaults() });
  SceneManager.transitionData = { graphic: null, duration: 20, vague: 30 };
  startScene({ saveGame: JSON.parse(saved) });
}

/** Replaces the scene with a new one that keeps its pictures, texts and videos. */
export function changeSceneKeepingObjects(): void {
  const { behavior } = scene;
  const keptObjects = {
    pictures: behavior.handOverObjects("picture"),
    texts: behavior.handOverObjects("text"),
    videos: behavior.handOverObjects("video"),
  };
  scene.dispose();
  startScene(keptObjects);
}

/** Replaces the scene's commands, and runs the new ones up to the first that waits. */
export function runCommands(...commands: Step[]): void {
  scene.commands = commands.map(([id, params = {}]) => ({
    id,
    params: params as StoredCommand["params"],
    indent: 0,
  }));
  scene.sceneDocument!.items.commands = scene.commands;
  scene.interpreter.start();
  scene.interpreter.update();
}

/** Updates the scene `count` times without drawing, so that tests can run many frames. */
export function stepFrames(count: number): void {
  for (let frame = 0; frame < count; frame++) {
    for (const object of [...scene.subObjects]) object?.update();
    scene.viewport?.update();
    updateInterpreter();
  }
}

/** Returns a facial expression that always shows the picture "Graphics/Characters/door". */
export const createTestExpression = (index: string): object => ({
  index,
  idle: [{ resource: { name: "door" } }],
  talking: [],
  idleSpeed: 100,
  idleTime: { start: 0, end: 0 },
});
