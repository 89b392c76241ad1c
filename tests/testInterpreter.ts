/*
 * Gives tests a world of plain-object managers and one scene, in which they advance command
 * interpreters by hand. The stage registers the classes and provides its managers as services
 * before it constructs the scene, and then fills the list of common events. Steps passed to
 * `startCommands` are flattened and given to a new interpreter, which also becomes the scene's.
 * Commands made by `note` write to a list in the stage's variable store, and `stage.notes` reads
 * it back.
 */
import { type Command, flatten, type Steps } from "../game/builders/command";
import { gameDomain } from "../game/names/variables";
import { registerClasses } from "../src/catalogue";
import { Component_CommandInterpreter } from "../src/interpreter/Component_CommandInterpreter";
import type { CommandOwner } from "../src/interpreter/Component_CommandValues";
import { DataOptimizer } from "../src/interpreter/DataOptimizer";
import { gs } from "../src/namespaces";
import type { Object_CommonEvent } from "../src/objects/Object_CommonEvent";
import { Object_Scene } from "../src/objects/Object_Scene";
import type { StoredCommand } from "../src/runtime/documents";
import { GameManager as GameManagerClass } from "../src/runtime/GameManager";
import { createObjectDefaults } from "../src/runtime/objectDefaults";
import type { CommonEventRecord } from "../src/runtime/records";
import { createTempSettings } from "../src/runtime/tempSettings";
import { VariableStore } from "../src/runtime/VariableStore";
import { provide, type Services } from "../src/services";

/** Returns a command. Every two spaces at the start of `id` indent the command by one level. */
export function command(id: string, params: Record<string, unknown> = {}): StoredCommand {
  const name = id.trimStart();
  // The id "  gs.ListAdd" has 12 characters, 10 of them after trimming, so its indent is (12 - 10)
  // / 2 = 1. An odd number of spaces would give a fraction.
  return { id: name, params, indent: (id.length - name.length) / 2 };
}

/** List variable that the game does not use. */
const notes = { index: 9, scope: 1 };

/** Returns a command that appends a value to `stage.notes`, so that tests see which commands ran, in which order. */
export const note = (value: unknown, indent = ""): StoredCommand =>
  command(`${indent}gs.ListAdd`, { listVariable: notes, valueType: 2, stringValue: value });

interface StageData {
  events?: Partial<CommonEventRecord>[];
  /** Commands of each scene, by the scene's uid. */
  scenes?: Record<string, Steps>;
}

/** Provides a scene without graphics, in which tests run interpreters frame by frame. */
export function createStage({ events = [], scenes = {} }: StageData = {}) {
  registerClasses();
  const documents = Object.fromEntries(
    Object.entries(scenes).map(([uid, steps]) => [
      uid,
      { uid, loaded: true, items: { commands: flatten(steps) } },
    ]),
  );
  // The defaults come first, so an event's own `index` and `name` win. A second event without an
  // index becomes "event1", and `RecordManager.commonEvents` below finds it under both "event1"
  // and 1.
  const records = events.map((event, position) => ({ index: `event${position}`, name: "", ...event }));
  const commonEvents: Object_CommonEvent[] = [];
  const GameManager = {
    variableStore: createVariableStore(),
    commonEvents,
    tempSettings: createTempSettings(),
    defaults: createObjectDefaults(),
    inLivePreview: false,
    findCommonEvent: GameManagerClass.prototype.findCommonEvent,
  };
  provide({
    GameManager,
    RecordManager: {
      commonEvents: Object.fromEntries(
        records.flatMap((record, position) => [
          [record.index, record],
          [position, record],
        ]),
      ),
      commonEventsArray: records,
    },
    DataManager: { getDocument: (uid: string) => documents[uid] ?? null },
    $PARAMS: {},
    Graphics: { frameRate: 60 },
    DataOptimizer: new DataOptimizer(),
  } as unknown as Partial<Services>);
  const scene = new Object_Scene();
  provide({ SceneManager: { scene, nextScene: scene } } as unknown as Partial<Services>);
  // `GameManager` already holds this array, so the objects must be pushed into it rather than put
  // in a new one. They keep the order of `records`.
  for (const record of records) {
    commonEvents.push(Object.assign(new gs.Object_CommonEvent(), { record, rid: record.index }));
  }
  return {
    GameManager,
    scene,
    get notes(): unknown[] {
      return GameManager.variableStore.listObjectOf(notes);
    },
    /** Returns a started interpreter. Its first command runs when the test calls `update`. */
    startCommands: (steps: Steps) => startInterpreter(flatten(steps), scene),
  };
}

function createVariableStore(): VariableStore {
  const variableStore = new VariableStore();
  variableStore.setupDomains([gameDomain]);
  return variableStore;
}

function startInterpreter(commands: Command[], scene: Object_Scene): Component_CommandInterpreter {
  const interpreter = new Component_CommandInterpreter();
  interpreter.object = { commands, scene } as unknown as CommandOwner;
  interpreter.context.set("scene", null);
  interpreter.start();
  // Starting commands again replaces the scene's interpreter, so code that updates
  // `scene.interpreter` then drives only the newest one.
  scene.interpreter = interpreter;
  return interpreter;
}

/**
 * Runs exactly `count` updates, even if the commands end earlier. Anything with an `update` method
 * will do, such as an object that updates a whole stage.
 */
export function runFrames(count: number, interpreter: { update(): void }): void {
  for (let frame = 0; frame < count; frame++) interpreter.update();
}
