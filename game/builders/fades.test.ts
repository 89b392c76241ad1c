/*
 * Runs built commands on a test stage and checks how visual changes and the command list overlap
 * in time. A note queued behind a command shows when the list moved on, and stage objects show
 * what is still visible.
 */
import { expect, it } from "vitest";
import { RecordManager } from "../../src/services";
import { createGameStage } from "../../tests/testGame";
import { note, runFrames } from "../../tests/testInterpreter";
import type { Command } from "./command";
import { erasePicture, showPicture } from "./pictures";
import { changeBackground, showCharacter } from "./scenes";
import { fadeTextOut, removeText, showText } from "./texts";

it.each<[string, "at once" | "after the fade", Command]>([
  ["a new background", "at once", changeBackground("class")],
  ["a new picture", "at once", showPicture(2, "Home", { at: "topLeft" })],
  ["an erased picture", "at once", erasePicture(1)],
  ["an erased picture with `wait`", "after the fade", erasePicture(1, { wait: true })],
])("the command after %s runs %s", (_, time, fade) => {
  const stage = createGameStage();
  // Picture 1 must exist first, so that the erasing cases have something to fade.
  stage.run(showPicture(1, "Home", { at: "topLeft" }));
  stage.startCommands([fade, note("next")]);
  // Frame 20 lies within the fade and frame 40 after it, so only a waiting command still holds
  // back the note.
  runFrames(20, stage);
  expect(stage.notes).toEqual(time === "at once" ? ["next"] : []);
  runFrames(20, stage);
  expect(stage.notes).toEqual(["next"]);
});

it("a removed text disappears at once, and a faded text does not", () => {
  const stage = createGameStage();
  const isShown = (removal: Command) => {
    stage.run(showText(0, "Julius", { at: { x: 0, y: 0 } }));
    stage.startCommands([removal]);
    // Two frames are enough for a removal but end before a fade does.
    runFrames(2, stage);
    return Boolean(stage.scene.texts[0]);
  };
  expect([isShown(removeText(0)), isShown(fadeTextOut(0))]).toEqual([false, true]);
});

it("the scene waits until a character has faded in at the given position, and not mirrored", () => {
  const stage = createGameStage();
  // The stage needs a record for the character "X"; this replaces both tables on the shared
  // manager.
  Object.assign(RecordManager, { characters: { X: { index: "X", name: "X" } }, characterExpressions: {} });
  stage.startCommands([showCharacter("X", { x: 100, y: 50 }, { softEasing: true }), note("next")]);
  runFrames(20, stage);
  expect(stage.scene.characters).toMatchObject([{ dstRect: { x: 100, y: 50 }, mirror: false }]);
  expect(stage.notes).toEqual([]);
  runFrames(40, stage);
  expect(stage.notes).toEqual(["next"]);
});
