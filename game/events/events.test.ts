/*
 * Plays the common events on a test stage and checks what a player would see or cause. Most tests
 * start commands on the stage, tap at positions taken from `geometry`, and then compare the notes,
 * the recorded actions, the shown texts or the stored variables. The first test needs no stage,
 * because it reads the generated documents. Taking positions from `geometry` lets the layout move
 * without changes here.
 */
import { expect, it } from "vitest";
import { createGameStage } from "../../tests/testGame";
import { note, runFrames } from "../../tests/testInterpreter";
import { playSceneFromMenu } from "../builders/choices";
import { flatten, type Steps } from "../builders/command";
import { callEvent, waitForButton } from "../builders/flow";
import { eventButton, showImageMap } from "../builders/imageMaps";
import { showText } from "../builders/texts";
import { setSwitch } from "../builders/values";
import { commonEventDocuments } from "../database/commonEvents";
import {
  choiceMenu,
  confirmDialog,
  letterPad,
  messageBox,
  numberPad,
  type Point,
  type Rect,
  screenSize,
} from "../geometry";
import { eventUids } from "../names/events";
import { globalNumber, globalSwitch, globalText, oneBasedIndex } from "../names/variables";
import { nameText, showMessageBox, speakerNameCode } from "./messageBox";

const isGone = (object: unknown) => !object;

// Changing an index would make an older saved game read the wrong variable. Numbers and texts are
// counted separately, so "Number of Choices" and "Choice Action" can both have index 1.
it.each([
  ["Show Choices", { "Choice Index": 0, "Number of Choices": 1, "Picture Number": 2, "Choice Action": 1 }],
  ["Input Number", { "Number Of Digits": 0, "Current Digit": 1, "Digit Value": 6, Numbers: 0 }],
  [
    "Input Text",
    { Letter: 0, "Number of Letters": 1, "Letter Counter": 3, "ABC Selected": 0, "Sym Selected": 1 },
  ],
])("a game that was saved during %s finds its variables at the same indexes", (event, indexes) => {
  const { data } = commonEventDocuments.find(({ items }) => items.name === event)!.items;
  // Joins every list in the data, so a variable is found whatever its type. Parameters and
  // commands get in as well, but the check looks only for an entry with the right name and index.
  const declared = Object.values(data as object)
    .filter(Array.isArray)
    .flat();
  for (const [name, index] of Object.entries(indexes))
    expect(declared).toContainEqual(expect.objectContaining({ name, index }));
});

// Row 1 plays "Tengah", then the scene "Nanti" from its own menu, and "Malam" only after that
// scene returns. The uid of row 2 belongs to no scene, so nothing plays, but the menu still ends.
it.each([
  [0, ["Kiri"]],
  [1, ["Tengah", "Nanti", "Malam"]],
  [2, []],
])(
  "a tap on row %i of a menu plays only the scene of this row, which may show another menu",
  (row, played) => {
    const { firstRow, rowDistance, textCentreX, textOffsetY } = choiceMenu;
    const rowAt = (index: number) => ({ ...firstRow, y: firstRow.y + index * rowDistance });
    const stage = createGameStage({
      left: [note("Kiri")],
      middle: [note("Tengah"), playSceneFromMenu([{ text: "Nanti", sceneUid: "later" }]), note("Malam")],
      later: [note("Nanti")],
    });
    const rows = [
      { text: "Kiri.", sceneUid: "left" },
      { text: "Tengah.", sceneUid: "middle" },
      { text: "Diam.", sceneUid: "" },
    ];
    stage.run(playSceneFromMenu(rows), note("end"));
    // The menu numbers its objects from 200, so the text of row 2 is object 202.
    rows.forEach(({ text }, index) => {
      expect(stage.textOf(200 + index)).toBe(text);
      const y = rowAt(index).y + textOffsetY;
      expect(stage.scene.texts[200 + index]?.dstRect).toMatchObject({ x: textCentreX, y });
    });
    stage.tap(rowAt(row));
    // The second menu has a single row. The tap at row 1 must hit nothing, which shows that the
    // rows of the first menu are gone; the tap at row 0 then chooses "Nanti".
    if (row === 1) stage.tap(rowAt(1), rowAt(0));
    expect(stage.notes).toEqual([...played, "end"]);
    const { hotspots, pictures, texts } = stage.scene;
    expect([hotspots, pictures, texts].flat().every(isGone)).toBe(true);
  },
);

// The second case passes no action, so "yes" only stores its 1.
it.each([
  ["yes", "Reset Global Data", 1, ["reset progress"]],
  ["yes", "", 1, []],
  ["no", "Reset Global Data", 0, []],
] as const)(
  "the answer %s runs %j if the player agrees, is stored, and frees the screen",
  (answer, event, stored, actions) => {
    const stage = createGameStage();
    const result = globalNumber("Rep Mak");
    const below = { x: 0, y: 0, ...screenSize };
    // 7 is neither answer, so finding 0 or 1 later proves that the dialog wrote the result.
    stage.GameManager.variableStore.setNumberValueTo(result, 7);
    // This button fills the screen beneath the dialog, so a tap that got through would open the
    // load menu.
    stage.run(
      showImageMap(0, {
        pictures: { ground: "Settings_Idle", hover: "Settings_Hover" },
        buttons: [eventButton(below, "Open Load Menu")],
      }),
      callEvent("Confirm", "Prompt_Reset", event && eventUids[event], oneBasedIndex(result)),
      note("end"),
    );
    stage.tap(below);
    // With the dialog open, the tap neither reaches the button below nor answers the question.
    expect([stage.actions, stage.notes]).toEqual([[], []]);
    stage.tap(confirmDialog[answer]);
    expect([stage.GameManager.variableStore.numberValueOf(result), stage.actions, stage.notes]).toEqual([
      stored,
      actions,
      ["end"],
    ]);
    // Where the two answers were, taps now reach the button below: two taps, two more actions.
    stage.tap(confirmDialog.yes, confirmDialog.no);
    expect(stage.actions).toEqual([...actions, "open Load Menu", "open Load Menu"]);
  },
);

it.each<[string, Steps, Point]>([
  ["dialog", [callEvent("Confirm", "Prompt_Reset", "", 1)], confirmDialog.yes],
  ["menu", playSceneFromMenu([{ text: "Ya.", sceneUid: "" }]), choiceMenu.firstRow],
])("a %s ignores a tap while it fades in", (_, question, answer) => {
  const stage = createGameStage();
  // `startCommands` with a fixed number of frames stops in the middle of the fade.
  stage.startCommands([question, note("end")]);
  runFrames(10, stage);
  const [opacity] = stage.scene.pictures.flatMap((picture) => (picture ? [picture.opacity] : []));
  // Checks the test's own setup: a picture that is fully clear or fully opaque would mean the tap
  // misses the fade.
  expect(opacity! > 0 && opacity! < 255).toBe(true);
  stage.tap(answer);
  expect(stage.notes).toEqual([]);
  // The same place works on the second tap, so the first was ignored for its timing and not for
  // its position.
  stage.tap(answer);
  expect(stage.notes).toEqual(["end"]);
});

it("the number pad stores the typed digits, and each input starts empty", () => {
  // All inputs share this stage, so digits left over from one input would show up in the next.
  const stage = createGameStage();
  const { picture, digits, clear, confirm } = numberPad;
  // The key areas are relative to the picture of the pad, while taps need screen positions.
  const onScreen = (key: Rect) => ({ x: picture.x + key.x, y: picture.y + key.y });
  const typeNumber = (keys: string) => {
    stage.run(callEvent("Input Number", 3));
    stage.tap(...[...keys].map((key) => onScreen(key === "C" ? clear : digits[Number(key)]!)));
    // Object 300 shows the input so far, so it is read before the tap on the confirm key.
    const shown = stage.textOf(300);
    stage.tap(onScreen(confirm));
    return [shown, stage.GameManager.variableStore.numberValueOf(globalNumber("Input Number Result"))];
  };
  // Each row holds the keys, the text shown and the number stored. The limit is three digits, so
  // the 4 of "1234" is dropped. "007" keeps its zeros on the screen but is stored as 7.
  for (const [keys, ...expected] of [
    ["1234", "123", 123],
    ["5", "5", 5],
    ["", "0", 0],
    ["58C90", "90", 90],
    ["67C", "0", 0],
    ["007", "007", 7],
  ] as const) {
    // The keys stand on both sides so that a failure shows which input caused it.
    expect([keys, ...typeNumber(keys)]).toEqual([keys, ...expected]);
  }
});

it("the letter pad stores the typed text, and each input starts empty", () => {
  const stage = createGameStage();
  const { characters, commands } = letterPad;
  type Key = number | keyof typeof commands;
  const typeText = (keys: readonly Key[]) => {
    stage.run(callEvent("Input Text", 4));
    // Character keys count from 1, so key 1 is `characters[0]`; the other keys are found by name.
    stage.tap(...keys.map((key) => (typeof key === "number" ? characters[key - 1]! : commands[key])));
    const shown = stage.textOf(300);
    stage.tap(commands.finish);
    return [shown, stage.GameManager.variableStore.stringValueOf(globalText("Input Text Result"))];
  };
  // With a limit of four, keys 1, 12, 9, 3 and 5 give "Alic" and the last is dropped. Only a
  // letter at the start is a capital: after "10" the letters stay small, and after `clear_all` the
  // next one is large again. Choosing the symbols twice keeps them selected.
  const inputs: [keys: Key[], text: string][] = [
    [[1, 12, 9, 3, 5], "Alic"],
    [[], ""],
    [[26, 26, 27, 43], "Zz}~"],
    [["symbols", 1, 10, "abc", 1, 2], "10ab"],
    [["abc", 2, "symbols", "symbols", 2], "B2"],
    [[1, 2, "clear_all", 3, 4], "Cd"],
  ];
  for (const [keys, text] of inputs) expect([keys, ...typeText(keys)]).toEqual([keys, text, text]);
});

it("the name plate keeps the last speaker's name between two messages", () => {
  const stage = createGameStage();
  stage.run(showText(nameText, speakerNameCode, { at: { x: 0, y: 0 } }), callEvent("Update UI"));
  // The text is read after each change, since the final text alone would not show what the plate
  // did while the name was empty.
  const names = ["Julius", "", "Arvan", "Julius"].map((name) => {
    stage.scene.currentCharacter = { name };
    stage.run();
    return stage.textOf(nameText);
  });
  expect(names).toEqual(["Julius", "Julius", "Arvan", "Julius"]);
});

// Switches that a case does not name stay off, so "before the story" runs with "In Game" off.
it.each([
  ["in the story", { "In Game": true }, ["open Settings Menu"]],
  ["before the story", {}, []],
  ["while the log is open", { "In Game": true, "Backlog Opened": true }, []],
  ["in the settings", { "In Game": true, "In Settings Menu": true }, []],
] as const)("a right click opens the settings: %s", (_, switches, actions) => {
  const stage = createGameStage();
  const names = Object.keys(switches) as (keyof typeof switches)[];
  stage.run(
    names.map((name) => setSwitch(globalSwitch(name), true)),
    callEvent("Open Settings Menu (Right Click)"),
  );
  stage.rightClick();
  expect(stage.actions).toEqual(actions);
});

it("a tap closes the log, unless its button has done so", () => {
  const stage = createGameStage();
  const button = { x: 0, y: 0, width: 50, height: 50 };
  stage.run(
    showImageMap(0, {
      pictures: { ground: "Settings_Idle", hover: "Settings_Hover" },
      buttons: [eventButton(button, "Toggle Log")],
    }),
    callEvent("Update Log"),
  );
  const elsewhere = { x: 200, y: 200 };
  // The first tap finds the log closed and does nothing. The button opens it, the next tap closes
  // it, and the one after does nothing. The last two taps open and close it by the button, and the
  // final tap must not toggle it twice.
  stage.tap(elsewhere, button, elsewhere, elsewhere, button, button);
  expect(stage.actions).toEqual(["open log", "close log", "open log", "close log"]);
});

it.each<[keyof typeof messageBox.buttons, string[]]>([
  ["log", ["open log"]],
  ["save", ["capture", "open Save Menu"]],
  ["load", ["open Load Menu"]],
  ["settings", ["open Settings Menu"]],
  ["skip", ["skip"]],
  ["auto", ["auto"]],
])("the message box has a button %s", (button, expected) => {
  const stage = createGameStage();
  const { settings, tempSettings } = stage.GameManager;
  stage.run(
    flatten(showMessageBox.steps).filter(({ id }) => id === "gs.ShowImageMap"),
    waitForButton(),
  );
  const { x, y } = messageBox.picture;
  const area = messageBox.buttons[button];
  stage.tap({ x: x + area.x, y: y + area.y });
  // Skip and auto change a setting instead of recording an action, so their state is turned into a
  // word and added to the list.
  const modes = [tempSettings.skip && "skip", settings.autoMessage.enabled && "auto"].filter(Boolean);
  expect([...stage.actions, ...modes]).toEqual(expected);
});
