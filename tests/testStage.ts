import { Component_CommandInterpreter } from "../src/interpreter/Component_CommandInterpreter";
import type { CommandOwner } from "../src/interpreter/Component_CommandValues";
import { Object_Scene } from "../src/objects/Object_Scene";
import { Object_Viewport } from "../src/objects/Object_Viewport";
import type { StoredCommand } from "../src/runtime/documents";
import { positionOperation } from "../src/runtime/objectPositions";
import { GameManager, Graphics, Input, RecordManager, ResourceManager, SceneManager } from "../src/services";
import { Component_InputHandler } from "../src/ui/behaviours/Component_InputHandler";
import { openTestInterface } from "./testInterface";

/** A command by its id, with its parameters. */
export type Step = [id: string, params?: object];

/** The scene that `run` works on. */
export let stage: Object_Scene;

/** Opens an empty game scene without a document: tests give its interpreter commands and count its frames. */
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
  // They are there when the test begins, or a message would wait for them.
  ResourceManager.requestFonts();
}

/** Runs commands in the frame that follows; unless they wait, the last has then been carried out. */
export function run(...commands: Step[]): void {
  stage.commands = toStoredCommands(commands);
  stage.interpreter.object = stage;
  stage.interpreter.start();
  runFrames(1);
}

/** The same at once and beside the commands of the scene that runs, as in a common event. */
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

/** Input first, then objects, commands last, as in the game. */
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

/** Frames until the command behind these has run. */
export function countBlockedFrames(...commands: Step[]): number {
  const done = { index: 99, scope: 0 };
  run(...commands, ["gs.ChangeBooleanVariables", { target: 0, targetVariable: done, value: 1 }]);
  let frames = 0;
  while (!stage.interpreter.booleanValueOf(done) && frames < 500) {
    runFrames(1);
    frames++;
  }
  stage.interpreter.setBooleanValueTo(done, false);
  return frames;
}

function toStoredCommands(commands: Step[]): StoredCommand[] {
  return commands.map(([id, params = {}]) => ({ id, params: params as StoredCommand["params"], indent: 0 }));
}
