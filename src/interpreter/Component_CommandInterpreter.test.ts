import { expect, it, vi } from "vitest";
import { command, createStage, note } from "../../tests/testInterpreter";

it("passes over a command that fails, and reports it once", () => {
  const error = vi.spyOn(console, "error").mockImplementation(() => {});
  const stage = createStage();
  const commands = [command("gs.Script"), note("goes on")];
  stage.run(commands).update();
  stage.run(commands).update();
  expect(stage.notes).toEqual(["goes on", "goes on"]);
  expect(error).toHaveBeenCalledExactlyOnceWith(expect.stringContaining("gs.Script"), expect.any(TypeError));
  error.mockRestore();
});
