import { Component_CommandInterpreter } from "../src/interpreter/Component_CommandInterpreter";
import type { CommandOwner } from "../src/interpreter/Component_CommandValues";
import { Object_Scene } from "../src/objects/Object_Scene";
import { Object_Viewport } from "../src/objects/Object_Viewport";
import type { StoredCommand } from "../src/runtime/documents";
import { positionOperation } from "../src/runtime/objectPositions";
import { GameManager, Graphics, Input, RecordManager, ResourceManager, SceneManager } from "../src/services";
import { Component_InputHandler } from "../src/ui/behaviours/Component_InputHandler";
import { openTestInterface } from "./testInterface";

export type Step = [id: string, params?: object];

/** The scene whose commands `run` replaces. */
export let stage: Object_Scene;

/** Opens an empty game scene without a scene document. Tests run commands in the scene, frame by frame. */
export function openTestStage(): void {
  openTestInterface();
  const positions = ["Top-Left", "Bottom", "Center"];
  RecordManager.system = {
    index: "system",
    colors: [],
    sounds: [],
    objectPositions: positions.map((name) => ({ name, func: positionOperation(name) })),
  };
  GameManager.variableStore.setupDomains([""]);
  stage = new Object_Scene();
  stage.preparing = false;
  stage.phase = "running";
  stage.viewport = new Object_Viewport();
  stage.viewport.setup();
  SceneManager.scene = stage;
  SceneManager.nextScene = stage;
  // Load the fonts now. Otherwise the first message would wait for them.
  ResourceManager.requestFonts();
}

/** Replaces the commands of `stage` and runs one frame. This executes all commands up to the first that waits. */
export function run(...commands: Step[]): void {
  stage.commands = toStoredCommands(commands);
  stage.interpreter.object = stage;
  stage.interpreter.start();
  runFrames(1);
}

/** Runs commands immediately, in parallel to those of the current scene, like a parallel common event. */
export function runInParallel(...commands: Step[]): Component_CommandInterpreter {
  const interpreter = new Component_CommandInterpreter();
  interpreter.object = {
    commands: toStoredCommands(commands),
    scene: SceneManager.scene,
  } as CommandOwner;
  interpreter.start();
  interpreter.update();
  return interpreter;
}

/** Runs frames in the order of the game: input, objects, drawing, commands. */
export function runFrames(count: number): void {
  const input = stage.components.find((component) => component instanceof Component_InputHandler);
  for (let frame = 0; frame < count; frame++) {
    input?.update();
    for (const object of stage.subObjects) object?.update();
    stage.viewport?.update();
    Graphics.update();
    Graphics.frameCount++;
    Input.update();
    stage.interpreter.update();
  }
}

/** Runs commands, and returns the number of frames until the next command can run, at most 500. */
export function countBlockedFrames(...commands: Step[]): number {
  const isDone = { index: 99, scope: 0 };
  run(...commands, ["gs.ChangeBooleanVariables", { target: 0, targetVariable: isDone, value: 1 }]);
  let frames = 0;
  while (!stage.interpreter.booleanValueOf(isDone) && frames < 500) {
    runFrames(1);
    frames++;
  }
  stage.interpreter.setBooleanValueTo(isDone, false);
  return frames;
}

function toStoredCommands(commands: Step[]): StoredCommand[] {
  return commands.map(([id, params = {}]) => ({ id, params: params as StoredCommand["params"], indent: 0 }));
}
