import type { Route } from "playwright-core";
import { afterAll, beforeAll, expect, it } from "vitest";
import { flatten } from "../../game/builders/command";
import { callEvent, idle, waitFrames } from "../../game/builders/flow";
import { say } from "../../game/builders/messages";
import { cropPicture, showPicture } from "../../game/builders/pictures";
import { background, changeScene } from "../../game/builders/scenes";
import { setSwitch } from "../../game/builders/values";
import { characters } from "../../game/database/characters";
import { confirmDialog, loadMenu, saveMenu, settingsMenu, titleScreen } from "../../game/geometry";
import { type StorySceneName, storyScenes } from "../../game/names/scenes";
import { globalSwitch } from "../../game/names/variables";
import { readStartScript, writeStartScript } from "../../src/startScript";
import { until } from "../until";
import { Game, startPlaying, stopPlaying } from "./Game";
import { findText, type GamePage } from "./inPage";
import { boxButton } from "./Player";
import { beginConversation, difference, look, readUntilSaid, saveAndComeBack, startWith } from "./testScenes";

beforeAll(startPlaying);
afterAll(stopPlaying);

const isInterrupted = globalSwitch("Auto Message");

/** Plays a scene with an event that interrupts it behind the first message. */
async function openInterruptedScene(): Promise<Game> {
  const game = await Game.open();
  await startWith(game, {
    scenes: {
      Prologue: [
        callEvent("Show Message Box"),
        say(0, "Satu."),
        setSwitch(isInterrupted, true),
        ...["Dua.", "Tiga.", "Empat.", "Lima."].map((text) => say(0, text)),
      ],
    },
    events: {
      // Both write the switch.
      "Update UI": { startCondition: 0, parallel: false },
      "Toggle Auto Message": {
        startCondition: 1,
        parallel: false,
        conditionEnabled: true,
        conditionSwitch: isInterrupted,
        commands: flatten([say(0, "Sela satu."), say(0, "Sela dua."), setSwitch(isInterrupted, false)]),
      },
    },
  });
  await game.tap(950, 220);
  await readUntilSaid(game, "Satu.");
  return game;
}

/** The pack of the scenes lacks one, so the game asks for its own file. */
async function routeScene(
  game: Game,
  name: StorySceneName,
  answer: (route: Route) => Promise<void>,
): Promise<void> {
  const { uid } = storyScenes[name];
  await game.context.route("**/data/scenes.json*", async (route) => {
    const response = await route.fetch();
    const { [uid]: _, ...others } = await response.json();
    await route.fulfill({ response, json: others });
  });
  await game.context.route(`**/data/${uid}.data*`, answer);
}

async function openSettings(game: Game): Promise<void> {
  await game.page.mouse.down({ button: "right" });
  await game.frames(2);
  await game.page.mouse.up({ button: "right" });
  await game.arrive("Settings Menu");
}

/** What the player is told covers a part of the picture, on a busy machine at any time. */
async function hideNotices(game: Game): Promise<void> {
  await game.page.addStyleTag({ content: "[role=alert] { display: none }" });
}

it("leaves the scene that the game starts with for any other", async () => {
  const game = await Game.open();
  await game.page.evaluate(() => {
    const { behavior } = (globalThis as unknown as GamePage).SceneManager.scene!;
    behavior.switchGameScene(null, { name: "Scene 3" });
  });
  await game.arrive("Scene 3");
});

it.each(["Scene 1", "Intro Formal"] as const)(
  "begins a part of the story as soon as its file comes, and those of the scenes that it calls: %s",
  async (name) => {
    const game = await Game.open();
    let isLineGone = true;
    await routeScene(game, name, (route) => (isLineGone ? route.abort() : route.continue()));
    await game.start();
    await game.page.evaluate(() => {
      const { behavior } = (globalThis as unknown as GamePage).SceneManager.scene!;
      behavior.switchGameScene(null, { name: "Scene 1" });
    });
    await game.notice();
    await game.arrive("Scene 1");
    await game.frames(200);
    expect(await game.lastMessage()).toBeUndefined();
    isLineGone = false;
    await game.readUntil("Pak Gilbert");
  },
);

it("begins a part of the story when the line has brought the paper of its words, other pictures or not", async () => {
  const game = await Game.open();
  let isLineGone = true;
  await game.context.route("**/msgbox_ground.png*", (route) =>
    isLineGone ? route.abort() : route.continue(),
  );
  await game.context.route("**/class*", (route) => route.abort());
  await startWith(game, {
    scenes: {
      Prologue: [changeScene("Scene 1", { comeBack: true })],
      "Scene 1": [background("class"), callEvent("Show Message Box"), say(0, "Satu.")],
    },
  });
  await game.press(titleScreen.buttons.start);
  await game.notice();
  const isLoading = () => (globalThis as unknown as GamePage).SceneManager.scene?.loading;
  expect([await game.scene(), await game.page.evaluate(isLoading)]).toEqual(["Scene 1", true]);
  isLineGone = false;
  await game.arrive("Scene 1");
});

it("shows a picture that the line did not bring also in the next scene, and only as much of it as was wanted", async () => {
  const game = await Game.open();
  let isLineGone = true;
  await game.context.route("**/Home*", (route) => (isLineGone ? route.abort() : route.continue()));
  const [width, height] = [640, 720];
  await startWith(game, {
    scenes: {
      Prologue: [
        showPicture(1, "Home", { at: "topLeft", atOnce: true }),
        cropPicture(1, width, height),
        waitFrames(60),
        changeScene("Scene 1", { handOver: true }),
      ],
      "Scene 1": [idle()],
    },
  });
  await game.press(titleScreen.buttons.start);
  await game.arrive("Scene 1");
  await hideNotices(game);
  const before = await look(game);
  isLineGone = false;
  /** In the left half of the screen, and in the right one. */
  const changes = async () => {
    await game.frames(5);
    const after = await look(game);
    const half = (picture: number[], side: number) =>
      picture.filter((_, index) => Math.floor((index % 128) / 64) === side);
    return [0, 1].map((side) => difference(half(after, side), half(before, side)) > 40);
  };
  await until(async () => (await changes())[0]);
  expect(await changes()).toEqual([true, false]);
});

it("shows again, without a line, what has been on the screen before, and a button whose other look never came", async () => {
  const game = await Game.open();
  const title = await look(game);
  await game.context.route("**/Settings_Hover*", (route) => route.abort());
  await beginConversation(game);
  const openSettings = async () => {
    await game.press(boxButton("settings"));
    await game.arrive("Settings Menu");
  };
  await hideNotices(game);
  await openSettings();
  const menu = await look(game);
  await game.press(settingsMenu.buttons.back);
  await game.arrive("Prologue");
  await game.context.setOffline(true);
  await openSettings();
  const { x, y } = settingsMenu.buttons.title;
  await game.page.mouse.move((x + 90) / 2, (y + 40) / 2);
  await game.frames(5);
  expect(difference(await look(game), menu)).toBeLessThan(12);
  await game.press(settingsMenu.buttons.title);
  await game.frames(40);
  await game.press(confirmDialog.yes);
  await game.arrive("Title Screen");
  expect(difference(await look(game), title)).toBeLessThan(12);
});

it("lets who loads a game open the settings until the line brings its scene, and then goes on", async () => {
  const game = await Game.open();
  let isLineGone = false;
  await routeScene(game, "Scene 1", (route) => (isLineGone ? route.abort() : route.continue()));
  await game.start();
  await game.press(titleScreen.buttons.start);
  await game.readUntil("Pak Gilbert");
  await game.press(boxButton("save"));
  await game.arrive("Save Menu");
  await game.press(saveMenu.buttons.slot1);
  await game.frames(10);
  isLineGone = true;
  const next = await game.reopen();
  await next.press(titleScreen.buttons.load);
  await next.arrive("Load Menu");
  await next.press(loadMenu.buttons.slot1);
  await next.frames(40);
  await next.press(confirmDialog.yes);
  await next.notice();
  await next.arrive("Scene 1");
  await openSettings(next);
  await next.press(settingsMenu.buttons.back);
  await next.arrive("Scene 1");
  isLineGone = false;
  await next.until("the saved line", findText, "Pak Gilbert");
});

it("tells that a part of the story is damaged, and leads back to the title", async () => {
  const game = await Game.open();
  const { uid } = storyScenes.Prologue;
  await routeScene(game, "Prologue", (route) => route.fulfill({ body: `GS.dataCache['${uid}'] = {"uid":` }));
  await game.start();
  await game.press(titleScreen.buttons.start);
  await game.notice();
  await game.arrive("Prologue");
  await openSettings(game);
  await game.press(settingsMenu.buttons.title);
  await game.frames(40);
  await game.press(confirmDialog.yes);
  await game.arrive("Title Screen");
  // Who takes long has it read again, in vain.
  const errors = [...new Set(game.errors)];
  expect(errors).toEqual([expect.stringContaining(`document "${uid}" cannot be used`)]);
});

it("takes the speaker's name away with a message box that is shown anew, and brings both back", async () => {
  const game = await Game.open();
  const { uid } = characters.Alvin;
  const showBox = callEvent("Show Message Box");
  await startWith(game, { scenes: { Prologue: [showBox, say(uid, "Satu."), showBox, say(uid, "Dua.")] } });
  await game.press(titleScreen.buttons.start);
  await readUntilSaid(game, "Satu.");
  const isSliding = () => {
    const { scene } = (
      globalThis as unknown as { SceneManager: { scene: { pictures: { offset: { y: number } }[] } } }
    ).SceneManager;
    return scene.pictures[99]!.offset.y !== 0;
  };
  await game.tap(640, 650);
  const named = new Set<boolean>();
  while ((await game.lastMessage()) !== "Dua.") {
    const isNamed = Boolean(await game.page.evaluate(findText, "Alvin"));
    named.add(isNamed);
    if (isNamed) expect(await game.page.evaluate(isSliding)).toBe(false);
    await game.frames(1);
  }
  expect([...named]).toEqual([true, false]);
  expect(await game.page.evaluate(findText, "Alvin")).not.toBeNull();
});

it("hides the interface, holds a scene for an event, also under a menu and after loading, and skips", async () => {
  let game = await openInterruptedScene();
  const isBoxVisible = () =>
    game.page.evaluate(() => (globalThis as unknown as GamePage).SceneManager.scene!.layout?.visible);

  await game.page.keyboard.down("Space");
  await game.frames(2);
  await game.page.keyboard.up("Space");
  await game.frames(2);
  expect(await isBoxVisible()).toBe(false);
  // The tap that brings the interface back does not read on.
  await game.tap(640, 300);
  await game.frames(60);
  expect(await isBoxVisible()).toBe(true);
  expect(await game.lastMessage()).toBe("Satu.");

  await readUntilSaid(game, "Sela satu.");
  await game.press(boxButton("save"));
  await game.arrive("Save Menu");
  await game.tap(saveMenu.buttons.back.x + 20, saveMenu.buttons.back.y + 20);
  await game.arrive("Prologue");
  expect(await game.lastMessage()).toBe("Sela satu.");
  game = await saveAndComeBack(game);
  await readUntilSaid(game, "Sela dua.");
  await readUntilSaid(game, "Tiga.");

  await game.page.keyboard.down("Control");
  await game.frames(60);
  // Another window takes the key's way up.
  await game.page.evaluate(() => dispatchEvent(new Event("blur")));
  await game.page.evaluate(() => dispatchEvent(new Event("focus")));
  await game.frames(2);
  const isSkipping = () => (globalThis as unknown as GamePage).GameManager.tempSettings.skip;
  expect([await game.lastMessage(), await game.page.evaluate(isSkipping)]).toEqual(["Lima.", false]);
  expect(game.errors).toEqual([]);
});

it("leads back to the title when it lacks the scene that the story goes on with", async () => {
  const game = await Game.open();
  await startWith(game, { scenes: { Prologue: [changeScene("Scene 1")] } });
  await game.context.route("**/data/start.js*", async (route) => {
    const response = await route.fetch();
    const start = readStartScript(await response.text());
    delete start.documents.SUMMARIES!.items[storyScenes["Scene 1"].uid];
    await route.fulfill({ response, body: writeStartScript(start) });
  });
  await game.start();
  await game.press(titleScreen.buttons.start);
  const notice = game.page.getByRole("alert");
  await game.until("the notice", () => document.querySelector("[role=alert]"));
  expect(await notice.textContent()).toContain("tidak ditemukan");
  await game.frames(60);
  await Promise.all([game.page.waitForEvent("load"), notice.click()]);
  await game.arrive("Title Screen");
});
