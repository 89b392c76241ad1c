import { Object_Scene } from "../src/objects/Object_Scene";
import { captureScene } from "../src/runtime/captureScene";
import type { StoredCommand } from "../src/runtime/documents";
import type { SceneData } from "../src/runtime/SceneData";
import { DataManager, RecordManager, SceneManager } from "../src/services";
import { openTestInterface } from "./testInterface";
import type { Step } from "./testStage";

/** The scene that runs. Its frames are stepped without being drawn, so that tests can afford many. */
export let scene: Object_Scene;

/** Opens a whole scene, with its layout and messages, as the game builds it; the commands come from the test. */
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

/** While an event holds them up, they get no turn. */
function updateInterpreter(): void {
  if (scene.components.includes(scene.interpreter)) scene.interpreter.update();
}

/** Saves the game and loads it again, as a player does on another day. */
export function saveAndLoad(): void {
  const saved = JSON.stringify(captureScene(scene));
  scene.dispose();
  startScene({ saveGame: JSON.parse(saved) });
}

/** Leaves the scene for another one that takes pictures, texts and movies along. */
export function changeSceneKeepingObjects(): void {
  const { behavior } = scene;
  const carried = {
    pictures: behavior.handOverObjects("picture"),
    texts: behavior.handOverObjects("text"),
    videos: behavior.handOverObjects("video"),
  };
  scene.dispose();
  startScene(carried);
}

/** Runs commands up to the first that waits. A game that is saved then goes on behind them. */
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

export function stepFrames(count: number): void {
  for (let frame = 0; frame < count; frame++) {
    for (const object of [...scene.subObjects]) object?.update();
    scene.viewport?.update();
    updateInterpreter();
  }
}

/** A character's expression with one still picture, "Graphics/Characters/door". */
export const createTestExpression = (index: string): object => ({
  index,
  idle: [{ resource: { name: "door" } }],
  talking: [],
  idleSpeed: 100,
  idleTime: { start: 0, end: 0 },
});
