/*
 * Checks what an interpreter does when commands fail, are added or replaced by an extension,
 * repeat, or outlive their scene. Commands run against a stage that collects the texts of executed
 * notes, so the contents and order of `stage.notes` show which commands ran, and by which frame.
 * Extensions are imitated by patching the prototype that the interpreters share, and services are
 * swapped through `provide`.
 */
import { afterEach, expect, it, vi } from "vitest";
import { command, createStage, note, runFrames } from "../../tests/testInterpreter";
import type { Object_Picture } from "../objects/Object_Picture";
import { Object_Scene } from "../objects/Object_Scene";
import { provide, type Services } from "../services";
import type { Command } from "./Command";
import { Component_CommandInterpreter } from "./Component_CommandInterpreter";

// `addCommand` patches the shared prototype; without this reset, its commands and the stubbed
// `commandWait` would leak into later tests.
afterEach(() => vi.restoreAllMocks());

it("a failed command is skipped, and logged once with the name of its scene or common event", () => {
  const error = vi.spyOn(console, "error").mockImplementation(() => {});
  // A function, so that the scene and the event get separate command objects. Errors are
  // remembered per stored object, so a shared list would log only the first name.
  const failing = () => [command("gs.Script"), note("next")];
  const stage = createStage({ events: [{ name: "Load Menu", commands: failing() }] });
  Object.assign(stage.scene, { sceneDocument: { items: { name: "Prologue" } } });
  const interpreter = stage.startCommands(failing());
  interpreter.context.set("scene", stage.scene);
  // Each round runs the failing command of both lists again. Four notes but only two logs show
  // that a repeated failure is skipped silently.
  for (let time = 0; time < 2; time++) {
    interpreter.start();
    interpreter.update();
    interpreter.callCommonEvent(0);
  }
  expect(stage.notes).toEqual(["next", "next", "next", "next"]);
  expect(error.mock.calls).toEqual([
    ['[gs.Script] command 0 of "Prologue" failed and is skipped:', expect.any(TypeError)],
    ['[gs.Script] command 0 of "Load Menu" failed and is skipped:', expect.any(TypeError)],
  ]);
});

type Added = Command<{ times: number }> & { runs?: number };

/** Adds a command in the way a host page does, by replacing `assignCommand`. */
function addCommand(id: string, execute: (this: Added) => void): void {
  const { assignCommand } = Component_CommandInterpreter.prototype;
  vi.spyOn(Component_CommandInterpreter.prototype, "assignCommand").mockImplementation(function (
    this: Component_CommandInterpreter,
    command: Command<never>,
  ) {
    // The original sets `execute` to undefined for an id it does not know, so the extension's
    // function has to be assigned after this call.
    assignCommand.call(this, command);
    if (command.id === id) command.execute = execute;
  });
}

it("extensions can add, replace and call commands", () => {
  const stage = createStage();
  const methods = Component_CommandInterpreter.prototype as unknown as Record<string, () => void>;
  addCommand("my.Bark", function () {
    const { interpreter, params } = this;
    interpreter.setNumberValueAtIndex(1, 4, params.times);
    methods.commandListAdd.call({ ...note("bark"), interpreter });
    interpreter.wait(1);
  });
  // `assignCommand` looks methods up on the interpreter, so it finds this stub. The first command
  // then does not pause, and a single update reaches "my.Bark".
  vi.spyOn(methods, "commandWait").mockImplementation(() => {});

  const interpreter = stage.startCommands([
    command("gs.WaitCommand"),
    command("my.Bark", { times: 3 }),
    note("end"),
  ]);
  interpreter.update();
  expect(stage.notes).toEqual(["bark"]);
  // The first frame counts the wait of 1 down to 0 and returns; the second runs the next command.
  runFrames(2, interpreter);
  expect(stage.notes).toEqual(["bark", "end"]);
  expect(interpreter.numberValueAtIndex(1, 4)).toBe(3);
});

it.each<[string, (this: Added) => void, number, string[]]>([
  [
    "continues after the index that it sets",
    function () {
      // `executeCommand` still adds 1 after the command, so execution goes on at index 2 and
      // "next" is passed over.
      this.interpreter.pointer = 1;
    },
    0,
    ["last"],
  ],
  [
    "continues after the label that it jumps to",
    function () {
      this.interpreter.jumpToLabel("there");
    },
    0,
    ["last"],
  ],
  [
    "continues after the next command with an indent",
    function () {
      // The search stops at the label, index 2, and the usual increment leads to "last" at index
      // 3.
      this.interpreter.skip(1);
    },
    0,
    ["last"],
  ],
  [
    "waits for the duration that it sets",
    function () {
      // One frame runs the command and 30 count down, so the notes appear in the 32nd update.
      this.interpreter.waitForCompletion(null, { waitForCompletion: 1, duration: 30 });
    },
    31,
    ["next", "last"],
  ],
  [
    "runs again after waitForMessage, and keeps its own state",
    function () {
      // The count survives because a retry gets the same runtime command object. Runs happen in
      // frames 1, 3 and 5, with a one-frame pause after each of the first two.
      this.runs = (this.runs ?? 0) + 1;
      if (this.runs < 3) this.interpreter.waitForMessage();
    },
    4,
    ["next", "last"],
  ],
])("an extension's command %s", (_name, execute, frameCount, notes) => {
  addCommand("my.Command", execute);
  const stage = createStage();
  // The label has to be at indent 1 for the `skip(1)` case: without such a command, the pointer
  // would pass the end and "last" would not run.
  const list = [command("my.Command"), note("next"), command("  gs.Label", { name: "there" }), note("last")];
  // Two interpreters run the same list, each with its own state.
  const interpreters = [stage.startCommands(list), stage.startCommands(list)];
  for (const interpreter of interpreters) runFrames(frameCount, interpreter);
  expect(stage.notes).toEqual([]);
  for (const interpreter of interpreters) interpreter.update();
  expect(stage.notes).toEqual([...notes, ...notes]);
  // `execute` and `runs` belong on each interpreter's runtime object; the stored command has to
  // stay unchanged.
  expect(list[0]).toEqual(command("my.Command"));
});

it("a position function of a host page gets the parameters of the command", () => {
  const func = (_object: object, { row }: { row: number }) => ({ x: 0, y: row * 50 });
  provide({ RecordManager: { system: { objectPositions: [{ func }] } } } as unknown as Partial<Services>);
  const params = { positionType: 0, row: 3 };
  expect(new Component_CommandInterpreter().positionOf({} as Object_Picture, undefined, params)).toEqual({
    x: 0,
    y: 150,
  });
});

it("with repeat, the commands restart in every frame; executeCommand runs a single one", () => {
  const stage = createStage();
  const interpreter = stage.startCommands([note("first"), note("last")]);
  interpreter.repeat = true;
  // After "last", the list restarts but the frame ends, so two frames give exactly two passes.
  runFrames(2, interpreter);
  expect(stage.notes).toEqual(["first", "last", "first", "last"]);
  interpreter.executeCommand(1);
  expect([stage.notes.length, interpreter.pointer]).toEqual([5, 2]);
});

it("commands change their own scene or, after that has ended, the current scene", () => {
  const changeDomain = (domain: string) => command("gs.ChangeObjectDomain", { domain });
  const stage = createStage({ events: [{ commands: [changeDomain("called")] }] });
  const shown = new Object_Scene();
  provide({ SceneManager: { scene: shown, nextScene: shown } } as unknown as Partial<Services>);
  Object.assign(stage.GameManager, { scene: shown });
  const interpreter = stage.startCommands([changeDomain("own")]);
  const domains = () => [stage.scene, shown].map(({ behavior }) => behavior.objectDomain);
  interpreter.update();
  expect(domains()).toEqual(["own", ""]);
  interpreter.callCommonEvent(0);
  expect(domains()).toEqual(["called", ""]);
  // The first scene keeps "called" from the previous call, so only the second value shows that the
  // change now goes to the current scene.
  stage.scene.disposed = true;
  interpreter.callCommonEvent(0);
  expect(domains()).toEqual(["called", "called"]);
});
