/*
 * Checks how scenes behave when files are late, missing or damaged, and how they react to menus,
 * keys and interrupting events. Most tests prepare a game, register routes that hold back or
 * change responses, and only then open the title, because a route affects only later requests.
 * Many of these routes read a flag such as `isOffline` at each request, so a test restores the
 * connection by changing the flag. What the player sees is checked through messages, notices and
 * small screenshots.
 */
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
  openWithDocuments,
  readUntilMessage,
  saveAndReload,
  startConversation,
  takeThumbnail,
} from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

/**
 * The scene turns this switch on after "Satu.", which is the condition of the common event below.
 * The event turns it off as its last step, so that its two messages interrupt the scene only once.
 */
const isInterrupted = globalSwitch("Auto Message");

/** Plays a scene up to its first message. After this message, a common event interrupts the scene. */
async function openInterruptedScene(): Promise<Game> {
  const game = await Game.prepare();
  await openWithDocuments(game, {
    scenes: {
      Prologue: [
        callEvent("Show Message Box"),
        showMessage(0, "Satu."),
        setSwitch(isInterrupted, true),
        ...["Dua.", "Tiga.", "Empat.", "Lima."].map((text) => showMessage(0, text)),
      ],
    },
    events: {
      // The game's own versions of these events would change the switch `isInterrupted` during the test.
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

/**
 * Removes a scene from the file with all scenes, so that the game requests the scene's own file. `answer` handles this
 * request.
 */
async function interceptScene(
  game: Game,
  name: StorySceneName,
  answer: (route: Route) => Promise<void>,
): Promise<void> {
  // Both routes must exist before the page requests its data. Tests therefore call this function
  // between `prepare` and `openTitle`.
  const { uid } = storyScenes[name];
  await game.context.route("**/data/scenes.json*", async (route) => {
    const response = await route.fetch();
    // `_` takes the document of the scene, and `others` keeps the rest, which replaces the body of
    // the real response.
    const { [uid]: _, ...others } = await response.json();
    await route.fulfill({ response, json: others });
  });
  await game.context.route(`**/data/${uid}.data*`, answer);
}

async function openSettings(game: Game): Promise<void> {
  // The button stays down for two frames, so that the game can notice the press before the
  // release.
  await game.page.mouse.down({ button: "right" });
  await game.runFrames(2);
  await game.page.mouse.up({ button: "right" });
  await game.waitForScene("Settings Menu");
}

/** Hides the game's notices, because on a busy machine they may appear in a screenshot at any time. */
async function hideNotices(game: Game): Promise<void> {
  await game.page.addStyleTag({ content: "[role=alert] { display: none }" });
}

it("a host page can change from the title screen to a scene by its name", async () => {
  const game = await Game.open();
  await game.page.evaluate(() => {
    // This function runs in the page, where `SceneManager` is a global variable. It can't use
    // variables of the test unless they are passed as arguments.
    const { behavior } = (globalThis as unknown as GamePage).SceneManager.scene!;
    behavior.switchGameScene(null, { name: "Scene 3" });
  });
  await game.waitForScene("Scene 3");
});

it.each(["Scene 1", "Intro Formal"] as const)(
  "Scene 1 waits until its own document and those of the scenes that it calls have loaded: %s",
  async (name) => {
    const game = await Game.prepare();
    let isOffline = true;
    // The route reads `isOffline` again for each request. The game's own repeated request
    // therefore succeeds once the flag is false, without a reload.
    await interceptScene(game, name, (route) => (isOffline ? route.abort() : route.continue()));
    await game.openTitle();
    await game.page.evaluate(() => {
      const { behavior } = (globalThis as unknown as GamePage).SceneManager.scene!;
      behavior.switchGameScene(null, { name: "Scene 1" });
    });
    await game.waitForNotice();
    await game.waitForScene("Scene 1");
    // Within 200 frames, a scene that did not wait would have reached its first message. The scene
    // is already the current one at this point, so its name alone does not prove that it waits.
    await game.runFrames(200);
    expect(await game.lastMessage()).toBeUndefined();
    isOffline = false;
    await game.readUntil("Pak Gilbert");
  },
);

it("a scene waits for the picture of the message box, but not for other pictures", async () => {
  const game = await Game.prepare();
  let isOffline = true;
  await game.context.route("**/msgbox_ground.png*", (route) =>
    isOffline ? route.abort() : route.continue(),
  );
  // The background stays blocked until the end of the test, so the scene can only start if it does
  // not wait for this picture.
  await game.context.route("**/class*", (route) => route.abort());
  await openWithDocuments(game, {
    scenes: {
      Prologue: [changeScene("Scene 1", { keepScene: true })],
      "Scene 1": [changeBackground("class"), callEvent("Show Message Box"), showMessage(0, "Satu.")],
    },
  });
  await game.tapButton(titleScreen.buttons.start);
  await game.waitForNotice();
  const isLoading = () => (globalThis as unknown as GamePage).SceneManager.scene?.loading;
  // The new scene is already current while it loads. Both values are needed to tell a waiting
  // scene from one that has started or has not been reached.
  expect([await game.sceneName(), await game.page.evaluate(isLoading)]).toEqual(["Scene 1", true]);
  isOffline = false;
  await game.waitForScene("Scene 1");
});

it("a picture that loads late appears in the scene that has inherited it, and stays cropped", async () => {
  const game = await Game.prepare();
  let isOffline = true;
  await game.context.route("**/Home*", (route) => (isOffline ? route.abort() : route.continue()));
  // The cropped picture covers only the left half of the screen. If the crop were lost when the
  // file arrives late, the right half would change too.
  const [width, height] = [640, 720];
  await openWithDocuments(game, {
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
  // The notice about the connection must be hidden before the first thumbnail. Otherwise its
  // disappearance would count as a change of the picture.
  await hideNotices(game);
  const before = await takeThumbnail(game);
  isOffline = false;
  /** Returns for the left and the right half of the screen whether the half has changed since `before`. */
  const changedHalves = async () => {
    await game.runFrames(5);
    const after = await takeThumbnail(game);
    // A thumbnail has 128 values per row. Index 200 is in column 200 % 128 = 72, and 72 / 64
    // rounds down to 1, the right half. Column 63 gives 0, the left half.
    const half = (picture: number[], side: number) =>
      picture.filter((_, index) => Math.floor((index % 128) / 64) === side);
    return [0, 1].map((side) => maxDifference(half(after, side), half(before, side)) > 40);
  };
  // The picture arrives at an unknown time after the connection is back, so the test first waits
  // for the left half and then checks both halves.
  await until(async () => (await changedHalves())[0]);
  expect(await changedHalves()).toEqual([true, false]);
});

it("without a connection, screens that were shown before look the same, and a button without its hover picture stays visible", async () => {
  const game = await Game.open();
  const title = await takeThumbnail(game);
  // Only the hover picture is blocked from here on. The other files of the settings menu can still
  // load during its first visit.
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
  // The connection ends only after the title and the settings have each been shown once, so both
  // must now come from what the page already has.
  await game.context.setOffline(true);
  await openSettings();
  const { x, y } = settingsMenu.buttons.title;
  // The point is 90 to the right of and 40 below the button's corner, and both coordinates are
  // halved for the page's mouse. The pointer now rests on the button whose hover picture is
  // blocked.
  await game.page.mouse.move((x + 90) / 2, (y + 40) / 2);
  await game.runFrames(5);
  // `menu` was taken before the mouse moved to this button. A button that vanished for lack of its
  // hover picture would exceed the small tolerance.
  expect(maxDifference(await takeThumbnail(game), menu)).toBeLessThan(12);
  await game.tapButton(settingsMenu.buttons.title);
  await game.runFrames(40);
  await game.tapButton(confirmDialog.yes);
  await game.waitForScene("Title Screen");
  expect(maxDifference(await takeThumbnail(game), title)).toBeLessThan(12);
});

it("the settings open while the scene of a loaded game is missing, and the game continues when the scene arrives", async () => {
  const game = await Game.prepare();
  // The connection works at first, because the scene must load once before it can be saved. It is
  // cut before the game is reopened, so the loaded game refers to a scene that the new page cannot
  // get.
  let isOffline = false;
  await interceptScene(game, "Scene 1", (route) => (isOffline ? route.abort() : route.continue()));
  await game.openTitle();
  await game.tapButton(titleScreen.buttons.start);
  await game.readUntil("Pak Gilbert");
  await game.tapButton(messageBoxButton("save"));
  await game.waitForScene("Save Menu");
  await game.tapButton(saveMenu.buttons.slot1);
  await game.runFrames(10);
  isOffline = true;
  const reopened = await game.reopen();
  await reopened.tapButton(titleScreen.buttons.load);
  await reopened.waitForScene("Load Menu");
  await reopened.tapButton(loadMenu.buttons.slot1);
  await reopened.runFrames(40);
  await reopened.tapButton(confirmDialog.yes);
  await reopened.waitForNotice();
  await reopened.waitForScene("Scene 1");
  // The settings are opened and closed while the scene is still missing. Going back must lead to
  // the waiting scene again, which then has to notice the late document.
  await openSettings(reopened);
  await reopened.tapButton(settingsMenu.buttons.back);
  await reopened.waitForScene("Scene 1");
  isOffline = false;
  await reopened.until("the saved message", findText, "Pak Gilbert");
});

it("a damaged scene shows a notice, and the player can return to the title", async () => {
  const game = await Game.prepare();
  const { uid } = storyScenes.Prologue;
  // The response has the status 200, but its script breaks off after `"uid":`. The request
  // succeeds and only the content is unusable, unlike in the tests that abort the request.
  await interceptScene(game, "Prologue", (route) =>
    route.fulfill({ body: `GS.dataCache['${uid}'] = {"uid":` }),
  );
  await game.openTitle();
  await game.tapButton(titleScreen.buttons.start);
  await game.waitForNotice();
  await game.waitForScene("Prologue");
  await openSettings(game);
  await game.tapButton(settingsMenu.buttons.title);
  await game.runFrames(40);
  await game.tapButton(confirmDialog.yes);
  await game.waitForScene("Title Screen");
  // Ignore repeated errors: on a slow machine, the game requests the scene again and logs the same error.
  const errors = [...new Set(game.errors)];
  expect(errors).toEqual([expect.stringContaining(`document "${uid}" cannot be used`)]);
});

it("a message box that is shown again hides the speaker's name until it has stopped moving", async () => {
  const game = await Game.prepare();
  const { uid } = characters.Alvin;
  const showBox = callEvent("Show Message Box");
  await openWithDocuments(game, {
    scenes: { Prologue: [showBox, showMessage(uid, "Satu."), showBox, showMessage(uid, "Dua.")] },
  });
  await game.tapButton(titleScreen.buttons.start);
  await readUntilMessage(game, "Satu.");
  const isSliding = () => {
    const { scene } = (
      globalThis as unknown as { SceneManager: { scene: { pictures: { offset: { y: number } }[] } } }
    ).SceneManager;
    // Picture 99 is the one whose vertical offset tells whether the box is still moving. It is 0
    // when the box has reached its place.
    return scene.pictures[99]!.offset.y !== 0;
  };
  await game.tap(640, 650);
  // A set keeps the order in which values were first added. The result [true, false] means that
  // the name was visible at first and hidden at least once before "Dua." appeared.
  const named = new Set<boolean>();
  await until(async () => {
    const isNamed = Boolean(await game.page.evaluate(findText, "Alvin"));
    named.add(isNamed);
    // No frame is requested between the two questions to the page, so both are meant to describe
    // the same moment.
    if (isNamed) expect(await game.page.evaluate(isSliding)).toBe(false);
    // Advancing by a single frame per round keeps the short time without a name from being missed.
    await game.runFrames(1);
    return (await game.lastMessage()) === "Dua.";
  });
  expect([...named]).toEqual([true, false]);
  expect(await game.page.evaluate(findText, "Alvin")).not.toBeNull();
});

it("Space hides the interface, a common event pauses the scene, even after saving and loading, and Control skips", async () => {
  let game = await openInterruptedScene();
  const isBoxVisible = () =>
    game.page.evaluate(() => (globalThis as unknown as GamePage).SceneManager.scene!.layout?.visible);

  // Like the mouse button in `openSettings`, the key is held for two frames before it is released.
  await game.page.keyboard.down("Space");
  await game.runFrames(2);
  await game.page.keyboard.up("Space");
  await game.runFrames(2);
  expect(await isBoxVisible()).toBe(false);
  // This tap only shows the interface again. It must not continue to the next message.
  await game.tap(640, 300);
  await game.runFrames(60);
  expect(await isBoxVisible()).toBe(true);
  expect(await game.lastMessage()).toBe("Satu.");

  // The event interrupts after "Satu.". The visit to the save menu must not lose its message, and
  // the reload below must continue inside the event, with "Sela dua.", before the scene goes on.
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
  // While the key is down, the game runs through "Empat." to "Lima." without a tap.
  await game.runFrames(60);
  // The Ctrl key is released in another window, so the page receives no `keyup` event.
  await game.page.evaluate(() => dispatchEvent(new Event("blur")));
  await game.page.evaluate(() => dispatchEvent(new Event("focus")));
  await game.runFrames(2);
  const isSkipping = () => (globalThis as unknown as GamePage).GameManager.tempSettings.skip;
  // "Lima." shows that skipping worked, and false shows that losing the focus has ended it.
  // Without the reset, the game would continue to skip when the player comes back.
  expect([await game.lastMessage(), await game.page.evaluate(isSkipping)]).toEqual(["Lima.", false]);
  expect(game.errors).toEqual([]);
});

it("a notice leads back to the title when the next scene does not exist", async () => {
  const game = await Game.prepare();
  await openWithDocuments(game, { scenes: { Prologue: [changeScene("Scene 1")] } });
  await game.context.route("**/data/start.js*", async (route) => {
    const response = await route.fetch();
    const start = parseStartScript(await response.text());
    // The Prologue still changes to "Scene 1", but its entry is missing from the summaries, so the
    // game cannot find the scene.
    delete start.documents.SUMMARIES!.items[storyScenes["Scene 1"].uid];
    await route.fulfill({ response, body: createStartScript(start) });
  });
  await game.openTitle();
  await game.tapButton(titleScreen.buttons.start);
  const notice = game.page.getByRole("alert");
  await game.until("the notice", () => document.querySelector("[role=alert]"));
  expect(await notice.textContent()).toContain("tidak ditemukan");
  await game.runFrames(60);
  // The wait for the `load` event starts before the click. If it started afterwards, a fast reload
  // could finish unnoticed, and the test would hang.
  await Promise.all([game.page.waitForEvent("load"), notice.click()]);
  await game.waitForScene("Title Screen");
});
