/*
 * Drives the shared `SceneManager` frame by frame and checks which scene is shown, which ones wait
 * and which are disposed, down to the colour of a drawn pixel. Before each test, every name gets a
 * layout in its own colour and a new scene. The tests stack scenes with `open`, make their
 * requests, and then either count frames with `run` or wait with `finishSceneChange`. The scene
 * itself changes in the frame after a request, so a test has to run at least one frame before it
 * looks at the result.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { drawnColor, openTestScreen } from "../../tests/testScreen";
import { until } from "../../tests/until";
import { Audio } from "../engine/audio/Audio";
import { Bitmap } from "../engine/graphics/Bitmap";
import { Application } from "../engine/platform/Application";
import { Object_Layout } from "../objects/Object_Layout";
import {
  AudioManager,
  GameManager,
  Graphics,
  Input,
  RecordManager,
  ResourceManager,
  SceneManager,
  UIManager,
} from "../services";

const [WIDTH, HEIGHT] = [64, 36];
/** Each scene fills the screen with its own colour. */
const colors = {
  title: [200, 0, 0],
  story: [0, 200, 0],
  menu: [0, 0, 200],
  log: [200, 200, 0],
  notes: [0, 200, 200],
};
type Name = keyof typeof colors;
const names = Object.keys(colors) as Name[];
let scenes: Record<Name, Object_Layout>;

beforeEach(() => {
  openTestScreen(WIDTH, HEIGHT);
  GameManager.initialized = true;
  for (const name of names) {
    // The alpha of 255 makes the panel opaque, so that the drawn pixel has exactly the scene's
    // colour.
    const panel = { type: "ui.Panel", frame: [0, 0, WIDTH, HEIGHT], color: [...colors[name], 255] };
    UIManager.layouts[name] = { type: "ui.FreeLayout", frame: [0, 0, WIDTH, HEIGHT], controls: [panel] };
  }
  // Each test needs new scenes, or `disposed` and `loaded` would still be set from an earlier
  // test.
  scenes = Object.fromEntries(names.map((name) => [name, new Object_Layout(name)])) as typeof scenes;
});

function run(frames: number): void {
  for (let frame = 0; frame < frames; frame++) SceneManager.update();
}

/** Runs frames until the requested scene is shown and the transition has ended. */
async function finishSceneChange(): Promise<void> {
  // Each check runs a frame of its own, because `isFadeOut` ends only inside `update`.
  await until(() => {
    run(1);
    return ResourceManager.resourcesLoaded && !SceneManager.isFadeOut && !Graphics.frozen;
  });
  // More than the 20 frames of the default transition, so that a pixel read afterwards shows the
  // finished picture.
  run(30);
}

/** Opens scenes one after the other, so that each one covers the previous one. */
async function open(...path: Name[]): Promise<void> {
  for (const name of path) {
    // `savePrevious` keeps the covered scene: after `open("story", "menu", "log")`, log is current
    // and `previousScenes` is story, menu.
    SceneManager.switchTo(scenes[name], true);
    await finishSceneChange();
  }
}

const nameOf = (scene: unknown): Name | undefined => names.find((name) => scenes[name] === scene);

it("a scene loads after the last one has faded out; the last one is disposed at once", async () => {
  const { title, story } = scenes;
  await open("title");
  // The callback runs after `scene` is set but before the new scene is entered, so the phase is
  // still that of a new scene. A failed expectation in it is thrown through `update` and fails the
  // test.
  const callback = vi.fn(() => expect([SceneManager.scene, story.phase]).toEqual([story, "documents"]));
  SceneManager.switchTo(story, false, callback);
  run(1);
  expect([title.disposed, callback.mock.calls.length]).toEqual([true, 1]);
  // With a duration of 20, this makes 1 + 18 = 19 frames, one short of the whole fade. Until it
  // ends, `update` returns early and the story cannot load.
  run(SceneManager.transitionData.duration - 2);
  expect(story.loaded).toBe(false);
  await finishSceneChange();
  expect([story.loaded, drawnColor(0, 0)]).toEqual([true, colors.story]);
});

it("sounds last until the scene has faded out if it waits under the new one, and otherwise stop at once", async () => {
  const music = { halt: vi.fn() };
  Audio.playbacks.add(music as never);
  await open("story");
  const stopSounds = vi.spyOn(AudioManager, "stopAllSounds");
  SceneManager.switchTo(scenes.menu, true);
  // The sounds stop in `completeFadeOut`, which is not reached one frame before the end of the
  // fade.
  run(SceneManager.transitionData.duration - 1);
  expect(stopSounds).not.toHaveBeenCalled();
  await finishSceneChange();
  expect(stopSounds).toHaveBeenCalledOnce();
  // Disposes the waiting story, so that the next request finds `previousScenes` empty.
  SceneManager.clear();
  expect(music.halt).not.toHaveBeenCalled();
  // Without waiting scenes and without `savePrevious`, `switchTo` resets the audio immediately; no
  // frame has to run.
  SceneManager.switchTo(scenes.title);
  expect(music.halt).toHaveBeenCalledOnce();
  // `Audio.playbacks` outlives the test, so the fake entry has to be taken out again.
  Audio.playbacks.delete(music as never);
});

it("a key that closes a scene does not act in the next one", async () => {
  await open("story", "menu");
  Input.keys[Input.X] = 1;
  SceneManager.returnToPrevious();
  // The returning story is already updated in this frame. `changeScene` clears the input before
  // that.
  run(1);
  expect(Input.press(Input.X)).toBe(false);
});

it("a change of the player's volume applies in the next frame", async () => {
  // `update` leaves out the `AudioManager` as long as the records are not initialized.
  RecordManager.initialized = true;
  await open("title");
  GameManager.settings.bgmVolume = 30;
  run(1);
  expect(AudioManager.generalMusicVolume).toBe(30);
});

interface Outcome {
  shown: Name;
  kept: Name[];
  ended?: Name[];
}

// Each case starts with log shown above story and menu. `ended` follows the order of `names`, not
// the order of disposal.
it.each<[string, () => void, Outcome]>([
  ["a return", () => SceneManager.returnToPrevious(), { shown: "menu", kept: ["story"], ended: ["log"] }],
  [
    "two returns",
    () => {
      SceneManager.returnToPrevious();
      // The first return has taken menu off the stack. The second one replaces it with story, so
      // menu is disposed along with log.
      SceneManager.returnToPrevious();
    },
    { shown: "story", kept: [], ended: ["menu", "log"] },
  ],
  [
    "two scenes on top of the current one",
    () => {
      SceneManager.switchTo(scenes.title, true);
      SceneManager.switchTo(scenes.notes, true);
    },
    { shown: "notes", kept: ["story", "menu", "log"] },
  ],
  [
    "a scene on top, then the current one",
    () => {
      SceneManager.switchTo(scenes.notes, true);
      // Takes log off the stack again and cancels the change. Notes was never entered, so it does
      // not have to be disposed.
      SceneManager.switchTo(scenes.log);
    },
    { shown: "log", kept: ["story", "menu"] },
  ],
  [
    "a scene on top, then a return",
    () => {
      SceneManager.switchTo(scenes.notes, true);
      SceneManager.returnToPrevious();
    },
    { shown: "log", kept: ["story", "menu"] },
  ],
  [
    "a scene on top, and a return while it fades in",
    () => {
      SceneManager.switchTo(scenes.notes, true);
      // Notes is now the current scene but still fading in, so the return disposes it instead of
      // cancelling a request.
      run(5);
      SceneManager.returnToPrevious();
    },
    { shown: "log", kept: ["story", "menu"], ended: ["notes"] },
  ],
  [
    "a return, then the current one",
    () => {
      SceneManager.returnToPrevious();
      // Menu was already taken off the stack by the return; cancelling puts it back.
      SceneManager.switchTo(scenes.log);
    },
    { shown: "log", kept: ["story", "menu"] },
  ],
  [
    "a scene that waits further down",
    () => SceneManager.switchTo(scenes.story),
    { shown: "story", kept: ["menu"], ended: ["log"] },
  ],
  [
    "a new scene, and the end of all waiting scenes",
    () => {
      SceneManager.switchTo(scenes.title);
      // Story and menu are disposed here, log only when the scene changes.
      SceneManager.clear();
    },
    { shown: "title", kept: [], ended: ["story", "menu", "log"] },
  ],
])(
  "%s: the right scene is shown, the others wait or are disposed",
  async (_, request, { shown, kept, ended = [] }) => {
    await open("story", "menu", "log");
    request();
    await finishSceneChange();
    expect([nameOf(SceneManager.scene), SceneManager.previousScenes.map(nameOf)]).toEqual([shown, kept]);
    expect(names.filter((name) => scenes[name].disposed)).toEqual(ended);
    expect(drawnColor(0, 0)).toEqual(colors[shown]);
  },
);

it("a return uses the transition mask that the closed scene has loaded", async () => {
  await open("story", "menu");
  const mask = new Bitmap(WIDTH, HEIGHT);
  const path = "Graphics/Masks/stripes";
  ResourceManager.resourcesByPath[path] = mask;
  // Makes the mask a resource of the current context, which belongs to the closing menu.
  ResourceManager.context.add(path, mask);
  Object.assign(SceneManager.transitionData, { graphic: { name: "stripes" } });
  SceneManager.returnToPrevious();
  // One frame closes menu and starts the transition, which still needs the mask.
  run(1);
  expect(Graphics.transitionData?.transitionBitmap).toBe(mask);
  expect(mask.disposed).toBe(false);
});

it("the app exits after the last scene has faded out", async () => {
  const onExit = vi.fn();
  Application.onExit = onExit;
  await open("title");
  SceneManager.switchTo(null);
  // The fade to the end takes 30 frames, so the app must still be running after 29.
  run(29);
  expect(onExit).not.toHaveBeenCalled();
  // The extra frames also show that the exit is not repeated.
  run(5);
  expect(onExit).toHaveBeenCalledOnce();
});
