import type { Rect } from "../engine/platform/Rect";
import type { Component_CommandInterpreter } from "../interpreter/Component_CommandInterpreter";
import type { Object_Background } from "../objects/Object_Background";
import type { Object_CommonEvent } from "../objects/Object_CommonEvent";
import type { Object_Hotspot } from "../objects/Object_Hotspot";
import type { Object_IntervalTimer } from "../objects/Object_IntervalTimer";
import type { Object_MessageArea } from "../objects/Object_MessageArea";
import type { Object_Scene } from "../objects/Object_Scene";
import type { Object_Text } from "../objects/Object_Text";
import type { Object_Video } from "../objects/Object_Video";
import type { Object_Viewport } from "../objects/Object_Viewport";
import type { CurrentDomains } from "../objects/stageKinds";
import type { Object_Message } from "../ui/framework/Object_Message";
import type { SaveGame } from "./captureScene";
import type { CharacterParams } from "./characterParams";
import type { CommandAction } from "./commandAction";
import type { LocalizableText } from "./documents";
import type { GameTemp } from "./GameTemp";
import type { InterpreterContext } from "./InterpreterContext";
import type { ObjectDefaults } from "./objectDefaults";
import type { CharacterRecord } from "./records";
import type { TransitionData } from "./SceneManager";
import type { SavedAudio } from "./savedAudio";
import type { VariableStore } from "./VariableStore";

/** Objects by their number; a free one holds null. */
export type Numbered<T> = (T | null)[];
type ByDomain<T> = Record<string, Numbered<T>>;

/** One row of a choice. The rows wait in the scene until the choice is shown. */
export interface ChoiceEntry {
  /** A place of its own; without one the rows stand in a column. */
  dstRect: Rect | null;
  text: LocalizableText | string;
  /** Whose local variables the text shows. */
  variableContext?: InterpreterContext;
  index: number;
  action: CommandAction;
  isSelected: boolean;
  /** Taken when the time is up or the choice is skipped. */
  isDefault: boolean;
  isEnabled: boolean;
}

/** A message that was shown, or a choice that was taken, for the player to read again. */
export interface BacklogEntry {
  character: Partial<CharacterRecord> | null;
  message: string;
  choices: ChoiceEntry[];
  choice?: ChoiceEntry;
  isChoice?: boolean;
}

/** What a saved game holds of a scene and of the game around it. */
export interface SavedScene {
  /** Paths of everything that the scene has loaded. */
  resourceContext: string[];
  currentCharacter: Object_Scene["currentCharacter"];
  characterParams: CharacterParams;
  frameCount: number;
  tempFields: GameTemp;
  viewport: Object_Viewport | null;
  characters: Object_Scene["characters"];
  characterNames: Pick<CharacterRecord, "name" | "index">[];
  backgrounds: Numbered<Object_Background>;
  pictures: ByDomain<NonNullable<Object_Scene["pictures"][number]>>;
  texts: ByDomain<Object_Text>;
  videos: ByDomain<Object_Video>;
  viewports: Numbered<Object_Viewport>;
  commonEvents: Numbered<Object_CommonEvent>;
  hotspots: ByDomain<Object_Hotspot>;
  timers: ByDomain<Object_IntervalTimer>;
  interpreter: Component_CommandInterpreter;
  messageBoxes: { id: string; visible: boolean; message: Object_Message | null }[];
  backlog: BacklogEntry[];
  /** The rows for a choice that is still to come. */
  choices: ChoiceEntry[];
  variableStore: VariableStore;
  defaults: ObjectDefaults;
  transitionData: TransitionData;
  audio: SavedAudio;
  messageAreas: ByDomain<Object_MessageArea>;
  domains: CurrentDomains;
}

/** What a game scene begins with: a document to run, objects that the last one hands over, or a saved game. */
export interface SceneData extends Partial<SavedScene> {
  uid?: string;
  saveGame?: SaveGame;
}
