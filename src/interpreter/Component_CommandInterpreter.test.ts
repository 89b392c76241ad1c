import { afterEach, expect, it, vi } from "vitest";
import { command, createStage, note, runFrames } from "../../tests/testInterpreter";
import type { Object_Picture } from "../objects/Object_Picture";
import { Object_Scene } from "../objects/Object_Scene";
import { provide, type Services } from "../services";
import type { Command } from "./Command";
import { Component_CommandInterpreter } from "./Component_CommandInterpreter";

afterEach(() => vi.restoreAllMocks());

it("passes over a command that fails, and reports it once", () => {
  const error = vi.spyOn(console, "error").mockImplementation(() => {});
  const stage = createStage();
  const commands = [command("gs.Script"), note("goes on")];
  stage.startCommands(commands).update();
  stage.startCommands(commands).update();
  expect(stage.notes).toEqual(["goes on", "goes on"]);
  expect(error).toHaveBeenCalledExactlyOnceWith(expect.stringContaining("gs.Script"), expect.any(TypeError));
});

type Added = Command<{ times: number }> & { runs?: number };

/** Adds a command as a page does. */
function add(id: string, execute: (this: Added) => void): void {
  const { assignCommand } = Component_CommandInterpreter.prototype;
  vi.spyOn(Component_CommandInterpreter.prototype, "assignCommand").mockImplementation(function (
    this: Component_CommandInterpreter,
    command: Command<never>,
  ) {
    assignCommand.call(this, command);
    if (command.id === id) command.execute = execute;
  });
}

it("lets extensions add commands, replace them and call them", () => {
  const stage = createStage();
  const methods = Component_CommandInterpreter.prototype as unknown as Record<string, () => void>;
  add("my.Bark", function () {
    const { interpreter, params } = this;
    interpreter.setNumberValueAtIndex(1, 4, params.times);
    methods.commandListAdd.call({ ...note("bark"), interpreter });
    interpreter.wait(1);
  });
  vi.spyOn(methods, "commandWait").mockImplementation(() => {});

  const interpreter = stage.startCommands([
    command("gs.WaitCommand"),
    command("my.Bark", { times: 3 }),
    note("end"),
  ]);
  interpreter.update();
  expect(stage.notes).toEqual(["bark"]);
  runFrames(2, interpreter);
  expect(stage.notes).toEqual(["bark", "end"]);
  expect(interpreter.numberValueAtIndex(1, 4)).toBe(3);
});

it.each<[string, (this: Added) => void, number, string[]]>([
  [
    "goes on behind the place that it moves to",
    function () {
      this.interpreter.pointer = 1;
    },
    0,
    ["last"],
  ],
  [
    "goes on behind a label",
    function () {
      this.interpreter.jumpToLabel("there");
    },
    0,
    ["last"],
  ],
  [
    "goes on behind the next command of an indent",
    function () {
      this.interpreter.skip(1);
    },
    0,
    ["last"],
  ],
  [
    "waits for what it has started",
    function () {
      this.interpreter.waitForCompletion(null, { waitForCompletion: 1, duration: 30 });
    },
    31,
    ["next", "last"],
  ],
  [
    "runs again when others have spoken, and knows that it did",
    function () {
      this.runs = (this.runs ?? 0) + 1;
      if (this.runs < 3) this.interpreter.waitForMessage();
    },
    4,
    ["next", "last"],
  ],
])("a command of an extension %s", (_name, execute, frameCount, notes) => {
  add("my.Command", execute);
  const stage = createStage();
  const list = [command("my.Command"), note("next"), command("  gs.Label", { name: "there" }), note("last")];
  // Others run the same list: what one keeps is not the other's.
  const interpreters = [stage.startCommands(list), stage.startCommands(list)];
  for (const interpreter of interpreters) runFrames(frameCount, interpreter);
  expect(stage.notes).toEqual([]);
  for (const interpreter of interpreters) interpreter.update();
  expect(stage.notes).toEqual([...notes, ...notes]);
  expect(list[0]).toEqual(command("my.Command"));
});

it("tells a page's own position which command asks for it", () => {
  const func = (_object: object, { row }: { row: number }) => ({ x: 0, y: row * 50 });
  provide({ RecordManager: { system: { objectPositions: [{ func }] } } } as unknown as Partial<Services>);
  const params = { positionType: 0, row: 3 };
  expect(new Component_CommandInterpreter().positionOf({} as Object_Picture, undefined, params)).toEqual({
    x: 0,
    y: 150,
  });
});

it("repeats its commands when it is told to, one round a frame, and carries out a single one", () => {
  const stage = createStage();
  const interpreter = stage.startCommands([note("first"), note("last")]);
  interpreter.repeat = true;
  runFrames(2, interpreter);
  expect(stage.notes).toEqual(["first", "last", "first", "last"]);
  interpreter.executeCommand(1);
  expect([stage.notes.length, interpreter.pointer]).toEqual([5, 2]);
});

it("works on its own scene while another one is shown, and on that one when its own has ended", () => {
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
  stage.scene.disposed = true;
  interpreter.callCommonEvent(0);
  expect(domains()).toEqual(["called", "called"]);
});
