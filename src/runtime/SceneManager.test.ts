/*
 * Tests the order of the scene manager's steps without a screen, using fake scenes and services.
 * The fake scenes write what happens to them into `log`, and `run` returns the entries of just the
 * frames it ran. The fake `Graphics` shares the `screen` object with `startFade`: a freeze lasts
 * until the fade's frames are counted down. Each test gets a new manager, enters its scenes and
 * then checks the log, the stack of waiting scenes or the freeze.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { Application } from "../engine/platform/Application";
import type { SceneObject } from "../objects/stageKinds";
import { provide, type Services } from "../services";
import { createParameters } from "./parameters";
import { SceneManager } from "./SceneManager";

let manager: SceneManager;
let log: string[];
/** Frames until a running fade ends; the screen is frozen until then. */
const screen = { frozen: false, fadeFrames: 0 };

/**
 * Has the members that the manager uses, and is cast because it lacks the rest of a scene.
 */
function createScene(name: string): SceneObject {
  const scene = {
    id: null,
    group: null,
    order: 0,
    active: true,
    disposed: false,
    initialized: false,
    update: () => log.push(`${name} runs`),
    dispose: () => {
      scene.disposed = true;
      log.push(`${name} disposed`);
    },
    behavior: {
      initialize: () => {
        // The manager tells a returning scene from a new one by this flag.
        scene.initialized = true;
      },
      prepareLoadingScreen: () => {},
      show: (isVisible: boolean) => log.push(`${name} ${isVisible ? "shown" : "hidden"}`),
      // Ignores the requested transition and fades for 2 frames, even for the first scene, which
      // the manager enters with a duration of 0.
      transition: () => startFade(2),
    },
  };
  return scene as unknown as SceneObject;
}

function startFade(frames: number): void {
  screen.fadeFrames = frames;
  // A fade of 0 frames ends the freeze immediately, which the manager relies on when it cancels a
  // change.
  if (frames === 0) screen.frozen = false;
}

function run(frames: number): string[] {
  log = [];
  for (let frame = 0; frame < frames; frame++) manager.update();
  // A scene ends the freeze with a transition of its own.
  screen.frozen = false;
  return log;
}

function enter(scene: SceneObject): void {
  manager.switchTo(scene);
  // Two frames of fading, then three in which the scene runs.
  run(5);
}

beforeEach(() => {
  manager = new SceneManager();
  Object.assign(screen, { frozen: false, fadeFrames: 0 });
  const Graphics = {
    // A getter, so that the manager sees the present value and not the one at setup.
    get frozen() {
      return screen.frozen;
    },
    freeze: () => {
      screen.frozen = true;
    },
    update: () => {
      // Counts only a running fade; a freeze without a fade stays until a transition starts.
      if (screen.fadeFrames > 0 && --screen.fadeFrames === 0) screen.frozen = false;
    },
    transition: startFade,
  };
  provide({
    $PARAMS: createParameters(),
    Graphics,
    Input: { clear: () => {} },
    DataManager: { update: () => {} },
    ResourceManager: { update: () => {}, releaseLeftovers: () => {} },
    AudioManager: { stopAllSounds: () => {} },
    RecordManager: { initialized: false },
  } as unknown as Services);
});

describe("SceneManager", () => {
  it("disposes the old scene and runs the new one once the old picture has faded", () => {
    const [title, story] = [createScene("title"), createScene("story")];
    enter(title);
    const callback = vi.fn(() => expect([manager.scene, story.initialized]).toEqual([story, false]));
    manager.switchTo(story, false, callback);
    // This frame also counts the fade down from 2 to 1.
    expect(run(1)).toEqual(["title disposed"]);
    expect(callback).toHaveBeenCalledOnce();
    // `run` has lifted the freeze, so it is restored to let the fade go on. Of the next two
    // frames, the first ends the fade and the second runs the story.
    screen.frozen = true;
    expect(run(2)).toEqual(["story runs"]);
  });

  it("keeps a scene under another one and brings it back as it was", () => {
    const [story, menu] = [createScene("story"), createScene("menu")];
    enter(story);
    manager.switchTo(menu, true);
    expect(run(1)).toEqual(["story hidden"]);
    manager.returnToPrevious();
    // The story runs twice in one frame: once on entering, so that the transition shows its
    // current state, and once in the regular update.
    expect(run(1)).toEqual(["menu disposed", "story shown", "story runs", "story runs"]);
    expect(manager.previousScenes).toEqual([]);
  });

  it("never stacks a scene twice, whatever is asked for in one frame", () => {
    // Here `log` is a scene and hides the list of the same name.
    const [story, menu, log] = [createScene("story"), createScene("menu"), createScene("log")];
    enter(story);
    manager.switchTo(menu, true);
    // Story is still current, so it is taken off the stack and pushed again. Menu was never
    // entered and leaves no trace.
    manager.switchTo(log, true);
    run(1);
    expect([manager.scene, manager.previousScenes]).toEqual([log, [story]]);
  });

  it("ends the scene that a second return of one frame passes over", () => {
    const [story, menu, log] = [createScene("story"), createScene("menu"), createScene("log")];
    enter(story);
    for (const scene of [menu, log]) {
      manager.switchTo(scene, true);
      // Each scene has to be entered fully, since only an initialized scene counts as returning.
      run(5);
    }
    manager.returnToPrevious();
    manager.returnToPrevious();
    run(1);
    expect([manager.scene, manager.previousScenes]).toEqual([story, []]);
    expect([story, menu, log].map(({ disposed }) => disposed)).toEqual([false, true, true]);
  });

  it("keeps the scene below when a return is called off", () => {
    const [story, menu] = [createScene("story"), createScene("menu")];
    enter(story);
    manager.switchTo(menu, true);
    run(5);
    manager.returnToPrevious();
    // Menu is still current, so this cancels the return and puts story back on the stack.
    manager.switchTo(menu);
    run(1);
    expect([manager.scene, manager.previousScenes]).toEqual([menu, [story]]);
  });

  it.each([
    ["names the present scene", (story: SceneObject) => manager.switchTo(story)],
    ["leads back to it", () => manager.returnToPrevious()],
  ])("stays where it is when the last request of a frame %s", (_, request) => {
    const [story, menu] = [createScene("story"), createScene("menu")];
    enter(story);
    manager.switchTo(menu, true);
    request(story);
    // Checked before a frame runs, because cancelling lifts the freeze immediately.
    expect(screen.frozen).toBe(false);
    expect(run(1)).toEqual(["story runs"]);
    expect(manager.previousScenes).toEqual([]);
  });

  it("ends the game when there is no next scene", () => {
    Application.onExit = vi.fn();
    enter(createScene("title"));
    manager.switchTo(null);
    run(1);
    expect(Application.onExit).not.toHaveBeenCalled();
    // Cuts the fade of 30 frames short, so that the next frame completes it and exits.
    startFade(0);
    run(1);
    expect(Application.onExit).toHaveBeenCalledOnce();
  });
});
