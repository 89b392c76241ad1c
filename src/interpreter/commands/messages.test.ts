/*
 * Checks how the interpreter waits for messages and choices, without a screen: the message control
 * and the choice windows are fakes that the test drives by hand. A fake holds back the end of a
 * fade until the test calls it, so the states between reading, fading and continuing can be looked
 * at one by one. Commands run when the test calls `update()`, and `note` commands write to
 * `stage.notes` to show how far they came. The services are replaced before each test, and what
 * the commands log or mark as read is checked through `game`.
 */
import { beforeEach, describe, expect, it, type Mock, vi } from "vitest";
import { command, createStage, note, runFrames } from "../../../tests/testInterpreter";
import { Component_EventEmitter } from "../../components/Component_EventEmitter";
import { Object_Scene } from "../../objects/Object_Scene";
import type { StoredCommand } from "../../runtime/documents";
import { createSettings } from "../../runtime/settings";
import { provide, RecordManager, type Services } from "../../services";
import { MessageSettings } from "../../ui/framework/MessageSettings";
import { Component_CommandInterpreter } from "../Component_CommandInterpreter";

/** A fake message control. The test calls `read()` for the player and `fades[…]()` to end a fade. */
function createControl() {
  const control = {
    events: new Component_EventEmitter(),
    settings: new MessageSettings(),
    visible: false,
    fades: [] as (() => void)[],
    findComponentsByName: () => [],
    animator: {
      // Keeps the callback instead of running it, so a fade lasts until the test calls the stored
      // function.
      disappear: (_animation: object, _easing: object, _frames: number, callback: (object: object) => void) =>
        control.fades.push(() => callback(control)),
    },
    behavior: {
      object: null as unknown,
      message: "",
      said: "",
      showMessage(_sender: unknown, params: { message: string }) {
        control.visible = true;
        this.message += params.message;
        this.said += params.message;
      },
      clear() {
        this.message = this.said = "";
      },
    },
    /** Acts as a player who reads the text to its end. */
    read() {
      control.events.emit("waiting", control.behavior);
      control.events.emit("finish", control.behavior);
    },
  };
  // Set afterwards, because `control` cannot be used inside its own initializer.
  control.behavior.object = control;
  return control;
}

let stage: ReturnType<typeof createStage>;
let control: ReturnType<typeof createControl>;
/**
 * `Object.assign` hands the same array and mock to the game manager, so entries that commands add
 * there can be read here.
 */
let game: { backlog: { message: string }[]; markMessageRead: Mock };
/**
 * Gets one emitter for each call of `showChoices`. Emitting "selectionAccept" on it stands for the
 * player's choice.
 */
let windows: Component_EventEmitter[];

const say = (text: string, waitForCompletion = 1): StoredCommand =>
  command("gs.ShowMessage", { message: text, characterId: 0, waitForCompletion });

const choice = (label: string): StoredCommand =>
  command("vn.Choice", { text: label, action: { type: 0, label }, enabled: 1 });

beforeEach(() => {
  stage = createStage();
  control = createControl();
  windows = [];
  game = { backlog: [], markMessageRead: vi.fn() };
  Object.assign(stage.GameManager, game, { settings: createSettings() });
  Object.assign(RecordManager, { characters: {} });
  // A visible layout makes "gameMessage_message" the default control, which is the one id that
  // `objectById` below knows.
  Object.assign(stage.scene, { layout: { visible: true } });
  Object.assign(stage.scene.behavior, {
    ensureInterface: () => true,
    showChoices(onAccept: () => void) {
      const events = new Component_EventEmitter();
      events.on("selectionAccept", onAccept);
      windows.push(events);
    },
    closeQuestions() {},
  });
  const objectById = (id: string) => (id === "gameMessage_message" ? control : null);
  provide({ SceneManager: { scene: stage.scene, objectById } } as unknown as Services);
});

describe("a message", () => {
  it("blocks the commands until it is read and has faded out, is logged and is marked as read", () => {
    // Host pages that replace this method get the command's parameters in the event data.
    const onFinish = vi.spyOn(Component_CommandInterpreter.prototype, "onMessageADVFinish");
    const interpreter = stage.startCommands([say("Hello"), note("next")]);
    interpreter.update();
    expect(interpreter.waitingFor.messageADV).toMatchObject({ message: "Hello" });
    // Reading alone is not enough: the note is still missing after the next update, because the
    // interpreter now waits for the fade. The note appears only after the stored callback has run
    // and the commands are updated again.
    control.read();
    expect(onFinish.mock.lastCall![0].data).toMatchObject({ params: { message: "Hello" } });
    interpreter.update();
    expect(stage.notes).toEqual([]);
    control.fades[0]();
    interpreter.update();
    expect([stage.notes, interpreter.waitingFor]).toEqual([["next"], {}]);
    expect(control.visible).toBe(false);
    expect(game.backlog.map((entry) => entry.message)).toEqual(["Hello"]);
    expect(game.markMessageRead.mock.calls).toEqual([["Hello"]]);
  });

  it("does not stop the story when an extension wraps its handlers and passes on only the first argument", () => {
    const interpreter = stage.startCommands([say("Hello"), note("next")]);
    // The wrappers drop further arguments, so each handler has to find what it needs in its first
    // one.
    for (const name of ["onMessageADVWaiting", "onMessageADVFinish", "onMessageADVDisappear"] as const) {
      const method = interpreter[name] as (argument: object) => void;
      Object.assign(interpreter, { [name]: (argument: object) => method.call(interpreter, argument) });
    }
    interpreter.update();
    control.read();
    control.fades[0]();
    interpreter.update();
    expect([stage.notes, game.backlog.length]).toEqual([["next"], 1]);
  });

  it("that fades out late does not end a later wait of the commands", () => {
    // The clear command does not wait, so its fade is still open when the interpreter reaches
    // `gs.Idle`. The end of that fade must not be taken for the end of the idle wait.
    const clear = command("gs.ClearMessage", { duration: 15, waitForCompletion: 0 });
    const interpreter = stage.startCommands([clear, command("gs.Idle"), note("next")]);
    control.visible = true;
    interpreter.update();
    control.fades[0]();
    interpreter.update();
    expect(stage.notes).toEqual([]);
  });

  it("calls the common event in its text once, in the interpreter that shows it, and notifies other listeners", () => {
    const onCall = vi.fn();
    control.events.on("callCommonEvent", onCall);
    // This message has been read before the second starts. If its interpreter still listened, it
    // would appear as another context of the spy.
    stage.startCommands([say("first")]).update();
    control.read();
    const interpreter = stage.startCommands([say("second")]);
    interpreter.update();
    const callCommonEvent = vi.spyOn(Component_CommandInterpreter.prototype, "callCommonEvent");
    control.events.emit("callCommonEvent", control, { commonEventId: 0, params: { values: [5] } });
    expect(callCommonEvent.mock.contexts).toEqual([interpreter]);
    expect(onCall).toHaveBeenCalledOnce();
  });

  it("is not shown when its scene ends while the speaker's expression changes", () => {
    const params = { message: "Hello", characterId: "hero", expressionId: "sad" };
    Object.assign(RecordManager, { characterExpressions: { sad: {} } });
    provide({
      DataManager: { getDocument: () => ({ items: { commands: [command("gs.ShowMessage", params)] } }) },
    } as unknown as Services);
    // Does not call its callback, so the change of expression stays unfinished until the test ends
    // it.
    const changeExpression = vi.fn();
    stage.scene.characters.push({ rid: "hero", behavior: { changeExpression } } as never);
    stage.startCommands([]).callScene("other");
    const menu = Object.assign(new Object_Scene(), { layout: { visible: false } });
    Object.assign(stage.GameManager, { scene: menu });
    stage.scene.disposed = true;
    // Runs the last argument, the callback, after the scene has been disposed and a menu has
    // become the current scene. Neither the message nor the menu's hidden interface may appear.
    changeExpression.mock.calls[0].at(-1)();
    expect([control.behavior.message, menu.layout.visible]).toEqual(["", false]);
  });

  it("stays while the player chooses, and fades out before the choice takes effect", () => {
    const interpreter = stage.startCommands([
      say("Where to?"),
      choice("home"),
      choice("school"),
      // A choice without a text is allowed.
      command("vn.Choice", { action: { type: 0, label: "home" }, enabled: 1 }),
      command("vn.ShowChoices"),
      command("gs.Label", { name: "home" }),
      note("home"),
      command("gs.Label", { name: "school" }),
      note("school"),
    ]);
    interpreter.update();
    control.read();
    interpreter.update();
    expect(control.visible).toBe(true);
    const rows = interpreter.waitingFor.choice!;
    expect(rows).toHaveLength(3);
    // Picks the second row, "school". The jump is held back until the message has faded, so there
    // is no note after the first update.
    windows[0].emit("selectionAccept", null, rows[1]);
    interpreter.update();
    expect(stage.notes).toEqual([]);
    control.fades[0]();
    runFrames(1, interpreter);
    expect(stage.notes).toEqual(["school"]);
    // The log keeps the full list with the chosen row marked, and a missing text becomes an empty
    // string.
    expect(game.backlog.at(-1)).toMatchObject({
      isChoice: true,
      choice: { text: "school", isSelected: true },
      choices: [{ text: "home", isSelected: false }, { isSelected: true }, { text: "", isSelected: false }],
    });
    expect(interpreter.waitingFor).toEqual({});
  });

  it("is not created for a choice in a scene without an interface", () => {
    const ensureInterface = vi.fn();
    // Without a layout there is no message to fade, so the choice takes effect at the next update.
    Object.assign(stage.scene, { layout: null });
    Object.assign(stage.scene.behavior, { ensureInterface });
    const interpreter = stage.startCommands([choice("home"), command("vn.ShowChoices"), note("next")]);
    interpreter.update();
    windows[0].emit("selectionAccept", null, interpreter.waitingFor.choice![0]);
    interpreter.update();
    expect(stage.notes).toEqual(["next"]);
    expect(ensureInterface).not.toHaveBeenCalled();
  });
});

it("a choice can turn on a switch instead of jumping to a label", () => {
  // The same reference goes into the command and into `booleanValueOf`, so the check reads the
  // switch that the choice turned on. No label is involved, and the commands go on with the next
  // one.
  const isChosen = { index: 0 };
  const interpreter = stage.startCommands([
    command("vn.Choice", { text: "yes", action: { type: 2, switch: isChosen }, enabled: 1 }),
    command("vn.ShowChoices"),
    note("next"),
  ]);
  interpreter.update();
  windows[0].emit("selectionAccept", null, interpreter.waitingFor.choice![0]);
  interpreter.update();
  expect([interpreter.booleanValueOf(isChosen), stage.notes]).toEqual([true, ["next"]]);
});
