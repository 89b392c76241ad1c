/*
 * Plays one fixed route through the built game in a browser of each engine, then checks that its
 * screens look like Chromium's. One server lives as long as the tests of this file, while each
 * test opens and closes its own browser. During the route, `saveScreen` writes pictures to disk,
 * and `compareWithChromium` reads them back after the browser is closed. The message remembered
 * after saving links the two halves of the route: loading has to lead back to it.
 */
import { afterAll, beforeAll, expect, it } from "vitest";
import {
  confirmDialog,
  galleryMenu,
  loadMenu,
  saveMenu,
  settingsMenu,
  titleScreen,
} from "../../game/geometry";
import { serveGame } from "../play/Game";
import { messageBoxButton } from "../play/Player";
import { engines } from "./engines";
import { compareWithChromium, saveScreenshot } from "./screenshots";

let server: Awaited<ReturnType<typeof serveGame>>;
beforeAll(async () => {
  server = await serveGame();
});
afterAll(() => server.close());

/** Names of the engines to test, separated by commas. By default, all are tested. */
const { ENGINES = Object.keys(engines).join() } = process.env;

// Names must match the keys of `engines` exactly, without spaces after the commas. By default
// Chromium comes first, so its screenshots exist when the others are compared. With
// `ENGINES=firefox`, those of an earlier run are used.
it.each(ENGINES.split(","))(
  "the story, the menus, saving and loading work and look the same in %s",
  async (engine) => {
    const { player, openTitle, close: leave } = await engines[engine]!(server.resolvedUrls!.local[0]!);
    // In Firefox, "title" becomes `.cache/browsers/firefox/title.png`. Every file in Chromium's
    // folder needs a counterpart with the same name.
    const saveScreen = (screen: string) => saveScreenshot(player, engine, screen);
    try {
      await openTitle();
      await saveScreen("title");
      await player.tapButton(titleScreen.buttons.cg);
      await player.waitForScene("CG Gallery");
      await saveScreen("gallery");
      await player.tapButton(galleryMenu.buttons.back);
      await player.waitForScene("Title Screen");

      await player.tapButton(titleScreen.buttons.start);
      await player.waitForScene("Prologue");
      await player.readUntil("Pak Gilbert");
      await player.runFrames(90);
      await saveScreen("message");
      await player.tapButton(messageBoxButton("log"));
      await player.runFrames(30);
      await saveScreen("log");
      await player.tap(640, 300);
      await player.runFrames(30);
      await player.tapButton(messageBoxButton("settings"));
      await player.waitForScene("Settings Menu");
      await saveScreen("settings");
      await player.tapButton(settingsMenu.buttons.back);
      await player.waitForScene("Scene 1");

      const choice = "Main game. Eh, follow @steven.afk, ya…";
      await player.readUntil(choice);
      await player.runFrames(60);
      await saveScreen("choice");
      await player.tapText(choice);
      await player.runFrames(400);
      await player.tapButton(messageBoxButton("save"));
      await player.waitForScene("Save Menu");
      await player.tapButton(saveMenu.buttons.slot1);
      await player.runFrames(30);
      await saveScreen("save");
      const message = await player.lastMessage();

      // Loads the page anew, so the saved game has to come from the browser's storage, not from
      // memory.
      await openTitle();
      await player.tapButton(titleScreen.buttons.load);
      await player.waitForScene("Load Menu");
      await saveScreen("load");
      await player.tapButton(loadMenu.buttons.slot1);
      await player.runFrames(40);
      await saveScreen("question");
      await player.tapButton(confirmDialog.yes);
      await player.waitForScene("Scene 1");
      await player.runFrames(90);
      expect(await player.lastMessage()).toBe(message);
      await saveScreen("figures");
    } finally {
      await leave();
    }
    // Differences in brightness, from 0 to 255. Other letter spacing causes 60, which is allowed. Text that is a few
    // pixels too low causes 130.
    for (const [screen, difference] of Object.entries(await compareWithChromium(engine))) {
      // One thumbnail pixel that differs by 90 is enough to fail.
      expect(difference, `difference of "${screen}" from Chromium`).toBeLessThan(90);
    }
  },
);
