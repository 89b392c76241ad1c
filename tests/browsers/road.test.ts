/*
 * Leads a player through the gallery, the story, the settings, a save and a load, once for each
 * key of `engines`. Pictures are kept on the way under fixed names, and judged against Chromium's
 * only after the route is finished. The steps depend on each other: the load in the second half
 * needs the game that the first half put into slot 1.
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
import { boxButton } from "../play/Player";
import { engines } from "./engines";
import { compareWithChromium, keepPicture } from "./pictures";

let server: Awaited<ReturnType<typeof serveGame>>;
beforeAll(async () => {
  server = await serveGame();
});
// Returns the promise of `close`, so that Vitest waits until the server has stopped.
afterAll(() => server.close());

// The keys keep the order in which `engines` lists them, so Chromium is played before the engines
// that are measured against it.
it.each(Object.keys(engines))(
  "a player reads, chooses, looks into the menus, saves and comes back in %s",
  async (engine) => {
    const { player, openTitle, leave } = await engines[engine]!(server.resolvedUrls!.local[0]!);
    const keep = (screen: string) => keepPicture(player, engine, screen);
    try {
      await openTitle();
      await keep("title");
      await player.press(titleScreen.buttons.cg);
      await player.arrive("CG Gallery");
      await keep("gallery");
      await player.press(galleryMenu.buttons.back);
      await player.arrive("Title Screen");

      await player.press(titleScreen.buttons.start);
      await player.arrive("Prologue");
      await player.readUntil("Pak Gilbert");
      await player.frames(90);
      await keep("message");
      await player.press(boxButton("log"));
      await player.frames(30);
      await keep("log");
      await player.tap(640, 300);
      await player.frames(30);
      await player.press(boxButton("settings"));
      await player.arrive("Settings Menu");
      await keep("settings");
      await player.press(settingsMenu.buttons.back);
      await player.arrive("Scene 1");

      // The same text is first waited for and then tapped, so both steps must use this one
      // constant.
      const choice = "Main game. Eh, follow @steven.afk, ya…";
      await player.readUntil(choice);
      await player.frames(60);
      await keep("choice");
      await player.tapText(choice);
      await player.frames(400);
      await player.press(boxButton("save"));
      await player.arrive("Save Menu");
      await player.press(saveMenu.buttons.slot1);
      await player.frames(30);
      await keep("save");
      // Remembered outside the page, because `openTitle` loads the page again and the game's
      // memory is lost.
      const line = await player.lastMessage();

      await openTitle();
      await player.press(titleScreen.buttons.load);
      await player.arrive("Load Menu");
      await keep("load");
      await player.press(loadMenu.buttons.slot1);
      await player.frames(40);
      await keep("question");
      await player.press(confirmDialog.yes);
      await player.arrive("Scene 1");
      await player.frames(90);
      expect(await player.lastMessage()).toBe(line);
      await keep("figures");
    } finally {
      await leave();
    }
    // Letters spaced another way differ by 60, lines that stand a few pixels lower by 130.
    for (const [screen, difference] of Object.entries(await compareWithChromium(engine))) {
      // The limit is exclusive: 89 passes, 90 fails.
      expect(difference, `${screen} looks as in Chromium`).toBeLessThan(90);
    }
  },
);
