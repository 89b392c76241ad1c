import type { ColorRecord } from "../engine/platform/Color";
import type { ToneRecord } from "../engine/platform/Tone";
import type { LocalizableText, StoredCommand, VariableDeclaration } from "./documents";
import type { PositionOperation } from "./objectPositions";
import type { VariableReference } from "./VariableStore";

// The game's database. Every record knows its own id as `index`.

/** Names a picture by its file name; the place where it stands decides the folder. */
export interface GraphicReference {
  name?: string | null;
  hue?: number;
  opacity?: number;
  blending?: number;
  tone?: ToneRecord | null;
}

/** Names a sound or a piece of music; volume and playback rate are percentages. */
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
  /** 0 number, 1 switch, 2 text. */
  type: number;
  value: number | boolean | string;
}

export interface CharacterRecord {
  index: string;
  /** A command may replace it by a plain text. */
  name: LocalizableText | string;
  textColor?: ColorRecord;
  defaultExpressionId?: string;
  /** Whether the mouth follows the voice's level, which then has to be above `talkingVolume` (0 to 255). */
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
  /** Percentages of five frames for each picture. */
  idleSpeed: number;
  talkingSpeed: number;
  /** Frames between two idle runs. */
  idleTime: NumberRange;
}

export interface GalleryRecord {
  index: string;
  name: string;
  graphic: GraphicReference;
  thumb: GraphicReference;
  /** Place in the gallery, from 1. */
  slot: number;
  relationData?: { chapter: { uid: string; name?: string } };
}

/** A picture cut into a grid of frames. */
export interface AnimationRecord {
  index: string;
  name: string;
  graphic: GraphicReference;
  framesX: number;
  framesY: number;
  frameRange: NumberRange;
  /** Length of one run, in frames of the game. */
  duration: number;
  repeat?: boolean;
  useRepetitionFrameRange?: boolean;
  repetitionFrameRange?: NumberRange;
}

interface ParameterDeclaration {
  label?: string;
  /** 1 number, 2 switch, 3 text. */
  type: number;
  numberVariable?: VariableReference;
  booleanVariable?: VariableReference;
  stringVariable?: VariableReference;
  stringValueType?: string;
}

/** Commands that scenes call or that run by themselves. Folders of events are filed among them. */
export interface CommonEventRecord {
  index: string;
  name: string;
  isFolder?: boolean;
  /** 0 runs when it is called, 1 by itself. */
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
  /** Only 0 has a text to show. */
  type: number;
  content: string;
}

/** What holds for the game as a whole. */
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
  colors: ColorRecord[];
  sounds: SoundRecord[];
  objectPositions: (ObjectPosition | null)[];
  textInputPages?: LocalizableText[];
  textMacros?: TextMacro[];
  saveSlotCount?: number;
  gameDataPath?: number;
  /** Uids of the commands that lists had in the game's first build, by document, where something has moved since. */
  firstCommands?: Record<string, string | undefined>;
  /** By a format of saved games: the places that earlier ones know by another name, and what that is today. */
  renamedBackgrounds?: Record<number, Record<string, string>>;
}
