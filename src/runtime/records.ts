import type { ColorRecord } from "../engine/platform/Color";
import type { ToneRecord } from "../engine/platform/Tone";
import type { LocalizableText, StoredCommand, VariableDeclaration } from "./documents";
import type { PositionOperation } from "./objectPositions";
import type { VariableReference } from "./VariableStore";

// Types for the records of the game's database. In a record, `index` contains the record's id.

/** Refers to a picture by its file name. The folder depends on where the reference is used. */
export interface GraphicReference {
  name?: string | null;
  hue?: number;
  opacity?: number;
  blending?: number;
  tone?: ToneRecord | null;
}

/** Refers to a sound or a piece of music. Volume and playback rate are percentages. */
export interface SoundRecord {
  name?: string | null;
  volume?: number;
  playbackRate?: number;
}

export interface NumberRange {
  start: number;
  end: number;
}

export interface CharacterParameter {
  name: string;
  /** Type of `value`: 0 for a number, 1 for a switch, 2 for a text. */
  type: number;
  value: number | boolean | string;
}

export interface CharacterRecord {
  index: string;
  /** Becomes a plain text when a command renames the character. */
  name: LocalizableText | string;
  textColor?: ColorRecord;
  defaultExpressionId?: string;
  /** Whether the mouth moves only while the voice is louder than `talkingVolume` (0 to 255). */
  timeTalkingToVoiceVolume?: boolean;
  talkingVolume?: number;
  lipSyncSensitivity?: number;
  breathIntensity?: number;
  idleIntensity?: number;
  params?: CharacterParameter[];
}

export interface ExpressionRecord {
  index: string;
  name: string;
  idle: { resource: GraphicReference }[];
  talking: { resource: GraphicReference }[];
  /** Time for which each picture in `idle` is shown, in twentieths of a frame. */
  idleSpeed: number;
  talkingSpeed: number;
  /** Shortest and longest pause between two idle animations, in frames. */
  idleTime: NumberRange;
}

export interface GalleryRecord {
  index: string;
  name: string;
  graphic: GraphicReference;
  thumb: GraphicReference;
  /** Position in the gallery, starting at 1. */
  slot: number;
  relationData?: { chapter: { uid: string; name?: string } };
}

/** Animation whose cells form a grid in one picture. */
export interface AnimationRecord {
  index: string;
  name: string;
  graphic: GraphicReference;
  framesX: number;
  framesY: number;
  frameRange: NumberRange;
  /** Duration of one run of the animation, in display frames. */
  duration: number;
  repeat?: boolean;
  position?: number;
  useRepetitionFrameRange?: boolean;
  repetitionFrameRange?: NumberRange;
}

interface ParameterDeclaration {
  label?: string;
  /** Type of the parameter: 1 for a number, 2 for a switch, 3 for a text. */
  type: number;
  numberVariable?: VariableReference;
  booleanVariable?: VariableReference;
  stringVariable?: VariableReference;
  stringValueType?: string;
}

/**
 * Common event: commands that scenes can call or that start automatically. Folders of common events have such a record,
 * too.
 */
export interface CommonEventRecord {
  index: string;
  name: string;
  isFolder?: boolean;
  /** 0 if the event starts when it is called, 1 if it starts automatically. */
  startCondition?: number;
  conditionEnabled?: boolean;
  conditionSwitch?: VariableReference | null;
  parallel?: boolean;
  singleInstance?: boolean;
  autoPreload?: boolean;
  inline?: boolean;
  parameters?: ParameterDeclaration[];
  commands?: StoredCommand[];
  numberVariables?: VariableDeclaration[];
  stringVariables?: VariableDeclaration[];
  booleanVariables?: VariableDeclaration[];
  listVariables?: VariableDeclaration[];
}

interface ObjectPosition {
  name: string;
  func?: PositionOperation;
}

interface TextMacro {
  name: string;
  /** Type of the macro: 0 inserts the text `content`. Macros of other types show nothing. */
  type: number;
  content: string;
}

/** Settings of the whole game. */
export interface SystemRecord {
  index: string;
  useIntroScene?: boolean;
  introInfo?: { scene?: { uid: string } };
  startInfo?: { scene?: { uid: string } };
  cursor?: { name?: string | null; hx: number; hy: number };
  titleScreen?: GraphicReference;
  languageScreen?: GraphicReference;
  menuBackground?: GraphicReference;
  titleMusic?: SoundRecord;
  languageMusic?: SoundRecord;
  menuSelectSound?: SoundRecord;
  menuCancelSound?: SoundRecord;
  menuQuitSound?: SoundRecord;
  menuLoadSound?: SoundRecord;
  menuSaveSound?: SoundRecord;
  menuTransition?: { graphic?: GraphicReference; vague?: number };
  /** Names of the icons of all records. `RecordManager` collects them. */
  iconSets?: string[];
  colors: ColorRecord[];
  sounds: SoundRecord[];
  objectPositions: (ObjectPosition | null)[];
  textInputPages?: LocalizableText[];
  textMacros?: TextMacro[];
  saveSlotCount?: number;
  gameDataPath?: number;
  /**
   * Command uids of the first build, by document uid, separated by spaces. Needed for saved games of that build, which
   * only contain command indexes.
   */
  firstCommands?: Record<string, string | undefined>;
  /** Renamed backgrounds as [old name, new name], oldest first. */
  renamedBackgrounds?: [before: string, after: string][];
}
