/*
 * Runs the built game in a real browser as a host page would embed it, and drives it by taps,
 * touches and keys. Request routes put changed pages in front of the server: two tests replace the
 * page at `/` with the built HTML plus an imitated app and an extra module, and the last one puts
 * the game in an iframe. Routes are registered before the page that needs them is opened. The
 * checks read the game's state through `globalThis` in the page, using types that are only casts
 * and verify nothing at run time.
 */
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
import { openWithConversation, openWithDocuments, readUntilMessage } from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

/** The page's global names that these tests use. */
interface HostPage extends Omit<GamePage, "SceneManager"> {
  /**
   * Replaces the type from `GamePage`, whereas the managers below extend theirs by intersection.
   */
  SceneManager: {
    returnToPrevious(): void;
    scene: {
      pictures: { dstRect: { y: number } }[];
      interpreter: {
        targetMessage(): { textRenderer: { lines: { content: { value: string }[] }[] } };
      };
    };
  };
  /**
   * `numbers` counts from 0 but text codes count from 1, so `{GN:61}` shows `numbers[60]`.
   */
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
  showGreeting(): { isRunning: boolean };
  openCounter(): void;
  coverScreen(): void;
  uncoverScreen(): void;
}

/**
 * Script that imitates the app around the game. It defines the functions that the example in `docs/embedding.md` calls.
 */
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

/** Returns the HTML of the built page, with a fake phone app and the module `hostPage.mjs` added. */
function createHostPage(): string {
  // Takes the first `js` block that starts with `globalThis.$HOSTS`, up to its closing fence. If
  // the document no longer has such a block, `exec` returns null and the destructuring throws.
  const [, example] = /```js\n(globalThis\.\$HOSTS.*?)```/s.exec(readFileSync("docs/embedding.md", "utf8"))!;
  const module = '<script type="module" src="./hostPage.mjs"></script>';
  // The order matters. The classic script comes first in the head, with `shell` defined before the
  // example that uses it. Module scripts run later, in document order, so at the end of the head
  // `hostPage.mjs` follows the modules above it and can read the globals they define.
  return readFileSync(path.join(findBuiltGame(), "index.html"), "utf8")
    .replace("<head>", `<head><script>${shell}${example}</script>`)
    .replace("</head>", `${module}</head>`);
}

/** Returns the visible text of the message, after all text codes have been applied. */
const shownMessage = (game: Game) =>
  game.page.evaluate(() => {
    const { interpreter } = (globalThis as unknown as HostPage).SceneManager.scene;
    // A line consists of several pieces of text. They are joined without a separator, so a line
    // break in the message leaves no trace in the result.
    const { lines } = interpreter.targetMessage().textRenderer;
    return lines.flatMap(({ content }) => content.map(({ value }) => value)).join("");
  });

const counterValue = (game: Game) =>
  game.page.evaluate(() => (globalThis as unknown as HostPage).GameManager.variableStore.numbers[60]);

it("a host page can connect the game to an app, add a text code, commands, a screen and a WebGL drawing, and call the managers", async () => {
  // An iPad may identify as a Mac, so the game must ask the app for the platform.
  const game = await Game.prepare({ userAgent: "Macintosh" });
  const { page } = game;
  // Only the document itself is replaced. Requests for other paths still reach the server, unless
  // one of the routes below matches.
  await page.route(
    ({ pathname }) => pathname === "/",
    (route) => route.fulfill({ contentType: "text/html", body: createHostPage() }),
  );
  await page.route("**/hostPage.mjs", (route) => route.fulfill({ path: "tests/play/hostPage.mjs" }));
  await page.route("**/Audio/Music/tune.wav", (route) => route.fulfill({ body: Buffer.from(createTone(9)) }));
  const addTwo = { id: "page.Count", params: { by: 2 }, indent: 0 };
  const openSaveMenu = { id: "page.Save", params: {}, indent: 0 };
  // The test later reads this picture as `pictures[1]`, because `number` is 1, and expects its `y`
  // to have gone from 0 to 300.
  const pictureParams = {
    number: 1,
    graphic: "HomeThumb",
    position: { x: 40, y: 0 },
    target: { x: 40, y: 300 },
  };
  // Only `indent` is kept from `addTwo`; `id` and `params` are replaced.
  const movePicture = {
    ...addTwo,
    id: "page.MovePicture",
    params: { ...pictureParams, duration: 20, waitForCompletion: 1 },
  };
  // `addTwo` must precede the message that shows the number. The save menu comes after "Selesai.",
  // so the tap on that message opens it, and the last message shows that the story resumes
  // afterwards.
  const story = [
    callEvent("Show Message Box"),
    movePicture,
    addTwo,
    showMessage(0, "{LOUD:dua} = {GN:61}"),
    showMessage(0, "Selesai."),
    openSaveMenu,
    showMessage(0, "Kembali dari menu."),
  ];
  await openWithDocuments(game, { scenes: { Prologue: story } });
  // A handle refers to the live object in the page, so `isRunning` can be read again after the
  // tap. `evaluate` would return only a copy.
  const speaker = await page.evaluateHandle(() => (globalThis as unknown as HostPage).showGreeting());
  const isGreetingLogged = () =>
    (globalThis as unknown as HostPage).GameManager.backlog.at(-1)?.message === "Halo!";
  await game.until("the greeting", isGreetingLogged);
  expect(await speaker.evaluate(({ isRunning }) => isRunning)).toBe(true);
  await game.tap(20, 20);
  await game.runFrames(40);
  expect(await speaker.evaluate(({ isRunning }) => isRunning)).toBe(false);
  await game.tapButton(titleScreen.buttons.start);
  // The awaited text already has the number but still contains the `LOUD` code. Only the text on
  // the screen, checked next, has it applied.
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
    // Save before `openCounter`, so that slot 3 holds the story scene and the counter value 2. The
    // "Kembali" button loads this slot.
    GameManager.prepareSaveGame();
    GameManager.save(3);
    openCounter();
  });
  await game.until("the page's own screen", findText, "Tambah");
  // Losing the context destroys the triangle's buffer and program. The red pixel below therefore
  // also proves that the module created them again.
  await game.setGpuContext("lost");
  await game.setGpuContext("restored");
  await game.runFrames(40);
  const corner = await page.evaluate(() => {
    // The triangle's corners at 1 and 0.8 in clip space cover 128 × 72 game pixels at the top
    // right, from x = 1152 and down to y = 72. The point (1270, 10) lies well inside.
    const { red, green, blue } = (globalThis as unknown as HostPage).Graphics.snapshot().getPixel(1270, 10);
    return [red, green, blue];
  });
  expect(corner).toEqual([255, 0, 0]);
  // The cover takes taps down to y = 360, and "Tambah" is at y = 200, so the first tap leaves the
  // counter at 2. Without the cover, the same tap adds 5 and gives 7. Loading slot 3 then brings
  // back 2.
  await page.evaluate(() => (globalThis as unknown as HostPage).coverScreen());
  await game.tapText("Tambah");
  expect(await counterValue(game)).toBe(2);
  await page.evaluate(() => (globalThis as unknown as HostPage).uncoverScreen());
  await game.tapText("Tambah");
  await game.until("the page's formula", findText, "Jumlah 7");
  await game.tapText("Kembali");
  await game.waitForScene("Prologue");
  expect(await counterValue(game)).toBe(2);
  await readUntilMessage(game, "Selesai.");
  await game.tap(640, 650);
  // This scene consists only of a layout, so it is awaited by the layout's name.
  await game.waitForScene("saveMenuLayout");
  await page.evaluate(() => (globalThis as unknown as HostPage).SceneManager.returnToPrevious());
  await readUntilMessage(game, "Kembali dari menu.");

  const { music, calls } = await page.evaluate(() => {
    const { AudioManager, GameManager, shell } = globalThis as unknown as HostPage;
    GameManager.exit();
    const { playing, volume, duration } = AudioManager.audioBuffersByLayer[1]!;
    return { music: { playing, volume, duration }, calls: shell.calls };
  });
  // The volume 50 passed to `playMusic` is 0.5 here, and the duration is that of the tone from
  // `createTone(9)`.
  expect(music).toEqual({ playing: true, volume: 0.5, duration: 9 });
  // `shell.read` records the path with its `www/` prefix, so this entry shows that the game asked
  // the app for the file.
  expect(calls).toContain("www/data/scenes.json");
  expect(calls.at(-1)).toBe("close");
  expect(game.errors).toEqual([]);
});

/** Module of a host page that runs before the game's documents have loaded. */
const earlyModule = `
  const counts = { size: [Graphics.width, Graphics.height], frames: 0, managerUpdates: 0 };
  const { updateFrame } = gs.Main;
  gs.Main.updateFrame = () => {
    counts.frames++;
    updateFrame();
  };
  GameManager.update = () => counts.managerUpdates++;
  globalThis.$ = counts;
`;

it("a module of a host page can read the screen size at once, wrap every frame, and define its own global `$`", async () => {
  const game = await Game.prepare();
  const { page } = game;
  await page.route(
    ({ pathname }) => pathname === "/",
    (route) => route.fulfill({ contentType: "text/html", body: createHostPage() }),
  );
  await page.route("**/hostPage.mjs", (route) =>
    route.fulfill({ contentType: "text/javascript", body: earlyModule }),
  );
  await game.openTitle();
  const readCounts = () =>
    page.evaluate(
      () =>
        ({ ...(globalThis as unknown as { $: object }).$ }) as {
          size: number[];
          frames: number;
          managerUpdates: number;
        },
    );
  // Frames have already run while the title screen was opening, so only the differences from this
  // first reading are compared.
  const first = await readCounts();
  await game.runFrames(10);
  const { frames, managerUpdates } = await readCounts();
  expect([first.size, frames - first.frames, managerUpdates - first.managerUpdates]).toEqual([
    [1280, 720],
    10,
    10,
  ]);
  expect(game.errors).toEqual([]);
});

/**
 * Playwright sends this function to the page as source text. It can use only its argument and the
 * page's globals, not variables of this module.
 */
const isLastMessage = (message: string) =>
  (globalThis as unknown as GamePage).GameManager.backlog.at(-1)?.message === message;

it("the game in an iframe of another page receives keys after the first touch", async () => {
  const game = await Game.prepare(phone);
  await openWithConversation(game);
  const { page } = game;
  // The iframe fills the viewport, so a point has the same coordinates in the outer page and in
  // the game. The viewport tag below keeps the phone from laying out the page at a wider default
  // width.
  const frame = '<iframe src="./" style="position: fixed; inset: 0; width: 100%; height: 100%; border: 0">';
  await game.context.route("**/around.html", (route) =>
    route.fulfill({
      contentType: "text/html",
      body: `<meta name="viewport" content="width=device-width">${frame}`,
    }),
  );
  await page.goto(new URL("around.html", page.url()).href);
  // The first frame is the outer page, which has no game. A frame can evaluate code but has no
  // viewport size or mouse, so it borrows them from the page to meet `PlayedPage`.
  const [, inner] = page.frames();
  const player = new Player(
    Object.assign(inner!, { viewportSize: () => page.viewportSize(), mouse: page.mouse }),
  );
  await player.waitForScene("Title Screen");
  const { start } = titleScreen.buttons;
  const fingers = await Fingers.of(game);
  // `fingers.tap` would not work here: it runs frames through `game`, which evaluates in the outer
  // page. The frames between touch and lift must come from `player`.
  await fingers.touch("thumb", [start.x + 50, start.y + 25]);
  await player.runFrames(3);
  await fingers.lift();
  await player.waitForScene("Prologue");
  // No touch follows the one on the start button, so "Kalimat 2." appears only if the Enter key of
  // the first round reached the iframe.
  for (const message of ["Kalimat 1.", "Kalimat 2."]) {
    await player.until(message, isLastMessage, message);
    await player.runFrames(60);
    await page.keyboard.down("Enter");
    await player.runFrames(3);
    await page.keyboard.up("Enter");
  }
});
