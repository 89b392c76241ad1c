import { afterAll, beforeAll, expect, it } from "vitest";
import { titleScreen } from "../../game/geometry";
import { Game, startPlaying, stopPlaying } from "./Game";

beforeAll(startPlaying);
afterAll(stopPlaying);

it("starts although the script fails twice, and says what is wrong when it never comes", async () => {
  const game = await Game.open();
  let failures = 2;
  await game.context.route("**/assets/*.js", (route) => (failures-- > 0 ? route.abort() : route.continue()));
  await game.start();
  failures = Number.POSITIVE_INFINITY;
  await game.page.reload();
  const cover = game.page.locator("#cover");
  await expect.poll(() => cover.textContent(), { timeout: 10_000 }).toContain("Tidak ada sambungan");
  failures = 0;
  await cover.click();
  await game.arrive("Title Screen");
});

it("goes on by itself when the line is back, and waits for no font that never comes", async () => {
  const game = await Game.open();
  let isLineCut = true;
  await game.context.route("**/data/*", (route) => (isLineCut ? route.abort() : route.continue()));
  await game.context.route("**/Tinos-Bold.woff", () => {});
  await game.page.reload({ waitUntil: "commit" });
  await game.until("the notice", () => document.body?.textContent?.includes("Tidak ada sambungan"));
  isLineCut = false;
  const sceneAfterAWhile = async () => {
    await game.frames(5);
    return game.scene();
  };
  await expect.poll(sceneAfterAWhile, { timeout: 30_000 }).toBe("Title Screen");
  expect(await game.page.getByRole("alert").count()).toBe(0);
});

it("takes the first tap before the pictures of touched buttons have come", async () => {
  const game = await Game.open();
  await game.context.route("**/titlescreen_hover.png", () => {});
  await game.start();
  await game.press(titleScreen.buttons.start);
  await game.arrive("Prologue");
});

it("tells a player whose browser cannot read the script", async () => {
  const game = await Game.open();
  await game.context.route("**/assets/*.js", (route) =>
    route.fulfill({ contentType: "text/javascript", body: "a script in words to come" }),
  );
  await game.page.reload();
  await expect.poll(() => game.page.locator("#cover").textContent()).toContain("terlalu lama");
});
