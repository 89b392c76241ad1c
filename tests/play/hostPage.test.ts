import { readFileSync } from "node:fs";
import path from "node:path";
import { afterAll, beforeAll, expect, it } from "vitest";
import { callEvent } from "../../game/builders/flow";
import { showMessage } from "../../game/builders/messages";
import { titleScreen } from "../../game/geometry";
import { createTone } from "../createTone";
import { findBuiltGame } from "./builtGame";
import { Fingers, phone } from "./fingers";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import { findText, type GamePage } from "./inPage";
import { Player } from "./Player";
import { readUntilMessage, reloadWithConversation, reloadWithDocuments } from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

/** What the page's own scripts reach, beside what all tests use. */
interface HostPage extends Omit<GamePage, "SceneManager"> {
  SceneManager: {
    returnToPrevious(): void;
    scene: {
      pictures: { dstRect: { y: number } }[];
      interpreter: {
        targetMessage(): { textRenderer: { lines: { content: { value: string }[] }[] } };
      };
    };
  };
  GameManager: GamePage["GameManager"] & { variableStore: { numbers: number[] }; exit(): void };
  AudioManager: GamePage["AudioManager"] & {
    playMusic(music: object, fadeInTime: number, layer: number): void;
    audioBuffersByLayer: Record<number, { playing: boolean; volume: number; duration: number }>;
  };
  Graphics: GamePage["Graphics"] & {
    snapshot(): { getPixel(x: number, y: number): { red: number; green: number; blue: number } };
  };
  gs: { ObjectManager: { current: { objectById(id: string): { visible: boolean } | null } } };
  shell: { calls: string[] };
  greet(): { isRunning: boolean };
  openCounter(): void;
  coverScreen(): void;
  uncoverScreen(): void;
}

/** A shell as the example in the README expects it. */
const shell = `
  globalThis.shell = {
    calls: [],
    close: () => shell.calls.push("close"),
    async read(path) {
      shell.calls.push(path);
      return (await fetch(path.replace("www/", ""))).arrayBuffer();
    },
  };
  addEventListener("load", () => dispatchEvent(new Event("shellready")));
`;

/** The built page, with a shell and scripts of its own. */
function composePage(): string {
  const [, example] = /```js\n(globalThis\.\$HOSTS.*?)```/s.exec(readFileSync("README.md", "utf8"))!;
  const own = '<script type="module" src="./hostPage.mjs"></script>';
  return readFileSync(path.join(findBuiltGame(), "index.html"), "utf8")
    .replace("<head>", `<head><script>${shell}${example}</script>`)
    .replace("</head>", `${own}</head>`);
}

/** As the letters read, with all text codes resolved. */
const shownMessage = (game: Game) =>
  game.page.evaluate(() => {
    const { interpreter } = (globalThis as unknown as HostPage).SceneManager.scene;
    const { lines } = interpreter.targetMessage().textRenderer;
    return lines.flatMap(({ content }) => content.map(({ value }) => value)).join("");
  });

const counter = (game: Game) =>
  game.page.evaluate(() => (globalThis as unknown as HostPage).GameManager.variableStore.numbers[60]);

it("lets a page bring its shell, a text code, a command, a screen and a drawing, and use the game's managers", async () => {
  // An iPad calls itself a Mac.
  const game = await Game.open({ userAgent: "Macintosh" });
  const { page } = game;
  await page.route(
    ({ pathname }) => pathname === "/",
    (route) => route.fulfill({ contentType: "text/html", body: composePage() }),
  );
  await page.route("**/hostPage.mjs", (route) => route.fulfill({ path: "tests/play/hostPage.mjs" }));
  await page.route("**/Audio/Music/tune.wav", (route) => route.fulfill({ body: Buffer.from(createTone(9)) }));
  const addTwo = { id: "page.Count", params: { by: 2 }, indent: 0 };
  const openSaveMenu = { id: "page.Save", params: {}, indent: 0 };
  const falling = { number: 1, graphic: "HomeThumb", position: { x: 40, y: 0 }, place: { x: 40, y: 300 } };
  const dropPicture = {
    ...addTwo,
    id: "page.Drop",
    params: { ...falling, duration: 20, waitForCompletion: 1 },
  };
  const story = [
    callEvent("Show Message Box"),
    dropPicture,
    addTwo,
    showMessage(0, "{LOUD:dua} = {GN:61}"),
    showMessage(0, "Selesai."),
    openSaveMenu,
    showMessage(0, "Kembali dari menu."),
  ];
  await reloadWithDocuments(game, { scenes: { Prologue: story } });
  const speaker = await page.evaluateHandle(() => (globalThis as unknown as HostPage).greet());
  const isHeard = () => (globalThis as unknown as HostPage).GameManager.backlog.at(-1)?.message === "Halo!";
  await game.until("the greeting", isHeard);
  expect(await speaker.evaluate(({ isRunning }) => isRunning)).toBe(true);
  await game.tap(20, 20);
  await game.runFrames(40);
  expect(await speaker.evaluate(({ isRunning }) => isRunning)).toBe(false);
  await game.tapButton(titleScreen.buttons.start);
  await readUntilMessage(game, "{LOUD:dua} = 2");
  expect(await shownMessage(game)).toBe("DUA = 2");
  const { y } = await page.evaluate(
    () => (globalThis as unknown as HostPage).SceneManager.scene.pictures[1].dstRect,
  );
  expect(y).toBe(300);
  const isBoxShown = () =>
    (globalThis as unknown as HostPage).gs.ObjectManager.current.objectById("gameMessage")?.visible;
  expect(await page.evaluate(isBoxShown)).toBe(true);

  await page.evaluate(() => {
    const { AudioManager, GameManager, openCounter } = globalThis as unknown as HostPage;
    AudioManager.playMusic({ name: "tune", volume: 50 }, 10, 1);
    GameManager.prepareSaveGame();
    GameManager.save(3);
    openCounter();
  });
  await game.until("the page's own screen", findText, "Tambah");
  await game.setGpuContext("lost");
  await game.setGpuContext("restored");
  await game.runFrames(40);
  const corner = await page.evaluate(() => {
    const { red, green, blue } = (globalThis as unknown as HostPage).Graphics.snapshot().getPixel(1270, 10);
    return [red, green, blue];
  });
  expect(corner).toEqual([255, 0, 0]);
  await page.evaluate(() => (globalThis as unknown as HostPage).coverScreen());
  await game.tapText("Tambah");
  expect(await counter(game)).toBe(2);
  await page.evaluate(() => (globalThis as unknown as HostPage).uncoverScreen());
  await game.tapText("Tambah");
  await game.until("the page's formula", findText, "Jumlah 7");
  await game.tapText("Kembali");
  await game.waitForScene("Prologue");
  expect(await counter(game)).toBe(2);
  await readUntilMessage(game, "Selesai.");
  await game.tap(640, 650);
  await game.waitForScene("saveMenuLayout");
  await page.evaluate(() => (globalThis as unknown as HostPage).SceneManager.returnToPrevious());
  await readUntilMessage(game, "Kembali dari menu.");

  const { music, calls } = await page.evaluate(() => {
    const { AudioManager, GameManager, shell } = globalThis as unknown as HostPage;
    GameManager.exit();
    const { playing, volume, duration } = AudioManager.audioBuffersByLayer[1]!;
    return { music: { playing, volume, duration }, calls: shell.calls };
  });
  expect(music).toEqual({ playing: true, volume: 0.5, duration: 9 });
  expect(calls).toContain("www/data/scenes.json");
  expect(calls.at(-1)).toBe("close");
  expect(game.errors).toEqual([]);
});

/** Runs before the game has its documents. */
const earlyScript = `
  const seen = { size: [Graphics.width, Graphics.height], frames: 0, ofScenes: 0 };
  const { updateFrame } = gs.Main;
  gs.Main.updateFrame = () => {
    seen.frames++;
    updateFrame();
  };
  GameManager.update = () => seen.ofScenes++;
  globalThis.$ = seen;
`;

it("lets a page measure the screen from the start, stand around each frame, and have a short name for its own", async () => {
  const game = await Game.open();
  const { page } = game;
  await page.route(
    ({ pathname }) => pathname === "/",
    (route) => route.fulfill({ contentType: "text/html", body: composePage() }),
  );
  await page.route("**/hostPage.mjs", (route) =>
    route.fulfill({ contentType: "text/javascript", body: earlyScript }),
  );
  await game.openTitle();
  const look = () =>
    page.evaluate(
      () =>
        ({ ...(globalThis as unknown as { $: object }).$ }) as {
          size: number[];
          frames: number;
          ofScenes: number;
        },
    );
  const first = await look();
  await game.runFrames(10);
  const { frames, ofScenes } = await look();
  expect([first.size, frames - first.frames, ofScenes - first.ofScenes]).toEqual([[1280, 720], 10, 10]);
  expect(game.errors).toEqual([]);
});

const isSaid = (message: string) =>
  (globalThis as unknown as GamePage).GameManager.backlog.at(-1)?.message === message;

it("in a frame of another page the game has the keys as soon as it is touched", async () => {
  const game = await Game.open(phone);
  await reloadWithConversation(game);
  const { page } = game;
  const frame = '<iframe src="./" style="position: fixed; inset: 0; width: 100%; height: 100%; border: 0">';
  await game.context.route("**/around.html", (route) =>
    route.fulfill({
      contentType: "text/html",
      body: `<meta name="viewport" content="width=device-width">${frame}`,
    }),
  );
  await page.goto(new URL("around.html", page.url()).href);
  const [, inner] = page.frames();
  const player = new Player(
    Object.assign(inner!, { viewportSize: () => page.viewportSize(), mouse: page.mouse }),
  );
  await player.waitForScene("Title Screen");
  const { start } = titleScreen.buttons;
  const fingers = await Fingers.of(game);
  await fingers.touch("thumb", [start.x + 50, start.y + 25]);
  await player.runFrames(3);
  await fingers.lift();
  await player.waitForScene("Prologue");
  for (const message of ["Kalimat 1.", "Kalimat 2."]) {
    await player.until(message, isSaid, message);
    await player.runFrames(60);
    await page.keyboard.down("Enter");
    await player.runFrames(3);
    await page.keyboard.up("Enter");
  }
});
