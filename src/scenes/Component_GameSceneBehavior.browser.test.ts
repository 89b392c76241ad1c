import { beforeEach, expect, it } from "vitest";
import { openTestScene, runCommands, saveAndLoad, scene, stepFrames } from "../../tests/testScene";
import { until } from "../../tests/until";
import type { Object_Scene } from "../objects/Object_Scene";
import { DataManager, GameManager, SceneManager } from "../services";

let story: Object_Scene;

beforeEach(() => {
  openTestScene();
  DataManager.getDocument("scene")!.items.commands = [{ id: "gs.Idle", params: {}, indent: 0 }];
  story = scene;
});

/** Runs until the scene that was asked for stands there; tells whether it is the story's. */
async function settle(): Promise<boolean> {
  await until(() => {
    SceneManager.update();
    return SceneManager.scene === SceneManager.nextScene && SceneManager.scene?.phase === "running";
  });
  return SceneManager.scene === story;
}

it("can be saved as soon as it comes back from under another scene, with the time that is left for a choice", async () => {
  runCommands(
    ["vn.ChoiceTimer", { enabled: 1, minutes: 1, seconds: 0 }],
    ["vn.ChangeScene", { scene: { uid: "scene" }, savePrevious: 1 }],
    ["gs.PrepareSaveGame"],
  );
  expect([await settle(), GameManager.saveGame]).toEqual([false, null]);
  SceneManager.returnToPrevious();
  expect([await settle(), GameManager.saveGame]).toEqual([true, expect.anything()]);
  saveAndLoad();
  expect(scene.choiceTimer.behavior.isRunning).toBe(true);
});

it("keeps its log under another scene, whoever opens that, and leaves none to the next one", async () => {
  GameManager.backlog = [{ character: null, message: "Hello", choices: [] }];
  story.behavior.switchGameScene(null as never, { uid: "scene", savePrevious: true });
  await settle();
  expect(GameManager.backlog).toHaveLength(1);
  story.behavior.switchGameScene(null as never, { uid: "scene", clear: true });
  await settle();
  expect(GameManager.backlog).toEqual([]);
});

it("goes on at the time that a timer was set to, though it was saved meanwhile", () => {
  runCommands(
    ["gs.StartTimer", { number: 1, interval: 20, action: { type: 0, data: { label: "late" } } }],
    ["gs.Idle"],
    ["gs.Label", { name: "late" }],
  );
  stepFrames(10);
  saveAndLoad();
  stepFrames(9);
  expect(scene.interpreter.isRunning).toBe(true);
  stepFrames(1);
  expect(scene.interpreter.isRunning).toBe(false);
});
