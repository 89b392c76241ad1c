import { expect, it } from "vitest";
import { createGameStage } from "../../tests/testGame";
import { note, runFrames } from "../../tests/testInterpreter";
import type { Command } from "./command";
import { erasePicture, showPicture } from "./pictures";
import { changeBackground } from "./scenes";

it.each<[string, "at once" | "after the fade", Command]>([
  ["a new background", "at once", changeBackground("class")],
  ["a new picture", "at once", showPicture(2, "Home", { at: "topLeft" })],
  ["an erased picture", "at once", erasePicture(1)],
  ["an erased picture with `wait`", "after the fade", erasePicture(1, { wait: true })],
])("the command after %s runs %s", (_, time, fade) => {
  const stage = createGameStage();
  stage.run(showPicture(1, "Home", { at: "topLeft" }));
  stage.startCommands([fade, note("next")]);
  runFrames(20, stage);
  expect(stage.notes).toEqual(time === "at once" ? ["next"] : []);
  runFrames(20, stage);
  expect(stage.notes).toEqual(["next"]);
});
