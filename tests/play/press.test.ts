import { afterAll, beforeAll, expect, it } from "vitest";
import { showMenu } from "../../game/builders/choices";
import { callEvent } from "../../game/builders/flow";
import { showMessage } from "../../game/builders/messages";
import {
  choiceMenu,
  confirmDialog,
  messageBox,
  type Rect,
  settingsMenu,
  titleScreen,
} from "../../game/geometry";
import { seededRandom } from "../seededRandom";
import { Fingers, type Point, phone } from "./fingers";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import { findText, type GamePage, isSceneReady } from "./inPage";
import { messageBoxButton } from "./Player";
import { maxDifference, reloadWithDocuments, startConversation, takeThumbnail } from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

interface Page {
  GameManager: { settings: object; tempSettings: { skip: boolean }; backlog: object[] };
  SceneManager: {
    objectById(id: string): { behavior?: object } | null;
    scene: { sceneDocument: { items: { name: string } }; pictures: (object | null)[] };
  };
  Input: { Mouse: { buttons: Uint8Array } };
}

/** All that a press could change here. */
const stateOf = (game: Game) =>
  game.page.evaluate(() => {
    const { GameManager, Input, SceneManager } = globalThis as unknown as Page;
    return {
      scene: SceneManager.scene.sceneDocument.items.name,
      settings: JSON.stringify(GameManager.settings),
      isSkipping: GameManager.tempSettings.skip,
      messages: GameManager.backlog.length,
      isLogOpen: SceneManager.objectById("backlog") !== null,
      isDialogOpen: Boolean(SceneManager.scene.pictures[11]),
      heldButtons: [...Input.Mouse.buttons].filter(Boolean).length,
    };
  });

const centre = ({ x, y, width, height }: Rect): Point => [x + width / 2, y + height / 2];
const nowhere: Point = [640, 300];

async function openStory(): Promise<{ game: Game; fingers: Fingers }> {
  const game = await Game.open(phone);
  await startConversation(game);
  await game.runFrames(60);
  return { game, fingers: await Fingers.of(game) };
}

it("the log takes every tap, and closes; whoever pulls it does not tap", async () => {
  const { game, fingers } = await openStory();
  const before = await stateOf(game);
  for (const frames of [0, 1, 2, 3]) {
    await fingers.tap(centre(messageBoxButton("log")), frames);
    await game.runFrames(frames);
    const open = { ...before, isLogOpen: true };
    expect(await stateOf(game)).toEqual(open);
    await fingers.drag(nowhere, [640, 400], frames);
    await fingers.tapWithTwoFingers(nowhere, frames);
    expect(await stateOf(game)).toEqual(open);
    // Hidden buttons stand there.
    await fingers.tap(centre(messageBoxButton(frames % 2 ? "save" : "skip")), frames);
    await game.runFrames(5);
    expect(await stateOf(game)).toEqual(before);
  }
  expect(game.errors).toEqual([]);
});

it("a dialog keeps everything beneath it from the fingers", async () => {
  const { game, fingers } = await openStory();
  await fingers.tapWithTwoFingers(nowhere, 3);
  await game.waitForScene("Settings Menu");
  const before = await stateOf(game);
  const { track } = settingsMenu.sliders.autoMessageTime;
  const farRight: Point = [track.x + 270, track.y + 8];
  await fingers.tap(centre(settingsMenu.buttons.title), 2);
  await game.runFrames(40);
  const open = { ...before, isDialogOpen: true };
  for (const frames of [1, 2]) {
    await fingers.tap(farRight, frames);
    await fingers.drag(centre(track), farRight, frames);
    await fingers.tap(centre(settingsMenu.buttons.skip_choices), frames);
    await fingers.tapWithTwoFingers(nowhere, frames);
    expect(await stateOf(game)).toEqual(open);
  }
  // The track reaches under "Tidak".
  await fingers.tap([confirmDialog.no.x + 130, track.y + 8], 3);
  await game.runFrames(40);
  expect(await stateOf(game)).toEqual(before);
  await fingers.tap(farRight, 3);
  expect((await stateOf(game)).settings).not.toBe(before.settings);
  expect(game.errors).toEqual([]);
});

it("a second tap, still down when the menu has faded in, moves no slider that has come under the finger", async () => {
  const game = await Game.open(phone);
  const fingers = await Fingers.of(game);
  const { settings } = await stateOf(game);
  const { track } = settingsMenu.sliders.textSpeed;
  const place: Point = [centre(titleScreen.buttons.options)[0], centre(track)[1]];
  await fingers.tap(place, 2);
  await game.until("the menu that fades in", () => {
    const { Graphics, SceneManager } = globalThis as unknown as GamePage;
    return Graphics.frozen && SceneManager.scene?.sceneDocument?.items.name === "Settings Menu";
  });
  await fingers.touch("thumb", place);
  await game.waitForScene("Settings Menu");
  await fingers.lift();
  await game.runFrames(5);
  expect((await stateOf(game)).settings).toBe(settings);
  await fingers.tap(place, 2);
  expect((await stateOf(game)).settings).not.toBe(settings);
});

it("two fingers that tap while a menu loads open no other one over it", async () => {
  const game = await Game.open(phone);
  const fingers = await Fingers.of(game);
  let bringPicture = (): void => {};
  const isThere = new Promise<void>((resolve) => {
    bringPicture = resolve;
  });
  await game.context.route("**/SaveGame_Idle*", async (route) => {
    await isThere;
    await route.continue();
  });
  await startConversation(game);
  await game.tapButton(messageBoxButton("save"));
  const isLoading = (): boolean => {
    const { Graphics, SceneManager } = globalThis as unknown as GamePage;
    return SceneManager.scene!.loading && !Graphics.frozen;
  };
  await game.until("the loading screen", isLoading);
  await fingers.tapWithTwoFingers(nowhere, 2);
  bringPicture();
  await game.until("a menu", () => !(globalThis as unknown as GamePage).SceneManager.scene!.loading);
  await game.runFrames(100);
  expect(await game.sceneName()).toBe("Save Menu");
});

it("a tap on an option counts that a hanging phone hears of right behind one on a slider", async () => {
  const game = await Game.open(phone);
  const fingers = await Fingers.of(game);
  await game.tapButton(titleScreen.buttons.options);
  await game.waitForScene("Settings Menu");
  const { buttons, sliders } = settingsMenu;
  await fingers.touch("thumb", centre(sliders.musicVolume.track));
  await game.runFrames(2);
  await fingers.lift();
  await fingers.tap(centre(buttons.skipmsg_seen_msg), 0);
  const { settings } = await stateOf(game);
  expect(JSON.parse(settings)).toMatchObject({ bgmVolume: 50, allowSkipUnreadMessages: false });
});

it("a hand beside the picture changes nothing, and Space hides all that lies over the picture", async () => {
  const { game, fingers } = await openStory();
  const { messages } = await stateOf(game);
  const scene = await takeThumbnail(game);
  await fingers.touch("other", [-60, 500]);
  await fingers.tap(nowhere, 3);
  await game.runFrames(200);
  expect(await stateOf(game)).toMatchObject({ scene: "Prologue", messages: messages + 1 });
  const strike = async (key: string): Promise<void> => {
    await game.page.keyboard.down(key);
    await game.runFrames(3);
    await game.page.keyboard.up(key);
    await game.runFrames(3);
  };
  for (const bringBack of [() => fingers.tap(nowhere, 2), () => strike("Enter")]) {
    await strike("Space");
    expect(maxDifference(await takeThumbnail(game), scene)).toBeGreaterThan(40);
    await bringBack();
    expect(await stateOf(game)).toMatchObject({ messages: messages + 1 });
  }
  expect(game.errors).toEqual([]);
});

it("a thumb that rests on the picture holds the phone, and the other hand plays on", async () => {
  const { game, fingers } = await openStory();
  const { messages } = await stateOf(game);
  await fingers.touch("other", [12, 400]);
  await game.runFrames(40);
  for (const frames of [0, 1]) {
    await fingers.touch("thumb", nowhere);
    await game.runFrames(frames);
    await fingers.lift("thumb");
    await game.runFrames(200 + frames);
    expect(await stateOf(game)).toMatchObject({ scene: "Prologue", messages: messages + frames + 1 });
  }
  await fingers.lift();
  await game.runFrames(60);
  // One that has only just come makes two fingers with the tap, until that has been gone for a while.
  await fingers.touch("other", [12, 400]);
  await game.runFrames(10);
  await fingers.touch("thumb", nowhere);
  await fingers.lift("thumb");
  await game.runFrames(40);
  await fingers.lift();
  await game.runFrames(60);
  expect(await stateOf(game)).toMatchObject({ scene: "Prologue", messages: messages + 2 });
  expect(game.errors).toEqual([]);
});

it("a tap that stops the skipping, or was meant for the menu that loads, answers no question that has only just come", async () => {
  const game = await Game.open();
  const rows = ["Satu", "Dua"].map((text) => ({ text, sceneUid: "" }));
  const lines = Array.from({ length: 8 }, (_, index) => showMessage(0, `Kalimat ${index}.`));
  const scenes = {
    Prologue: [callEvent("Show Message Box"), lines, showMenu(rows), showMessage(0, "Terpilih.")],
  };
  await reloadWithDocuments(game, { scenes });
  await game.tapButton(titleScreen.buttons.start);
  await game.waitForScene("Prologue");
  await game.tapButton(messageBoxButton("skip"));
  await game.until("the last row", findText, "Dua");
  const { x, y } = (await game.page.evaluate(findText, "Satu"))!;
  for (let taps = 0; taps < 2; taps++) await game.tap(x, y);
  await game.runFrames(60);
  expect(await game.lastMessage()).toBe("Kalimat 7.");
  await game.page.evaluate(() => {
    const { GameManager } = globalThis as unknown as GamePage;
    GameManager.prepareSaveGame();
    GameManager.save(0);
  });
  await game.openTitle();
  await game.page.evaluate(() => (globalThis as unknown as GamePage).GameManager.load(0));
  await game.until("the loaded scene", isSceneReady, "Prologue");
  await game.tap(x, y);
  await game.runFrames(60);
  expect(await game.lastMessage()).toBe("Kalimat 7.");
  await game.tap(x, y);
  await game.until("the answer", () => (globalThis as unknown as Page).GameManager.backlog.length > 8);
});

/** More of them on request: GESTURES=1000, with --testTimeout 0. */
const gestures = Number(process.env.GESTURES ?? 48);
const fingertip = 24;
const isNear = ({ x, y, width, height }: Rect, [px, py]: Point): boolean =>
  px > x - fingertip && px < x + width + fingertip && py > y - fingertip && py < y + height + fingertip;

it("whatever fingers do reaches only the topmost thing, and leaves no button down", async () => {
  const game = await Game.open(phone);
  const nextNumber = seededRandom(14);
  const random = (limit: number): number => Math.floor(nextNumber() * limit);
  const fingers = await Fingers.of(game);
  const place = (): Point => [random(1280), random(720)];

  /**
   * Makes random gestures, but taps no button and pulls no knob; each must leave the game as it is, or as `afterTap`
   * makes it.
   */
  const play = async (buttons: Rect[], knobs: Rect[], afterTap?: () => Promise<void>): Promise<void> => {
    const before = await stateOf(game);
    for (let gesture = 0; gesture < gestures / 4; gesture++) {
      const [from, to, frames] = [place(), place(), random(4)];
      const kind = random(before.scene === "Settings Menu" || afterTap ? 3 : 2);
      const isShort = Math.hypot(from[0] - to[0], from[1] - to[1]) < 60;
      if ([...(kind === 0 ? buttons : []), ...knobs].some((area) => isNear(area, from)) || isShort) continue;
      if (kind === 0) await fingers.tap(from, frames);
      if (kind === 1) await fingers.drag(from, to, frames);
      if (kind === 2) await fingers.tapWithTwoFingers(from, frames);
      if (kind === 0) await afterTap?.();
      const what = `${["tap", "drag", "two fingers"][kind]} at ${from} to ${to}, ${frames} frames`;
      expect({ what, ...(await stateOf(game)) }).toEqual({ what, ...before });
    }
  };

  const [first, second] = ["Satu", "Dua"].map((text) => callEvent("Add Choice", text, ""));
  await reloadWithDocuments(game, {
    scenes: {
      Prologue: [
        callEvent("Show Message Box"),
        showMessage(0, "Nah?"),
        first!,
        second!,
        callEvent("Show Choices"),
      ],
    },
  });
  await game.tapButton(titleScreen.buttons.start);
  await game.waitForScene("Prologue");
  await game.runFrames(60);
  const openLog = async (): Promise<void> => {
    expect((await stateOf(game)).isLogOpen).toBe(false);
    await fingers.tap(centre(messageBoxButton("log")), 2);
    await game.runFrames(5);
  };
  await openLog();
  await play([], [], openLog);
  await fingers.tap(nowhere, 1);
  await fingers.tap(nowhere, 1);
  await game.runFrames(60);
  const { firstRow, rowDistance } = choiceMenu;
  await play([{ ...firstRow, height: 2 * rowDistance }, messageBox.picture], []);
  await fingers.tapWithTwoFingers([1200, 400], 1);
  await game.waitForScene("Settings Menu");
  const tracks = Object.values(settingsMenu.sliders).map(({ track }) => track);
  await play(Object.values(settingsMenu.buttons), tracks);
  await fingers.tap(centre(settingsMenu.buttons.title), 2);
  await game.runFrames(40);
  await play([confirmDialog.yes, confirmDialog.no], []);
  expect(game.errors).toEqual([]);
});
