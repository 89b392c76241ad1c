/*
 * Drives whole scenes through `SceneManager.update()` by hand, one call per frame, and checks how
 * they load, get built, cover each other and end. A test requests a scene with `switchTo`, which
 * takes effect in a later frame, so it then calls `settle` or `run` before it looks at the result.
 * The tests work on the shared services and namespaces, and `beforeEach` prepares the screen and
 * the `menu` layout again for each of them.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { drawnColor, openTestScreen } from "../../tests/testScreen";
import { until } from "../../tests/until";
import { Component } from "../components/Component";
import { Bitmap } from "../engine/graphics/Bitmap";
import { Platform } from "../engine/platform/Platform";
import { gs, ui } from "../namespaces";
import { Object_Layout } from "../objects/Object_Layout";
import {
  AudioManager,
  GameManager,
  Graphics,
  Input,
  ResourceManager,
  SceneManager,
  UIManager,
} from "../services";
import type { UIDescriptor } from "../ui/framework/descriptors";
import { Component_LayoutSceneBehavior } from "./Component_LayoutSceneBehavior";
import type { Component_SceneActions } from "./Component_SceneActions";

/**
 * An inline image needs no server, but it still loads asynchronously. Right after the request,
 * `resourcesLoaded` is therefore false, which lets a test hold a scene in its loading state.
 */
const PICTURE = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"/>')}`;

/**
 * Red, green and blue parts as `drawnColor` is expected to return them. The panels below use the
 * same values plus an alpha of 255; black means that no panel is visible at that point.
 */
const [BLACK, RED, GREEN, BLUE] = [
  [0, 0, 0],
  [200, 0, 0],
  [0, 200, 0],
  [0, 0, 200],
];

beforeEach(() => {
  openTestScreen();
  GameManager.initialized = true;
  // Assigned anew for each test, because some tests add a component to this entry or replace it.
  UIManager.layouts.menu = { type: "ui.FreeLayout", frame: [0, 0, 1280, 720] };
});

/**
 * Runs synchronously, so no image can finish loading between these frames.
 */
function run(frames: number): void {
  for (let frame = 0; frame < frames; frame++) SceneManager.update();
}

/** Runs frames until the requested scene is visible with all its pictures. */
async function settle(): Promise<void> {
  // The condition itself advances the game by a frame, and the state is read after that frame.
  // Waiting between the attempts gives pending images time to load.
  await until(() => {
    SceneManager.update();
    const { scene, nextScene } = SceneManager;
    return scene === nextScene && ResourceManager.resourcesLoaded && !Graphics.frozen;
  });
  // Wait until the scene has faded in.
  run(30);
}

it("a running scene that requests a picture is not built again", async () => {
  const scene = new Object_Layout("menu");
  // `prepareVisual` is called when the scene is built, so its number of calls is the number of
  // builds.
  const build = vi.spyOn(scene.behavior, "prepareVisual");
  SceneManager.switchTo(scene);
  await settle();
  ResourceManager.getBitmap(PICTURE);
  expect(ResourceManager.resourcesLoaded).toBe(false);
  await settle();
  expect([build.mock.calls.length, ResourceManager.resourcesLoaded, Graphics.frozen]).toEqual([
    1,
    true,
    false,
  ]);
});

it("a scene that is replaced while it is loading disposes its loading screen", async () => {
  SceneManager.switchTo(new Object_Layout("menu"));
  SceneManager.update();
  // One frame is enough to make the new scene current and create its loading sprite. Keep the
  // reference now, because the behavior sets its field to null when it clears the loading screen.
  const loadingScreen = SceneManager.scene!.behavior.loadingBackgroundSprite!;
  SceneManager.switchTo(new Object_Layout("menu"));
  await settle();
  expect(loadingScreen.disposed).toBe(true);
});

it("a host page's screen shows its own loading picture and plays its own music", async () => {
  // The default loading text is drawn only on the web. Without this, the picture would stay in
  // place even if the text could overwrite it.
  vi.spyOn(Platform, "isWeb", "get").mockReturnValue(true);
  const loadingPicture = new Bitmap(8, 8);
  class Component_Guide extends Component_LayoutSceneBehavior {
    override prepareLoadingScreen(): void {
      super.prepareLoadingScreen();
      this.loadingBackgroundSprite!.bitmap = loadingPicture;
    }
    override prepareData(): void {
      super.prepareData();
      this.music = { name: "song" };
      ResourceManager.getBitmap(PICTURE);
    }
  }
  Object.assign(gs, { Component_Guide });
  UIManager.layouts.menu!.component = { className: "Component_Guide" };
  const changeMusic = vi.spyOn(AudioManager, "changeMusic").mockReturnValue();
  const scene = new Object_Layout("menu");
  SceneManager.switchTo(scene);
  // The picture requested in `prepareData` cannot load during these 100 synchronous frames, so
  // `loadingFrames` passes 30, the frame in which the text would be drawn.
  run(100);
  expect(scene.behavior.loadingFrames).toBeGreaterThan(30);
  expect(scene.behavior.loadingBackgroundSprite?.bitmap).toBe(loadingPicture);
  await settle();
  expect(changeMusic).toHaveBeenCalledWith({ name: "song" });
});

it("a scene that was interrupted while it was loading releases all its resources when it ends", async () => {
  const scene = new Object_Layout("menu");
  SceneManager.switchTo(scene);
  SceneManager.update();
  const picture = ResourceManager.getBitmap(PICTURE);
  const loadingScreen = scene.behavior.loadingBackgroundSprite;
  // `true` keeps the first scene, still loading, for `returnToPrevious`. The last `switchTo` omits
  // it, so the first scene ends there.
  SceneManager.switchTo(new Object_Layout("menu"), true);
  await settle();
  SceneManager.returnToPrevious();
  await settle();
  SceneManager.switchTo(new Object_Layout("menu"));
  await settle();
  // A picture or sprite that never existed would give `undefined` and fail here too.
  expect([picture?.disposed, loadingScreen?.disposed]).toEqual([true, true]);
});

it("two open layouts share one controller, which always serves the upper one", async () => {
  const served: (string | null)[] = [];
  class Guide extends Component {
    override update(): void {
      served.push(this.object.id);
    }
  }
  Object.assign(gs, { Component_Guide: Guide });
  UIManager.controllers.guide = { type: "gs.Component_Guide" };
  for (const id of ["menu", "question"]) {
    UIManager.layouts[id] = { type: "ui.FreeLayout", id, frame: [0, 0, 1280, 720], controller: "guide" };
    SceneManager.switchTo(new Object_Layout(id), true);
    await settle();
  }
  const guide = UIManager.controllers.guide;
  SceneManager.returnToPrevious();
  await settle();
  // Keeps an id only where it differs from the one before: menu, menu, question, menu becomes
  // menu, question, menu. The first id is kept because `served[-1]` is undefined.
  expect(served.filter((id, frame) => id !== served[frame - 1])).toEqual(["menu", "question", "menu"]);
  expect(UIManager.controllers.guide).toBe(guide);
});

it("createControl copies the named fields of the sender, but not its constructor or prototype", async () => {
  SceneManager.switchTo(new Object_Layout("menu"));
  await settle();
  class Album {
    pages = 3;
  }
  const sender = { album: new Album(), turn: () => {}, "page one": [1] };
  const control = (SceneManager.scene!.behavior as Component_SceneActions).createControl(sender, {
    descriptor: UIManager.layouts.menu!,
    senderData: [...Object.keys(sender), "constructor", "__proto__"],
  });
  expect(control).toMatchObject(sender);
  expect(control).toBeInstanceOf(ui.Object_FreeLayout);
  expect(control.constructor).toBe(ui.Object_FreeLayout);
});

it("a layout under another one is invisible and ignores taps", async () => {
  const onTap = vi.fn();
  const screen = (x: number, color: number[]): UIDescriptor => ({
    type: "ui.FreeLayout",
    frame: [0, 0, 1280, 720],
    controls: [
      {
        type: "ui.FreeLayout",
        frame: [x, 0, 200, 200],
        controls: [{ type: "ui.Panel", frame: [0, 0, 200, 200], color, action: { name: "answer" } }],
      },
    ],
  });
  const open = async (name: string): Promise<void> => {
    const layout = new Object_Layout(name);
    // Each layout's handler passes its own name, so the calls of `onTap` show which scene received
    // a tap.
    Object.assign(layout.behavior, { answer: () => onTap(name) });
    SceneManager.switchTo(layout, true);
    await settle();
  };
  const tap = (x: number): void => {
    // Press, release and idle each need a frame of their own, because the next step overwrites the
    // state. `buttonUp` is true only in the second step, and the last one leaves the button at 0
    // for the next tap.
    for (const [buttonDown, state] of [
      [true, 1],
      [false, 2],
      [false, 0],
    ] as const) {
      Object.assign(Input.Mouse, { x, y: 100, moved: true, buttonDown, buttonUp: state === 2 });
      Input.Mouse.buttons[Input.Mouse.LEFT] = state;
      run(1);
    }
  };
  UIManager.layouts.menu = screen(0, [0, 200, 0, 255]);
  UIManager.layouts.question = screen(400, [200, 0, 0, 255]);
  await open("menu");
  // Like a dialog, this control is a child of the scene, not of its layout.
  SceneManager.scene?.behavior.createControl(null, { descriptor: screen(800, [0, 0, 200, 255]) });
  run(2);
  // The panels start at x = 0, 400 and 800 and are 200 wide, so these points lie in their centers.
  const colors = () => [100, 500, 900].map((x) => drawnColor(x, 100));
  expect(colors()).toEqual([GREEN, BLACK, BLUE]);
  await open("question");
  expect(colors()).toEqual([BLACK, RED, BLACK]);
  // Only the tap at 500 meets a panel of the upper layout. Those at 100 and 900 fall on panels of
  // the covered scene and must not call `onTap`.
  for (const x of [100, 500, 900]) tap(x);
  SceneManager.returnToPrevious();
  await settle();
  expect(colors()).toEqual([GREEN, BLACK, BLUE]);
  tap(100);
  expect(onTap.mock.calls).toEqual([["question"], ["menu"]]);
});
