import { afterAll, beforeAll, expect, it } from "vitest";
import { confirmDialog, loadMenu, saveMenu, titleScreen } from "../../game/geometry";
import { Game, startPlaying, stopPlaying } from "./Game";
import type { GamePage } from "./inPage";
import { boxButton } from "./Player";
import { beginConversation } from "./testScenes";

beforeAll(startPlaying);
afterAll(stopPlaying);

it("a full store and a damaged save are told to the player, and nothing is lost", async () => {
  const game = await Game.open();
  const noticeOf = ({ page }: Game) => page.getByRole("alert").textContent();
  await beginConversation(game);
  await game.press(boxButton("save"));
  await game.arrive("Save Menu");
  await game.press(saveMenu.buttons.slot1);
  await game.frames(10);
  const stored = () =>
    game.page.evaluate(() => Object.entries(localStorage).filter(([key]) => /SaveGame/.test(key)));
  const saved = await stored();
  expect(saved.length).toBeGreaterThan(0);

  await game.page.evaluate(() => {
    Storage.prototype.setItem = () => {
      throw new DOMException("no room", "QuotaExceededError");
    };
  });
  await game.press(saveMenu.buttons.slot1);
  await game.frames(10);
  expect(await noticeOf(game)).toContain("belum tersimpan");
  expect(await stored()).toEqual(saved);

  const later = await game.reopen();
  await later.page.evaluate(() => {
    for (const [key, text] of Object.entries(localStorage)) {
      if (/SaveGame_\d+$/.test(key)) localStorage.setItem(key, text.slice(0, text.length / 2));
    }
  });
  await later.press(titleScreen.buttons.load);
  await later.arrive("Load Menu");
  await later.press(loadMenu.buttons.slot1);
  await later.frames(40);
  await later.press(confirmDialog.yes);
  await later.frames(40);
  expect(await noticeOf(later)).toContain("rusak");
  await later.press(loadMenu.buttons.back);
  await later.arrive("Title Screen");
});

it("a save whose damage shows only when it goes on leads back to the title", async () => {
  const game = await Game.open();
  await beginConversation(game);
  await game.page.evaluate(() => {
    const { GameManager } = globalThis as unknown as GamePage;
    const { encodedObjectStore } = GameManager.prepareSaveGame() as { encodedObjectStore: object[] };
    for (const record of encodedObjectStore) if (record && "animator" in record) record.animator = null;
    GameManager.save(0);
    GameManager.load(0);
  });
  const notice = game.page.getByRole("alert");
  await game.until("the notice", () => document.querySelector("[role=alert]"));
  expect(await notice.textContent()).toContain("rusak");
  await Promise.all([game.page.waitForEvent("load"), notice.click()]);
  await game.arrive("Title Screen");
  expect(game.errors).toEqual([expect.stringContaining("the saved game cannot go on")]);
});
