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

it.each(Object.keys(engines))(
  "a player reads, chooses, looks into the menus, saves and comes back in %s",
  async (engine) => {
    const { player, openTitle, close: leave } = await engines[engine]!(server.resolvedUrls!.local[0]!);
    const keep = (screen: string) => saveScreenshot(player, engine, screen);
    try {
      await openTitle();
      await keep("title");
      await player.tapButton(titleScreen.buttons.cg);
      await player.waitForScene("CG Gallery");
      await keep("gallery");
      await player.tapButton(galleryMenu.buttons.back);
      await player.waitForScene("Title Screen");

      await player.tapButton(titleScreen.buttons.start);
      await player.waitForScene("Prologue");
      await player.readUntil("Pak Gilbert");
      await player.runFrames(90);
      await keep("message");
      await player.tapButton(messageBoxButton("log"));
      await player.runFrames(30);
      await keep("log");
      await player.tap(640, 300);
      await player.runFrames(30);
      await player.tapButton(messageBoxButton("settings"));
      await player.waitForScene("Settings Menu");
      await keep("settings");
      await player.tapButton(settingsMenu.buttons.back);
      await player.waitForScene("Scene 1");

      const choice = "Main game. Eh, follow @steven.afk, ya…";
      await player.readUntil(choice);
      await player.runFrames(60);
      await keep("choice");
      await player.tapText(choice);
      await player.runFrames(400);
      await player.tapButton(messageBoxButton("save"));
      await player.waitForScene("Save Menu");
      await player.tapButton(saveMenu.buttons.slot1);
      await player.runFrames(30);
      await keep("save");
      const line = await player.lastMessage();

      await openTitle();
      await player.tapButton(titleScreen.buttons.load);
      await player.waitForScene("Load Menu");
      await keep("load");
      await player.tapButton(loadMenu.buttons.slot1);
      await player.runFrames(40);
      await keep("question");
      await player.tapButton(confirmDialog.yes);
      await player.waitForScene("Scene 1");
      await player.runFrames(90);
      expect(await player.lastMessage()).toBe(line);
      await keep("figures");
    } finally {
      await leave();
    }
    // Letters spaced another way differ by 60, lines that stand a few pixels lower by 130.
    for (const [screen, difference] of Object.entries(await compareWithChromium(engine))) {
      expect(difference, `${screen} looks as in Chromium`).toBeLessThan(90);
    }
  },
);
