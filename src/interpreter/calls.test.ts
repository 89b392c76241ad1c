/*
 * Checks how an interpreter calls common events and scenes, waits for them and resumes. Most tests
 * start a scene's commands on a simulated stage, advance it frame by frame, and compare the texts
 * noted along the way, whose order shows which interpreter ran when. A call has its own
 * interpreter and is listed in its event's behavior while it lasts, so empty lists at the end show
 * that nothing was left behind. The tests of saved games capture an interpreter during a call,
 * load it into a second stage and run only the loaded one. The later tests act as code of a host
 * page, which replaces command functions, drives calls itself and listens to their events.
 */
import { afterEach, describe, expect, it, vi } from "vitest";
import { command, createStage, note, runFrames } from "../../tests/testInterpreter";
import { saveObject } from "../../tests/testSaving";
import type { Component_EventEmitter, EventData } from "../components/Component_EventEmitter";
import { CallBack } from "../engine/platform/CallBack";
import { gs } from "../namespaces";
import type { CommandAction, HotspotActions } from "../runtime/commandAction";
import { provide, type Services } from "../services";
import type { Command } from "./Command";
import { Component_CommandInterpreter } from "./Component_CommandInterpreter";
import type { CommandOwner } from "./Component_CommandValues";

/**
 * The values are matched by position with the event's parameters. A value such as { index: 0 }
 * refers to a variable and is read from the caller's variables.
 */
const call = (id: string | number, ...values: unknown[]) =>
  command("gs.CallCommonEvent", { commonEventId: id, parameters: { values } });
const wait = (time: number) => command("gs.WaitCommand", { time });
const setText = (index: number, textValue: string) =>
  command("gs.ChangeStringVariables", { target: 0, targetVariable: { index }, textValue, operation: 0 });
/**
 * Stores the first value of a call in the event's own text variable 0, the same index that the
 * callers use for theirs, so a mix-up of the two would show in the notes.
 */
const textParameter = [{ type: 3, stringVariable: { index: 0 } }];

// One test below spies on the interpreter's prototype, which all tests share. The original method
// has to be back before the next test runs.
afterEach(() => vi.restoreAllMocks());

describe("calls", () => {
  it("a called event runs with its own variables, and then its caller resumes", () => {
    const stage = createStage({
      events: [
        {
          parameters: textParameter,
          commands: [note({ index: 0 }), setText(0, "changed"), wait(1), note("event")],
        },
      ],
      scenes: { other: [note({ index: 0 })] },
    });
    const scene = stage.startCommands([
      setText(0, "mine"),
      call(0, { index: 0 }),
      note({ index: 0 }),
      note("end"),
    ]);
    scene.update();
    // The event stops at its wait within the first update, so neither its last note nor the
    // caller's next commands have run. The note shows the caller's text, passed as the event's
    // parameter.
    expect(stage.notes).toEqual(["mine"]);
    runFrames(3, scene);
    // The second "mine" is the caller's variable, which the event's change to its own variable 0
    // has not touched.
    expect(stage.notes).toEqual(["mine", "event", "mine", "end"]);
    stage.startCommands([call("nothing of that name"), note("next")]).callScene("other");
    // The scene reads an empty text at index 0, not the "mine" that the earlier commands stored at
    // the same index.
    expect(stage.notes.at(-1)).toBe("");
  });

  it("an event that calls itself resumes each caller separately", () => {
    // The counter is in scope 1, which the nested calls share. It goes 1, 2, 3: the event calls
    // itself at 1 and 2 and stops at 3, which gives three notes.
    const again = { valueType: 0, variable: { index: 0, scope: 1 }, numberValue: 3, operation: 4 };
    const countUp = {
      target: 0,
      targetVariable: { index: 0, scope: 1 },
      source: 0,
      sourceValue: 1,
      operation: 1,
    };
    // The call is indented by one, so it belongs to the condition's block and is skipped when the
    // condition fails. The wait and the note follow the block and run at every depth.
    const commands = [
      command("gs.ChangeNumberVariables", countUp),
      command("gs.Condition", again),
      { ...call(0), indent: 1 },
      wait(1),
      note("event"),
    ];
    // Each round needs a new stage, because the shared counter would otherwise start at 3. Even a
    // single instance must keep its three nested callers apart.
    for (const singleInstance of [true, false]) {
      const stage = createStage({ events: [{ singleInstance, commands }] });
      const scene = stage.startCommands([call(0), note("scene")]);
      runFrames(3, scene);
      expect(stage.notes).toEqual(["event"]);
      runFrames(10, scene);
      expect(stage.notes).toEqual(["event", "event", "event", "scene"]);
      expect(stage.GameManager.commonEvents[0].behavior.calls).toEqual([]);
    }
  });

  it("buttons can use the variables of an ended call, but the number of saved variable sets is limited", () => {
    const stage = createStage({ events: [{ parameters: textParameter, commands: [wait(1)] }] });
    const { commonEvents } = stage.GameManager;
    const values = Array.from({ length: 200 }, (_, time) => `call ${time}`);
    const runs = values.map((value) => {
      const scene = stage.startCommands([call(0, value)]);
      scene.update();
      const [{ behavior, record, rid }] = commonEvents;
      // The run has to be taken while the event waits, since a call leaves the list when it ends.
      // It then serves like a button that outlives the call which created it.
      const [run] = behavior.calls;
      runFrames(3, scene);
      // Replace the event's object, as loading a game does.
      commonEvents[0] = Object.assign(new gs.Object_CommonEvent(), { record, rid });
      return run;
    });
    // At least the 40 latest ended calls must still read their own value. Older ones may lose
    // theirs, which keeps the store below 60 sets after 200 calls.
    expect(runs.slice(-40).map((run) => run.stringValueOf({ index: 0 }))).toEqual(values.slice(-40));
    expect(Object.keys(stage.GameManager.variableStore.locals).length).toBeLessThan(60);
  });

  it("an event starts each call with empty variables, even if earlier calls have used all variable sets", () => {
    const stage = createStage({ events: [{ commands: [note({ index: 0 }), setText(0, "used")] }] });
    // The test before this one requires fewer than 60 sets, so 60 calls cannot each get an unused
    // one. A set that is used again must be emptied first, or a call would note "used".
    stage.startCommands(Array.from({ length: 60 }, () => call(0))).update();
    expect(stage.notes).toEqual(Array.from({ length: 60 }, () => ""));
  });

  it.each([["other"], [{ uid: "other" }], [{ index: 0 }], [{ uid: { index: 0 } }]])(
    "vn.CallScene finds a scene by %j",
    (scene) => {
      const stage = createStage({ scenes: { other: [note("scene")] } });
      // The last two forms name the scene through text variable 0, so the text has to be set
      // before the call. The same command is harmless for the forms that contain the name
      // directly.
      stage.startCommands([setText(0, "other"), command("vn.CallScene", { scene })]).update();
      expect(stage.notes).toEqual(["scene"]);
    },
  );

  it("a called scene shows its messages in the same place as its caller", () => {
    const stage = createStage({ scenes: { other: [wait(1)] } });
    const scene = stage.startCommands([command("vn.CallScene", { scene: "other" })]);
    scene.update();
    // toBe compares identity: the called interpreter uses the caller's settings object itself, not
    // an equal copy, so a change made during the scene also holds for the caller.
    expect(scene.subInterpreter?.settings).toBe(scene.settings);
  });

  it("a call waits for a scene that is still loading, and then has its commands", () => {
    const stage = createStage();
    const document = { uid: "late", loaded: false, items: {} };
    // Every request returns this same object, so the test can finish the loading later by changing
    // it in place.
    provide({ DataManager: { getDocument: () => document } } as unknown as Partial<Services>);
    const scene = stage.startCommands([command("vn.CallScene", { scene: "late" }), note("end")]);
    runFrames(3, scene);
    expect(stage.notes).toEqual([]);
    const commands = [note("scene")];
    Object.assign(document, { loaded: true, items: { commands } });
    // The commands are available as soon as the document is loaded, before the next frame, and
    // they are the document's own array.
    expect(scene.subInterpreter?.object.commands).toBe(commands);
    runFrames(2, scene);
    expect(stage.notes).toEqual(["scene", "end"]);
  });

  it("a call leaves its caller's wait unchanged, even if the wait ends during the call", () => {
    const stage = createStage({ events: [{ commands: [wait(2), note("event")] }] });
    const scene = stage.startCommands([note("end")]);
    // The first wait begins here, while the second is wrapped in a function and begins only when
    // that is called. Both return the callback that ends their wait.
    const [first, second] = [scene.waitForCallback(), () => scene.waitForCallback()];
    scene.callCommonEvent(0);
    // The wait ends while the event is still running. The caller must remember this and continue
    // after the event, without resuming in the middle of it.
    first();
    runFrames(4, scene);
    expect(stage.notes).toEqual(["event", "end"]);
    scene.start();
    const resume = second();
    scene.callCommonEvent(0);
    runFrames(6, scene);
    // Now the wait outlasts the call. The event has ended, but "end" is not noted again until the
    // wait's own callback is called.
    expect(stage.notes).toEqual(["event", "end", "event"]);
    resume();
    scene.update();
    expect(stage.notes.at(-1)).toBe("end");
  });

  it("an event called by a button of an ended event pauses the scene", () => {
    const events = [
      { commands: [wait(1), note("shown")] },
      { commands: [note("tap"), wait(5), note("late")] },
    ];
    const stage = createStage({ events });
    const scene = stage.startCommands([call(0), wait(9), note("scene")]);
    scene.update();
    const [shown, tapped] = stage.GameManager.commonEvents.map(({ behavior }) => behavior);
    // Taken while the call is running, because the list no longer contains it after the four
    // frames below.
    const [run] = shown.calls;
    runFrames(4, scene);
    // The calling interpreter has already ended, so it has nothing of its own to resume. The scene
    // has to run the new event and continue after it.
    run.callCommonEvent(1);
    runFrames(20, scene);
    expect(stage.notes).toEqual(["shown", "tap", "late", "scene"]);
    expect(tapped.calls).toEqual([]);
  });

  it.each([[[]], [[wait(3)]]])(
    "a button's event continues after it has ended the event that it interrupted: %j",
    (pause) => {
      // Ending event 0 also has to end event 1, which it is waiting for. Without a pause this
      // happens inside the button's call itself, otherwise in a later frame.
      const end = command("gs.EndCommonEvent", { commonEventId: "event0" });
      const events = [
        { commands: [call(1)] },
        { commands: [wait(99)] },
        { commands: [...pause, end, wait(2), note("tap")] },
      ];
      const stage = createStage({ events });
      const scene = stage.startCommands([call(0), note("scene")]);
      runFrames(3, scene);
      scene.callCommonEvent(2);
      expect(stage.notes).toEqual([]);
      runFrames(9, scene);
      // The wait of 99 cannot run out in these few frames, so "scene" appears only because the
      // interrupted events were ended. The button's event still completes its own wait first.
      expect(stage.notes).toEqual(["tap", "scene"]);
      expect(stage.GameManager.commonEvents.flatMap(({ behavior }) => behavior.calls)).toEqual([]);
    },
  );

  it("an event called by a timer ends the scene's wait", () => {
    const commands = [wait(2), note("event")];
    const stage = createStage({ events: [{ commands }, { parallel: true, commands }] });
    const scene = stage.startCommands([command("gs.Idle"), note("scene")]);
    scene.update();
    // Frames of the scene do not advance the parallel event, and the unknown one has nothing to
    // run. Neither may end the idle wait, or "scene" would come before "event".
    for (const commonEventId of ["event1", "unknown", "event0"]) {
      scene.onTimerElapsed({}, { type: 1, commonEventId });
      runFrames(5, scene);
    }
    expect(stage.notes).toEqual(["event", "scene"]);
  });

  it.each<[string, CommandAction, EventData?]>([
    ["a timer calls an event", { type: 1, commonEventId: "event0" }, { sender: {} }],
    ["a drag calls a scene", { type: 3, scene: { uid: "other" } }, { sender: {} }],
    ["a host page calls a timer's event", { type: 1, commonEventId: "event0" }],
    ["a host page calls a dragged hotspot's scene", { type: 3, scene: { uid: "other" } }],
  ])("the previous call ends when %s again", (_, onDrag, event) => {
    // The wait of four is longer than the two frames between triggers, so a call reaches "ends"
    // only if no further trigger follows it.
    const commands = [note("begins"), wait(4), note("ends")];
    const stage = createStage({
      events: [{ commands }, { commands: [wait(9), note("tap")] }],
      scenes: { other: commands },
    });
    const scene = stage.startCommands([command("gs.Idle")]);
    scene.update();
    for (let time = 0; time < 3; time++) {
      // Rows of a host page pass no event, so recognising the previous call must not depend on a
      // sender. The other rows pass the same sender each time.
      if (onDrag.type === 1) scene.onTimerElapsed(event, onDrag);
      else scene.onHotspotDrag(event, { params: { actions: { onDrag } as HotspotActions } });
      // This call comes from somewhere else. The third trigger must end the second timer or drag
      // call but leave this one, which is why "tap" is still noted.
      if (time === 1) scene.callCommonEvent(1);
      runFrames(2, scene);
    }
    runFrames(20, scene);
    expect(stage.notes).toEqual(["begins", "begins", "begins", "ends", "tap"]);
    expect(stage.GameManager.commonEvents[0].behavior.calls).toEqual([]);
  });

  it.each([false, true])("a saved call contains its source, unless disposed is true: %s", (disposed) => {
    const stage = createStage({ events: [{ commands: [command("gs.Idle")] }] });
    const scene = stage.startCommands([command("gs.Idle")]);
    scene.onTimerElapsed({ sender: { disposed } }, { type: 1, commonEventId: "event0" });
    // saveObject returns a function that builds the loaded copy. The scene's object is listed as a
    // surrounding object, so that it is not part of the saved data. A source that is already
    // disposed is saved as null, so loading does not bring it back.
    const { subInterpreter } = saveObject(scene, [scene.object])();
    expect(subInterpreter).toMatchObject({ isRunning: true, source: disposed ? null : { disposed } });
  });

  it("a call restarts a parallel event that is a single instance", () => {
    const rain = [note("rain"), wait(2), note("end"), call(0)];
    const stage = createStage({ events: [{ parallel: true, singleInstance: true, commands: rain }] });
    const scene = stage.startCommands([call(0), wait(1), call(0), call(0)]);
    const [event] = stage.GameManager.commonEvents;
    for (let frame = 0; frame < 8; frame++) {
      // A parallel event advances in its own update, not in the frames of the scene that called
      // it, so the loop has to update both.
      event.update();
      scene.update();
    }
    // The two calls in a row give a single "rain", because the second restarts the same instance
    // before the event's next update. The last "rain" comes from the event's call of itself after
    // "end".
    expect(stage.notes).toEqual(["rain", "rain", "end", "rain"]);
    event.behavior.stop();
    runFrames(9, event);
    // After the stop no further note is added, yet one call stays in the list, so that it could be
    // resumed.
    expect([stage.notes.length, event.behavior.calls.length]).toEqual([4, 1]);
  });

  it("stopped calls of a parallel event are disposed, except the latest, which can resume", () => {
    const rain = { parallel: true, commands: [note("rain"), wait(2), note("end")] };
    const stage = createStage({ events: [rain] });
    const change = (verb: string) => command(`gs.${verb}CommonEvent`, { commonEventId: "event0" });
    const [event] = stage.GameManager.commonEvents;
    const [onStart, onFinish] = [vi.fn(), vi.fn()];
    event.events.on("start", onStart);
    event.events.on("finish", onFinish);
    // The event has not been called yet, so there is nothing to resume or end, and listeners must
    // not hear of a start or finish.
    stage.startCommands([change("Resume"), change("End")]).update();
    expect([onStart, onFinish].flatMap(({ mock }) => mock.calls)).toEqual([]);
    // Each pass calls the event and ends it within one update, before the event's own update could
    // run a command. Three calls are therefore stopped at their very beginning.
    for (let time = 0; time < 3; time++) stage.startCommands([call(0), change("End")]).update();
    expect(onFinish).toHaveBeenCalledTimes(3);
    event.update();
    // Only the last of the three stopped calls is kept, and the component count does not grow with
    // the number of stops.
    expect([event.behavior.calls.length, event.components.length]).toEqual([1, 2]);
    stage.startCommands([change("Resume")]).update();
    runFrames(9, event);
    // The kept call had not run any command, so resuming it plays the event from its first note.
    expect(stage.notes).toEqual(["rain", "end"]);
  });

  it("a saved game omits the call of the button that saves it during another event", () => {
    const events = [{ commands: [wait(9)] }, { commands: [command("gs.PrepareSaveGame"), note("menu")] }];
    const stage = createStage({ events });
    const scene = stage.startCommands([call(0), note("scene")]);
    // The answer to an earlier question must not make the button's call part of the story.
    scene.onQuestionFaded(null, { type: 2 });
    scene.update();
    let load = saveObject({ scene });
    // Replaces the capture above when gs.PrepareSaveGame runs, so the loaded state is the one in
    // the middle of the button's call. This must be assigned before the button is pressed.
    const prepareSaveGame = () => {
      load = saveObject({ scene }, [scene.object]);
    };
    Object.assign(stage.GameManager, { prepareSaveGame });
    scene.onCallCommonEvent({ commonEventId: "event1" } as unknown as EventData);
    expect(stage.notes).toEqual(["menu"]);

    const reloaded = createStage({ events });
    // Only the object of this scene is used. Its own interpreter is not updated, so the notes
    // below can come only from the loaded one.
    const { object } = reloaded.startCommands([call(0), note("scene")]);
    runFrames(20, load([object]).scene);
    // "menu" follows the save command in the button's event. If the button's call had been saved,
    // "menu" would be noted here too.
    expect(reloaded.notes).toEqual(["scene"]);
  });

  it("a saved game omits the call of the button that saves it during the same event", () => {
    const events = [{ commands: [command("gs.PrepareSaveGame"), wait(9)] }];
    const stage = createStage({ events });
    const scene = stage.startCommands([call(0)]);
    let load = saveObject({ scene });
    const prepareSaveGame = () => {
      load = saveObject({ scene }, [scene.object, stage.scene]);
    };
    Object.assign(stage.GameManager, { prepareSaveGame });
    // The scene's call of the event saves first. The button's call of the same event then saves
    // again and overwrites that capture, so the loaded state contains both situations at once.
    scene.update();
    scene.onCallCommonEvent({ commonEventId: "event0" } as unknown as EventData);

    const reloaded = createStage({ events });
    const { object } = reloaded.startCommands([call(0)]);
    runFrames(20, load([object, reloaded.scene]).scene);
    expect(reloaded.GameManager.commonEvents[0].behavior.calls).toEqual([]);
  });

  it("a saved game contains the call of an event that answers a question and saves the game", () => {
    const events = [{ commands: [command("gs.PrepareSaveGame"), note("answer")] }];
    const stage = createStage({ events });
    const scene = stage.startCommands([command("gs.Idle"), note("scene")]);
    scene.update();
    let load = saveObject({ scene });
    const prepareSaveGame = () => {
      load = saveObject({ scene }, [scene.object]);
    };
    Object.assign(stage.GameManager, { prepareSaveGame });
    // An answer to a question belongs to the story, unlike the call of a button. The loaded game
    // therefore finishes the event, notes "answer", and then ends the idle wait of the scene.
    scene.onQuestionFaded(null, { type: 1, commonEventId: "event0" });

    const reloaded = createStage({ events });
    const { object } = reloaded.startCommands([command("gs.Idle"), note("scene")]);
    runFrames(9, load([object]).scene);
    expect(reloaded.notes).toEqual(["answer", "scene"]);
  });

  it("the data bundle of an event does not contain its calls", () => {
    const stage = createStage({ events: [{ commands: [wait(9)] }] });
    stage.startCommands([call(0)]).update();
    const [event] = stage.GameManager.commonEvents;
    // The new object is built from the bundle while the original call is still waiting. The check
    // after it shows that making the bundle did not end that call.
    expect(new gs.Object_CommonEvent(event.toDataBundle()).behavior.calls).toEqual([]);
    expect(event.behavior.calls.length).toBe(1);
  });

  it("a saved game omits the call of a button that an ended event has shown", () => {
    const events = [{ commands: [wait(1)] }, { commands: [command("gs.PrepareSaveGame"), note("menu")] }];
    const stage = createStage({ events });
    const scene = stage.startCommands([call(0), wait(9), note("scene")]);
    scene.update();
    // The call is fetched during the event's wait and used after its end, like a button that stays
    // on the screen when its event is over.
    const [button] = stage.GameManager.commonEvents[0].behavior.calls;
    runFrames(4, scene);
    let load = saveObject({ scene });
    const prepareSaveGame = () => {
      load = saveObject({ scene }, [scene.object]);
    };
    Object.assign(stage.GameManager, { prepareSaveGame });
    button.callCommonEvent(1);
    expect(stage.notes).toEqual(["menu"]);

    const reloaded = createStage({ events });
    const { object } = reloaded.startCommands([call(0), wait(9), note("scene")]);
    runFrames(20, load([object]).scene);
    // The scene was in its own wait when the button saved. The loaded game completes this wait and
    // never reaches "menu".
    expect(reloaded.notes).toEqual(["scene"]);
  });

  it("nested calls of a loaded game resume where they were saved", () => {
    const events = [
      { commands: [call(1), note("outer")] },
      { singleInstance: true, commands: [wait(3), command("vn.Nothing"), note("inner")] },
    ];
    const stage = createStage({ events });
    const scene = stage.startCommands([call(0), note("scene")]);
    scene.update();
    // At this point three interpreters are nested: the scene, event 0 and event 1, which is
    // waiting. All must be restored together with the links that let each resume its caller.
    const load = saveObject({ scene, variables: stage.GameManager.variableStore }, [scene.object]);

    const reloaded = createStage({ events });
    const { object } = reloaded.startCommands([call(0), note("scene")]);
    runFrames(10, load([object]).scene);
    // The order from the inside out shows that each loaded call returns to the right caller.
    expect(reloaded.notes).toEqual(["inner", "outer", "scene"]);
    expect(reloaded.GameManager.commonEvents[1].behavior.calls).toEqual([]);
  });

  it("a loaded game resumes after the command that saved it, even at the end of an event's block", () => {
    const inBlock = command("gs.Condition", { valueType: 0, variable: 1, numberValue: 1, operation: 0 });
    // The command that saves is the last one in the condition's block, so the next command has a
    // smaller indentation. The saved position must lead out of the block without running the
    // condition or the save again.
    const events = [{ commands: [note("once"), inBlock, command("  gs.PrepareSaveGame"), note("after")] }];
    const stage = createStage({ events });
    const scene = stage.startCommands([call(0), note("scene")]);
    const capture = () => saveObject({ scene, variables: stage.GameManager.variableStore }, [scene.object]);
    let load = capture();
    const prepareSaveGame = () => {
      load = capture();
    };
    Object.assign(stage.GameManager, { prepareSaveGame });
    scene.update();

    const reloaded = createStage({ events });
    const { object } = reloaded.startCommands([call(0), note("scene")]);
    const saved = load([object]);
    // Notes are list entries in the variable store. With the saved store in place, "once" is
    // already in the list, and a second "once" would mean that the event had started again.
    provide({
      GameManager: Object.assign(reloaded.GameManager, { variableStore: saved.variables }),
    } as object);
    runFrames(3, saved.scene);
    expect(reloaded.notes).toEqual(["once", "after", "scene"]);
  });
});

describe("code of a host page", () => {
  const parameters = [
    { type: 1, numberVariable: { index: 0 } },
    { type: 3, stringVariable: { index: 0 } },
  ];
  const events = [{ parameters, commands: [note({ index: 0 }), wait(1), note("event")] }];

  it.each<[boolean, string[]]>([
    [false, ["Ya", "event", "end"]],
    [true, ["Ya", "event"]],
  ])(
    "calls an event with values, after which the commands resume, unless keepWaiting is true: %s",
    (keepWaiting, notes) => {
      const stage = createStage({ events });
      const scene = stage.startCommands([setText(3, "Ya"), command("page.Call"), note("end")]);
      // The function is replaced on this one interpreter, so the prototype's version must be
      // called first to give the ordinary commands their functions. Only page.Call then gets a
      // function of its own.
      scene.assignCommand = (called) => {
        Object.getPrototypeOf(scene).assignCommand.call(scene, called);
        if (called.id !== "page.Call") return;
        // The number is passed as it is, while { index: 3 } is read from the caller's text
        // variable 3, which holds "Ya".
        called.execute = () => scene.callCommonEvent("event0", { values: [7, { index: 3 }] }, keepWaiting);
      };
      runFrames(9, scene);
      // With keepWaiting the event still runs to its end, but the interpreter goes on waiting and
      // "end" is not noted.
      expect([stage.notes, scene.isWaiting]).toEqual([notes, keepWaiting]);
    },
  );

  it("can replace the interpreter class that runs common events", () => {
    const stage = createStage({ events: [{ commands: [command("page.Bark")] }] });
    const bark = vi.fn();
    class Interpreter extends Component_CommandInterpreter {
      override assignCommand(called: Command<never>): void {
        super.assignCommand(called);
        if (called.id === "page.Bark") called.execute = bark;
      }
    }
    // The class is replaced after the stage exists and before the call, so calls have to look it
    // up in the namespace when they create their interpreter.
    Object.assign(gs, { Component_CommandInterpreter: Interpreter });
    stage.startCommands([call(0)]).update();
    expect(bark).toHaveBeenCalledOnce();
  });

  it("reads the variables of the event that runs it, and after a call those of its own event again", () => {
    const read = () => provided.variableStore.stringValueOf({ index: 0 });
    const seen: string[] = [];
    const readVariable = command("page.ReadVariable");
    // Taken before the spy replaces it, because the replacement calls the original. Otherwise it
    // would call itself endlessly.
    const { assignCommand } = Component_CommandInterpreter.prototype;
    // The spy is on the prototype, so it also reaches the interpreters created for events. It
    // needs a function with its own this, which an arrow function would not have.
    vi.spyOn(Component_CommandInterpreter.prototype, "assignCommand").mockImplementation(function (
      this: Component_CommandInterpreter,
      called,
    ) {
      assignCommand.call(this, called);
      if (called.id === readVariable.id) called.execute = () => seen.push(read());
    });
    const stage = createStage({
      events: [
        { commands: [setText(0, "event"), readVariable] },
        { parallel: true, commands: [setText(0, "parallel"), readVariable] },
      ],
    });
    const provided = stage.GameManager;
    Object.assign(provided, { scene: stage.scene });
    const scene = stage.startCommands([
      setText(0, "scene"),
      readVariable,
      call(0),
      readVariable,
      call(1),
      wait(9),
    ]);
    scene.update();
    provided.commonEvents[1].update();
    scene.callCommonEvent(0);
    // The parallel event and the event called by code each read their own text 0. The final read,
    // outside any command, has to return to the scene's variables.
    expect([...seen, read()]).toEqual(["scene", "event", "scene", "parallel", "event", "scene"]);
  });

  it.each([
    ["gs.StartTimer", "elapsed"],
    ["vn.ChoiceTimer", "finish"],
  ])("keeps its listener on a timer that %s starts again", (id, event) => {
    const stage = createStage();
    Object.assign(stage.GameManager, { tempFields: {} });
    const start = command(id, { number: 1, interval: 9, action: { type: 1, data: {} }, enabled: 1 });
    stage.startCommands([start]).update();
    // gs.StartTimer files its timer under number 1. For the choice timer that entry is missing, so
    // the scene's choiceTimer is used.
    const timer = stage.scene.timers[1] ?? stage.scene.choiceTimer;
    const events = timer.events as Component_EventEmitter;
    const onTimeUp = vi.fn();
    events.on(event, onTimeUp);
    stage.startCommands([start]).update();
    events.emit(event);
    // Two handlers remain after two starts: the page's listener and a single one of the
    // interpreter. The second start must neither remove the first nor add another of its own.
    expect([onTimeUp.mock.calls.length, events.handlers[event].flat().length]).toEqual([1, 2]);
  });

  it("prepares a call, runs its interpreter itself, and reads the event's variables at the end", () => {
    const stage = createStage({ events });
    const caller = stage.startCommands([setText(3, "Ya")]);
    caller.update();
    const { behavior } = stage.GameManager.commonEvents[0];
    const run = behavior.call({ values: [7, { index: 3 }] }, caller.settings, caller.context)!;
    // The call is only prepared: its parameters are already stored and it shares the caller's
    // settings, but no command runs until start is called.
    expect([run.isRunning, run.numberValueOf({ index: 0 }), run.settings]).toEqual([
      false,
      7,
      caller.settings,
    ]);
    // Listeners run while the event's interpreter can still be reached, so a page can read results
    // from its variables. Here that is the 7 passed as the first value.
    const onFinish = vi.fn(() => behavior.object.interpreter?.numberValueOf({ index: 0 }));
    behavior.object.events.on("finish", onFinish);
    run.start();
    runFrames(3, run);
    expect([stage.notes, behavior.calls]).toEqual([["Ya", "event"], []]);
    expect(onFinish.mock.results).toEqual([{ type: "return", value: 7 }]);
  });

  it("starts an automatic event with values, or only if its switch is on", () => {
    const conditionSwitch = { index: 0, scope: 1 };
    const automatic = { startCondition: 1, conditionEnabled: true, conditionSwitch };
    const stage = createStage({ events: [{ ...events[0], ...automatic }] });
    const [event] = stage.GameManager.commonEvents;
    // The switch is still off, so a restart checks the condition and runs nothing.
    event.behavior.restart();
    runFrames(2, event);
    expect(stage.notes).toEqual([]);
    // An explicit start with values runs the event although the switch was never turned on.
    event.behavior.start({ values: [7, "Ya"] });
    runFrames(9, event);
    expect(stage.notes).toEqual(["Ya", "event"]);
  });
});

it.each(["onCallSceneFinish", "onCommonEventFinish"])(
  "commands resume after a call that an earlier build saved with the callback %s",
  (name) => {
    const stage = createStage();
    const scene = stage.startCommands([note("end")]);
    // The scene waits without a time limit, so only the callback at the end of the called
    // interpreter can make it continue.
    scene.idle();
    const called = new Component_CommandInterpreter();
    called.object = { ...scene.object, commands: [wait(1), note("called")] } as unknown as CommandOwner;
    called.start();
    // The callback is saved by its name. The cast allows names other than onCallEnd, and after
    // loading these must still resume the caller.
    called.onFinish = CallBack(name as "onCallEnd", scene);
    scene.subInterpreter = called;
    const surroundings = [scene.object, called.object];
    // The same surrounding objects are used for saving and loading, so the loaded interpreters
    // write their notes to this stage.
    runFrames(9, saveObject({ scene }, surroundings)(surroundings).scene);
    expect(stage.notes).toEqual(["called", "end"]);
  },
);

it("calls end when their scene is disposed", () => {
  const stage = createStage({ events: [{ commands: [call(1)] }, { commands: [wait(9)] }] });
  const scene = stage.startCommands([call(0)]);
  scene.update();
  scene.dispose();
  // Event 1 was called by event 0, not by the scene itself, so disposing the scene has to end the
  // whole chain of calls.
  expect(stage.GameManager.commonEvents.map(({ behavior }) => behavior.calls)).toEqual([[], []]);
});

describe("automatic events", () => {
  it("restart in every frame while their condition is true", () => {
    const conditionSwitch = { index: 0, scope: 1 };
    const stage = createStage({
      events: [
        {
          startCondition: 1,
          parallel: true,
          conditionEnabled: true,
          conditionSwitch,
          commands: [note("round")],
        },
      ],
    });
    const [event] = stage.GameManager.commonEvents;
    runFrames(2, event);
    expect(stage.notes).toEqual([]);
    stage.GameManager.variableStore.setBooleanValueTo(conditionSwitch, true);
    // The event has no wait, yet it runs once in each update and not repeatedly within one, so
    // three frames give three notes.
    runFrames(3, event);
    expect(stage.notes).toEqual(["round", "round", "round"]);
  });
});
