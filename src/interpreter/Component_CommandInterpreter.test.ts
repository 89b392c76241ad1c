import { afterEach, expect, it, vi } from "vitest";
import { command, createStage, frames, note } from "../../tests/testInterpreter";
import { Object_Scene } from "../objects/Object_Scene";
import { provide, type Services } from "../services";
import type { Command } from "./Command";
import { Component_CommandInterpreter } from "./Component_CommandInterpreter";

afterEach(() => vi.restoreAllMocks());

it("passes over a command that fails, and reports it once", () => {
  const error = vi.spyOn(console, "error").mockImplementation(() => {});
  const stage = createStage();
  const commands = [command("gs.Script"), note("goes on")];
  stage.run(commands).update();
  stage.run(commands).update();
  expect(stage.notes).toEqual(["goes on", "goes on"]);
  expect(error).toHaveBeenCalledExactlyOnceWith(expect.stringContaining("gs.Script"), expect.any(TypeError));
});

it("lets extensions add commands, replace them and call them", () => {
  const stage = createStage();
  const methods = Component_CommandInterpreter.prototype as unknown as Record<string, () => void>;
  const { assignCommand } = Component_CommandInterpreter.prototype;
  vi.spyOn(Component_CommandInterpreter.prototype, "assignCommand").mockImplementation(function (
    this: Component_CommandInterpreter,
    added: Command<never>,
  ) {
    assignCommand.call(this, added);
    if (added.id !== "my.Bark") return;
    added.execute = function () {
      const { interpreter, params } = this as Command<{ times: number }>;
      interpreter.setNumberValueAtIndex(1, 4, params.times);
      methods.commandListAdd.call({ ...note("bark"), interpreter });
      interpreter.wait(1);
    };
  });
  vi.spyOn(methods, "commandWait").mockImplementation(() => {});

  const interpreter = stage.run([command("gs.WaitCommand"), command("my.Bark", { times: 3 }), note("end")]);
  interpreter.update();
  expect(stage.notes).toEqual(["bark"]);
  frames(2, interpreter);
  expect(stage.notes).toEqual(["bark", "end"]);
  expect(interpreter.numberValueAtIndex(1, 4)).toBe(3);
});

it("repeats its commands when it is told to, one round a frame, and carries out a single one", () => {
  const stage = createStage();
  const interpreter = stage.run([note("first"), note("last")]);
  interpreter.repeat = true;
  frames(2, interpreter);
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
  const interpreter = stage.run([changeDomain("own")]);
  const domains = () => [stage.scene, shown].map(({ behavior }) => behavior.objectDomain);
  interpreter.update();
  expect(domains()).toEqual(["own", ""]);
  interpreter.callCommonEvent(0);
  expect(domains()).toEqual(["called", ""]);
  stage.scene.disposed = true;
  interpreter.callCommonEvent(0);
  expect(domains()).toEqual(["called", "called"]);
});
