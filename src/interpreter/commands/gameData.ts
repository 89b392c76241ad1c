/*
 * Lets commands copy game state into variables and write some of it back. Both commands turn a
 * field number into a group, a name and a field description, using separate lookups for reading
 * and writing. They then pick the property from groups that are built anew for each command.
 * Writes reach the game because those groups hold the live settings objects and, for the session,
 * accessors with setters. Display changes are applied after the write, since they read the stored
 * setting.
 */
import {
  fieldsByReadNumber,
  fieldsByWriteNumber,
  type gameDataFields,
  type ValuesOf,
} from "../../runtime/gameDataFields";
import { applyAspectRatio } from "../../runtime/settings";
import type { VariableReference } from "../../runtime/VariableStore";
import { GameManager, Graphics, LanguageManager } from "../../services";
import type { Command, Flag } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";

/**
 * Lengths in seconds, by which `playTime` divides. It rounds to the nearest unit: 5400 frames at
 * 60 frames per second give 90 seconds, 2 minutes and 0 hours.
 */
const MINUTE = 60;
const HOUR = 60 * MINUTE;

/** Returns the time played, in units of `seconds`: `playTime(HOUR)` returns hours. */
const playTime = (seconds: number): number =>
  Math.round(Graphics.frameCount / (Graphics.frameRate * seconds));

/** Returns an object whose properties read and change the state of the running game. */
const sessionOf = ({ scene }: Component_CommandInterpreter): ValuesOf<"session"> => ({
  sceneUid: scene.sceneDocument?.uid ?? "",
  secondsPlayed: playTime(1),
  minutesPlayed: playTime(MINUTE),
  hoursPlayed: playTime(HOUR),
  dayOfMonth: new Date().getDate(),
  dayOfWeek: new Date().getDay(),
  month: new Date().getMonth(),
  year: new Date().getFullYear(),
  languageName: LanguageManager.language?.name ?? "",
  // Unlike the plain values above, which are computed when the object is built, the accessors pass
  // an assignment on to the game.
  get languageCode() {
    return LanguageManager.language?.code ?? "";
  },
  // An unknown code leaves the current language selected.
  set languageCode(code) {
    const language = LanguageManager.languages.find((candidate) => candidate.code === code);
    if (language) LanguageManager.selectLanguage(language);
  },
  get skipMode() {
    return GameManager.tempSettings.skip;
  },
  set skipMode(isOn) {
    GameManager.tempSettings.skip = isOn;
  },
});

/** Returns the objects that contain the values of all fields, in the groups of `gameDataFields`. */
function gameDataOf(interpreter: Component_CommandInterpreter): Record<string, Record<string, unknown>> {
  const { settings } = GameManager;
  // These are references, not copies: replacing `settings` with a clone would make
  // "vn.SetGameData" change nothing.
  const groups: { [Group in keyof typeof gameDataFields]: ValuesOf<Group> } = {
    settings,
    autoMessage: settings.autoMessage,
    session: sessionOf(interpreter),
  };
  return groups;
}

/** Stores a setting or another game value in a variable of the same kind. */
function commandGetGameData(this: Command<{ field: number; targetVariable: VariableReference }>): void {
  const { interpreter, params } = this;
  const position = fieldsByReadNumber.get(params.field);
  // An unknown field number leaves the target variable as it was.
  if (!position) return;
  const { group, name, field } = position;
  const value = gameDataOf(interpreter)[group]![name];
  const { targetVariable } = params;
  // The kind selects the type of variable to write, so it must match the type of the value, which
  // the casts do not check.
  if (field.kind === "text") interpreter.setStringValueTo(targetVariable, value as string);
  if (field.kind === "number") interpreter.setNumberValueTo(targetVariable, value as number);
  if (field.kind === "switch") interpreter.setBooleanValueTo(targetVariable, value as boolean);
}

interface SetGameDataParams {
  field: number;
  switchValue?: Value<Flag>;
  numberValue?: Value<number>;
  decimalValue?: Value<number>;
  textValue?: Value<string>;
}

/** Changes a setting or the language, or starts or stops skipping. "gs.SaveSettings" saves the changed settings. */
function commandSetGameData(this: Command<SetGameDataParams>): void {
  const { interpreter, params } = this;
  const position = fieldsByWriteNumber.get(params.field);
  if (!position) return;
  const { group, name, field } = position;
  // Functions, so that only the parameter that belongs to the field is evaluated.
  const newValues = {
    switchValue: () => interpreter.booleanValueOf(params.switchValue),
    numberValue: () => interpreter.numberValueOf(params.numberValue),
    decimalValue: () => interpreter.numberValueOf(params.decimalValue),
    textValue: () => interpreter.stringValueOf(params.textValue),
  };
  gameDataOf(interpreter)[group]![name] = newValues[field.parameter!]();
  // Must follow the assignment, because the function reads the new `fullScreen` value from the
  // settings.
  applyDisplaySetting(interpreter, name);
}

function applyDisplaySetting({ scene }: Component_CommandInterpreter, name: string): void {
  const { fullScreen } = GameManager.settings;
  if (name === "fullScreen" && fullScreen) scene.behavior.enterFullScreen();
  if (name === "fullScreen" && !fullScreen) scene.behavior.leaveFullScreen();
  if (name === "adjustAspectRatio") applyAspectRatio();
}

export const gameDataCommands = {
  "vn.GetGameData": commandGetGameData,
  "vn.SetGameData": commandSetGameData,
};
