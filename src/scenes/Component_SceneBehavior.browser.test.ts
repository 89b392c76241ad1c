import { beforeEach, expect, it, vi } from "vitest";
import { openTestScreen } from "../../tests/testScreen";
import { Object_Layout } from "../objects/Object_Layout";
import { GameManager, Graphics, ResourceManager, SceneManager, UIManager } from "../services";

const PICTURE = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"/>')}`;

beforeEach(() => {
  openTestScreen();
  GameManager.initialized = true;
  UIManager.layouts.menu = { type: "ui.FreeLayout", frame: [0, 0, 1280, 720] };
});

/** Runs frames, with time for pictures to arrive in between. */
async function run(frames: number): Promise<void> {
  for (let frame = 0; frame < frames; frame++) {
    SceneManager.update();
    await new Promise((resolve) => setTimeout(resolve));
  }
}

it("builds a scene once, whatever the running scene asks for", async () => {
  const scene = new Object_Layout("menu");
  const build = vi.spyOn(scene.behavior, "prepareVisual");
  SceneManager.switchTo(scene);
  await run(60);
  ResourceManager.getBitmap(PICTURE);
  expect(ResourceManager.resourcesLoaded).toBe(false);
  await run(20);
  expect([build.mock.calls.length, ResourceManager.resourcesLoaded, Graphics.frozen]).toEqual([
    1,
    true,
    false,
  ]);
});

it("takes the loading screen of a scene that was left early along", async () => {
  SceneManager.switchTo(new Object_Layout("menu"));
  SceneManager.update();
  const loadingScreen = SceneManager.scene!.behavior.loadingBackgroundSprite!;
  SceneManager.switchTo(new Object_Layout("menu"));
  await run(60);
  expect(loadingScreen.disposed).toBe(true);
});
