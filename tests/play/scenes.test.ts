import type { Route } from "playwright-core";
import { afterAll, beforeAll, expect, it } from "vitest";
import { flatten } from "../../game/builders/command";
import { callEvent, waitForButton, waitFrames } from "../../game/builders/flow";
import { showMessage } from "../../game/builders/messages";
import { cropPicture, showPicture } from "../../game/builders/pictures";
import { changeBackground, changeScene } from "../../game/builders/scenes";
import { setSwitch } from "../../game/builders/values";
import { characters } from "../../game/database/characters";
import { confirmDialog, loadMenu, saveMenu, settingsMenu, titleScreen } from "../../game/geometry";
import { type StorySceneName, storyScenes } from "../../game/names/scenes";
import { globalSwitch } from "../../game/names/variables";
import { createStartScript, parseStartScript } from "../../src/startScript";
import { until } from "../until";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import { findText, type GamePage } from "./inPage";
import { messageBoxButton } from "./Player";
import {
  maxDifference,
  readUntilMessage,
  reloadWithDocuments,
  saveAndReload,
  startConversation,
  takeThumbnail,
} from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

const isInterrupted = globalSwitch("Auto Message");

/** Plays a scene with an event that interrupts it behind the first message. */
async function openInterruptedScene(): Promise<Game> {
  const game = await Game.open();
  await reloadWithDocuments(game, {
    scenes: {
      Prologue: [
        callEvent("Show Message Box"),
        showMessage(0, "Satu."),
        setSwitch(isInterrupted, true),
        ...["Dua.", "Tiga.", "Empat.", "Lima."].map((text) => showMessage(0, text)),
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
        commands: flatten([
          showMessage(0, "Sela satu."),
          showMessage(0, "Sela dua."),
          setSwitch(isInterrupted, false),
        ]),
      },
    },
  });
  await game.tap(950, 220);
  await readUntilMessage(game, "Satu.");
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
  await game.runFrames(2);
  await game.page.mouse.up({ button: "right" });
  await game.waitForScene("Settings Menu");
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
  await game.waitForScene("Scene 3");
});

it.each(["Scene 1", "Intro Formal"] as const)(
  "begins a part of the story as soon as its file comes, and those of the scenes that it calls: %s",
  async (name) => {
    const game = await Game.open();
    let isLineGone = true;
    await routeScene(game, name, (route) => (isLineGone ? route.abort() : route.continue()));
    await game.openTitle();
    await game.page.evaluate(() => {
      const { behavior } = (globalThis as unknown as GamePage).SceneManager.scene!;
      behavior.switchGameScene(null, { name: "Scene 1" });
    });
    await game.waitForNotice();
    await game.waitForScene("Scene 1");
    await game.runFrames(200);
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
  await reloadWithDocuments(game, {
    scenes: {
      Prologue: [changeScene("Scene 1", { keepScene: true })],
      "Scene 1": [changeBackground("class"), callEvent("Show Message Box"), showMessage(0, "Satu.")],
    },
  });
  await game.tapButton(titleScreen.buttons.start);
  await game.waitForNotice();
  const isLoading = () => (globalThis as unknown as GamePage).SceneManager.scene?.loading;
  expect([await game.sceneName(), await game.page.evaluate(isLoading)]).toEqual(["Scene 1", true]);
  isLineGone = false;
  await game.waitForScene("Scene 1");
});

it("shows a picture that the line did not bring also in the next scene, and only as much of it as was wanted", async () => {
  const game = await Game.open();
  let isLineGone = true;
  await game.context.route("**/Home*", (route) => (isLineGone ? route.abort() : route.continue()));
  const [width, height] = [640, 720];
  await reloadWithDocuments(game, {
    scenes: {
      Prologue: [
        showPicture(1, "Home", { at: "topLeft", atOnce: true }),
        cropPicture(1, width, height),
        waitFrames(60),
        changeScene("Scene 1", { keepObjects: true }),
      ],
      "Scene 1": [waitForButton()],
    },
  });
  await game.tapButton(titleScreen.buttons.start);
  await game.waitForScene("Scene 1");
  await hideNotices(game);
  const before = await takeThumbnail(game);
  isLineGone = false;
  /** In the left half of the screen, and in the right one. */
  const changes = async () => {
    await game.runFrames(5);
    const after = await takeThumbnail(game);
    const half = (picture: number[], side: number) =>
      picture.filter((_, index) => Math.floor((index % 128) / 64) === side);
    return [0, 1].map((side) => maxDifference(half(after, side), half(before, side)) > 40);
  };
  await until(async () => (await changes())[0]);
  expect(await changes()).toEqual([true, false]);
});

it("shows again, without a line, what has been on the screen before, and a button whose other look never came", async () => {
  const game = await Game.open();
  const title = await takeThumbnail(game);
  await game.context.route("**/Settings_Hover*", (route) => route.abort());
  await startConversation(game);
  const openSettings = async () => {
    await game.tapButton(messageBoxButton("settings"));
    await game.waitForScene("Settings Menu");
  };
  await hideNotices(game);
  await openSettings();
  const menu = await takeThumbnail(game);
  await game.tapButton(settingsMenu.buttons.back);
  await game.waitForScene("Prologue");
  await game.context.setOffline(true);
  await openSettings();
  const { x, y } = settingsMenu.buttons.title;
  await game.page.mouse.move((x + 90) / 2, (y + 40) / 2);
  await game.runFrames(5);
  expect(maxDifference(await takeThumbnail(game), menu)).toBeLessThan(12);
  await game.tapButton(settingsMenu.buttons.title);
  await game.runFrames(40);
  await game.tapButton(confirmDialog.yes);
  await game.waitForScene("Title Screen");
  expect(maxDifference(await takeThumbnail(game), title)).toBeLessThan(12);
});

it("lets who loads a game open the settings until the line brings its scene, and then goes on", async () => {
  const game = await Game.open();
  let isLineGone = false;
  await routeScene(game, "Scene 1", (route) => (isLineGone ? route.abort() : route.continue()));
  await game.openTitle();
  await game.tapButton(titleScreen.buttons.start);
  await game.readUntil("Pak Gilbert");
  await game.tapButton(messageBoxButton("save"));
  await game.waitForScene("Save Menu");
  await game.tapButton(saveMenu.buttons.slot1);
  await game.runFrames(10);
  isLineGone = true;
  const next = await game.reopen();
  await next.tapButton(titleScreen.buttons.load);
  await next.waitForScene("Load Menu");
  await next.tapButton(loadMenu.buttons.slot1);
  await next.runFrames(40);
  await next.tapButton(confirmDialog.yes);
  await next.waitForNotice();
  await next.waitForScene("Scene 1");
  await openSettings(next);
  await next.tapButton(settingsMenu.buttons.back);
  await next.waitForScene("Scene 1");
  isLineGone = false;
  await next.until("the saved line", findText, "Pak Gilbert");
});

it("tells that a part of the story is damaged, and leads back to the title", async () => {
  const game = await Game.open();
  const { uid } = storyScenes.Prologue;
  await routeScene(game, "Prologue", (route) => route.fulfill({ body: `GS.dataCache['${uid}'] = {"uid":` }));
  await game.openTitle();
  await game.tapButton(titleScreen.buttons.start);
  await game.waitForNotice();
  await game.waitForScene("Prologue");
  await openSettings(game);
  await game.tapButton(settingsMenu.buttons.title);
  await game.runFrames(40);
  await game.tapButton(confirmDialog.yes);
  await game.waitForScene("Title Screen");
  // Who takes long has it read again, in vain.
  const errors = [...new Set(game.errors)];
  expect(errors).toEqual([expect.stringContaining(`document "${uid}" cannot be used`)]);
});

it("takes the speaker's name away with a message box that is shown anew, and brings both back", async () => {
  const game = await Game.open();
  const { uid } = characters.Alvin;
  const showBox = callEvent("Show Message Box");
  await reloadWithDocuments(game, {
    scenes: { Prologue: [showBox, showMessage(uid, "Satu."), showBox, showMessage(uid, "Dua.")] },
  });
  await game.tapButton(titleScreen.buttons.start);
  await readUntilMessage(game, "Satu.");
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
    await game.runFrames(1);
  }
  expect([...named]).toEqual([true, false]);
  expect(await game.page.evaluate(findText, "Alvin")).not.toBeNull();
});

it("hides the interface, holds a scene for an event, also under a menu and after loading, and skips", async () => {
  let game = await openInterruptedScene();
  const isBoxVisible = () =>
    game.page.evaluate(() => (globalThis as unknown as GamePage).SceneManager.scene!.layout?.visible);

  await game.page.keyboard.down("Space");
  await game.runFrames(2);
  await game.page.keyboard.up("Space");
  await game.runFrames(2);
  expect(await isBoxVisible()).toBe(false);
  // The tap that brings the interface back does not read on.
  await game.tap(640, 300);
  await game.runFrames(60);
  expect(await isBoxVisible()).toBe(true);
  expect(await game.lastMessage()).toBe("Satu.");

  await readUntilMessage(game, "Sela satu.");
  await game.tapButton(messageBoxButton("save"));
  await game.waitForScene("Save Menu");
  await game.tap(saveMenu.buttons.back.x + 20, saveMenu.buttons.back.y + 20);
  await game.waitForScene("Prologue");
  expect(await game.lastMessage()).toBe("Sela satu.");
  game = await saveAndReload(game);
  await readUntilMessage(game, "Sela dua.");
  await readUntilMessage(game, "Tiga.");

  await game.page.keyboard.down("Control");
  await game.runFrames(60);
  // Another window takes the key's way up.
  await game.page.evaluate(() => dispatchEvent(new Event("blur")));
  await game.page.evaluate(() => dispatchEvent(new Event("focus")));
  await game.runFrames(2);
  const isSkipping = () => (globalThis as unknown as GamePage).GameManager.tempSettings.skip;
  expect([await game.lastMessage(), await game.page.evaluate(isSkipping)]).toEqual(["Lima.", false]);
  expect(game.errors).toEqual([]);
});

it("leads back to the title when it lacks the scene that the story goes on with", async () => {
  const game = await Game.open();
  await reloadWithDocuments(game, { scenes: { Prologue: [changeScene("Scene 1")] } });
  await game.context.route("**/data/start.js*", async (route) => {
    const response = await route.fetch();
    const start = parseStartScript(await response.text());
    delete start.documents.SUMMARIES!.items[storyScenes["Scene 1"].uid];
    await route.fulfill({ response, body: createStartScript(start) });
  });
  await game.openTitle();
  await game.tapButton(titleScreen.buttons.start);
  const notice = game.page.getByRole("alert");
  await game.until("the notice", () => document.querySelector("[role=alert]"));
  expect(await notice.textContent()).toContain("tidak ditemukan");
  await game.runFrames(60);
  await Promise.all([game.page.waitForEvent("load"), notice.click()]);
  await game.waitForScene("Title Screen");
});
