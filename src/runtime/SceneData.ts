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

/** Objects of a scene, such as its pictures, by the object's number. An unused number has the value null. */
export type Numbered<T> = (T | null)[];
type ByDomain<T> = Record<string, Numbered<T>>;

/** One option of a choice. The scene collects the options until the choice is shown. */
export interface ChoiceEntry {
  /** Position and size of the option. If no option has a rectangle, the options are arranged in a column. */
  dstRect: Rect | null;
  text: LocalizableText | string;
  /** Selects the local variables that the text can show. */
  variableContext?: InterpreterContext;
  index: number;
  action: CommandAction;
  isSelected: boolean;
  /** Whether the option is chosen automatically when the time is up or the choice is skipped. */
  isDefault: boolean;
  isEnabled: boolean;
}

/** Entry of the message log: a message, or a choice that the player has made. */
export interface BacklogEntry {
  character: Partial<CharacterRecord> | null;
  message: string;
  choices: ChoiceEntry[];
  choice?: ChoiceEntry;
  isChoice?: boolean;
}

/** Contents of a saved game: the story scene, and the state of the game outside the scene. */
export interface SavedScene {
  /** Paths of the resources that the scene owns. */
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
  /** Options of a choice that is not shown yet. */
  choices: ChoiceEntry[];
  variableStore: VariableStore;
  defaults: ObjectDefaults;
  transitionData: TransitionData;
  audio: SavedAudio;
  messageAreas: ByDomain<Object_MessageArea>;
  domains: CurrentDomains;
}

/** Initial data of a scene: a document to run, objects from the previous scene, or a saved game. */
export interface SceneData extends Partial<SavedScene> {
  uid?: string;
  saveGame?: SaveGame;
}
