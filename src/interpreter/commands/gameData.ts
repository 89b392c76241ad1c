import { applyAspectRatio, type Settings } from "../../runtime/settings";
import type { VariableReference } from "../../runtime/VariableStore";
import { GameManager, Graphics, LanguageManager } from "../../services";
import type { Command, Flag } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";

/** Functions that read and write a setting of the player. Its value is a switch or a number. */
interface Option {
  read(settings: Settings): boolean | number;
  write(settings: Settings, value: never): void;
}

type OptionName = {
  [Name in keyof Settings]: Settings[Name] extends boolean | number ? Name : never;
}[keyof Settings];
type AutoMessageName = keyof Settings["autoMessage"];

const settingOption = (name: OptionName): Option => ({
  read: (settings) => settings[name],
  write: (settings, value) => {
    settings[name] = value;
  },
});

const autoMessageOption = (name: AutoMessageName): Option => ({
  read: (settings) => settings.autoMessage[name],
  write: (settings, value) => {
    settings.autoMessage[name] = value;
  },
});

/**
 * Settings in the order of their field numbers. The numbers start at 0 in "vn.SetGameData" and at `FIRST_SETTING_FIELD`
 * in "vn.GetGameData".
 */
const options: readonly Option[] = [
  settingOption("allowSkip"),
  settingOption("allowSkipUnreadMessages"),
  settingOption("messageSpeed"),
  autoMessageOption("enabled"),
  autoMessageOption("time"),
  autoMessageOption("waitForVoice"),
  autoMessageOption("stopOnAction"),
  settingOption("timeMessageToVoice"),
  settingOption("allowVideoSkip"),
  settingOption("allowChoiceSkip"),
  settingOption("skipVoiceOnAction"),
  settingOption("fullScreen"),
  settingOption("adjustAspectRatio"),
  settingOption("confirmation"),
  settingOption("bgmVolume"),
  settingOption("voiceVolume"),
  settingOption("seVolume"),
  settingOption("bgmEnabled"),
  settingOption("voiceEnabled"),
  settingOption("soundEnabled"),
];

const FIRST_SETTING_FIELD = 8;
const MINUTE = 60;
const HOUR = 60 * MINUTE;

/** Returns the time played, in units of `seconds`: `playTime(HOUR)` returns hours. */
const playTime = (seconds: number): number =>
  Math.round(Graphics.frameCount / (Graphics.frameRate * seconds));

/** Values of "vn.GetGameData" that are not in `options`, by field number. */
const readOnlyValues: Record<
  number,
  (interpreter: Component_CommandInterpreter) => string | number | boolean
> = {
  0: ({ scene }) => scene.sceneDocument?.uid ?? "",
  1: () => playTime(1),
  2: () => playTime(MINUTE),
  3: () => playTime(HOUR),
  4: () => new Date().getDate(),
  5: () => new Date().getDay(),
  6: () => new Date().getMonth(),
  7: () => new Date().getFullYear(),
  28: () => LanguageManager.language?.code ?? "",
  29: () => LanguageManager.language?.name ?? "",
  30: () => GameManager.tempSettings.skip,
};

/** Stores a setting or another game value in a variable of the same type. */
function commandGetGameData(this: Command<{ field: number; targetVariable: VariableReference }>): void {
  const { interpreter, params } = this;
  const { field, targetVariable } = params;
  const value =
    readOnlyValues[field]?.(interpreter) ?? options[field - FIRST_SETTING_FIELD]?.read(GameManager.settings);
  if (typeof value === "string") interpreter.setStringValueTo(targetVariable, value);
  if (typeof value === "number") interpreter.setNumberValueTo(targetVariable, value);
  if (typeof value === "boolean") interpreter.setBooleanValueTo(targetVariable, value);
}

interface SetGameDataParams {
  field: number;
  switchValue?: Value<Flag>;
  numberValue?: Value<number>;
  /** New message speed. All other numeric settings use `numberValue`. */
  decimalValue?: Value<number>;
  textValue?: Value<string>;
}

const MESSAGE_SPEED = 2;
const LANGUAGE = 20;
const SKIP = 21;

/** Changes a setting or the language, or starts or stops skipping. "gs.SaveSettings" saves the changed settings. */
function commandSetGameData(this: Command<SetGameDataParams>): void {
  const { interpreter, params } = this;
  const { field } = params;
  if (field === LANGUAGE) selectLanguage(interpreter.stringValueOf(params.textValue));
  if (field === SKIP) GameManager.tempSettings.skip = interpreter.booleanValueOf(params.switchValue);
  const { settings } = GameManager;
  const target = options[field];
  if (!target) return;
  const isSwitch = typeof target.read(settings) === "boolean";
  const number = field === MESSAGE_SPEED ? params.decimalValue : params.numberValue;
  const value = isSwitch ? interpreter.booleanValueOf(params.switchValue) : interpreter.numberValueOf(number);
  target.write(settings, value as never);
  applyDisplayOption(interpreter, field);
}

function selectLanguage(code: string): void {
  const language = LanguageManager.languages.find((candidate) => candidate.code === code);
  if (language) LanguageManager.selectLanguage(language);
}

const FULL_SCREEN = 11;
const ASPECT_RATIO = 12;

function applyDisplayOption({ scene }: Component_CommandInterpreter, field: number): void {
  const { fullScreen } = GameManager.settings;
  if (field === FULL_SCREEN && fullScreen) scene.behavior.enterFullScreen();
  if (field === FULL_SCREEN && !fullScreen) scene.behavior.leaveFullScreen();
  if (field === ASPECT_RATIO) applyAspectRatio();
}

export const gameDataCommands = {
  "vn.GetGameData": commandGetGameData,
  "vn.SetGameData": commandSetGameData,
};
