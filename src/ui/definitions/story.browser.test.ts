/*
 * Tests the story screens in a browser: message boxes, choices, the log and confirmations, and how
 * buttons, texts and windows adapt to their content. The tests build controls with createControl,
 * let the layout settle, and then read the controls or tap positions that centerOfText finds.
 * Actions end in the mock functions of `scene`, so a tap is judged by the recorded calls and opens
 * or closes nothing itself. Story state lives in shared objects such as dataFields and
 * GameManager, and a change to it is checked only after the layout has settled again.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import {
  centerOfText,
  createControl,
  drag,
  findControlByText,
  openTestInterface,
  runFrame,
  settleLayout,
  tap,
  testScene,
  waitForResources,
} from "../../../tests/testInterface";
import { pressAt } from "../../../tests/testPress";
import { Color } from "../../engine/platform/Color";
import { dataFields } from "../../runtime/dataFields";
import { InterpreterContext } from "../../runtime/InterpreterContext";
import { GameManager, Graphics, Input, SceneManager, UIManager } from "../../services";
import type { Object_Message } from "../framework/Object_Message";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";

const LONG_TEXT = "I would rather stay here with all of you until somebody remembers to lock the door";

/**
 * One set of mocks serves all tests. Since they do nothing, a test that needs the effect of an
 * action, such as an open log, has to create it itself.
 */
const scene = {
  createControl: vi.fn(),
  disposeControl: vi.fn(),
  switchLayout: vi.fn(),
  exitGame: vi.fn(),
  emitEvent: vi.fn(),
};

beforeEach(() => {
  // Forgets the calls of the previous test. Without this, expectations such as
  // toHaveBeenCalledTimes(1) would also count earlier taps.
  vi.clearAllMocks();
  openTestInterface(scene);
});

/**
 * The cast does not check that the control exists, so a test has to create the layout with this id
 * first.
 */
const find = (id: string): Object_UIElement => SceneManager.objectById(id) as Object_UIElement;

describe("the game layout", () => {
  it("contains the message boxes and texts that the story finds by id", () => {
    // An imported binding cannot be assigned, so the scene is put into the existing dataFields
    // object.
    Object.assign(dataFields!, { scene: { currentCharacter: { name: "Shinta" } } });
    createControl(UIManager.layouts.gameLayout);
    const isVisible = (id: string): boolean => find(id).visible;
    const boxes = [
      "messageBox",
      "nvlMessageBox",
      "messageMenu",
      "gameMessage_message",
      "nvlGameMessage_message",
    ];
    // All five start hidden, so the test has to show a box itself before it can tap the entries in
    // it.
    expect(boxes.map(isVisible)).toEqual([false, false, false, false, false]);
    const control = find("gameMessage_message") as Object_Message;
    expect([control.dstRect.width, control.dstRect.height]).toEqual([924, 200]);
    find("messageBox").visible = true;
    settleLayout();
    const box = find("messageBox");
    expect(centerOfText("Shinta", box)[1]).toBeGreaterThan(500);
    tap(...centerOfText("Save", box));
    expect(scene.switchLayout).toHaveBeenLastCalledWith(expect.anything(), {
      name: "saveMenuLayout",
      savePrevious: true,
    });
    GameManager.tempSettings.loadMenuAccess = false;
    settleLayout();
    tap(...centerOfText("Load", box));
    // Still the single call from the tap on "Save": the tap on "Load" added none while
    // loadMenuAccess was false.
    expect(scene.switchLayout).toHaveBeenCalledTimes(1);
  });

  it("opens the settings on a right click, unless the story has disabled the menus", () => {
    createControl(UIManager.layouts.gameLayout);
    // The mock is not cleared between the two clicks, so the counts add up: 0 after the click
    // without menu access, then 1 after the click with it.
    const timesOpened = [false, true].map((menuAccess) => {
      GameManager.tempSettings.menuAccess = menuAccess;
      pressAt(600, 300, Input.Mouse.RIGHT);
      return scene.switchLayout.mock.calls.length;
    });
    expect(timesOpened).toEqual([0, 1]);
  });

  it("toggles skipping, even after other code has changed it", async () => {
    createControl(UIManager.layouts.gameLayout);
    find("messageBox").visible = true;
    settleLayout();
    await waitForResources();
    settleLayout();
    // Read only after the resources have loaded and the layout has settled again, because the same
    // position is used for the later taps too.
    const entry = centerOfText("Skip", find("messageBox"));
    tap(...entry);
    expect(GameManager.tempSettings.skip).toBe(true);
    // Changes the setting behind the back of the menu entry. A toggle with a state of its own
    // would still count skipping as on and would switch it off with the next tap. The expected
    // true shows that the tap starts from the current value.
    GameManager.tempSettings.skip = false;
    settleLayout();
    tap(...entry);
    expect(GameManager.tempSettings.skip).toBe(true);
    GameManager.settings.allowSkip = false;
    settleLayout();
    tap(...entry);
    tap(entry[0] - 50, entry[1]);
    expect(GameManager.tempSettings.skip).toBe(true);
  });

  it("opens the log, and closes a log that other code has opened", () => {
    createControl(UIManager.layouts.gameLayout);
    find("messageBox").visible = true;
    settleLayout();
    const entry = centerOfText("Log", find("messageBox"));
    tap(...entry);
    expect(scene.createControl).toHaveBeenCalledWith(expect.anything(), {
      descriptor: "ui.MessageBacklogBox",
    });
    expect(scene.disposeControl).not.toHaveBeenCalled();
    // The mocked createControl has opened nothing, so the test adds a control with the id
    // "backlog" itself. Its presence alone turns the next tap from opening into closing.
    createControl({ type: "ui.FreeLayout", id: "backlog" });
    tap(...entry);
    expect(scene.disposeControl).toHaveBeenCalledWith(expect.anything(), "backlog");
    // The second tap disposed of the log without asking for another one.
    expect(scene.createControl).toHaveBeenCalledTimes(1);
  });
});

describe("a choice box", () => {
  type TestChoice = { text: string; isEnabled?: boolean; variableContext?: InterpreterContext };
  // Opens the box that suits the choices and returns it once it accepts taps. On the way it checks
  // that an early tap on the last choice emits nothing, so every test that uses it covers this
  // delay as well.
  const showChoices = (choices: TestChoice[]): Object_UIElement => {
    // Choices open at any time of a game, not only in its first frames.
    Graphics.frameCount = 1000;
    // Replaces the whole scene object. Other fields of the scene have to be added after this call,
    // or they are lost.
    Object.assign(dataFields!, { scene: { choices } });
    // Tests for the key, not for its value: a choice with `dstRect: undefined` would also select
    // the free box. One choice with the key is enough for the whole list.
    const hasPositions = choices.some((choice) => "dstRect" in choice);
    const box = createControl(UIManager.customTypes[hasPositions ? "ui.FreeChoiceBox" : "ui.ChoiceBox"]);
    settleLayout();
    // A tap in the first frames after the box opens has no effect.
    const [x, y] = centerOfText(String(choices.at(-1)!.text), box);
    tap(x, y);
    expect(acceptedChoices()).toEqual([]);
    // Lets the time pass in which the box ignores taps, so that the taps of the calling test
    // count.
    for (let frame = 0; frame < 20; frame++) runFrame();
    return box;
  };
  /** Choices that were emitted, with the control that emitted them. */
  const acceptedChoices = (): unknown[] =>
    scene.emitEvent.mock.calls.map(([sender, { name, source, data }]) => [
      name,
      source.exec(sender),
      data.exec(sender),
    ]);

  it("emits the tapped choice, but not a disabled one", () => {
    const choices = ["Yes", "No", "Later"].map((text) => ({ text, isEnabled: text !== "No" }));
    const box = showChoices(choices);
    tap(...centerOfText("No", box));
    tap(...centerOfText("Later", box));
    // Only one entry, although two choices were tapped. Without a host page the sender is the box
    // itself, and the data is the third choice.
    expect(acceptedChoices()).toEqual([["selectionAccept", box, choices[2]]]);
  });

  it("emits the tapped choice on the control of a host page that contains the box", () => {
    const choices = [{ text: "Yes", isEnabled: true }];
    const box = showChoices(choices);
    const choiceWindow = createControl({ type: "ui.FreeLayout", frame: [0, 0, 1280, 720] });
    choiceWindow.addObject(box);
    // Has to follow showChoices, which replaces the scene. From here on the window, not the box,
    // is expected as the sender of the event.
    Object.assign(dataFields!.scene!, { choiceWindow });
    settleLayout();
    tap(...centerOfText("Yes", box));
    expect(acceptedChoices()).toEqual([["selectionAccept", choiceWindow, choices[0]]]);
  });

  it("shows the local variables of the scene or event that offers the choice", () => {
    const variableContext = new InterpreterContext("event");
    // The index counts from 0 but the text code from 1, so the variable with index 0 is the one
    // that {LN:1} shows.
    GameManager.variableStore.setNumberValueTo({ index: 0, scope: 0 }, 7, variableContext);
    const box = showChoices([{ text: "{LN:1}", isEnabled: true, variableContext }]);
    // The control is found by its raw text, because the code is replaced only in the rendered
    // lines. The value 7 exists only in the given context, so it proves that the choice's own
    // context was used.
    const { behavior } = findControlByText("{LN:1}", box) as unknown as Object_Text;
    expect(behavior.renderedLines?.[0]?.content).toMatchObject([{ value: "7" }]);
  });

  it("shows the remaining time in the centre, but not after the timer has stopped", () => {
    const behavior = { isRunning: true, minutes: 1, seconds: 5 };
    Object.assign(GameManager.tempFields, { choiceTimer: { behavior }, choiceTimerVisible: true });
    const box = showChoices([{ text: "Later", isEnabled: true }]);
    // Takes the horizontal centres only. The colon has to be at 640, the middle of a width of
    // 1280, with the minutes to its left and the seconds to its right.
    const [minutes, colon, seconds] = [1, ":", 5].map((text) => centerOfText(text as string, box)[0]);
    expect([minutes! < colon!, colon, seconds! > colon!]).toEqual([true, 640, true]);
    // Changes the same object that tempFields refers to. choiceTimerVisible stays true, so it is
    // the stopped timer that hides the time.
    behavior.isRunning = false;
    settleLayout();
    expect(() => centerOfText(":", box)).toThrow();
  });

  it("is below the text of a full-screen message box", () => {
    createControl(UIManager.layouts.gameLayout);
    find("nvlGameMessage").visible = true;
    // Sets the position of the text by hand instead of showing a message. The centre of the choice
    // then has to be more than 20 but less than 100 pixels below 300.
    (find("nvlGameMessage_message") as Object_Message).textRenderer.currentY = 300;
    const [, y] = centerOfText("Later", showChoices([{ text: "Later", isEnabled: true }]));
    expect(y).toBeGreaterThan(320);
    expect(y).toBeLessThan(400);
  });

  it("shows choices in the rectangles that the story sets", () => {
    const choices = [0, 1].map((index) => ({
      text: `choice ${index}`,
      isEnabled: true,
      dstRect: { x: 200 + index * 500, y: 400, width: 300, height: 60 },
    }));
    const box = showChoices(choices);
    // The second rectangle starts at 200 + 500 = 700 and is 300 wide, so its centre is at 850.
    expect(centerOfText("choice 1", box)[0]).toBe(850);
    // Close to the right edge of the rectangle, which ends at 1000, and away from the centred
    // text: the whole rectangle has to react.
    tap(990, 450);
    expect(acceptedChoices()).toEqual([["selectionAccept", box, choices[1]]]);
  });

  it.each([
    ["column", 750, undefined],
    ["rectangle of its own", 300, { x: 200, y: 400, width: 300, height: 60 }],
  ])("keeps a long text inside the window of its choice, in a %s", (_, width, dstRect) => {
    // Adds dstRect only if there is one, because showChoices looks for the key and would otherwise
    // open the free box for the column case too.
    const box = showChoices([{ text: LONG_TEXT, isEnabled: true, ...(dstRect && { dstRect }) }]);
    expect(findControlByText(LONG_TEXT, box).dstRect.width).toBeLessThan(width);
  });
});

describe("the log", () => {
  it("opens at the newest entry, omits empty ones and scrolls back to the oldest entry", async () => {
    // Lies beneath the log and would call exitGame if a tap went through.
    createControl({ type: "ui.Panel", frame: [0, 0, 1280, 720], action: { name: "exitGame" } });
    const longMessage = `${LONG_TEXT}, ${LONG_TEXT}`;
    const messages = Array.from({ length: 30 }, (_, index) => ({
      character: { name: "Shinta" },
      message: index === 28 ? longMessage : `line ${index}`,
    }));
    // These entries have an empty message like the one that has to be omitted, but they are
    // choices and show the text of the choice instead.
    const choices = ["I stayed", LONG_TEXT].map((text) => ({
      character: { name: "" },
      message: "",
      isChoice: true,
      choice: { text },
    }));
    Object.assign(GameManager, { backlog: [...messages, ...choices, { character: null, message: "" }] });
    const box = createControl(UIManager.customTypes["ui.MessageBacklogBox"]);
    await waitForResources();
    settleLayout();
    const [, choiceY] = centerOfText("I stayed", box);
    expect(choiceY).toBeGreaterThan(300);
    expect(choiceY).toBeLessThan(400);
    expect(findControlByText(LONG_TEXT, box).dstRect.width).toBeLessThan(750);
    const [, messageY] = centerOfText("line 29", box);
    expect(messageY).toBeLessThan(choiceY);
    // centerOfText throws for a text that is not on show, here the oldest line while the log is at
    // its end.
    expect(() => centerOfText("line 0", box)).toThrow();
    expect(findControlByText(longMessage, box).dstRect.height).toBeGreaterThan(50);
    tap(640, 100);
    expect(scene.exitGame).not.toHaveBeenCalled();
    // Keeps the rectangle itself, so the check after the drag reads its new position.
    const thumb = find("list").controls![0]!.controls![0]!.dstRect;
    // The thumb touches the bottom edge at 720, which means that the list is scrolled to its end.
    expect(thumb.y + thumb.height).toBeCloseTo(720);
    drag([1272, 700], [1272, 0]);
    settleLayout();
    expect([centerOfText("line 0", box)[1] < 200, thumb.y]).toEqual([true, 0]);
    expect(() => centerOfText("I stayed", box)).toThrow();
  });
});

describe("a confirmation", () => {
  it("blocks taps on other controls until it is answered", () => {
    createControl({ type: "ui.Panel", frame: [0, 0, 1280, 720], action: { name: "exitGame" } });
    const dialog = createControl({
      type: "ui.ConfirmationDialog",
      params: {
        message: "Really?",
        acceptActions: [{ name: "switchLayout", params: { name: "titleLayout" } }],
        rejectActions: [{ name: "disposeControl", params: "confirmationDialog" }],
      },
    });
    settleLayout();
    tap(5, 5);
    // disposeControl is a mock, so the dialog stays open and "Yes" can be tapped as well.
    tap(...centerOfText("No", dialog));
    tap(...centerOfText("Yes", dialog));
    expect(scene.exitGame).not.toHaveBeenCalled();
    expect(scene.disposeControl).toHaveBeenCalledTimes(1);
    expect(scene.switchLayout).toHaveBeenCalledTimes(1);
    expect(testScene.subObjects).toHaveLength(2);
  });
});

it.each<[string, (button: Object_UIElement, label: Object_Text) => void]>([
  [
    "button becomes wider",
    (button) => {
      button.dstRect.width = 1200;
    },
  ],
  [
    "text becomes shorter",
    (_button, label) => {
      label.text = "Yes";
    },
  ],
])("a shrunken button text returns to the font size of its style when its %s", (_, change) => {
  // Far larger than the width of 200 allows for this text, so the label has to shrink first. Both
  // changes then make enough room for the full 40.
  UIManager.styles.buttonText.font!.size = 40;
  const button = createControl({
    type: "ui.Button",
    params: { text: "A rather long text" },
    frame: [0, 0, 200, 80],
  });
  settleLayout();
  const label = findControlByText("A rather long text", button) as unknown as Object_Text;
  expect(label.font.size).toBeLessThan(30);
  change(button, label);
  settleLayout();
  expect(label.font.size).toBe(40);
});

it("a speaker without a text colour has the colour of the style", () => {
  UIManager.styles.messageBoxNameText.font!.color.set(1, 2, 3, 255);
  const currentCharacter = { name: "Shinta", textColor: null as Color | null };
  Object.assign(dataFields!, { scene: { currentCharacter } });
  const box = createControl({ type: "ui.MessageBox" });
  // The order matters: null comes after a colour of the speaker's own, so a colour that was left
  // over would show as 9 instead of 1.
  const colors = [new Color(9, 9, 9), null].map((textColor) => {
    currentCharacter.textColor = textColor;
    settleLayout();
    return (findControlByText("Shinta", box) as unknown as Object_Text).font.color.red;
  });
  expect(colors).toEqual([9, 1]);
});

// The number is the width of the control's frame, and the text has to stay narrower than that.
it.each([
  ["ui.Button", 300, { text: LONG_TEXT }],
  ["ui.ConfirmationButton", 300, { text: LONG_TEXT }],
  ["ui.ConfirmationDialog", 700, { message: LONG_TEXT }],
])("%s keeps a long text inside its window", (type, width, params) => {
  const control = createControl({ type, params, frame: [0, 0, width, 80] });
  settleLayout();
  expect(findControlByText(LONG_TEXT, control).dstRect.width).toBeLessThan(width);
});

it("the background of a window follows the window, except for an opacity of its own", () => {
  const createWindow = (params = {}) =>
    createControl({ type: "ui.Window", frame: [0, 0, 100, 100], params }) as Object_UIElement;
  const windows = [createWindow(), createWindow({ backgroundOpacity: 128 })];
  // The values change after the windows were built, so the background has to take them over when
  // the layout settles.
  for (const window of windows) {
    window.opacity = 200;
    window.zoom.set(2, 2);
    window.tone.set(50, 0, 0, 0);
  }
  settleLayout();
  const patterns = windows.map((window) => window.controls![1]!);
  // The second background keeps its 128, which is neither replaced by nor multiplied with the
  // window's 200. Zoom and tone follow the window in both cases.
  expect(patterns.map(({ opacity, zoom, tone }) => [opacity, zoom.x, tone.red])).toEqual([
    [200, 2, 50],
    [128, 2, 50],
  ]);
});
