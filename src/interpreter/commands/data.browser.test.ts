/*
 * Runs commands on a test stage and checks what they leave in variables, settings and stage
 * objects. Many cases write a field with one command and read it back with its counterpart, which
 * checks both directions at once. The results arrive in one shared variable, and a helper finds
 * out which type of value was stored there. The stage is opened anew before each test.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { addTestPicture } from "../../../tests/testScreen";
import { openTestStage, run, stage } from "../../../tests/testStage";
import { Color } from "../../engine/platform/Color";
import { assignData } from "../../engine/platform/records";
import { Object_Picture } from "../../objects/Object_Picture";
import { DataManager, GameManager, Graphics, Input, LanguageManager, RecordManager } from "../../services";

// This file tests commands that read and write the game's data.

const variable = { index: 2, scope: 1 };

/** Runs a command that stores a value in a variable, and returns the value, whatever its type. */
function storedValueOf(id: string, params: object): unknown {
  const { interpreter } = stage;
  // Marks the text and the number of the variable with values that no test expects. The mark that
  // is gone afterwards tells which type the command has stored.
  interpreter.setStringValueTo(variable, "-");
  interpreter.setNumberValueTo(variable, Number.MAX_VALUE);
  run([id, { ...params, targetVariable: variable }]);
  const text = interpreter.stringValueOf(variable);
  if (text !== "-") return text;
  const number = interpreter.numberValueOf(variable);
  // If both marks are still there, the command has stored a switch. For example, a stored 90
  // leaves the text at "-" but replaces the number, so 90 is returned. A command that stores
  // nothing would therefore also look like a switch.
  return number === Number.MAX_VALUE ? interpreter.booleanValueOf(variable) : number;
}

// Runs before the `beforeEach` of a nested group, so that group can already add objects to the new
// stage.
beforeEach(openTestStage);

describe("game data", () => {
  // Each row holds the field to write, the field to read, the value and the expected result. The
  // two commands number their fields differently, so field 0 is read back as field 8. The row with
  // 2.5 also passes a `numberValue` of 9, to show that this field takes `decimalValue`.
  it.each([
    [0, 8, { switchValue: 0 }, false],
    [2, 10, { decimalValue: 2.5, numberValue: 9 }, 2.5],
    [4, 12, { numberValue: 3 }, 3],
    [12, 20, { switchValue: 1 }, true],
    [16, 24, { numberValue: 40 }, 40],
    [19, 27, { switchValue: 0 }, false],
    [20, 28, { textValue: "jp" }, "jp"],
    [20, 28, { textValue: "xx" }, "en_US"],
    [21, 30, { switchValue: 1 }, true],
  ])("a value written to field %i is read from field %i", (field, readField, value, expected) => {
    vi.spyOn(DataManager, "getDocument").mockReturnValue(null);
    const language = { name: "", uid: "", wordWrap: "spaceBased" } as const;
    LanguageManager.languages = [
      { ...language, code: "en_US" },
      { ...language, code: "jp" },
    ];
    // The row with the unknown code "xx" expects this language to stay selected.
    LanguageManager.language = LanguageManager.languages[0];
    run(["vn.SetGameData", { field, ...value }]);
    expect(storedValueOf("vn.GetGameData", { field: readField })).toBe(expected);
    // Turns skipping off again, so that it does not carry over from a row that has switched it on.
    GameManager.tempSettings.skip = false;
  });

  it("the setting that stretches the picture to the window applies at once", () => {
    vi.spyOn(window, "innerHeight", "get").mockReturnValue(1440);
    run(["vn.SetGameData", { field: 12, switchValue: 1 }]);
    // The axes are scaled separately: the changed window height affects the vertical factor and
    // leaves the horizontal one at 1.
    expect([Graphics.scaleFactorX, Graphics.scaleFactorY]).toEqual([1, 0.5]);
  });

  it("the player can open only the menus that a command allows, and locked fields do not change", () => {
    const access = { generalMenu: 0, saveMenu: 0, loadMenu: 0, backlog: 1 };
    // `saveMenu` is locked by its flag, so its 0 is ignored and the access stays true. The
    // unlocked 0 of `loadMenu` takes effect.
    run(["vn.UIAccess", { ...access, fieldFlags: { saveMenu: 1 } }]);
    expect(GameManager.tempSettings).toMatchObject({
      menuAccess: false,
      saveMenuAccess: true,
      loadMenuAccess: false,
      backlogAccess: true,
    });
  });

  it("the time played is read in seconds, minutes and hours", () => {
    // At 60 frames per second this is 90 seconds. The 1.5 minutes are expected as 2, so minutes
    // are rounded and not cut off, while the 0.025 hours give 0.
    Graphics.frameCount = 90 * 60;
    expect([1, 2, 3].map((field) => storedValueOf("vn.GetGameData", { field }))).toEqual([90, 2, 0]);
  });
});

describe("object data", () => {
  beforeEach(() => {
    addTestPicture("Graphics/Pictures/door", 10, 10, [new Color()]);
    // The number 3 must match `picture.number` below, through which the commands find this object.
    stage.pictureContainer.setObject(new Object_Picture(), 3);
    RecordManager.characters = { mia: { index: "mia", name: "Mia" } };
  });
  const picture = { objectType: 0, number: 3, numberDomain: "com.halvane.qzr.default" };

  // The last column lists the properties that the picture must have after writing. Zoom is given
  // in percent and per axis: 150 in field 5 sets `zoom.x` to 1.5 and leaves `zoom.y` at 1.
  it.each([
    [0, 0, { textValue: "door" }, "door", { image: "door" }],
    [1, 1, { numberValue: 7 }, 7, { dstRect: { x: 7 } }],
    [5, 5, { numberValue: 150 }, 150, { zoom: { x: 1.5, y: 1 } }],
    [7, 9, { numberValue: 300 }, 300, { zIndex: 300 }],
    [8, 10, { numberValue: 100 }, 100, { opacity: 100 }],
    [10, 12, { switchValue: 0 }, false, { visible: false }],
    [12, 14, { switchValue: 1 }, true, { mirror: true }],
  ])(
    "a value written to field %i is read from field %i, and changes the picture",
    (field, readField, value, expected, changed) => {
      run(["vn.SetObjectData", { ...picture, field, ...value }]);
      expect(storedValueOf("vn.GetObjectData", { ...picture, field: readField })).toBe(expected);
      expect(stage.pictures[3]).toMatchObject(changed);
    },
  );

  it("a character is renamed with and without a figure on the stage, whose data can be read, too", () => {
    const character = { objectType: 4, characterId: "mia" };
    // No figure has joined yet, so the new name must be kept apart from the stage. The name is
    // field 0 for writing but field 1 for reading, where field 0 is the character's id.
    run(["vn.SetObjectData", { ...character, field: 0, textValue: "Mira" }]);
    expect(storedValueOf("vn.GetObjectData", { ...character, field: 1 })).toBe("Mira");
    run(["vn.CharacterJoinScene", { characterId: "mia", duration: 0 }]);
    run(["vn.SetObjectData", { ...character, field: 0, textValue: "Mina" }]);
    const figure = stage.characters[0]!;
    // Gives the figure known values for fields 2 and 3, its image and its x position.
    assignData(figure, { image: "door", dstRect: { x: 7 } });
    const fields = [0, 1, 2, 3].map((field) => storedValueOf("vn.GetObjectData", { ...character, field }));
    expect([figure.name, ...fields]).toEqual(["Mina", "mia", "Mina", "door", 7]);
  });
});

// Each row holds the field, a function that sets up the input, and the expected number. Field 100
// gives 2 if a key is down and up in the same frame, but 1 if it is only down.
it.each([
  [
    11,
    () => {
      Input.Mouse.buttons[1] = 2;
    },
    2,
  ],
  [100, () => Object.assign(Input, { keyDown: true, keyUp: true }), 2],
  [100, () => Object.assign(Input, { keyDown: true }), 1],
  [101, () => Object.assign(Input, { keyDown: true }), 0],
  [
    113,
    () => {
      Input.keys[13] = 1;
    },
    1,
  ],
  [400, () => {}, 0],
])("gs.GetInputData reads the state of field %i", (field, act, expected) => {
  // Runs an empty list first. The input must be set after this run, whose frames would otherwise
  // reset it before the command reads it.
  stage.commands = [];
  run();
  act();
  // Read the input in the same frame, because the end of a frame resets it.
  stage.commands = [{ id: "gs.GetInputData", params: { field, targetVariable: variable }, indent: 0 }];
  stage.interpreter.start();
  stage.interpreter.update();
  expect(stage.interpreter.numberValueOf(variable)).toBe(expected);
});

it("gs.Script runs only scripts that it knows by name, and skips others", () => {
  const error = vi.spyOn(console, "error").mockImplementation(() => {});
  stage.currentCharacter = { name: "Mia" };
  run(
    ["gs.Script", { script: "globalThis.broken = true" }],
    ["gs.Script", { script: " storeCurrentCharacterName " }],
  );
  // One error for two commands: the first text is reported instead of being evaluated as code. The
  // second is found despite the spaces around its name.
  expect(error).toHaveBeenCalledOnce();
  expect(globalThis).not.toHaveProperty("broken");
  // The command names no target variable, so the script itself determines where the name is
  // stored.
  expect(stage.interpreter.stringValueOf({ index: 1, scope: 1 })).toBe("Mia");
  error.mockRestore();
});
