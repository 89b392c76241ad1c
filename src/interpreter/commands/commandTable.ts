/*
 * Merges the command groups of the neighbouring modules into one object keyed by command id, and
 * derives two lookup tables from it while the module loads. The first leads from an id to a method
 * name, the second from a method name to the handler. Both get their names from the same function,
 * so a name found in the first table is a key of the second. If two groups define the same id, the
 * group that is spread later wins.
 */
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
import { layoutMethods, sceneFlowCommands } from "./sceneFlow";
import { screenCommands } from "./screen";
import { scriptCommands } from "./scripts";
import { soundCommands } from "./sounds";
import { systemSettingsCommands } from "./systemSettings";
import { textCommands } from "./texts";
import { timerCommands } from "./timers";
import { variableCommands } from "./variables";
import { videoCommands } from "./videos";

/** Handlers of all commands by id. */
const commands = {
  ...flowCommands,
  ...timerCommands,
  ...variableCommands,
  ...listCommands,
  ...commonEventCommands,
  ...messageCommands,
  ...messageSettingsCommands,
  ...messageAreaCommands,
  ...messageVisibilityCommands,
  ...choiceCommands,
  ...inputCommands,
  ...galleryCommands,
  ...sceneFlowCommands,
  ...screenCommands,
  ...backgroundCommands,
  ...characterCommands,
  ...characterParameterCommands,
  ...live2DCommands,
  ...imageMapCommands,
  ...hotspotCommands,
  ...pictureCommands,
  ...textCommands,
  ...videoCommands,
  ...soundCommands,
  ...movieCommands,
  ...saveCommands,
  ...inputStateCommands,
  ...gameDataCommands,
  ...objectDataCommands,
  ...systemSettingsCommands,
  ...scriptCommands,
};

/** Id of a command, such as "gs.ShowMessage". */
export type CommandId = keyof typeof commands;

/**
 * Both tables below are built from this one list. The type argument gives the handlers one common
 * type, although their parameter types differ.
 */
const handlers = Object.entries<CommandHandler>(commands);

/** Name of the interpreter's method for each command id: "gs.WaitCommand" calls `commandWait`. */
export const commandMethodNames: ReadonlyMap<string, string> = new Map(
  handlers.map(([id]) => [id, methodNameOf(id)]),
);

/** Command handlers by method name. Each handler is called with the command as `this`. */
export const commandMethods: Record<string, CommandHandler> = Object.create(null);
// The name drops the id's prefix and a final "Command", so ids must differ in more than that:
// "gs.Wait" and "gs.WaitCommand" would share one entry, and the later handler would replace the
// earlier one.
for (const [id, handler] of handlers) commandMethods[methodNameOf(id)] = handler;
// These methods come without a command id, so they get no entry in `commandMethodNames`. They are
// added last and would replace a handler of the same name.
Object.assign(commandMethods, layoutMethods);

/**
 * This must stay a function declaration: it is hoisted, so the constants above can call it while
 * the module is still loading.
 */
function methodNameOf(id: string): string {
  // The general rule would give "commandChoice", but this command's method has a name of its own.
  if (id === "vn.Choice") return "commandShowChoice";
  // For "gs.LoopCommand", the part after the dot is "LoopCommand", and without its ending the
  // result is "commandLoop". An id without a dot is kept whole, because `indexOf` then returns -1
  // and the slice starts at 0.
  return `command${id.slice(id.indexOf(".") + 1).replace(/Command$/, "")}`;
}
