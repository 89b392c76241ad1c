/** Types of the values, by the kind of variable that can contain them. */
interface ValueTypes {
  switch: boolean;
  number: number;
  text: string;
}
type Kind = keyof ValueTypes;

/** A value that the command "vn.GetGameData" can copy into a variable. */
export interface ReadableField<FieldKind extends Kind = Kind> {
  /** Kind of variable that can contain the value. */
  readonly kind: FieldKind;
  /** Number of the field in "vn.GetGameData". */
  readonly readNumber: number;
}

/** A value that the command "vn.SetGameData" can also change. */
export interface WritableField<FieldKind extends Kind = Kind> extends ReadableField<FieldKind> {
  /** Number of the field in "vn.SetGameData". */
  readonly writeNumber: number;
  /** Parameter of "vn.SetGameData" that contains the new value. */
  readonly parameter: `${Kind}Value` | "decimalValue";
}

interface Setting<FieldKind extends Kind = Kind> extends WritableField<FieldKind> {
  /** Value until the player changes the setting. */
  readonly initial: ValueTypes[FieldKind];
}

const readable = <FieldKind extends Kind>(kind: FieldKind, readNumber: number): ReadableField<FieldKind> => ({
  kind,
  readNumber,
});

const writable = <FieldKind extends Kind>(
  kind: FieldKind,
  readNumber: number,
  writeNumber: number,
): WritableField<FieldKind> => ({ kind, readNumber, writeNumber, parameter: `${kind}Value` });

const switchSetting = (initial: boolean, readNumber: number, writeNumber: number): Setting<"switch"> => ({
  ...writable("switch", readNumber, writeNumber),
  initial,
});

const numberSetting = (
  initial: number,
  readNumber: number,
  writeNumber: number,
  parameter: "numberValue" | "decimalValue" = "numberValue",
): Setting<"number"> => ({ ...writable("number", readNumber, writeNumber), parameter, initial });

/**
 * Values that the commands "vn.GetGameData" and "vn.SetGameData" can access, with their number in each of the two
 * commands. The game's documents contain the numbers, so do not change them. To add a setting, add a line with two
 * numbers that no other field has.
 */
export const gameDataFields = {
  /** The player's settings. Volumes are percentages. */
  settings: {
    allowSkip: switchSetting(true, 8, 0),
    allowSkipUnreadMessages: switchSetting(true, 9, 1),
    /** Text speed of messages, from 0 (slowest) to 5 (immediately). */
    messageSpeed: numberSetting(4, 10, 2, "decimalValue"),
    timeMessageToVoice: switchSetting(true, 15, 7),
    allowVideoSkip: switchSetting(true, 16, 8),
    allowChoiceSkip: switchSetting(false, 17, 9),
    /** Stops the voice of a message when the message ends. */
    skipVoiceOnAction: switchSetting(true, 18, 10),
    fullScreen: switchSetting(false, 19, 11),
    /** Stretches the canvas to the whole window instead of keeping its aspect ratio. */
    adjustAspectRatio: switchSetting(false, 20, 12),
    confirmation: switchSetting(true, 21, 13),
    bgmVolume: numberSetting(100, 22, 14),
    voiceVolume: numberSetting(100, 23, 15),
    seVolume: numberSetting(100, 24, 16),
    bgmEnabled: switchSetting(true, 25, 17),
    voiceEnabled: switchSetting(true, 26, 18),
    soundEnabled: switchSetting(true, 27, 19),
  },
  /** Settings of the automatic mode. */
  autoMessage: {
    enabled: switchSetting(false, 11, 3),
    /**
     * Minimum seconds that a finished message stays on screen. With 0, messages would disappear before the player has
     * read them.
     */
    time: numberSetting(2, 12, 4),
    waitForVoice: switchSetting(true, 13, 5),
    /** A tap or key press that advances messages switches the automatic mode off. */
    stopOnAction: switchSetting(false, 14, 6),
  },
  /** State of the running game. */
  session: {
    sceneUid: readable("text", 0),
    secondsPlayed: readable("number", 1),
    minutesPlayed: readable("number", 2),
    hoursPlayed: readable("number", 3),
    dayOfMonth: readable("number", 4),
    /** 0 is Sunday. */
    dayOfWeek: readable("number", 5),
    /** 0 is January. */
    month: readable("number", 6),
    year: readable("number", 7),
    languageCode: writable("text", 28, 20),
    languageName: readable("text", 29),
    skipMode: writable("switch", 30, 21),
  },
} satisfies Record<string, Record<string, ReadableField>>;

type Groups = typeof gameDataFields;

/** Current values of the fields of a group, by name. */
export type ValuesOf<Group extends keyof Groups> = {
  -readonly [Name in keyof Groups[Group]]: Groups[Group][Name] extends ReadableField<infer FieldKind>
    ? ValueTypes[FieldKind]
    : never;
};

/** Returns the initial values of a group of settings, by name. */
export const initialValuesOf = <Group extends "settings" | "autoMessage">(group: Group): ValuesOf<Group> =>
  Object.fromEntries(
    Object.entries<Setting>(gameDataFields[group]).map(([name, { initial }]) => [name, initial]),
  ) as ValuesOf<Group>;

/** Position of a field in `gameDataFields`. */
interface FieldPosition {
  readonly group: keyof Groups;
  readonly name: string;
  readonly field: ReadableField & Partial<WritableField>;
}

const positions: readonly FieldPosition[] = Object.entries(gameDataFields).flatMap(([group, fields]) =>
  Object.entries<ReadableField>(fields).map(([name, field]) => ({
    group: group as keyof Groups,
    name,
    field,
  })),
);

/** Returns the fields by their numbers in one of the two commands. Throws an error if two fields have the same number. */
function indexByNumber(kind: "readNumber" | "writeNumber"): ReadonlyMap<number, FieldPosition> {
  const found = new Map<number, FieldPosition>();
  for (const position of positions) {
    const number = position.field[kind];
    if (number === undefined) continue;
    const other = found.get(number);
    if (other) {
      const free = Math.max(...positions.map(({ field }) => field[kind] ?? 0)) + 1;
      throw new Error(
        `gameDataFields: "${other.name}" and "${position.name}" have the same ${kind}, ${number}; ${free} is free`,
      );
    }
    found.set(number, position);
  }
  return found;
}

export const fieldsByReadNumber = indexByNumber("readNumber");
export const fieldsByWriteNumber = indexByNumber("writeNumber");
