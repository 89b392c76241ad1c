import type { CommandHandler } from "../Command";
import { backgroundCommands } from "./backgrounds";
import { characterParameterCommands } from "./characterParameters";
import { characterCommands } from "./characters";
import { choiceCommands } from "./choices";
import { commonEventCommands } from "./commonEvents";
import { flowCommands } from "./flow";
import { galleryCommands } from "./gallery";
import { gameDataCommands } from "./gameData";
import { hotspotCommands } from "./hotspots";
import { imageMapCommands } from "./imageMaps";
import { inputStateCommands } from "./inputStates";
import { inputCommands } from "./inputs";
import { listCommands } from "./lists";
import { live2DCommands } from "./live2d";
import { messageAreaCommands } from "./messageAreas";
import { messageSettingsCommands } from "./messageSettings";
import { messageCommands } from "./messages";
import { messageVisibilityCommands } from "./messageVisibility";
import { movieCommands } from "./movies";
import { objectDataCommands } from "./objectData";
import { pictureCommands } from "./pictures";
import { saveCommands } from "./saves";
import { sceneFlowCommands } from "./sceneFlow";
import { screenCommands } from "./screen";
import { scriptCommands } from "./scripts";
import { soundCommands } from "./sounds";
import { systemLookCommands } from "./systemLook";
import { textCommands } from "./texts";
import { timerCommands } from "./timers";
import { variableCommands } from "./variables";
import { videoCommands } from "./videos";

/** Every command by the id that documents name it with. Each family keeps its own. */
const families: Record<string, CommandHandler>[] = [
  flowCommands,
  timerCommands,
  variableCommands,
  listCommands,
  commonEventCommands,
  messageCommands,
  messageSettingsCommands,
  messageAreaCommands,
  messageVisibilityCommands,
  choiceCommands,
  inputCommands,
  galleryCommands,
  sceneFlowCommands,
  screenCommands,
  backgroundCommands,
  characterCommands,
  characterParameterCommands,
  live2DCommands,
  imageMapCommands,
  hotspotCommands,
  pictureCommands,
  textCommands,
  videoCommands,
  soundCommands,
  movieCommands,
  saveCommands,
  inputStateCommands,
  gameDataCommands,
  objectDataCommands,
  systemLookCommands,
  scriptCommands,
];

export const commandTable: ReadonlyMap<string, CommandHandler> = new Map(families.flatMap(Object.entries));
