/*
 * Checks in a browser how a game scene survives scene changes, saving and loading, and how it
 * reacts to key presses, taps and calls by a host page. Before each test, a fresh test scene is
 * opened and kept in `story`. A test then usually queues commands, advances the game frame by
 * frame and compares the state of the shared services before and after an event such as a load.
 * Changes through SceneManager take several updates, so those tests wait with `settle`. `scene`
 * has to be read again after a load or scene change, while `story` stays the scene from the start
 * of the test.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { pressAt } from "../../tests/testPress";
import {
  changeSceneKeepingObjects,
  openTestScene,
  runCommands,
  saveAndLoad,
  scene,
  stepFrames,
} from "../../tests/testScene";
import { addTestPicture, drawnBounds, drawnColor } from "../../tests/testScreen";
import type { Step } from "../../tests/testStage";
import { until } from "../../tests/until";
import type { Component_ImageMap } from "../components/Component_ImageMap";
import { CallBack } from "../engine/platform/CallBack";
import { Color } from "../engine/platform/Color";
import { GameNotifier } from "../engine/platform/GameNotifier";
import { Object_Layout } from "../objects/Object_Layout";
import { Object_Scene } from "../objects/Object_Scene";
import { GameTemp } from "../runtime/GameTemp";
import {
  AudioManager,
  DataManager,
  GameManager,
  GlobalEventManager,
  Graphics,
  Input,
  RecordManager,
  ResourceLoader,
  ResourceManager,
  SceneManager,
  UIManager,
} from "../services";

/**
 * Tells the first scene apart from later ones. Comparing uids would not do, because many tests
 * open another scene with the same uid, "scene".
 */
let story: Object_Scene;

beforeEach(() => {
  openTestScene();
  // Scenes that are opened from this document get a command that keeps them waiting, so that they
  // neither end nor change anything by themselves.
  DataManager.getDocument("scene")!.items.commands = [{ id: "gs.Idle", params: {}, indent: 0 }];
  story = scene;
});

/** Runs frames until the requested scene is running. Returns whether it is the story scene. */
async function settle(): Promise<boolean> {
  // Both conditions matter. Right after a change is requested, the old scene can still be the
  // current one with the phase "running", so the phase alone would end the wait too early.
  await until(() => {
    SceneManager.update();
    return SceneManager.scene === SceneManager.nextScene && SceneManager.scene?.phase === "running";
  });
  return SceneManager.scene === story;
}

it("a scene to which the player returns can be saved immediately, with its choice timer", async () => {
  runCommands(
    ["vn.ChoiceTimer", { enabled: 1, minutes: 1, seconds: 0 }],
    ["vn.ChangeScene", { scene: { uid: "scene" }, savePrevious: 1 }],
    ["gs.PrepareSaveGame"],
  );
  // The scene changes before the third command is reached, so no saved game exists yet. That
  // command runs only after the return to the story, which is why the same check then finds a
  // saved game.
  expect([await settle(), GameManager.saveGame]).toEqual([false, null]);
  SceneManager.returnToPrevious();
  expect([await settle(), GameManager.saveGame]).toEqual([true, expect.anything()]);
  saveAndLoad();
  expect(scene.choiceTimer.behavior.isRunning).toBe(true);
});

it("a host page can store the temporary fields, and a saved game with its screenshot", async () => {
  addTestPicture("Graphics/Pictures/sea", 1280, 720, [new Color(0, 0, 255)]);
  runCommands(
    ["vn.ChoiceTimer", { enabled: 1, minutes: 1, seconds: 0 }],
    ["gs.ShowPicture", { number: 1, graphic: { name: "sea" }, duration: 0, animation: { type: 1 } }],
  );
  // The value 4 is stored, then replaced with 1 while the timer is stopped. Restoring has to bring
  // back both, so the test cannot pass just because nothing had changed. The round trip through
  // JSON proves that the stored fields are plain data that a page can keep anywhere.
  GameManager.tempFields.digits = 4;
  const storedFields = JSON.parse(JSON.stringify(GameManager.tempFields.toDataBundle()));
  GameManager.tempFields.digits = 1;
  scene.choiceTimer.behavior.stop();
  GameManager.tempFields.restore(storedFields);
  expect([GameManager.tempFields.digits, scene.choiceTimer.behavior.isRunning]).toEqual([4, true]);
  // The same stored fields must also work for a new object, not only for one that already exists.
  expect(new GameTemp(storedFields).choiceTimer?.behavior.isRunning).toBe(true);

  // Without a prepared saved game there is nothing to describe, so the header is null.
  expect(GameManager.createSaveGameHeader()).toBeNull();
  stepFrames(1);
  // Waits until the blue picture is really on the screen. Otherwise the screenshot could be taken
  // before the picture is drawn, and the pixel check below would fail.
  await until(() => drawnColor(0, 0)[2] === 255);
  const saveGame = GameManager.prepareSaveGame(true)!;
  // The screenshot is not available immediately after the preparation. Frames are drawn until a
  // thumbnail can be made from it.
  await until(() => {
    Graphics.update();
    return GameManager.createSaveGameThumbImage();
  });
  // The first thumbnail has the requested size, the second the default size of 160 by 90.
  const thumbnails = [GameManager.createSaveGameThumbImage(64, 36)!, GameManager.createSaveGameThumbImage()!];
  expect(thumbnails.map(({ width, height }) => [width, height])).toEqual([
    [64, 36],
    [160, 90],
  ]);
  // The thumbnails show the whole screen, up to the lower right corner.
  for (const thumbnail of thumbnails)
    expect(thumbnail.getPixel(thumbnail.width - 2, thumbnail.height - 2)).toMatchObject({ blue: 255 });
  const header = GameManager.createSaveGameHeader(64, 36)!;
  expect(header).toMatchObject({ sceneUid: "scene", image: expect.stringMatching(/^data:image/) });
  expect(GameManager.storeSaveGame("mine", saveGame, header)).toBe(true);
});

it.each(["Component_LayoutSceneBehavior", "Component_SceneBehavior"])(
  "a host page's menu with a %s can save the scene under it, and load it from the page's own storage",
  async (className) => {
    // Registers a menu layout whose behaviour class is the one of the current row, so that both
    // kinds of menu go through the same steps.
    UIManager.layouts.menu = { type: "ui.FreeLayout", component: { className } };
    addTestPicture("Graphics/Pictures/door", 10, 10, [Color.WHITE]);
    const now = { duration: 0, animation: { type: 1 } };
    runCommands(["gs.ShowPicture", { number: 1, graphic: { name: "door" }, ...now }], ["gs.Idle"]);
    // The second argument keeps the story scene waiting under the menu, so that it can still be
    // saved from there.
    SceneManager.switchTo(new Object_Layout("menu"), true);
    await settle();
    const { context } = ResourceManager;
    const saveGame = GameManager.prepareSaveGame()!;
    // Preparing the saved game must leave the menu's resource context in place. The story's
    // picture is hidden at this moment because the menu covers it, yet it has to be visible after
    // the load below.
    expect([ResourceManager.context === context, story.pictures[1]?.visible]).toEqual([true, false]);

    const restore = vi.spyOn(GameManager, "restore");
    // Only a copy that went through JSON is loaded, as a page would read it from its own storage.
    GameManager.loadedSaveGame = JSON.parse(JSON.stringify(saveGame));
    SceneManager.switchTo(new Object_Scene());
    await settle();
    const { pictures } = SceneManager.scene as Object_Scene;
    expect(pictures[1]?.visible).toBe(true);
    // The mock keeps a reference to its argument and not a copy. The check therefore also shows
    // that the data still has its pictures after the load has finished.
    expect(restore.mock.calls[0][0]).toMatchObject({
      sceneUid: "scene",
      data: { pictures: expect.anything() },
    });
  },
);

it("the message log survives a scene that opens above, but not one that replaces its own", async () => {
  GameManager.backlog = [{ character: null, message: "Hello", choices: [] }];
  // With `savePrevious`, the story waits under the new scene and the log keeps its one message.
  // With `clear` further down, the log becomes empty.
  story.behavior.switchGameScene(null as never, { uid: "scene", savePrevious: true });
  await settle();
  expect(GameManager.backlog).toHaveLength(1);
  story.behavior.switchGameScene(null as never, { uid: "scene", clear: true });
  await settle();
  expect(GameManager.backlog).toEqual([]);
  const backlog = [{ character: null, message: "Before", choices: [] }];
  // A scene can also bring its own log, which then replaces the empty one.
  SceneManager.switchTo(new Object_Scene({ uid: "scene", backlog }));
  await settle();
  expect(GameManager.backlog).toEqual(backlog);
});

it.each([
  [{ uid: "prologue" }, "prologue"],
  [{ uid: "prologue", name: "Ending" }, "ending"],
])("the action switchGameScene finds the scene of %o", (params, uid) => {
  const findDocument = vi.spyOn(DataManager, "findDocument");
  // Only the name "Ending" leads to a document. The first row has no name and so keeps its uid,
  // while in the second row the document found by name wins over the uid "prologue".
  findDocument.mockImplementation((_type, name) => (name === "Ending" ? { uid: "ending" } : null) as never);
  story.behavior.switchGameScene(null as never, { ...params, savePrevious: true });
  expect((SceneManager.nextScene as Object_Scene).sceneData.uid).toBe(uid);
});

it("system sounds are loaded for the whole game, not for one scene", async () => {
  RecordManager.system.sounds = [{ name: "bell" }];
  const owners: unknown[] = [];
  vi.spyOn(AudioManager, "loadSound").mockImplementation(() => {
    // Records which context is current at the moment of loading, since that context owns the
    // sound. The list must have exactly one entry, so a second load for the scene would also fail
    // the test.
    owners.push(ResourceManager.context);
    return null;
  });
  story.behavior.switchGameScene(null as never, { uid: "scene" });
  await settle();
  expect(owners).toEqual([ResourceManager.systemContext]);
});

it("a loaded game continues with its own state, not with that of the game before, and shares the persistent variables", () => {
  const mia = { index: "mia", name: "Girl", params: [{ name: "mood", value: 0 }] };
  RecordManager.charactersArray.push(mia as never);
  // The list and the lookup table share one object, as a change of the name through either must be
  // visible in both.
  RecordManager.characters.mia = mia as never;
  RecordManager.translate();
  const readState = () => {
    const { currentCharacter } = scene;
    const { backlog, characterParams, defaults, tempFields, variableStore } = GameManager;
    const [{ digits }, score] = [tempFields, variableStore.numberValueAtIndex(1, 0)];
    const { transitionData } = SceneManager;
    const state = { backlog, characterParams, defaults, digits, score, transitionData, mia };
    // A deep copy is needed because the services keep changing the same objects. Without it,
    // `saved` could change along with the game and the comparison would prove nothing.
    return structuredClone({ ...state, currentCharacter });
  };
  // Each of the following values differs from its initial one, so that a field missing from the
  // saved game shows up as a difference.
  mia.name = "Mia";
  scene.currentCharacter = { index: "mia", name: "Mia" };
  GameManager.backlog = [{ character: null, message: "Hello", choices: [] }];
  GameManager.characterParams = { mia: { mood: 5 } };
  GameManager.defaults.picture.appearDuration = 6;
  GameManager.tempFields.digits = 7;
  GameManager.variableStore.setNumberValueAtIndex(1, 0, 8);
  SceneManager.transitionData.duration = 9;
  const saved = readState();
  saveAndLoad();
  expect(readState()).toEqual(saved);
  // Scope 2 holds the persistent variables. Writing 10 through the store has to appear in the
  // global data, which shows that the loaded game uses the shared array and not a copy of its own.
  GameManager.variableStore.setNumberValueAtIndex(2, 0, 10);
  expect(GameManager.globalData.persistentNumbers[0]).toEqual([10]);
});

it("a reset of the game uses the database again, and keeps the persistent variables", () => {
  const variables = { uid: "variables", items: { domain: "main" } };
  DataManager.getDocumentsByType = (type) => (type === "global_variables" ? [variables as never] : []);
  RecordManager.commonEventsArray.push({ index: "event", name: "", commands: [] } as never);
  // The number of slots before the reset. The new value 5 only takes effect when the reset reads
  // the system record again.
  expect(GameManager.saveGameSlots).toHaveLength(100);
  RecordManager.system.saveSlotCount = 5;
  GameManager.globalData.persistentNumbers.main = [7];
  GameManager.reset();
  const { variableStore, saveGameSlots, commonEvents, sceneViewport } = GameManager;
  // The domain comes from the document of the database, and the value 7 from the global data under
  // that domain's name.
  expect([variableStore.domains, variableStore.persistentNumbers]).toEqual([["main"], [7]]);
  expect([saveGameSlots.length, commonEvents.map(({ rid }) => rid)]).toEqual([5, ["event"]]);
  // Flashes and tones of the screen only change this area.
  expect(sceneViewport?.dstRect).toMatchObject({ x: 0, y: 0, width: 1280, height: 720 });
});

it("a game that is loaded from the title has access to the same menus as a new one", () => {
  // Copied first, because a new game could change this very object, and it would then be compared
  // with itself.
  const tempSettings = structuredClone(GameManager.tempSettings);
  GameManager.newGame();
  expect(tempSettings).toEqual(GameManager.tempSettings);
});

it("a background fills the screen and moves with the stage, also in a loaded game", () => {
  const red = new Color(255, 0, 0);
  addTestPicture("Graphics/Backgrounds/wall", 1280, 720, [red]);
  const pan = (x: number, y: number): Step => [
    "gs.PanScreen",
    { position: { x, y }, duration: 4, easing: { type: 0, inOut: 0 } },
  ];
  // Runs 30 frames, which is well beyond the 4 frames of a pan, so the measured position is final.
  // Returns the left, top, width and height of the red area.
  const drawn = (): number[] | null => {
    for (let frame = 0; frame < 30; frame++) {
      scene.behavior.updateContent();
      Graphics.update();
    }
    return drawnBounds(red);
  };
  runCommands(["vn.ChangeBackground", { graphic: { name: "wall" }, layer: 0, duration: 0 }]);
  const seen = [drawn()];
  runCommands(pan(100, 50));
  seen.push(drawn());
  saveAndLoad();
  seen.push(drawn());
  runCommands(pan(-100, -50));
  // A pan to 100, 50 pushes the picture out at the upper left, which leaves 1280 - 100 = 1180 by
  // 720 - 50 = 670 pixels. The load must not change that. The pan to -100, -50 sets an absolute
  // position: if it were added to the first, the picture would fill the screen again.
  expect([...seen, drawn()]).toEqual([
    [0, 0, 1280, 720],
    [0, 0, 1180, 670],
    [0, 0, 1180, 670],
    [100, 50, 1180, 670],
  ]);
});

it("the music of a saved game resumes when the game is loaded", () => {
  const resumeFrom = vi.spyOn(AudioManager, "resumeFrom").mockReturnValue();
  const layer = { name: "rain", volume: 80 };
  Object.assign(AudioManager.audioLayers, { 3: layer });
  saveAndLoad();
  expect(resumeFrom.mock.lastCall![0].audioLayers[3]).toMatchObject(layer);
});

it("an interval timer fires at its original time in a loaded game", () => {
  // The interpreter waits at the idle command until the timer jumps to the label behind it. No
  // command follows the label, so the interpreter stops, and this shows that the timer has fired.
  runCommands(
    ["gs.StartTimer", { number: 1, interval: 20, action: { type: 0, data: { label: "late" } } }],
    ["gs.Idle"],
    ["gs.Label", { name: "late" }],
  );
  stepFrames(10);
  saveAndLoad();
  // 10 frames before the save and 9 after it make 19, one short of the interval of 20. A timer
  // that started again on loading would need 10 more frames than this.
  stepFrames(9);
  expect(scene.interpreter.isRunning).toBe(true);
  stepFrames(1);
  expect(scene.interpreter.isRunning).toBe(false);
});

it("a game that was saved during a full-screen movie continues after the movie", () => {
  const movie = { loaded: true, width: 64, height: 36, shownBy: new Set(), play: vi.fn(), dispose: vi.fn() };
  vi.spyOn(ResourceManager, "getVideo").mockReturnValue(movie as never);
  // `showButton` is declared further down. This works because the body of a test only runs after
  // the whole module has been evaluated.
  runCommands(["gs.PlayVideo", { video: { name: "clip" } }], showButton);
  stepFrames(2);
  // While the movie plays, the next command has not run, so there is no picture yet. After the
  // load, the movie is gone and the picture is there.
  expect([scene.video, scene.pictures[1]]).toEqual([movie, undefined]);
  saveAndLoad();
  stepFrames(2);
  expect([scene.video, scene.pictures[1]]).toEqual([null, expect.anything()]);
});

it("a choice has all its options in a game that was saved between two of them", () => {
  const option = (text: string): Step => ["vn.Choice", { text, action: {}, enabled: 1 }];
  // The save happens during the wait of 9 frames, when only "stay" has been added. The 12 frames
  // after the load are enough to finish the wait, add "go" and open the window.
  runCommands(option("stay"), ["gs.WaitCommand", { time: 9 }], option("go"), ["vn.ShowChoices"]);
  saveAndLoad();
  stepFrames(12);
  expect([scene.choices.map(({ text }) => text), scene.choiceWindow?.disposed]).toEqual([
    ["stay", "go"],
    false,
  ]);
});

it("in a loaded game, one key press resumes all runs of a common event that wait for this key", () => {
  const passed = { index: 0, scope: 1 };
  const commands = [
    { id: "gs.WaitForInput", params: { key: 113, state: 1 }, indent: 0 },
    {
      id: "gs.ChangeNumberVariables",
      params: { target: 0, targetVariable: passed, operation: 1, source: 0, sourceValue: 1 },
      indent: 0,
    },
  ];
  const record = { index: "event", name: "", parallel: true, commands };
  RecordManager.commonEvents.event = record as never;
  RecordManager.commonEventsArray.push(record as never);
  GameManager.setupCommonEvents();
  const call: Step = ["gs.CallCommonEvent", { commonEventId: "event" }];
  // The event is called twice and runs in parallel, so two runs wait for the same key when the
  // game is saved.
  runCommands(call, call, ["gs.Idle"]);
  stepFrames(1);
  saveAndLoad();
  Input.keys[13] = 1;
  GlobalEventManager.emit("keyDown", { press: null } as never);
  stepFrames(2);
  // Each run adds 1 after its wait. A result of 1 would mean that the first run had used up the
  // key press.
  expect(GameManager.variableStore.numberValueOf(passed)).toBe(2);
});

it("a saved game does not contain the calls by a scene that waits under the saved one", async () => {
  const record = { index: "event", name: "", commands: [{ id: "gs.Idle", params: {}, indent: 0 }] };
  RecordManager.commonEvents.event = record as never;
  RecordManager.commonEventsArray.push(record as never);
  GameManager.setupCommonEvents();
  runCommands(["gs.CallCommonEvent", { commonEventId: "event" }]);
  story.behavior.switchGameScene(null as never, { uid: "scene", savePrevious: true });
  await settle();
  SceneManager.update();
  const countCalls = () => GameManager.commonEvents[0]!.behavior.calls.length;
  const before = countCalls();
  GameManager.loadedSaveGame = JSON.parse(JSON.stringify(GameManager.prepareSaveGame()));
  SceneManager.clear();
  SceneManager.switchTo(new Object_Scene());
  await settle();
  // The count falls from 2 to 1, because the call that the waiting story scene made is not part of
  // the saved game.
  expect([before, countCalls()]).toEqual([2, 1]);
});

it("commands that automatic events pause continue at the same frame, whenever the game was saved", () => {
  // The switch with index 0 starts the event "once", and the number with index 1 counts the rounds
  // of the scene's commands.
  const [isOn, rounds] = [0, 1].map((index) => ({ index, scope: 1 })) as [object, { index: number }];
  const inOrder = (...steps: Step[]) => steps.map(([id, params]) => ({ id, params, indent: 0 }));
  const wait = (time: number): Step => ["gs.WaitCommand", { time }];
  const switchOff: Step = ["gs.ChangeBooleanVariables", { target: 0, targetVariable: isOn, value: 0 }];
  const count: Step = [
    "gs.ChangeNumberVariables",
    { target: 0, targetVariable: rounds, operation: 1, source: 0, sourceValue: 1 },
  ];
  const events = [
    { index: "long", commands: inOrder(wait(8)) },
    // The end of this event resumes the scene's commands, although the event "long" is still running.
    { index: "once", conditionEnabled: true, conditionSwitch: isOn, commands: inOrder(switchOff, wait(2)) },
  ].map((event) => ({ ...event, name: "", startCondition: 1 }));
  RecordManager.commonEventsArray.push(...(events as never[]));
  for (const event of events) RecordManager.commonEvents[event.index] = event as never;
  // Plays the same 24 frames from the same start and returns the count after each of them. The
  // game is saved and loaded just before the frame `savedAt`; -1 matches no frame and gives the
  // undisturbed run.
  const play = (savedAt: number): number[] => {
    GameManager.variableStore.clearAllGlobalVariables();
    GameManager.variableStore.setBooleanValueAtIndex(1, 0, true);
    GameManager.setupCommonEvents();
    changeSceneKeepingObjects();
    // Resuming the event "long" has no effect, because the event has not started yet.
    const stop: Step = ["gs.ResumeCommonEvent", { commonEventId: "long" }];
    // A round counts and then waits for a frame. 20 rounds are more than 24 frames can use up, so
    // the commands do not run out.
    runCommands(stop, ...Array.from({ length: 20 }, () => [count, wait(1)]).flat());
    return Array.from({ length: 24 }, (_, frame) => {
      if (frame === savedAt) saveAndLoad();
      stepFrames(1);
      return GameManager.variableStore.numberValueOf(rounds);
    });
  };
  const unsaved = play(-1);
  // The first count stays for four frames while the events hold the scene back. After that, a
  // round takes two frames: 2, 2, 3, 3.
  expect(unsaved.slice(0, 8)).toEqual([1, 1, 1, 1, 2, 2, 3, 3]);
  for (let frame = 0; frame < 12; frame++) expect(play(frame), `saved at ${frame}`).toEqual(unsaved);
});

it.each<["choiceWindow" | "inputNumberBox" | "inputTextBox", Step[]]>([
  ["choiceWindow", [["vn.Choice", { text: "", action: {}, enabled: 1 }], ["vn.ShowChoices"]]],
  ["inputNumberBox", [["gs.InputNumber", { variable: { index: 0 }, digits: 2 }]]],
  ["inputTextBox", [["gs.InputText", { variable: { index: 0 }, letters: 2, numberDomain: "" }]]],
])("a host page's own question does not affect the story's open %s", (box, question) => {
  // Opens a question the way a host page would, answers it immediately and runs one frame. The
  // scene's layout is replaced only for the time of the question.
  const askAsHostPage = (layout: Object_Scene["layout"]): void => {
    const storyLayout = scene.layout;
    scene.layout = layout;
    // The answer closes the box that is in the scene at that time, so the property is read when
    // the callback runs and not before.
    const onAnswer = CallBack("onAnswer", { onAnswer: () => scene[box]!.dispose() });
    if (box === "choiceWindow") scene.behavior.showChoices(onAnswer);
    if (box === "inputNumberBox") scene.behavior.showInputNumber(4, onAnswer);
    if (box === "inputTextBox") scene.behavior.showInputText(4, onAnswer);
    // A scene without an interface, such as the title, has no layout, so the scene itself is the parent.
    expect(scene[box]!.parent).toBe(layout ?? scene);
    scene[box]!.events.emit(box === "choiceWindow" ? "selectionAccept" : "accept");
    scene.layout = storyLayout;
    scene.behavior.updateContent();
  };
  askAsHostPage(null);
  expect(scene[box]).toBeNull();
  runCommands(...question);
  const asked = scene[box];
  expect(asked?.disposed).toBe(false);
  askAsHostPage(scene.layout);
  // The story's question is open again after the page's question, but in a new box, since the
  // scene has only one place for it.
  expect([scene[box]?.disposed, scene[box] === asked]).toEqual([false, false]);
  scene.interpreter.endWaits();
  expect(scene[box]).toBeNull();
});

/** Shows an image map with one button, in an object domain other than the current one. */
const showButton: Step = [
  "gs.ShowImageMap",
  {
    number: 1,
    numberDomain: "buttons",
    positionType: 1,
    hotspots: [{ x: 0, y: 0, size: { width: 100, height: 100 }, data: { action: 2, commonEventId: "help" } }],
    duration: 0,
    easing: { type: 0, inOut: 0 },
    animation: { type: 0 },
  },
];

it("a host page reads the scene's local variables, also after it has read those of an event", () => {
  const { variableStore } = GameManager;
  scene.interpreter.setNumberValueAtIndex(0, 3, 7);
  const read = () => variableStore.numberValueAtIndex(0, 3);
  const seen = [read()];
  // Reading the variables of an event makes that event the current source of local variables,
  // where index 3 is still 0. The next frame of the scene switches back to its own value, 7.
  variableStore.setup({ id: "event" });
  seen.push(read());
  scene.behavior.updateContent();
  expect([...seen, read()]).toEqual([7, 0, 7]);
});

it("buttons of the previous scene still react to taps, and are found without naming their domain", () => {
  runCommands(showButton);
  changeSceneKeepingObjects();
  // The button was shown in the domain "buttons", and `pictures` is asked for number 1 without
  // naming it. The tap at 50, 50 lies inside the hotspot of 100 by 100.
  const { hotspots } = scene.pictures[1]!.visual as Component_ImageMap;
  expect(hotspots).toContain(pressAt(50, 50).receiver);
});

it("the buttons of a loaded game ignore taps until the player has seen the scene", () => {
  runCommands(showButton);
  saveAndLoad();
  const receivesPress = (): boolean => {
    // The picture is looked up on each call, because loading creates the scene's objects again.
    const { hotspots } = scene.pictureContainer.get("buttons", 1)!.visual as Component_ImageMap;
    return hotspots.includes(pressAt(50, 50).receiver as never);
  };
  const seen = [receivesPress()];
  for (let frame = 0; frame < 20; frame++) scene.behavior.updateContent();
  expect([...seen, receivesPress()]).toEqual([false, true]);
});

it("a tap or Enter ends a full-screen movie, a right click or another key does not", () => {
  const [stop, update] = [vi.fn(), vi.fn()];
  // The replacement for the movie stays in place after `stop`, so the calls add up over the four
  // actions.
  scene.video = { stop, update } as never;
  const isVisible = () => scene.behavior.uiVisible;
  const stopped = [
    () => pressAt(50, 50, Input.Mouse.RIGHT),
    () => pressAt(50, 50, Input.Mouse.LEFT),
    () => pressKey(Input.KEY_SPACE, isVisible),
    () => pressKey(Input.C, isVisible),
  ].map((act) => {
    act();
    return stop.mock.calls.length;
  });
  scene.video = null;
  // The totals are 0 after the right click, 1 after the tap, still 1 after Space and 2 after
  // Enter. The movie is updated 4 times, as two keys with two frames each were pressed. The
  // interface is still visible, so Space did not hide it during the movie either.
  expect([stopped, update.mock.calls.length, isVisible()]).toEqual([[0, 1, 1, 2], 4, true]);
});

it("hiding the interface hides texts, message boxes and the buttons of all domains, and disables the menu key", () => {
  const showText: Step = ["gs.ShowText", { number: 1, numberDomain: "buttons", text: "Hi", duration: 0 }];
  // The current domain is changed last, so that hiding has to reach objects outside it.
  runCommands(showButton, showText, ["gs.ChangeObjectDomain", { domain: "others" }]);
  const buttons = scene.pictureContainer.get("buttons", 1)!;
  const text = scene.textContainer.get("buttons", 1)!;
  const isVisible = () => [buttons, text, scene.layout!].map(({ visible }) => visible);
  scene.behavior.changeUIVisibility(false);
  // Reports the menu key as pressed. The next scene must still be the current one, which means
  // that no menu was opened.
  vi.spyOn(Input, "trigger").mockImplementation((key) => key === Input.X);
  scene.behavior.updateContent();
  expect([isVisible(), SceneManager.nextScene === scene]).toEqual([[false, false, false], true]);
  scene.behavior.changeUIVisibility(true);
  expect(isVisible()).toEqual([true, true, true]);
});

it("a game that is saved while the interface is hidden loads with its interface", () => {
  const showText = (number: number): Step => ["gs.ShowText", { number, text: "Hi", duration: 0 }];
  runCommands(showButton, showText(1));
  scene.behavior.changeUIVisibility(false);
  // Shown after the interface was hidden, so this text is visible while the first one is not. The
  // load has to end with both visible.
  runCommands(showText(2));
  const isVisible = () =>
    [scene.pictureContainer.get("buttons", 1), scene.texts[1], scene.texts[2]].map(
      (object) => object?.visible,
    );
  GameManager.prepareSaveGame();
  // Preparing the saved game must not show the hidden objects in the running game.
  expect([isVisible(), scene.layout!.visible]).toEqual([[false, false, true], false]);
  saveAndLoad();
  expect([isVisible(), scene.layout!.visible]).toEqual([[true, true, true], true]);
});

/** Holds a key down for a frame and then releases it. Returns what `read` returned in both frames. */
function pressKey<Value>(code: number, read: () => Value): Value[] {
  // State 1 is the frame in which the key goes down and 2 the one in which it is released. The
  // event is sent before the scene is updated, so its listeners run first.
  return [1, 2].map((state) => {
    Input.keys[code] = state;
    Input.triggeredKeys[code] = state === 1 ? 1 : 0;
    Input.keyUp = state === 2;
    GlobalEventManager.emit(Input.keyUp ? "keyUp" : "keyDown");
    scene.behavior.updateContent();
    return read();
  });
}

it("Space hides the interface, and the next key shows it again when the key is released", () => {
  const isVisible = () => scene.behavior.uiVisible;
  const seen = [Input.KEY_SPACE, Input.KEY_SPACE, Input.C].map((code) => pressKey(code, isVisible));
  // The first Space hides the interface at once. The second shows it only on release, so the press
  // itself has no other effect. The last key finds a visible interface and changes nothing.
  expect(seen).toEqual([
    [false, false],
    [false, true],
    [true, true],
  ]);
});

it.each([
  [
    "ends a full-screen movie",
    () => {
      const stop = () => Object.assign(scene, { video: null });
      scene.video = { update: vi.fn(), stop } as never;
    },
  ],
  ["shows the hidden interface", () => scene.behavior.changeUIVisibility(false)],
])("the key that %s does nothing else until it is pressed again", (_effect, cover) => {
  const onKey = vi.fn();
  // The listeners stand for everything else that reacts to keys. They count the events that the
  // scene lets through.
  for (const name of ["keyDown", "keyUp"] as const) GlobalEventManager.on(name, onKey);
  cover();
  // The release of this key is never reported.
  Input.keys[Input.KEY_ALT] = 1;
  const calls = [1, 2].map(() => pressKey(Input.C, () => onKey.mock.calls.length));
  // Removes the Alt key that is still marked as held, before the check can fail and leave it to
  // later tests.
  Input.clear();
  // Both events of the first press are held back. The second press gets through completely, which
  // raises the count to 1 and then 2, although another key still counts as held.
  expect(calls).toEqual([
    [0, 0],
    [1, 2],
  ]);
});

it("the story is skipped while Ctrl is held, but not while the settings forbid it", () => {
  const isSkipping = () => GameManager.tempSettings.skip;
  const seen = [true, false].map((allowSkip) => {
    GameManager.settings.allowSkip = allowSkip;
    return pressKey(Input.KEY_CONTROL, isSkipping);
  });
  // With permission, skipping lasts exactly as long as the key is down. Without it, the key has no
  // effect in either frame.
  expect(seen).toEqual([
    [true, false],
    [false, false],
  ]);
});

it.each<[string, Step, number]>([
  ["a scene with messages prefetches the next scenes", ["gs.ShowMessage", { message: "Hi" }], 1],
  ["a menu prefetches nothing", ["gs.ShowPicture", { graphic: { name: "menu" } }], 0],
])("over a waiting scene, %s", (_case, command, times) => {
  addTestPicture("Graphics/Pictures/menu", 10, 10, [Color.WHITE]);
  runCommands(command);
  // Puts a scene under the new one for the duration of the change. In this situation, only the
  // commands tell a part of the story from a menu.
  SceneManager.previousScenes.push(story);
  const loadNextScenes = vi.spyOn(ResourceLoader, "loadNextScenes");
  changeSceneKeepingObjects();
  SceneManager.previousScenes.pop();
  expect(loadNextScenes).toHaveBeenCalledTimes(times);
});

it("the host page is told which scene has opened, and whether the player has left a game before", () => {
  const names = ["postSceneChange", "postResetSceneChange"] as const;
  const [onChange, onReset] = names.map((name) => vi.spyOn(GameNotifier, name));
  const countCalls = (): number[] => {
    changeSceneKeepingObjects();
    return [onChange, onReset].map(({ mock }) => mock.calls.length);
  };
  const seen = [countCalls()];
  GameManager.exitGame();
  // The counts add up. The first change after leaving the game is reported as a reset instead of
  // an ordinary change, and the one after it is ordinary again.
  expect([...seen, countCalls(), countCalls()]).toEqual([
    [1, 0],
    [1, 1],
    [2, 1],
  ]);
  expect([onChange, onReset].map(({ mock }) => mock.lastCall)).toEqual([["Scene"], ["Scene"]]);
});

it("an unknown scene shows an error until another scene starts", async () => {
  const enter = async (uid: string): Promise<boolean[]> => {
    SceneManager.switchTo(new Object_Scene({ uid }));
    await settle();
    // A strip of 50 rows around the middle of the screen, which is 720 pixels high. The alpha
    // value, every fourth number, is left out below, since it would be high even for a black
    // pixel.
    const label = Graphics.snapshot().getImageData(0, 335, 1280, 50);
    return [label.data.some((value, index) => index % 4 < 3 && value > 200), isNoticeVisible()];
  };
  const isNoticeVisible = (): boolean => document.querySelector("[role=alert]") !== null;
  // The original function is kept for the other uids, so that "scene" can still be opened
  // afterwards.
  const { getDocument } = DataManager;
  DataManager.getDocument = (uid) => (uid === "nowhere" ? null : getDocument(uid));
  expect(await enter("nowhere")).toEqual([true, true]);
  expect(console.error).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('"nowhere" is not a scene'));
  vi.mocked(console.error).mockClear();
  expect(await enter("scene")).toEqual([false, false]);
});
