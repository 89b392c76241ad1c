/*
 * Runs message, choice and input commands in a real test scene and checks what the player would
 * see, what is logged and when the interpreters go on. Tests start commands in the scene's
 * interpreter with `runCommands` or beside it with `runInParallel`, move time forward with
 * `stepFrames`, and play the reader by calling `advance()` on a text renderer. The scene, the
 * speaker "hero" and the read marks are set up anew before each test, and the helpers near the top
 * and at the end build steps or read the state. A loaded game has new objects, so a test must look
 * them up again after `saveAndLoad`.
 */
import { beforeEach, expect, it, vi } from "vitest";
import {
  createTestExpression,
  openTestScene,
  runCommands,
  saveAndLoad,
  scene,
  stepFrames,
} from "../../../tests/testScene";
import { addTestPicture } from "../../../tests/testScreen";
import { runInParallel, type Step } from "../../../tests/testStage";
import { Color } from "../../engine/platform/Color";
import type { Object_Base } from "../../objects/Object_Base";
import { Object_Text } from "../../objects/Object_Text";
import { GameManager, LanguageManager, RecordManager, SceneManager } from "../../services";
import type { RendererTextLine } from "../../text/RendererTextLine";
import type { Object_Message } from "../../ui/framework/Object_Message";

let control: Object_Message;

/**
 * Spread into many steps below. A later `duration: 0` overrides the 20 frames where the animation
 * itself does not matter.
 */
const fade = { duration: 20, easing: { type: 0, inOut: 0 }, animation: { type: 1 } };
const slide = { ...fade, animation: { type: 0, movement: 0 } };
/**
 * Fields in `params` override the defaults. Without `waitForCompletion: 0` the commands stop at
 * this message until the player goes on.
 */
const say = (text: string, params: object = {}): Step => [
  "gs.ShowMessage",
  { message: text, characterId: "hero", ...params },
];

beforeEach(() => {
  openTestScene();
  addTestPicture("Graphics/Characters/door", 100, 50, [new Color(200, 0, 0, 255)]);
  const hero = { index: "hero", name: "" };
  Object.assign(RecordManager, {
    characters: { hero },
    charactersArray: [hero],
    characterExpressions: { happy: createTestExpression("happy"), sad: createTestExpression("sad") },
  });
  control = SceneManager.objectById("gameMessage_message") as unknown as Object_Message;
  // Read marks are kept by text, and several tests use the same "Hello", so a mark left by one
  // test would change the result of another.
  GameManager.globalData.messages = {};
});

const log = (): string[] => GameManager.backlog.map((entry) => entry.message);
const isRead = (text: string): boolean => GameManager.globalData.messages[text]?.read === true;
const shownTexts = (): unknown[] => control.messages.map(({ text }) => text);
/**
 * Acts as a player who picks the first row by sending the event of the window. Without an open
 * window it does nothing.
 */
const acceptFirst = (): void =>
  scene.choiceWindow?.events.emit("selectionAccept", scene.choiceWindow, scene.choices[0]);

// After 60 frames "World" is typed and therefore logged, but it still waits for the player, so it
// is not yet marked as read. "Hello" got its mark because the next message took its place.
it("a message that no command waits for is marked as read and logged when the next one starts", () => {
  runCommands(say("Hello", { waitForCompletion: 0 }), say("World"));
  stepFrames(60);
  expect([control.behavior.message, log(), isRead("Hello"), isRead("World")]).toEqual([
    "World",
    ["Hello", "World"],
    true,
    false,
  ]);
  expect(GameManager.backlog.map(({ character }) => character)).toMatchObject([
    { index: "hero" },
    { index: "hero" },
  ]);
});

// The missing text is logged as an empty string, and the interpreter ends only after `advance()`.
it("a message without a text waits for the player like any other", () => {
  runCommands(["gs.ShowMessage", { characterId: "hero" }]);
  stepFrames(60);
  expect([control.behavior.isWaiting, log()]).toEqual([true, [""]]);
  control.textRenderer.advance();
  stepFrames(30);
  expect(scene.interpreter.isRunning).toBe(false);
});

it.each<[string, Step]>([
  ["fades out", ["vn.CharacterExitScene", { characterId: "hero", ...fade }]],
  ["slides out", ["vn.CharacterExitScene", { characterId: "hero", ...slide }]],
  [
    "changes expression",
    ["vn.CharacterChangeExpression", { characterId: "hero", expressionId: "sad", ...fade }],
  ],
])("a character who %s while a message starts says it and leaves no extra picture", (_, command) => {
  // The character joins with duration 0, so it is fully there when the command under test starts.
  // That command does not hold up the message, so its 20 frames overlap with the 30 frames of the
  // message's own change to "sad".
  const join = { characterId: "hero", expressionId: "happy", positionType: 2, ...fade, duration: 0 };
  runCommands(["vn.CharacterJoinScene", join], command, say("Bye", { expressionId: "sad", duration: 30 }));
  stepFrames(60);
  expect(control.behavior.message).toBe("Bye");
  // A picture left over from an animation would have no `rid` of "hero" and would remain in this
  // list.
  expect(scene.characters.filter((figure) => figure?.rid !== "hero")).toEqual([]);
  control.textRenderer.advance();
  stepFrames(30);
  expect(scene.interpreter.isRunning).toBe(false);
});

/**
 * The same number and domain serve for message areas, pictures and texts, which are kept in
 * separate containers.
 */
const area = { number: 1, numberDomain: "d" };
/**
 * The area has to exist before it is written to: as long as the target is not found,
 * `targetControl` falls back to the default control and the text would land there.
 */
const writeIntoArea: Step[] = [
  ["gs.CreateMessageArea", { ...area, box: { x: 20, y: 30, size: { width: 300, height: 100 } } }],
  ["gs.SetTargetMessage", { ...area, type: 1, clear: 1 }],
];

it.each<[string, Step]>([
  ["clears the message", ["gs.SetTargetMessage", { ...area, type: 1, clear: 1 }]],
  ["erases its area", ["gs.EraseMessageArea", area]],
])("commands that wait for a message resume when another event %s", (_, command) => {
  // The scene's interpreter waits for "Hello" in the area, and nobody reads it. Only the parallel
  // command can free it, by removing what it waits for.
  runCommands(...writeIntoArea, say("Hello"));
  stepFrames(3);
  expect(scene.interpreter.isWaiting).toBe(true);
  runInParallel(command);
  stepFrames(1);
  expect(scene.interpreter.isRunning).toBe(false);
});

// The pairs combine two kinds of animation, so that a slide cut short by a fade must give back its
// position, and a fade cut short by a slide its opacity.
it.each([
  [1, 0],
  [0, 1],
])(
  "commands can wait for a box to disappear, and another event can show it again meanwhile (animations %i and %i)",
  (leaving, coming) => {
    const change = (visible: number, type: number): Step => [
      "vn.MessageBoxVisibility",
      { id: "messageBox", visible, ...fade, animation: { type, movement: 3 }, waitForCompletion: 1 },
    ];
    // The box is hidden at first.
    runCommands(change(1, coming));
    // 40 frames are enough for the 20 of the animation, so the box is fully shown before it is
    // told to hide.
    stepFrames(40);
    runCommands(change(0, leaving));
    // After 5 of 20 frames the box is still leaving. The show command is accepted at this point
    // because `isLeaving` is set, although `visible` has not changed yet.
    stepFrames(5);
    expect(scene.interpreter.isWaiting).toBe(true);
    runInParallel(change(1, coming));
    stepFrames(40);
    // The hide animation never reaches its end, yet the interpreter that waited for it must go on.
    expect(scene.interpreter.isRunning).toBe(false);
    const { visible, opacity, offset } = SceneManager.objectById("messageBox") as unknown as Object_Message;
    expect([visible, opacity, offset.x, offset.y]).toEqual([true, 255, 0, 0]);
  },
);

it("an interpreter finds the default message control, its box and the current target", () => {
  const { interpreter } = scene;
  // These are functions because the answers change with the layout and the target, and are asked
  // for again after each change.
  const defaults = () => [
    interpreter.messageObjectId(),
    interpreter.messageObject()?.id,
    interpreter.messageBoxObject()?.id,
  ];
  const target = () => [interpreter.targetMessage()?.id, interpreter.targetMessageBox()?.id];
  const [box, page, own] = ["gameMessage_message", "nvlGameMessage_message", "customGameMessage_1"];
  // With no message area as target, `targetMessageBox` gives the message control itself, not the
  // object "messageBox".
  expect([defaults(), target()]).toEqual([
    [box, box, "messageBox"],
    [box, box],
  ]);
  // Hiding the layout is what makes `defaultControl` choose the full page instead of the box.
  scene.layout!.visible = false;
  expect([defaults(), target()]).toEqual([
    [page, page, "nvlMessageBox"],
    [page, page],
  ]);
  expect([interpreter.messageObjectADV(), interpreter.messageObjectNVL()?.id]).toEqual([control, page]);
  runCommands(...writeIntoArea);
  expect(target()).toEqual([`${own}_message`, own]);
  expect(interpreter.messageBoxObject(own)).toBe(interpreter.targetMessageBox());
  runCommands(["gs.SetTargetMessage", { type: 0, id: box }]);
  expect(target()).toEqual([box, box]);
});

// The text is interrupted after 3 frames. It reaches the log only if it is typed to its end after
// the interface comes back.
it("a text in a message area continues typing when the interface is shown again", () => {
  runCommands(...writeIntoArea, say("Hello"));
  scene.behavior.changeUIVisibility(false);
  stepFrames(3);
  scene.behavior.changeUIVisibility(true);
  stepFrames(30);
  expect(log()).toEqual(["Hello"]);
});

it("a message area has its own box and z-index, and its text takes the line spacing of the settings", () => {
  const layer = { ...area, objectType: 6, targetVariable: { index: 1 } };
  // The value 800 written through field 7 is read back through field 9 into the number variable at
  // index 1.
  runCommands(
    ...writeIntoArea,
    ["vn.SetObjectData", { ...layer, field: 7, numberValue: 800 }],
    ["vn.GetObjectData", { ...layer, field: 9 }],
    ["gs.MessageSettings", { backlog: 0 }],
  );
  expect(scene.interpreter.numberValueAtIndex(0, 1)).toBe(800);
  const { layout, message: written } = scene.messageAreaContainer.get("d", 1)!;
  expect(layout!.dstRect).toMatchObject({ x: 20, y: 30, width: 300, height: 100 });
  expect([written!.textRenderer.lineSpacing, written!.textRenderer.padding]).toEqual([0, 6]);
  runCommands(["gs.EraseMessageArea", area]);
  // Erasing must do both: dispose the layout and free the place in the container, which then
  // answers null.
  expect([layout!.disposed, scene.messageAreaContainer.get("d", 1)]).toEqual([true, null]);
});

it("a loaded game shows the message box, the message area and their texts again", () => {
  const showBox: Step = ["vn.MessageBoxVisibility", { id: "messageBox", visible: 1, ...fade, duration: 0 }];
  runCommands(showBox, say("Hello", { waitForCompletion: 0 }), ...writeIntoArea, say("Psst"));
  stepFrames(60);
  saveAndLoad();
  stepFrames(1);
  // Looked up after loading, since `control` still refers to the object of the scene before it.
  const [box, { behavior }] = ["messageBox", "gameMessage_message"].map((id) =>
    SceneManager.objectById(id),
  ) as [Object_Message, Object_Message];
  const { layout, message: written } = scene.messageAreaContainer.get("d", 1)!;
  expect([box.visible, behavior.message, written!.behavior.message]).toEqual([true, "Hello", "Psst"]);
  expect(layout!.dstRect).toMatchObject({ x: 20, y: 30, width: 300, height: 100 });
  // The wait for the player is part of the saved game: the loaded interpreter stops at "Psst"
  // until this call.
  written!.textRenderer.advance();
  stepFrames(30);
  expect(scene.interpreter.isRunning).toBe(false);
});

it("a message keeps its size, colours and shadow when other settings change", () => {
  // The red values 8 and 9 differ so that a mix-up of text colour and outline colour is noticed.
  const [color, outlineColor] = [8, 9].map((red) => new Color(red, 0, 0));
  const style = { size: 33, color, outlineColor, shadow: 1, shadowOffsetX: 7 };
  // The second command names only `bold`. The fields it leaves out must keep what the first one
  // set.
  runCommands(["gs.MessageSettings", style], ["gs.MessageSettings", { bold: 1 }]);
  const colors = { color: { red: 8 }, borderColor: { red: 9 } };
  expect(control.font).toMatchObject({ bold: true, size: 33, ...colors, shadow: true, shadowOffsetX: 7 });
});

it("a message appears in its box even if the interface was hidden", () => {
  scene.layout!.visible = false;
  runCommands(say("Hello"));
  expect([scene.layout!.visible, control.behavior.message]).toEqual([true, "Hello"]);
});

it("a text moves with its sliding message area", () => {
  runCommands(...writeIntoArea, say("Hello"));
  const { layout, message: written } = scene.messageAreaContainer.get("d", 1)!;
  stepFrames(1);
  // The origin is taken after a drawn frame and compared after another one, because a change of
  // the offset shows in it only once the frame has been stepped.
  const { x } = written!.origin;
  layout!.offset.x = 70;
  stepFrames(1);
  expect(written!.origin.x - x).toBe(70);
});

it("a message stays in its area when the object domain changes, and a loaded game keeps the current picture domain", () => {
  runCommands(
    ["gs.ShowPicture", { ...area, graphic: { name: "" }, ...fade, duration: 0 }],
    ...writeIntoArea,
    ["gs.ChangeObjectDomain", { domain: "other" }],
    say("Hello"),
  );
  const expectHello = (): void => {
    const { layout, message } = scene.messageAreaContainer.get("d", 1)!;
    expect(message!.behavior.message).toBe("Hello");
    expect(layout!.dstRect).toMatchObject({ x: 20, y: 30, width: 300, height: 100 });
    // The rectangle of the text is relative to its area, so it starts at 0, 0 while the layout
    // stands at 20, 30.
    expect(message!.dstRect).toMatchObject({ x: 0, y: 0, width: 300, height: 100 });
  };
  expectHello();

  runCommands(["gs.MovePicture", { ...area, ...fade }]);
  saveAndLoad();
  expectHello();
  // Names no domain, so it finds picture 1 of domain "d" only if the loaded game still knows the
  // domain used last by a picture command.
  runCommands(["gs.ShakePicture", { number: 1, range: { x: 5, y: 5 }, speed: 100, ...fade }]);
  expect(scene.pictures[1]?.animator.shakeAnimation.isRunning).toBe(true);
});

/**
 * Without `autoErase` the text stays on the screen after it has been read, so that the next
 * command is the one that removes it.
 */
const sayWithoutErase: Step[] = [["gs.MessageSettings", { autoErase: 0 }], say("Hello")];
const choose: Step[] = [["vn.Choice", { text: "", action: {}, enabled: 1 }], ["vn.ShowChoices"]];
const pause: Step = ["gs.WaitCommand", { time: 30 }];

// The last column is the expected log. A choice adds an entry of its own with an empty text, hence
// "Hello" and "". In the last row the message has already ended and been logged, so clearing adds
// an empty entry instead of "Hello" again.
it.each<[string, Step[], string[]]>([
  [
    "a number input",
    [...sayWithoutErase, ["gs.InputNumber", { variable: { index: 0 }, digits: 2 }]],
    ["Hello"],
  ],
  ["a choice", [...sayWithoutErase, ...choose], ["Hello", ""]],
  ["a new target", [...sayWithoutErase, ["gs.SetTargetMessage", { type: 0, id: "", clear: 1 }]], ["Hello"]],
  ["the end of its area", [...writeIntoArea, ...sayWithoutErase, ["gs.EraseMessageArea", area]], ["Hello"]],
  ["gs.ClearMessage", [say("Hello", { waitForCompletion: 0 }), pause, ["gs.ClearMessage", {}]], ["Hello"]],
  ["its end before gs.ClearMessage", [say("Hello"), ["gs.ClearMessage", {}]], ["Hello", ""]],
])("a text that %s removes is logged once", (_, commands, logged) => {
  runCommands(...commands);
  stepFrames(60);
  // Asks for the current target instead of using `control`, because in one row the text stands in
  // a message area.
  scene.interpreter.targetMessage()!.textRenderer.advance();
  stepFrames(30);
  if (scene.choiceWindow) acceptFirst();
  // The number is given directly to the handler of the interpreter, without typing into the input
  // box.
  if (scene.inputNumberBox) scene.interpreter.onInputNumberFinish({ number: 1 });
  expect(log()).toEqual(logged);
});

// The page marks `{P}` of the original text decide how many pages there are. "A{P}B" has two, so
// of the three pages X, Y and Z the last two are joined to "Y\nZ". If the translation has fewer
// pages, as "X" does, there is no empty page for the rest.
it.each([
  ["A{P}B", "X{P}Y{P}Z", ["X", "Y\nZ"]],
  ["A", "X{P}Y", ["X\nY"]],
  ["A{P}B", "X", ["X"]],
  ["A{P}", "X{P}", ["X", ""]],
])(
  "the message %j with the translation %j is read as %j and stays during a choice",
  (text, translation, read) => {
    vi.spyOn(LanguageManager, "stringFromDefault").mockReturnValue(text);
    vi.spyOn(LanguageManager, "string").mockReturnValue(translation);
    runCommands(["gs.ShowMessage", { message: { lcId: "greeting" } }], ...choose);
    // Each expected page needs its own time to be typed and its own click.
    for (const _page of read) {
      stepFrames(60);
      control.textRenderer.advance();
    }
    stepFrames(1);
    // The choice is open now, and exactly one message is still shown beside it.
    expect([log(), isAsking(), shownTexts().length]).toEqual([read, true, 1]);
  },
);

it("a choice reappears after another event's choice, and rows that no command has shown yet are kept", () => {
  const row = (text: string): Step => ["vn.Choice", { text, action: { type: 0, label: "" }, enabled: 1 }];
  const rows = (): unknown[] => scene.choices.map(({ text }) => text);
  // Three interpreters add rows, but only two show them. "home" gives way to "yes" and returns
  // when that is answered. "later" has no `vn.ShowChoices`, so it stays in the list after both,
  // without a window.
  runCommands(row("home"), ["vn.ShowChoices"]);
  runInParallel(row("yes"), ["vn.ShowChoices"]);
  runInParallel(row("later"));
  expect(rows()).toEqual(["yes"]);
  acceptFirst();
  expect(rows()).toEqual(["home"]);
  acceptFirst();
  stepFrames(30);
  expect([rows(), scene.choiceWindow, scene.interpreter.isRunning]).toEqual([["later"], null, false]);
});

const questions: Record<string, Step[]> = {
  "a number": [["gs.InputNumber", { variable: { index: 0 }, digits: 2 }]],
  "a text": [["gs.InputText", { variable: { index: 0 }, letters: 2, numberDomain: "" }]],
  "a choice": [["vn.Choice", { text: "", action: { type: 0, label: "" }, enabled: 1 }], ["vn.ShowChoices"]],
};
const callEvent: Step = ["gs.CallCommonEvent", { commonEventId: "event" }];
/**
 * Earlier tests use this too. That works because their bodies run only after the whole module has
 * been evaluated.
 */
const isAsking = () => Boolean(scene.inputNumberBox || scene.inputTextBox || scene.choiceWindow);

/**
 * Makes this the only common event. The records must be in place before `setupCommonEvents`, which
 * creates the events from them.
 */
function createEvent(parallel: boolean, steps: Step[]): void {
  const commands = steps.map(([id, params = {}]) => ({ id, params, indent: 0 }));
  const record = { index: "event", name: "", parallel, commands } as never;
  Object.assign(RecordManager, { commonEvents: { event: record }, commonEventsArray: [record] });
  GameManager.setupCommonEvents();
}

it.each(Object.keys(questions))("the input for %s is open only while an interpreter waits for it", (name) => {
  const label: Step = ["gs.Label", { name: "on" }];
  const change = (verb: string) => runInParallel([`gs.${verb}CommonEvent`, { commonEventId: "event" }]);
  createEvent(false, questions[name]);
  runCommands(callEvent);
  expect(isAsking()).toBe(true);
  change("End");
  expect(isAsking()).toBe(false);

  // A parallel event runs beside the scene and needs a frame to start. While it is ended its
  // question must stay closed, even in a loaded game, and resuming it asks again.
  createEvent(true, questions[name]);
  runCommands(callEvent);
  stepFrames(1);
  change("End");
  expect(isAsking()).toBe(false);
  saveAndLoad();
  expect(isAsking()).toBe(false);
  change("Resume");
  expect(isAsking()).toBe(true);
  change("End");
  // The scene asks a new question. The end of the event's interpreter must not close this question.
  runCommands(...questions[name]);
  GameManager.findCommonEvent("event")!.behavior.interpreters[0].end();
  expect(isAsking()).toBe(true);

  // Two ways to leave a question without an answer: a jump to a label, and a timer that calls a
  // common event. The event is empty, so it cannot open or close anything itself.
  for (const resume of [
    () => scene.interpreter.jumpToLabel("on"),
    () => scene.interpreter.onTimerElapsed({}, { type: 1, commonEventId: "event" }),
  ]) {
    createEvent(false, []);
    runCommands(...questions[name], label);
    expect(isAsking()).toBe(true);
    resume();
    expect(isAsking()).toBe(false);
  }
});

it.each(Object.keys(questions))("a cancelled input for %s removes its own message and no other", (name) => {
  runCommands(say("How old?"), ...questions[name], ["gs.Label", { name: "on" }], say("Too late."));
  stepFrames(60);
  control.textRenderer.advance();
  stepFrames(3);
  expect([isAsking(), shownTexts()]).toEqual([true, ["How old?"]]);
  // Another interpreter shows a message without waiting, and clears it. This must not affect the question.
  runInParallel(say("Psst", { waitForCompletion: 0 }), ["gs.ClearMessage", { duration: 0 }]);
  // The jump cancels the question. "How old?" belongs to it and must go, and "Too late." takes its
  // place.
  scene.interpreter.jumpToLabel("on");
  stepFrames(60);
  expect([isAsking(), shownTexts()]).toEqual([false, ["Too late."]]);
  // This question comes from another interpreter while "Too late." still waits for the player in
  // the scene's, so ending it must leave that message alone.
  const other = runInParallel(...questions[name]);
  if (scene.choiceWindow) acceptFirst();
  else other.endWaits();
  stepFrames(60);
  expect([isAsking(), shownTexts()]).toEqual([false, ["Too late."]]);
});

it.each(Object.keys(questions))(
  "the answer to %s also removes a message that another event did not wait for",
  (name) => {
    runInParallel(say("How old?", { waitForCompletion: 0 }));
    // `gs.Idle` keeps the scene's interpreter busy after the answer, so that the message is
    // removed by the answer and not by the end of the commands.
    runCommands(...questions[name], ["gs.Idle"]);
    stepFrames(60);
    expect([isAsking(), shownTexts()]).toEqual([true, ["How old?"]]);
    if (scene.choiceWindow) acceptFirst();
    else scene.interpreter.onInputNumberFinish({ number: 1 });
    stepFrames(30);
    expect([isAsking(), shownTexts()]).toEqual([false, []]);
  },
);

it("the time limit of a choice ends it, but a cancelled choice does not pass its limit on to the next one", () => {
  const limit: Step = ["vn.ChoiceTimer", { enabled: 1, visible: 0, minutes: 0, seconds: 1 }];
  const choose = questions["a choice"];
  runCommands(limit, ...choose);
  // The limit of one second falls between the two samples: the choice is open after 50 frames and
  // gone after 100.
  const seen = [50, 50].map((frames) => {
    stepFrames(frames);
    return isAsking();
  });
  expect(seen).toEqual([true, false]);
  // The second choice has no limit of its own. After the jump it must still be open when the time
  // of the first one has long passed.
  runCommands(limit, ...choose, ["gs.Label", { name: "on" }], ...choose);
  scene.interpreter.jumpToLabel("on");
  stepFrames(100);
  expect(isAsking()).toBe(true);
});

it("a message of another event waits until the current one has been read", () => {
  runCommands(say("Hello"));
  stepFrames(60);
  const event = runInParallel(say("Psst"));
  // The test updates the event's interpreter itself, once per frame. For the first 60 frames
  // "Hello" is unread and "Psst" has to wait. The single `advance()` then lets it through.
  for (let frame = 0; frame < 120; frame++) {
    if (frame === 60) control.textRenderer.advance();
    stepFrames(1);
    event.update();
  }
  expect([log(), control.behavior.message]).toEqual([["Hello", "Psst"], "Psst"]);
});

it("skipped messages take two frames each", () => {
  GameManager.tempSettings.skip = true;
  runCommands(...Array.from({ length: 10 }, (_, number) => say(`Line ${number}`)));
  // The count starts at 1, so ten messages with two frames each give 1 + 20 = 21.
  let frames = 1;
  for (; scene.interpreter.isRunning; frames++) stepFrames(1);
  expect(frames).toBe(21);
});

const messageWords = (): unknown[] => control.textRenderer.lines.flatMap(valuesOf);
const textWords = (): unknown[] | undefined => scene.texts[1]?.behavior.renderedLines?.flatMap(valuesOf);
const choiceWords = (): unknown => findLabel(scene.choiceWindow!)?.behavior.renderedLines?.flatMap(valuesOf);

// The last column is a function, because the words are read twice: after drawing and again from
// the loaded game.
it.each<[string, Step[], () => unknown]>([
  [
    "message after a change of expression",
    [say("{LN:1}", { expressionId: "sad", duration: 5 })],
    messageWords,
  ],
  ["text", [showText("{LN:1}")], textWords],
  [
    "changed text",
    [["vn.SetObjectData", { ...area, objectType: 2, field: 0, textValue: "{LN:1}" }]],
    textWords,
  ],
  [
    "choice",
    [["vn.Choice", { text: "{LN:1}", action: { type: 0, label: "" }, enabled: 1 }], ["vn.ShowChoices"]],
    choiceWords,
  ],
])("an event shows its own local variables in a %s, also in a loaded game", (_, commands, shown) => {
  const join = { characterId: "hero", expressionId: "happy", positionType: 2, ...fade, duration: 0 };
  const wait = (time: number): Step => ["gs.WaitCommand", { time }];
  // The scene has its own value, also when it redraws the text that the event has changed.
  const redraw: Step = ["gs.RefreshText", area];
  // The scene sets its local variable to 99 and the event sets its own to 7. `{LN:1}` reads the
  // variable at index 0, so "99" in a result would mean that the text was filled in by the wrong
  // interpreter.
  const begin: Step[] = [["vn.CharacterJoinScene", join], showText(""), setLocalNumber(99)];
  runCommands(...begin, wait(5), redraw, wait(500));
  const event = runInParallel(setLocalNumber(7), ...commands);
  // Run the scene's interpreter in the same frame, before anything is drawn.
  scene.interpreter.update();
  stepFrames(40);
  expect(shown()).toEqual(["7"]);
  // Links the event to the scene's interpreter as its sub-interpreter before saving, so that the
  // two are stored together.
  event.caller = scene.interpreter;
  scene.interpreter.subInterpreter = event;
  saveAndLoad();
  // `messageWords` reads `control`, which has to be the one of the loaded scene.
  control = SceneManager.objectById("gameMessage_message") as unknown as Object_Message;
  stepFrames(40);
  expect(shown()).toEqual(["7"]);
});

it("a text of a fixed size keeps its saved words in a loaded game when a variable has changed", () => {
  const setNumber = (sourceValue: number): Step => [
    "gs.ChangeNumberVariables",
    { target: 0, targetVariable: { index: 0, scope: 1 }, source: 0, sourceValue, operation: 0 },
  ];
  runCommands(setNumber(7), showText("{GN:1}"));
  Object.assign(scene.texts[1]!, { sizeToFit: false });
  scene.texts[1]!.dstRect.width = 300;
  // The text is drawn while the variable is 7. The change to 99 comes afterwards without a redraw,
  // so the loaded text must not evaluate `{GN:1}` again.
  stepFrames(2);
  runCommands(setNumber(99));
  saveAndLoad();
  stepFrames(2);
  expect(textWords()).toEqual(["7"]);
});

it("the log shows each text of a page with the local variables of its own interpreter", () => {
  const speak = (number: number): Step[] => [setLocalNumber(number), say("{LN:1} ")];
  // Without `autoErase` the second text joins the first on one page, and clearing logs that page
  // as a single entry, "99 7 ".
  runCommands(["gs.MessageSettings", { autoErase: 0 }], ...speak(99));
  control.textRenderer.complete();
  runInParallel(...speak(7));
  control.textRenderer.complete();
  runInParallel(["gs.ClearMessage", { duration: 0 }]);
  expect(log()).toEqual(["99 7 "]);
});

function showText(text: string): Step {
  return ["gs.ShowText", { ...area, text, positionType: 1, ...fade, duration: 0 }];
}

/**
 * Gives no `scope`, which makes the variable local to the interpreter that runs the step.
 */
function setLocalNumber(sourceValue: number): Step {
  return [
    "gs.ChangeNumberVariables",
    { target: 0, targetVariable: { index: 0 }, source: 0, sourceValue, operation: 0 },
  ];
}

function valuesOf({ content }: RendererTextLine): unknown[] {
  return content.map(({ value }) => value);
}

/**
 * Searches the object itself and then its children in depth, skipping empty places. Text objects
 * without `formatting` do not count.
 */
function findLabel(object: Object_Base): Object_Text | undefined {
  if (object instanceof Object_Text && object.formatting) return object;
  return object.subObjects.map((child) => child && findLabel(child)).find(Boolean) ?? undefined;
}
