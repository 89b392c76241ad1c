/*
 * Checks that each touch or key press reaches exactly one receiver: the topmost object, and only
 * once it is ready. The tests take a snapshot with `readState`, make gestures through `Fingers`,
 * run a chosen number of frames and compare a second snapshot. Several tests end with a gesture
 * that does have an effect, which proves that the earlier ones were aimed at a working control.
 * The last test repeats the idea with random gestures on the log, the choices, the settings and a
 * dialog.
 */
import { afterAll, beforeAll, expect, it } from "vitest";
import { playSceneFromMenu } from "../../game/builders/choices";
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
import { optionAreas } from "../../game/screens/settingsOptions";
import { seededRandom } from "../seededRandom";
import { Fingers, type Point, phone } from "./fingers";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import { findText, type GamePage, isSceneReady } from "./inPage";
import { messageBoxButton } from "./Player";
import { maxDifference, openWithDocuments, startConversation, takeThumbnail } from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

/**
 * Describes just the page globals that these tests read. The casts to it are not checked at run
 * time, so a renamed field in the game shows up only as a failing test.
 */
interface PressPage {
  GameManager: { settings: object; tempSettings: { skip: boolean }; backlog: object[] };
  SceneManager: {
    objectById(id: string): { behavior?: object } | null;
    scene: { sceneDocument: { items: { name: string } }; pictures: (object | null)[] };
  };
  Input: { Mouse: { buttons: Uint8Array } };
}

/** Returns all values that a press can change in these tests. */
const readState = (game: Game) =>
  game.page.evaluate(() => {
    // This function runs in the page, so it can use neither imports nor variables of this module,
    // and its result must be serializable. The settings become a string, which makes them a fixed
    // copy that `toBe` can compare.
    const { GameManager, Input, SceneManager } = globalThis as unknown as PressPage;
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

const centerOf = ({ x, y, width, height }: Rect): Point => [x + width / 2, y + height / 2];
/** Point of the screen at which there is no button. */
const emptyPoint: Point = [640, 300];

/**
 * Runs 60 frames after the conversation starts, so that a snapshot is not taken while the scene is
 * still changing.
 */
async function openStory(): Promise<{ game: Game; fingers: Fingers }> {
  const game = await Game.prepare(phone);
  await startConversation(game);
  await game.runFrames(60);
  return { game, fingers: await Fingers.of(game) };
}

it("the open log gets all touches: a tap closes it, a drag or two fingers do not", async () => {
  const { game, fingers } = await openStory();
  const before = await readState(game);
  // The number is how many frames a finger stays down. At 0, press and release both happen before
  // the next frame, so code that only looks at the current state once per frame would miss the
  // tap.
  for (const frames of [0, 1, 2, 3]) {
    await fingers.tap(centerOf(messageBoxButton("log")), frames);
    await game.runFrames(frames);
    const open = { ...before, isLogOpen: true };
    expect(await readState(game)).toEqual(open);
    await fingers.drag(emptyPoint, [640, 400], frames);
    await fingers.tapWithTwoFingers(emptyPoint, frames);
    expect(await readState(game)).toEqual(open);
    // The open log covers this button, so the tap only closes the log.
    await fingers.tap(centerOf(messageBoxButton(frames % 2 ? "save" : "skip")), frames);
    await game.runFrames(5);
    // Equality with the first snapshot also proves that the covered button did not react: the
    // scene is not the save menu, and skipping is still off.
    expect(await readState(game)).toEqual(before);
  }
  expect(game.errors).toEqual([]);
});

it("controls under a dialog do not react to fingers", async () => {
  const { game, fingers } = await openStory();
  await fingers.tapWithTwoFingers(emptyPoint, 3);
  await game.waitForScene("Settings Menu");
  const before = await readState(game);
  const { track } = settingsMenu.sliders.autoMessageTime;
  // A point near the right end of the slider, where a tap sets a clearly different value. The last
  // tap of this test proves that.
  const farRight: Point = [track.x + 270, track.y + 8];
  // The title button asks for confirmation, and the dialog is what `isDialogOpen` detects.
  await fingers.tap(centerOf(settingsMenu.buttons.title), 2);
  await game.runFrames(40);
  const open = { ...before, isDialogOpen: true };
  for (const frames of [1, 2]) {
    await fingers.tap(farRight, frames);
    await fingers.drag(centerOf(track), farRight, frames);
    await fingers.tap(centerOf(optionAreas.skip_choices), frames);
    await fingers.tapWithTwoFingers(emptyPoint, frames);
    expect(await readState(game)).toEqual(open);
  }
  // This tap hits the dialog's button "Tidak", which covers the slider. Only the button must react.
  await fingers.tap([confirmDialog.no.x + 130, track.y + 8], 3);
  // Gives the dialog time to close before the state is compared with the one from before it
  // opened.
  await game.runFrames(40);
  expect(await readState(game)).toEqual(before);
  // The same point now changes the settings, so the earlier taps there failed only because of the
  // dialog.
  await fingers.tap(farRight, 3);
  expect((await readState(game)).settings).not.toBe(before.settings);
  expect(game.errors).toEqual([]);
});

it("a finger that is already down when a menu has faded in does not move the slider under it", async () => {
  const game = await Game.open(phone);
  const fingers = await Fingers.of(game);
  const { settings } = await readState(game);
  const { track } = settingsMenu.sliders.textSpeed;
  // Combines the horizontal centre of the options button with the vertical centre of the slider.
  // The point lies on both, so one position can open the menu and then rest on the slider.
  const point: Point = [centerOf(titleScreen.buttons.options)[0], centerOf(track)[1]];
  await fingers.tap(point, 2);
  // Waits for the short time in which the menu is already the current scene but the transition
  // still freezes the graphics. The finger has to go down within it, so `waitForScene` would come
  // too late here.
  await game.until("the menu to fade in", () => {
    const { Graphics, SceneManager } = globalThis as unknown as GamePage;
    return Graphics.frozen && SceneManager.scene?.sceneDocument?.items.name === "Settings Menu";
  });
  await fingers.touch("thumb", point);
  await game.waitForScene("Settings Menu");
  await fingers.lift();
  await game.runFrames(5);
  expect((await readState(game)).settings).toBe(settings);
  // A new touch at the same point does move the slider, so the point was right and only the early
  // touch was ignored.
  await fingers.tap(point, 2);
  expect((await readState(game)).settings).not.toBe(settings);
});

it("a two-finger tap while a menu loads does not open another menu", async () => {
  const game = await Game.prepare(phone);
  const fingers = await Fingers.of(game);
  let sendPicture = (): void => {};
  // The promise runs its callback at once, so `sendPicture` is already the real function when the
  // test calls it.
  const isTimeForPicture = new Promise<void>((resolve) => {
    sendPicture = resolve;
  });
  // Delaying one picture of the save menu keeps that menu in its loading state for as long as the
  // test needs.
  await game.context.route("**/SaveGame_Idle*", async (route) => {
    await isTimeForPicture;
    await route.continue();
  });
  await startConversation(game);
  await game.tapButton(messageBoxButton("save"));
  // Also requires that the graphics are not frozen, so the gesture falls into the loading phase
  // and not into the transition before it.
  const isLoading = (): boolean => {
    const { Graphics, SceneManager } = globalThis as unknown as GamePage;
    return SceneManager.scene!.loading && !Graphics.frozen;
  };
  await game.until("the loading screen", isLoading);
  await fingers.tapWithTwoFingers(emptyPoint, 2);
  sendPicture();
  await game.until("a menu", () => !(globalThis as unknown as GamePage).SceneManager.scene!.loading);
  // Leaves enough time for a wrongly opened settings menu to replace the save menu before the name
  // is checked.
  await game.runFrames(100);
  expect(await game.sceneName()).toBe("Save Menu");
});

it("a tap on an option is not lost when it directly follows a tap on a slider", async () => {
  const game = await Game.open(phone);
  const fingers = await Fingers.of(game);
  await game.tapButton(titleScreen.buttons.options);
  await game.waitForScene("Settings Menu");
  const { sliders } = settingsMenu;
  await fingers.touch("thumb", centerOf(sliders.musicVolume.track));
  await game.runFrames(2);
  await fingers.lift();
  // No frame runs between lifting the finger from the slider and this tap, nor during the tap. The
  // game has to handle the end of one touch and a whole second touch together.
  await fingers.tap(centerOf(optionAreas.skipmsg_seen_msg), 0);
  const { settings } = await readState(game);
  // The middle of the volume track stands for 50, so both the slider and the option must have
  // received their own tap.
  expect(JSON.parse(settings)).toMatchObject({ bgmVolume: 50, allowSkipUnreadMessages: false });
});

it("a finger outside the canvas does not affect taps, and Space hides the interface until a tap or Enter", async () => {
  const { game, fingers } = await openStory();
  const { messages } = await readState(game);
  const scene = await takeThumbnail(game);
  // The negative x lies to the left of the canvas. This finger stays down during the rest of the
  // test.
  await fingers.touch("other", [-60, 500]);
  await fingers.tap(emptyPoint, 3);
  await game.runFrames(200);
  // Exactly one more message means that the tap was neither blocked by the outer finger nor
  // counted twice.
  expect(await readState(game)).toMatchObject({ scene: "Prologue", messages: messages + 1 });
  const pressKey = async (key: string): Promise<void> => {
    await game.page.keyboard.down(key);
    await game.runFrames(3);
    await game.page.keyboard.up(key);
    await game.runFrames(3);
  };
  // Each round hides the interface with Space and shows it again in another way. The number of
  // messages must stay the same, because the tap or key that brings the interface back must not
  // also continue the story.
  for (const showInterface of [() => fingers.tap(emptyPoint, 2), () => pressKey("Enter")]) {
    await pressKey("Space");
    expect(maxDifference(await takeThumbnail(game), scene)).toBeGreaterThan(40);
    await showInterface();
    expect(await readState(game)).toMatchObject({ messages: messages + 1 });
  }
  expect(game.errors).toEqual([]);
});

it("a finger that rests on the screen does not affect the taps of another one", async () => {
  const { game, fingers } = await openStory();
  const { messages } = await readState(game);
  await fingers.touch("other", [12, 400]);
  await game.runFrames(40);
  // One tap is lifted before a frame runs and the other after one frame. Each adds one message, so
  // the expected count is `messages + 1` in the first round and `messages + 2` in the second.
  for (const frames of [0, 1]) {
    await fingers.touch("thumb", emptyPoint);
    await game.runFrames(frames);
    await fingers.lift("thumb");
    await game.runFrames(200 + frames);
    expect(await readState(game)).toMatchObject({ scene: "Prologue", messages: messages + frames + 1 });
  }
  await fingers.lift();
  await game.runFrames(60);
  // These touches are not a two-finger tap, because the fingers are lifted 40 frames apart.
  await fingers.touch("other", [12, 400]);
  await game.runFrames(10);
  await fingers.touch("thumb", emptyPoint);
  await fingers.lift("thumb");
  await game.runFrames(40);
  await fingers.lift();
  await game.runFrames(60);
  // A two-finger tap would have opened the settings menu. The count is still the one from the end
  // of the loop.
  expect(await readState(game)).toMatchObject({ scene: "Prologue", messages: messages + 2 });
  expect(game.errors).toEqual([]);
});

it("after skipping or loading, a tap does not choose a row that has only just appeared", async () => {
  const game = await Game.prepare();
  const rows = ["Satu", "Dua"].map((text) => ({ text, sceneUid: "" }));
  // Eight messages, from "Kalimat 0." to "Kalimat 7.", give skipping some text to run through
  // before the choice appears. They also fill the log with eight entries, which the final check
  // relies on.
  const messages = Array.from({ length: 8 }, (_, index) => showMessage(0, `Kalimat ${index}.`));
  const scenes = {
    Prologue: [callEvent("Show Message Box"), messages, playSceneFromMenu(rows), showMessage(0, "Terpilih.")],
  };
  await openWithDocuments(game, { scenes });
  await game.tapButton(titleScreen.buttons.start);
  await game.waitForScene("Prologue");
  await game.tapButton(messageBoxButton("skip"));
  // Returns as soon as the last row can be found, so the taps that follow hit rows that the player
  // has hardly seen.
  await game.until("the last row", findText, "Dua");
  // The position is kept for the taps after loading, where the same rows appear in the same place.
  const { x, y } = (await game.page.evaluate(findText, "Satu"))!;
  for (let taps = 0; taps < 2; taps++) await game.tap(x, y);
  await game.runFrames(60);
  // If a tap had chosen a row, the story would have moved on to "Terpilih.".
  expect(await game.lastMessage()).toBe("Kalimat 7.");
  await game.page.evaluate(() => {
    const { GameManager } = globalThis as unknown as GamePage;
    GameManager.prepareSaveGame();
    GameManager.save(0);
  });
  await game.openTitle();
  await game.page.evaluate(() => (globalThis as unknown as GamePage).GameManager.load(0));
  await game.until("the loaded scene", isSceneReady, "Prologue");
  // Comes directly after loading and must be ignored. The same tap 60 frames later must count.
  await game.tap(x, y);
  await game.runFrames(60);
  expect(await game.lastMessage()).toBe("Kalimat 7.");
  await game.tap(x, y);
  // A ninth log entry can only come from the choice or from what follows it.
  await game.until("the answer", () => (globalThis as unknown as PressPage).GameManager.backlog.length > 8);
});

/** Maximum number of random gestures. For a long run, set GESTURES=1000 and --testTimeout 0. */
const gestureCount = Number(process.env.GESTURES ?? 48);
/** Distance in pixels by which a finger may miss a button and still tap it. */
const FINGER_REACH = 24;
/**
 * Widens the area on all sides. For a button with x 100 and width 50, a point counts as near if
 * its x lies between 76 and 174, both excluded.
 */
const isNear = ({ x, y, width, height }: Rect, [px, py]: Point): boolean =>
  px > x - FINGER_REACH &&
  px < x + width + FINGER_REACH &&
  py > y - FINGER_REACH &&
  py < y + height + FINGER_REACH;

it("random gestures reach only the topmost object and leave no mouse button down", async () => {
  const game = await Game.prepare(phone);
  // The fixed seed makes each run produce the same gestures, so a failure can be repeated.
  const nextNumber = seededRandom(14);
  const random = (limit: number): number => Math.floor(nextNumber() * limit);
  const fingers = await Fingers.of(game);
  const randomPoint = (): Point => [random(1280), random(720)];

  /**
   * Makes random gestures that neither tap `buttons` nor drag `sliders`, and expects that they change nothing.
   * `afterTap` can undo an expected effect of taps, for example reopen the log.
   */
  const expectGesturesChangeNothing = async (
    buttons: Rect[],
    sliders: Rect[],
    afterTap?: () => Promise<void>,
  ): Promise<void> => {
    const before = await readState(game);
    // Each of the four calls gets a quarter of the gestures, 12 by default. Skipped gestures count
    // too, so fewer may really be made.
    for (let gesture = 0; gesture < gestureCount / 4; gesture++) {
      const [from, to, frames] = [randomPoint(), randomPoint(), random(4)];
      // Two-finger taps are included only where they have no effect: in the settings menu, with or
      // without its dialog, and on the open log. Elsewhere they would open the settings.
      const kind = random(before.scene === "Settings Menu" || afterTap ? 3 : 2);
      const isShort = Math.hypot(from[0] - to[0], from[1] - to[1]) < 60;
      // Only taps must stay away from buttons, since a drag off a button does not press it.
      // Sliders are avoided by every kind of gesture. Very short distances are skipped because
      // such a drag could pass for a tap.
      if ([...(kind === 0 ? buttons : []), ...sliders].some((area) => isNear(area, from)) || isShort)
        continue;
      if (kind === 0) await fingers.tap(from, frames);
      if (kind === 1) await fingers.drag(from, to, frames);
      if (kind === 2) await fingers.tapWithTwoFingers(from, frames);
      if (kind === 0) await afterTap?.();
      const gestureText = `${["tap", "drag", "two fingers"][kind]} at ${from} to ${to}, ${frames} frames`;
      // The description stands on both sides, so it never causes a failure but appears in the
      // message when the state differs.
      expect({ gestureText, ...(await readState(game)) }).toEqual({ gestureText, ...before });
    }
  };

  const [first, second] = ["Satu", "Dua"].map((text) => callEvent("Add Choice", text, ""));
  await openWithDocuments(game, {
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
  // Used both to open the log and to reopen it after each random tap. The check at the start
  // proves that the tap before it really closed the log.
  const openLog = async (): Promise<void> => {
    expect((await readState(game)).isLogOpen).toBe(false);
    await fingers.tap(centerOf(messageBoxButton("log")), 2);
    await game.runFrames(5);
  };
  await openLog();
  // Nothing needs to be avoided, because the open log covers all buttons.
  await expectGesturesChangeNothing([], [], openLog);
  // The first tap closes the log that `openLog` left open, and the second one reaches the story.
  await fingers.tap(emptyPoint, 1);
  await fingers.tap(emptyPoint, 1);
  await game.runFrames(60);
  const { firstRow, rowDistance } = choiceMenu;
  // One rectangle, two row distances high, covers both choices. The message box is excluded as a
  // whole, together with the buttons on it.
  await expectGesturesChangeNothing([{ ...firstRow, height: 2 * rowDistance }, messageBox.picture], []);
  await fingers.tapWithTwoFingers([1200, 400], 1);
  await game.waitForScene("Settings Menu");
  const tracks = Object.values(settingsMenu.sliders).map(({ track }) => track);
  await expectGesturesChangeNothing(Object.values({ ...settingsMenu.buttons, ...optionAreas }), tracks);
  await fingers.tap(centerOf(settingsMenu.buttons.title), 2);
  await game.runFrames(40);
  // The slider tracks are not excluded this time, because under the dialog they must not react.
  await expectGesturesChangeNothing([confirmDialog.yes, confirmDialog.no], []);
  expect(game.errors).toEqual([]);
});
