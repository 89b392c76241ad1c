/*
 * Runs a message control in a real browser and checks what reaches the canvas, which events it
 * emits and what state its text renderer holds. Before each test a new screen, services, settings
 * and control are set up, so the tests share no message. A test shows a text, advances the control
 * by frames and presses the screen, then compares lit pixels, the recorded events or the
 * renderer's page. Time is counted in frames, at 60 to the second. The second group of tests
 * replaces methods of the text renderer to check that the overrides work together with the
 * inherited ones.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { pressAt } from "../../tests/testPress";
import { addTestPicture, drawnColor, openTestScreen } from "../../tests/testScreen";
import type { EventData } from "../components/Component_EventEmitter";
import type { AudioBufferReference } from "../engine/audio/AudioBufferReference";
import { Bitmap } from "../engine/graphics/Bitmap";
import { Font, type TextSize } from "../engine/graphics/Font";
import type { Sprite } from "../engine/graphics/Sprite";
import { Color } from "../engine/platform/Color";
import { Easings } from "../engine/platform/Easings";
import type { Object_Base } from "../objects/Object_Base";
import { LanguageManager } from "../runtime/LanguageManager";
import type { CharacterRecord } from "../runtime/records";
import { createSettings } from "../runtime/settings";
import { createTempSettings } from "../runtime/tempSettings";
import {
  GameManager,
  GlobalEventManager,
  Graphics,
  Input,
  provide,
  RecordManager,
  type Services,
} from "../services";
import type { Object_Hotspot } from "../ui/framework/Object_Hotspot";
import { Object_Message } from "../ui/framework/Object_Message";
import { Component_TextRenderer } from "./Component_TextRenderer";
import { RendererTextLine } from "./RendererTextLine";
import { RendererToken } from "./RendererToken";

/**
 * Rebuilt before each test. The helpers below read it at the time of the call, so they work on the
 * control of the running test.
 */
let control: Object_Message;
/**
 * Names of the "waiting" and "finish" events in the order of their emission. Tests may assign a
 * new array, because the listeners look the variable up on every event.
 */
let events: string[];

// The order matters: the screen and the services have to exist before the control is constructed
// and set up.
beforeEach(() => {
  openTestScreen();
  // Tests that need more records or styles call provide again. It swaps a whole service by name,
  // which is why they spread the current RecordManager into the new value instead of listing only
  // the changed field.
  provide({
    LanguageManager: new LanguageManager(),
    SceneManager: { scene: null, input: true, objectById: () => null },
    RecordManager: {
      characters: {},
      commonEvents: { 2: {} },
      commonEventsArray: [],
      animationsArray: [],
      animations: {},
      system: { colors: [] },
    },
    UIManager: { styles: {} },
  } as unknown as Services);
  // New settings objects keep a changed speed, automatic mode or skip flag from leaking into the
  // next test.
  Object.assign(GameManager, {
    settings: createSettings(),
    tempSettings: createTempSettings(),
    globalData: { messages: {} },
  });
  control = new Object_Message();
  // The pixel helpers and several expected values depend on this rectangle. Its height of 100
  // holds three lines in the default font, so a text of nine lines fills three pages.
  control.dstRect.set(100, 500, 800, 100);
  control.setup();
  events = [];
  for (const name of ["waiting", "finish"] as const) control.events.on(name, () => events.push(name));
});

/**
 * With partial set to true, the next text continues right behind this one instead of replacing it.
 */
const say = (text: string, partial = false) =>
  control.behavior.showMessage(null, { message: text, characterId: 0, partial });
/**
 * Presses the middle of the 1280 by 720 screen. The point lies above the control's rectangle, so a
 * message reacts to presses outside its own area too.
 */
const tap = () => pressAt(640, 360);

/**
 * Updates the control only and draws nothing. Code that reads pixels has to call Graphics.update
 * afterwards.
 */
function runFrames(count: number): void {
  for (let frame = 0; frame < count; frame++) control.update();
}

/** Moves the message control to a scene that is not on the screen. */
function moveToScene(scene: object): void {
  // Only the members that the tests need are present on this parent, hence the cast.
  control.parent = { scene, active: true } as Object_Base;
}

/**
 * Reads the top 40 rows of the control's starting rectangle. The area is fixed on the screen and
 * does not follow the control when a test moves it.
 */
const firstLinePixels = (): ImageData => {
  Graphics.update();
  return Graphics.snapshot().getImageData(100, 500, 800, 40);
};

/** Returns the width in pixels of the visible text in the first line. */
function shownWidth(): number {
  const { data, width } = firstLinePixels();
  // The result is the rightmost lit column, counted from the left edge of the control, and stays 0
  // when nothing is lit.
  let right = 0;
  // Each pixel takes four bytes, red first, and a pixel counts as lit when its red exceeds 128.
  // For example, byte index 3240 is pixel 810, which in rows of 800 is column 10 of the second
  // row.
  for (let index = 0; index < data.length; index += 4) {
    if (data[index] > 128) right = Math.max(right, (index / 4) % width);
  }
  return right;
}

describe("a message", () => {
  it.each([false, true])(
    "appears letter by letter, completely after a tap, and then waits for another tap (outlined: %s)",
    (border) => {
      control.font.border = border;
      say("A message of some words");
      runFrames(1);
      const first = shownWidth();
      runFrames(5);
      const later = shownWidth();
      expect(first).toBeGreaterThan(0);
      expect(later).toBeGreaterThan(first);
      expect(events).toEqual([]);
      // The tap completes the text but must not finish the message as well; that takes the second
      // tap below.
      tap();
      runFrames(1);
      // The margin of 100 pixels proves that the rest appeared at once, since a single frame of
      // typing adds far less.
      expect(shownWidth()).toBeGreaterThan(later + 100);
      runFrames(100);
      // A press of the right button must not count as a tap, so "finish" is still absent in the
      // next line.
      pressAt(640, 360, Input.Mouse.RIGHT);
      expect(events).toEqual(["waiting"]);
      tap();
      expect(events).toEqual(["waiting", "finish"]);
      control.behavior.clear();
      expect(shownWidth()).toBe(0);
    },
  );

  it("continues after the text of the previous message, wraps its words, and moves with its control", () => {
    // Returns the left, right, top and bottom edges of everything lit on the whole screen, after
    // two frames that let changes of position take effect.
    const area = (): number[] => {
      runFrames(2);
      Graphics.update();
      const { data, width } = Graphics.snapshot().getImageData(0, 0, 1280, 720);
      // The pixel numbers are in row order, so the first and last lit ones give the top and bottom
      // rows directly. The columns are not sorted and need the reduction below. This requires at
      // least one lit pixel.
      const lit = Array.from({ length: data.length / 4 }, (_, pixel) => pixel).filter(
        (pixel) => data[4 * pixel] > 128,
      );
      const columns = lit.map((pixel) => pixel % width);
      const [left, right] = columns.reduce(
        ([low, high], x) => [Math.min(low, x), Math.max(high, x)],
        [width, 0],
      );
      return [left, right, Math.floor(lit[0] / width), Math.floor(lit.at(-1)! / width)];
    };
    // At speed 5 a text appears at once, without any frames of typing. Many tests use it so that
    // only pauses and page changes take time.
    GameManager.settings.messageSpeed = 5;
    const { dstRect, font, textRenderer } = control;
    // Two words fit in one line, but not three.
    dstRect.width = 2.5 * font.measureText("one ").width + 2 * textRenderer.padding;
    say("one ", true);
    const [left, right, top, bottom] = area();
    say("one one");
    const both = area();
    // The same left and top edges show that the first word stayed where it was when the second
    // text arrived.
    expect([both[0], both[2]]).toEqual([left, top]);
    // The right edge has moved by more than 20 pixels, so a second word stands on the first line,
    // yet it remains inside the control. The third word is on a line below, which the next check
    // shows.
    expect([both[1] > right + 20, both[1] < dstRect.x + dstRect.width]).toEqual([true, true]);
    expect(both[3]).toBeGreaterThanOrEqual(bottom + font.lineHeight);
    control.parent = { active: true, visible: true, dstRect: { x: 1, y: 2 } } as never;
    Object.assign(control.offset, { x: 30, y: 40 });
    dstRect.x += 100;
    // The horizontal shift is 1 from the parent, 30 from the offset and 100 from the rectangle,
    // together 131. The vertical one is 2 + 40 = 42.
    expect(area()).toEqual([both[0] + 131, both[1] + 131, both[2] + 42, both[3] + 42]);
  });

  it("frees the memory of its lines when it is cleared", () => {
    GameManager.settings.messageSpeed = 5;
    say("one\ntwo");
    runFrames(1);
    // Collected before clearing, because the viewport no longer lists the line sprites afterwards.
    // There is one sprite for each of the two lines.
    const bitmaps = Graphics.viewport.objects.map((object) => (object as Sprite).bitmap);
    control.behavior.clear();
    expect(bitmaps.map((bitmap) => bitmap?.disposed)).toEqual([true, true]);
    expect(Graphics.viewport.objects).toEqual([]);
  });

  it("receives no taps after its control is disposed", () => {
    say("A message of some words");
    expect(tap().receiver).toBe(control);
    control.dispose();
    expect(tap().receiver).toBeNull();
  });

  it("is hidden by the mask of its control", () => {
    GameManager.settings.messageSpeed = 5;
    say("Masked");
    runFrames(1);
    expect(shownWidth()).toBeGreaterThan(0);
    // Nothing has been drawn into this new bitmap, so as a mask it lets no part of the text
    // through.
    control.mask.source = new Bitmap(2, 2);
    runFrames(1);
    expect(shownWidth()).toBe(0);
  });

  it("is redrawn in full resolution when the window has grown", () => {
    const picture = (): string => {
      runFrames(1);
      Graphics.update();
      return Graphics.canvas.toDataURL();
    };
    const text = "Sharp letters";
    GameManager.settings.messageSpeed = 5;
    say(text);
    // Draws the text once at the old size. Without this there would be no existing bitmaps that
    // the resize has to renew.
    picture();
    Graphics.onResize(2560, 1440);
    const afterwards = picture();
    control.behavior.clear();
    say(text);
    // The redrawn text must equal one that was typed after the resize. Comparing to a boolean
    // keeps two whole encoded images out of the failure message.
    expect(afterwards === picture()).toBe(true);
  });

  it("types at the player's speed or, with a voice, for as long as the voice", () => {
    // Counts the frames until the first event for a text of ten characters. The limit of 500 ends
    // the loop if no event arrives.
    const framesFor = (messageSpeed: number): number => {
      GameManager.settings.messageSpeed = messageSpeed;
      events = [];
      control.behavior.clear();
      say("0123456789");
      let count = 0;
      while (events.length === 0 && count < 500) {
        runFrames(1);
        count++;
      }
      return count;
    };
    // At speed 5 "waiting" is emitted while the text is being shown, so no frame is counted. The
    // other speeds take 1, 3 and 11 frames per character, and one more frame passes before the
    // event: 10 + 1, 30 + 1 and 110 + 1.
    expect([5, 4, 3, 0].map(framesFor)).toEqual([0, 11, 31, 111]);
    // Two seconds at four times the rate last half a second, or 30 frames. Spread over ten
    // characters and with the final frame added, this gives 31, although speed 0 alone would take
    // 111. The voice has to outlast the call of clear in framesFor.
    control.behavior.voice = { duration: 2, playbackRate: 4 } as AudioBufferReference;
    expect(framesFor(0)).toBe(31);
  });

  it("pauses at its text codes, and a tap before that shows the text up to the pause", () => {
    say("one{W:500}two{W:A}three");
    tap();
    runFrames(1);
    const atPause = shownWidth();
    // The pause of 500 milliseconds lasts 30 frames. With the frame before, 29 have passed, so the
    // second word must not have begun.
    runFrames(28);
    expect(shownWidth()).toBe(atPause);
    runFrames(10);
    const atTap = shownWidth();
    expect(atTap).toBeGreaterThan(atPause);
    // The second code waits for a tap and not for a time, so even 100 frames add nothing.
    runFrames(100);
    expect(shownWidth()).toBe(atTap);
    tap();
    runFrames(30);
    // A single event shows that the stop in the middle of the text did not emit "waiting"; only
    // its end did.
    expect(events).toEqual(["waiting"]);
  });

  // Each row gives a name, a text, the frames that begin with a tap, and the letters visible after
  // each of seven frames. The default speed types one letter per frame. In the first row, 50
  // milliseconds are 3 frames, so the count stays at 1 for frames 1 to 3 and reaches 2 in frame 4.
  it.each([
    ["a pause", "a{W:50}bcdefg", [], [1, 1, 1, 1, 2, 3, 4]],
    ["a tap", "a{W:A}bcdefg", [4], [1, 1, 1, 1, 2, 3, 4]],
    ["a tap that has completed the text before a pause", "abc{W:A}defg", [1, 4], [1, 3, 3, 3, 4, 5, 6]],
    ["a part that appears at once", "a{DI:1}bcd{DI:0}efg", [], [1, 4, 5, 6, 7, 7, 7]],
    ["a change of the speed", "a{S:3}bcdefg", [], [1, 2, 3, 3, 3, 4, 4]],
    ["a tap that has completed the previous page", "abc\n\n\ndefg", [1, 3], [1, 3, 3, 1, 2, 3, 4]],
  ])("continues at the right speed after %s", (_, text, taps, expected) => {
    // Without a fade the next page starts in the frame of the tap, which the last row relies on.
    GameManager.tempSettings.messageFading.duration = 0;
    say(text);
    const letters = [0, 1, 2, 3, 4, 5, 6].map((frame) => {
      if (taps.includes(frame)) tap();
      runFrames(1);
      // Looking at the first line is enough, because no row has more than one line with letters on
      // a page.
      const [{ line, tokens, characters }] = control.textRenderer.page;
      // A line records how many of its tokens are complete and how many characters of the next one
      // are shown. Text codes are tokens too, but their code is not null, so they are left out of
      // the count.
      const written = line.content.slice(0, tokens).filter(({ code }) => code === null);
      return written.reduce((count, { value }) => count + String(value).length, characters);
    });
    expect(letters).toEqual(expected);
  });

  it("plays sounds, calls common events and changes faces when the typing reaches their text codes", () => {
    const effects: unknown[] = [];
    const sounds = ["door", "horn"];
    const sad = { name: "sad" };
    const behavior = { changeExpression: (expression: unknown) => effects.push(expression) };
    // The current character is found by comparing rid with the scene's index, here "mira". The
    // list may contain null, which the search has to tolerate.
    const characters = [null, { rid: "arvan" }, { rid: "mira", behavior }];
    moveToScene({ characters, currentCharacter: { index: "mira" } });
    provide({
      AudioManager: { playSound: (sound: unknown) => effects.push(sound) },
      RecordManager: { ...RecordManager, characterExpressionsArray: [sad], system: { colors: [], sounds } },
    } as unknown as Services);
    control.events.on("callCommonEvent", ({ commonEventId, params, finish, waiting }) =>
      effects.push([commonEventId, params, finish, waiting]),
    );
    // The parameters are separated by slashes: a quoted one becomes a string, 2.5 a number, and a
    // bare word a string. Sounds are numbered from 1, so {SP:2} plays "horn".
    say('a{SP:2}b{CE:3/"loud"/2.5/soon}c{E:sad}d');
    const counts = [1, 2, 3, 4].map(() => {
      runFrames(1);
      return effects.length;
    });
    // Nothing happens in the first frame, which types only "a". Each code then takes effect in the
    // frame that types the letter behind it.
    expect(counts).toEqual([0, 1, 2, 3]);
    const call = [3, { values: ["loud", 2.5, "soon"] }, false, true];
    expect(effects).toEqual(["horn", call, sad]);
    // Saved games of earlier builds contain the code as it was written.
    control.textRenderer.processControlToken(new RendererToken("CE", '3/"loud"/2.5/soon'));
    expect(effects.at(-1)).toEqual(call);
  });

  it("shows icons between its words, and removes them with the text", () => {
    const [green, blue] = [new Color(0, 255, 0, 255), new Color(0, 0, 255, 255)];
    addTestPicture("Graphics/Pictures/heart", 60, 20, [blue, green]);
    // The picture is 60 pixels wide and has two frames of 30. The range starts and ends at index
    // 1, so only the green half may appear, never the blue one.
    const frames = { framesX: 2, framesY: 1, frameRange: { start: 1, end: 1 } };
    const heart = { name: "heart", graphic: { name: "heart" }, ...frames };
    provide({ RecordManager: { ...RecordManager, animationsArray: [heart] } } as unknown as Services);
    GameManager.settings.messageSpeed = 5;
    say("Hi{A:heart}you");
    runFrames(2);
    const { page, padding } = control.textRenderer;
    const left = Math.round(100 + padding + page[0].line.content[0].width);
    // The two points lie near the left and right edges of the 30 pixels that the icon occupies
    // behind the first word.
    const colors = () => [left + 2, left + 28].map((x) => drawnColor(x, 510));
    expect(colors()).toEqual([
      [0, 255, 0],
      [0, 255, 0],
    ]);
    control.behavior.clear();
    expect(colors()).toEqual([
      [0, 0, 0],
      [0, 0, 0],
    ]);
  });

  it('shows its pages one by one and emits "waiting" only for the last', () => {
    GameManager.settings.messageSpeed = 5;
    say("1\n2\n3\n4\n5\n6\n7\n8\n9", true);
    const pages = [control.textRenderer.page.length];
    // Stops at the first event. Since the event has to come with the third page, any earlier
    // "waiting" would shorten the list of pages. The limit of 20 prevents an endless loop.
    while (events.length === 0 && pages.length < 20) {
      tap();
      runFrames(20);
      expect(shownWidth()).toBeGreaterThan(0);
      pages.push(control.textRenderer.page.length);
    }
    expect(pages).toEqual([3, 3, 3]);
    expect(events).toEqual(["waiting"]);
  });

  it("skips blank lines after a full page, also when another text follows them", () => {
    GameManager.settings.messageSpeed = 5;
    GameManager.tempSettings.messageFading.duration = 0;
    const page = (): unknown[] => control.textRenderer.page.map(({ line }) => line.content[0]?.value);
    // The blank lines in the middle, one of them holding just a space, would start the second page
    // if they were kept. Those at the end would form a third page, and "waiting" would not come
    // with the second.
    say("1\n2\n3\n\n \n4\n5\n6\n\n");
    expect(page()).toEqual(["1", "2", "3"]);
    tap();
    expect([page(), events]).toEqual([["4", "5", "6"], ["waiting"]]);
    tap();
    say("7");
    expect(page()).toEqual(["7"]);
  });

  it("returns to its position after a page has slid out, also in a saved game of an earlier build", () => {
    const { offset, textRenderer } = control;
    GameManager.settings.messageSpeed = 5;
    const easing = Easings.EASE_CUBIC[1];
    GameManager.tempSettings.messageFading = { animation: { type: 0, movement: 0 }, duration: 10, easing };
    say("1\n2\n3\n4");
    tap();
    runFrames(9);
    // Late in the slide the control is far to the left, and the easing is the one from the fading
    // settings.
    expect([control.animator.slideAnimation.easing.type, offset.x < -100]).toEqual([easing, true]);
    runFrames(9);
    expect([textRenderer.page.length, offset.x]).toEqual([1, 0]);
    // Imitates a game that was saved in the middle of a slide. Restoring has to reset the offset,
    // since no running animation would bring the text back.
    offset.x = -900;
    textRenderer.onDataBundleRestore();
    expect(offset.x).toBe(0);
  });

  it("continues automatically in automatic mode, and the tap that stops the mode has no other effect", () => {
    GameManager.settings.messageSpeed = 5;
    GameManager.settings.autoMessage = { enabled: true, time: 1, waitForVoice: true, stopOnAction: true };
    say("auto");
    // The automatic pause of one second is 60 frames, so the message is still there after 59. The
    // three frames below leave a little room for the exact end.
    runFrames(59);
    expect(events).toEqual(["waiting"]);
    runFrames(3);
    expect(events).toEqual(["waiting", "finish"]);
    say("auto");
    runFrames(10);
    tap();
    runFrames(100);
    // The tap ends the mode but is used up by that, so the second message keeps waiting and emits
    // no second "finish".
    expect(events).toEqual(["waiting", "finish", "waiting"]);
    expect(GameManager.settings.autoMessage.enabled).toBe(false);
  });

  it("pauses for the whole time when the automatic mode is turned on again", () => {
    GameManager.settings.messageSpeed = 5;
    const autoMessage = { enabled: true, time: 1, waitForVoice: true, stopOnAction: false };
    GameManager.settings.autoMessage = autoMessage;
    say("auto");
    runFrames(50);
    autoMessage.enabled = false;
    runFrames(50);
    autoMessage.enabled = true;
    // The 50 frames from before the mode was turned off must not count. If they did, the message
    // would finish after about 10 of these 59.
    runFrames(59);
    expect(events).toEqual(["waiting"]);
    runFrames(3);
    expect(events).toEqual(["waiting", "finish"]);
  });

  it("does not wait for taps in an automatic mode that ignores them", () => {
    GameManager.settings.messageSpeed = 5;
    GameManager.settings.autoMessage = { enabled: true, time: 1, waitForVoice: true, stopOnAction: false };
    say("one{W:A}two");
    // The code that waits for a tap is replaced by the automatic pause of 60 frames, and the
    // second word follows without any tap.
    runFrames(59);
    expect(events).toEqual([]);
    runFrames(4);
    expect(events).toEqual(["waiting"]);
  });

  // The last column is the number of automatic pauses of 60 frames that pass before "finish".
  it.each([
    ["a partial text", "one", true, 0],
    ["a partial text that waits for a tap", "one{W:A}two", true, 1],
    ["a partial text of two pages", "1\n2\n3\n4", true, 2],
    ["a text that does not wait at its end", "one{WE:N}", false, 1],
  ])("pauses in automatic mode: %s", (_, text, isPart, pauses) => {
    GameManager.settings.messageSpeed = 5;
    GameManager.settings.autoMessage = { enabled: true, time: 1, waitForVoice: true, stopOnAction: false };
    GameManager.tempSettings.messageFading.duration = 0;
    say(text, isPart);
    let count = 0;
    for (; !events.includes("finish") && count < 300; count++) runFrames(1);
    // Rounding to whole seconds hides the few frames needed for typing and page changes. A count
    // of 62 gives 1, for example.
    expect(Math.round(count / 60)).toBe(pauses);
  });

  it("stops the automatic mode with a tap even while it fades out", () => {
    GameManager.settings.messageSpeed = 5;
    GameManager.settings.autoMessage = { enabled: true, time: 0, waitForVoice: true, stopOnAction: true };
    say("auto");
    // With a pause of 0 both events are emitted during the call itself, before any frame has run.
    expect(events).toEqual(["waiting", "finish"]);
    control.behavior.erase();
    runFrames(5);
    tap();
    expect(GameManager.settings.autoMessage.enabled).toBe(false);
  });

  it("stays until its voice ends, and no pause follows a long voice", () => {
    GameManager.settings.messageSpeed = 5;
    GameManager.settings.autoMessage = { enabled: true, time: 1, waitForVoice: true, stopOnAction: true };
    // Each pair holds the length of the voice and the expected time on the screen, which is the
    // longer of the voice and the pause of 60 frames. The two run side by side and are not added.
    for (const [voiceFrames, shownFrames] of [
      [30, 60],
      [90, 90],
    ]) {
      events = [];
      say("spoken");
      const voice = { playing: true, averageVolume: 0 };
      // The test keeps its own reference to this object, so setting playing to false below ends
      // the voice for the behavior too.
      control.behavior.voice = voice as AudioBufferReference;
      runFrames(voiceFrames);
      voice.playing = false;
      // Stops shortly before the expected end: 30 + 28 = 58 frames in the first case. In the
      // second the count is -2, so the loop in runFrames does nothing and the check happens right
      // after the voice.
      runFrames(shownFrames - voiceFrames - 2);
      expect(events).toEqual(["waiting"]);
      runFrames(4);
      expect(events).toEqual(["waiting", "finish"]);
    }
  });

  it("moves the mouth of the character who is speaking, but not while it is skipped", () => {
    const [steven, aliyah] = ["Steven", "Aliyah"].map((name) => ({ name }) as CharacterRecord);
    provide({
      RecordManager: { ...RecordManager, charactersArray: [steven, aliyah] },
    } as unknown as Services);
    const talking: string[] = [];
    for (const name of ["talkingStarted", "talkingEnded"] as const)
      GlobalEventManager.on(name, ({ character }) => talking.push(`${name} ${character?.name}`));
    control.character = steven;
    // The code in the middle changes the speaker, so the first mouth has to stop before the second
    // one starts.
    say("Halo!{CR:Aliyah} Halo juga!");
    runFrames(300);
    GameManager.tempSettings.skip = true;
    runFrames(1);
    // The first entry is an end event without a character. After it, every start is matched by an
    // end for the same character.
    expect(talking).toEqual([
      "talkingEnded undefined",
      "talkingStarted Steven",
      "talkingEnded Steven",
      "talkingStarted Aliyah",
      "talkingEnded Aliyah",
    ]);
  });

  it("has links that change colour under the pointer and lead to an event or a label", () => {
    const followed: unknown[] = [];
    const inColor = (color: Color) => ({ font: Object.assign(new Font("Verdana", 22), { color }) });
    provide({
      UIManager: {
        styles: {
          hyperlink: inColor(new Color(0, 255, 0)),
          "hyperlink:hover": inColor(new Color(0, 0, 255)),
        },
      },
    } as unknown as Services);
    moveToScene({
      interpreter: {
        // A label link passes its target on unchanged. The comma and the blanks in "home, at last"
        // belong to the label and must not split it.
        jumpToLabel: (label: string) => followed.push(label),
        onCallCommonEvent: ({ commonEventId }: EventData) => followed.push({ event: commonEventId }),
      },
    });
    GameManager.settings.messageSpeed = 5;
    say("{SLK:home, at last}a way home{SLK:E}{LK:2} {LK:E}");
    // The renderer keeps one hotspot per link here, in the order of the text. The second link
    // encloses only a space but still needs an area that can be pressed.
    const [link, event] = control.textRenderer.customObjects as Object_Hotspot[];
    const colors = (): string => {
      runFrames(1);
      const { data } = firstLinePixels();
      // Picks the bytes of one channel by their position modulo 4. Alpha is not examined, so
      // "green" means that neither red nor blue is visible.
      const isVisible = (channel: number) => data.some((value, at) => at % 4 === channel && value > 128);
      return ["red", "green", "blue"].filter((_, channel) => isVisible(channel)).join();
    };
    expect(colors()).toBe("green");
    link.events.emit("enter");
    expect(colors()).toBe("blue");
    link.events.emit("leave");
    expect(colors()).toBe("green");
    // The control moves up to y = 200, and the presses at y = 201 hit the links only if their
    // areas have moved with it.
    control.dstRect.y -= 300;
    runFrames(1);
    for (const { origin, dstRect } of [link, event]) pressAt(origin.x + dstRect.x + 1, 201);
    // A saved game can pass the target directly as a string, which is handled as a label.
    control.textRenderer.onLinkClick({ data: null }, "target in an earlier saved game");
    expect(followed).toEqual(["home, at last", { event: "2" }, "target in an earlier saved game"]);
    control.dispose();
    pressAt(107, 201);
    expect(followed.length).toBe(3);
  });

  it("has links that continue on the next line and page, but not in the next message", () => {
    GameManager.settings.messageSpeed = 5;
    GameManager.tempSettings.messageFading.duration = 0;
    // The y of an area is relative to the page, so it is 0 in the first line and positive in the
    // lines below. The list therefore tells both how many areas exist and whether they are in the
    // first line.
    const areas = () => control.textRenderer.customObjects.map(({ dstRect }) => dstRect.y > 0);
    say("{LK:2}one\ntwo\nthree\nfour");
    // The link is not closed, so every line of the first page has an area of its own.
    expect(areas()).toEqual([false, true, true]);
    tap();
    expect(areas()).toEqual([false]);
    tap();
    say("{LK:E}five");
    expect(areas()).toEqual([false]);
  });

  it("has one baseline for text in different fonts", () => {
    const link = Object.assign(new Font("Times New Roman", 22), { border: true });
    provide({ UIManager: { styles: { hyperlink: { font: link } } } } as unknown as Services);
    GameManager.settings.messageSpeed = 5;
    say("I{SZ:60}I{SZ:0}{RT:I/.}{SLK:2}I{SLK:E}");
    runFrames(1);
    Graphics.update();
    const { data, width } = Graphics.snapshot().getImageData(100, 500, 200, 100);
    const [{ line }] = control.textRenderer.page;
    let left = control.textRenderer.padding;
    const feet = line.content.flatMap((token) => {
      const stem = Math.floor(left + token.width / 2);
      left += token.width;
      const lit = Array.from({ length: 100 }, (_, y) => data[4 * (y * width + stem)] > 128);
      return token.width > 0 ? lit.lastIndexOf(true) : [];
    });
    expect(feet).toEqual([feet[0], feet[0], feet[0], feet[0]]);
  });

  it("keeps its position in a saved game of an earlier build, which has no baseline", () => {
    GameManager.settings.messageSpeed = 5;
    say("Steven\n{SZ:9}and others");
    runFrames(1);
    const { data } = firstLinePixels();
    const [shown] = control.textRenderer.page;
    // The spread creates a plain object with the line's fields, which only lacks a baseline. The
    // pixels must stay exactly as before.
    shown.line = { ...shown.line, baseline: null };
    runFrames(1);
    expect(firstLinePixels().data).toEqual(data);
  });

  it("has paragraph spacing above it on a page that is not erased, also as the first one", () => {
    Object.assign(control.settings, { autoErase: false, paragraphSpacing: 10 });
    GameManager.settings.messageSpeed = 5;
    say("one");
    // Taken once, before the second message, so both lines must end up in this same array.
    const { page } = control.textRenderer;
    runFrames(1);
    say("two");
    const [first, second] = page;
    // The first line starts below one spacing of 10. The second adds the first line's height, the
    // line spacing and another 10, hence the 20.
    expect([first.y, second.y]).toEqual([10, 20 + first.line.height + control.textRenderer.lineSpacing]);
  });

  it("starts a new page when it does not fit below the others", () => {
    Object.assign(control.settings, { autoErase: false, paragraphSpacing: 10 });
    GameManager.settings.messageSpeed = 5;
    const { textRenderer } = control;
    const lines = [1, 2, 3, 4, 5].map((count) => {
      say("one more");
      runFrames(20);
      tap();
      const { page } = textRenderer;
      // The control is 100 pixels high, and no line may reach below that. The count is part of the
      // comparison so that a failure names the message.
      expect([count, page.every(({ line, y }) => y + line.height <= 100)]).toEqual([count, true]);
      return page.length;
    });
    // Two paragraphs with their spacing fit on a page, so the third and fifth messages each begin
    // a new one.
    expect(lines).toEqual([1, 2, 1, 2, 1]);
    expect(events.length).toBe(10);
  });

  it("is skipped, unless it is unread and the player skips only read messages", () => {
    GameManager.settings.allowSkipUnreadMessages = false;
    GameManager.tempSettings.skip = true;
    // Read messages are looked up by their full text, including the text codes.
    GameManager.globalData.messages["old{W:A}"] = { read: true };
    for (let times = 0; times < 2; times++) {
      say("old{W:A}");
      // Skipping also passes the code that waits for a tap, so 6 frames are enough for the whole
      // message.
      runFrames(6);
    }
    expect(events).toEqual(["waiting", "finish", "waiting", "finish"]);
    say("new");
    runFrames(100);
    // The first four events belong to the read message. The unread one stays in "waiting" although
    // skip is still on.
    expect(events.slice(4)).toEqual(["waiting"]);
  });
});

describe("a host page", () => {
  /** Draws a red box for {BOX:size}, records text codes and breaks lines after hyphens. */
  class OwnRenderer extends Component_TextRenderer {
    /**
     * Holds two kinds of entries: the names of processed codes and the NOTE tokens themselves when
     * they are drawn.
     */
    codes: unknown[] = [];

    /**
     * The result decides how a code is treated. A string becomes plain text whose braces are not
     * read again, while the strings in an array are parsed, so {BIG:a} yields "a" at size 40. An
     * object becomes a token and keeps its extra fields until it is drawn.
     */
    override createToken(code: string, value: string): ReturnType<Component_TextRenderer["createToken"]> {
      if (code === "TWICE") return `${value}{SZ:9}${value}`;
      // Changes the font while the text is being split and then continues to the inherited method.
      // Words already split must keep the size they were created with.
      if (code === "HUGE") this.font.size = Number(value);
      if (code === "CUT") return ["a", "SZ", "40", undefined, value, null, null, "\n", "c"];
      if (code === "NOTE") return Object.assign({ code, value }, { note: "mine" });
      return code === "BIG" ? [`{SZ:40}${value}`] : super.createToken(code, value);
    }

    override measureControlToken(token: RendererToken): TextSize | null {
      if (token.code === "NOTE") return { width: 0, height: 9 };
      if (token.code !== "BOX") return super.measureControlToken(token);
      // Only the measured size reserves room in the line. drawControlToken later uses the width
      // stored on the token to fill the square.
      return { width: Number(token.value), height: Number(token.value) };
    }

    override drawControlToken(token: RendererToken, bitmap: Bitmap, offset: number): void {
      if (token.code === "NOTE") this.codes.push(token);
      else if (token.code !== "BOX") super.drawControlToken(token, bitmap, offset);
      else bitmap.fillRect(offset, this.currentY, token.width, token.width, new Color(255, 0, 0, 255));
    }

    override processControlToken(token: RendererToken): void {
      super.processControlToken(token);
      this.codes.push(token.code);
    }

    /**
     * The width passed in is the part of the line already used. Completed lines are appended to
     * the array, and the unfinished one is returned so that the caller can go on filling it.
     */
    override executeWordWrap(
      text: string,
      line: RendererTextLine,
      width: number,
      _height: number,
      lines: RendererTextLine[],
    ): RendererTextLine {
      let [current, x] = [line, width];
      // The lookbehind splits after a hyphen and keeps it with the word before: "a long word-and
      // another" gives "a long word-" and "and another". Blanks do not split.
      for (const word of text.split(/(?<=-)/)) {
        const size = this.font.measureTextPlain(word).width;
        // The check for x > 0 keeps a word that is wider than the whole control on its empty line,
        // instead of adding an empty line before it.
        if (x > 0 && x + size > this.object.dstRect.width) {
          lines.push(current);
          [current, x] = [new RendererTextLine(), 0];
        }
        current.content.push(new RendererToken(null, word, this.font));
        x += size;
        current.width = x;
      }
      return current;
    }
  }

  it("adds text codes that return text, draw or act, and its own word wrap", () => {
    const renderer = new OwnRenderer();
    const bitmap = new Bitmap(100, 99);
    renderer.object = Object.assign(new Object_Message(), {
      bitmap,
      dstRect: { x: 0, y: 0, width: 100, height: 99 },
    });
    const read = (text: string) =>
      renderer.calculateLines(text, true).map(({ content }) => content.map(({ value }) => value));
    expect(read("{TWICE:a}")).toEqual([["a{SZ:9}a"]]);
    expect(read("{BIG:a}")).toEqual([["a"]]);
    expect(renderer.calculateLines("{BIG:a}", true)[0].content[0].format?.size).toBe(40);
    const words = renderer.calculateLines("a{HUGE:50}b", true)[0].content.filter(({ code }) => code === null);
    // The default size is 27. The first word still has it although the font changed afterwards, so
    // each token carries a format of its own.
    expect(words.map(({ format, width, height }) => [format?.size, width > 5, height > 50])).toEqual([
      [27, true, false],
      [50, true, true],
    ]);
    // The size code leaves no token in the line, the line break inside the array starts a new
    // line, and the text behind the code joins the last piece to "cd".
    expect(read("{CUT:b}d")).toEqual([["a", "b"], ["cd"]]);
    expect(read("a long word-and another")).toEqual([["a long word-"], ["and another"]]);

    renderer.drawFormattedText(0, 0, 0, 0, "{NOTE:1}{NOTE:2}", true);
    const notes = ["NOTE", { value: "1", note: "mine" }, "NOTE", { value: "2" }];
    // Each code is processed before it is drawn, so its name precedes its token. The splice
    // empties the list for the next check.
    expect(renderer.codes.splice(0)).toMatchObject(notes);
    const lines = renderer.drawFormattedText(5, 10, 0, 0, "a\n{C:1}{BOX:30}", true);
    const [first, second] = lines;
    // The built-in {C:1} is not reported to processControlToken here; only BOX is.
    expect([second?.width, second?.height, renderer.codes]).toEqual([30, 30, ["BOX"]]);
    const top = 10 + first!.height;
    const isRed = (x: number, y: number) => bitmap.getPixel(x, y).red === 255;
    // The box starts at x = 5, below the first line, and is 30 wide and high. Column 4 is
    // therefore outside, while column 34 and row 29 are its last ones.
    expect([isRed(4, top + 1), isRed(6, top + 1), isRed(34, top + 29)]).toEqual([false, true, true]);
    const tokens = second!.content;
    // Searches backwards from index 1 and finds the box at index 0, so the colour code left no
    // token before it.
    expect(renderer.findToken(1, "BOX", -1, tokens)).toBe(tokens[0]);
    expect(renderer.findTokensBetween(0, 1, null, tokens)).toEqual([]);
  });

  it("overrides the methods for text codes and calls the original ones", () => {
    class DelegatingRenderer extends Component_TextRenderer {
      override processControlToken(token: RendererToken): void {
        // Passes on only the token, without the optional second argument. The drawing must still
        // equal that of the plain renderer, pixel by pixel.
        super.processControlToken(token);
      }
      override drawControlToken(token: RendererToken, bitmap: Bitmap, offset: number): void {
        super.drawControlToken(token, bitmap, offset);
      }
    }
    const draw = (renderer: Component_TextRenderer): ImageData => {
      const bitmap = new Bitmap(200, 200);
      renderer.object = Object.assign(new Object_Message(), { bitmap });
      renderer.drawFormattedText(0, 0, 0, 0, "a\n{SZ:40}b{RT:read/how}", false);
      return bitmap.getImageData(0, 0, 200, 200);
    };
    expect(draw(new DelegatingRenderer()).data).toEqual(draw(new Component_TextRenderer()).data);
  });

  it("types a text of its own, receives its codes, and restores a message that still waits for a tap", () => {
    const codes: unknown[] = [];
    const { textRenderer, behavior } = control;
    // Taken off the object without its receiver, so the replacement below has to use call to give
    // it back.
    const { processControlToken } = textRenderer;
    textRenderer.processControlToken = (token, formattingOnly) => {
      // The method also runs just to apply formatting. Those calls are not counted, so BEEP
      // appears once.
      if (!formattingOnly) codes.push(token.code);
      processControlToken.call(textRenderer, token, formattingOnly);
    };
    textRenderer.drawFormattedText(0, 0, 0, 0, "a{BEEP:1}b", true);
    // The text went straight to the renderer and not through showMessage, so the test makes the
    // control visible itself.
    control.visible = true;
    runFrames(10);
    expect([codes, events]).toEqual([["BEEP"], ["waiting"]]);
    behavior.clear();
    behavior.addMessage("said", null, false, true);
    runFrames(20);
    control.events.on("gone", () => events.push("gone"));
    // Restores the bundle into the same control. Its listeners must still work afterwards, since
    // the "finish" below is recorded through them.
    control.restore(control.toDataBundle());
    runFrames(20);
    expect([control.behavior.message, events]).toEqual(["", ["waiting", "waiting"]]);
    tap();
    runFrames(2);
    expect(events).toEqual(["waiting", "waiting", "finish"]);
  });

  it("receives the events of a message, calculates its duration, and shows read messages again", () => {
    const steps: string[] = [];
    for (const name of ["messageWaiting", "messageBatch", "messageFinish"] as const)
      control.events.on(name, () => steps.push(name));
    GameManager.tempSettings.messageFading.duration = 0;
    GameManager.settings.messageSpeed = 4;
    say("ab{W:500}c\nd\ne\nf\ng");
    // Speed 4 needs one frame for each of the seven letters, and the pause of 500 milliseconds
    // adds 30, which makes 37.
    expect(control.textRenderer.calculateDuration()).toBe(37);
    // Six taps are more than the text needs. The surplus must not repeat any of the steps.
    for (let taps = 0; taps < 6; taps++) {
      tap();
      runFrames(3);
    }
    expect(steps).toEqual(["messageWaiting", "messageBatch", "messageWaiting", "messageFinish"]);
    const read = control.messages;
    expect(read).toEqual([{ text: "ab{W:500}c\nd\ne\nf\ng", character: null }]);
    // A message may be given as an object or as a bare string. Restored text appears complete and
    // does not stop at the code that waits for a tap, so isRunning is false below.
    control.behavior.restoreMessages([{ text: "{LK:2}one{LK:E}{W:A}", character: null }, "two"]);
    const { customObjects, page, isRunning } = control.textRenderer;
    expect(customObjects.map(({ dstRect }) => dstRect.width > 20)).toEqual([true]);
    expect([page.map(({ y }) => y > 0), isRunning, control.messages.length]).toEqual([
      [false, true],
      false,
      2,
    ]);
    const scene = { currentCharacter: null };
    moveToScene(scene);
    control.behavior.erase();
    runFrames(3);
    control.animator.update();
    // Erasing hides the control, empties its list of messages and gives the scene a current
    // character with an empty name.
    expect([control.visible, control.messages, scene.currentCharacter]).toEqual([false, [], { name: "" }]);
  });
});
