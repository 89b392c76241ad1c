import type { CharacterRecord } from "../runtime/records";
import type { EventHandler } from "./Component_EventEmitter";
import type { Press } from "./Press";

type NoFields = object;

/** What a finger, a button or a key did. A key belongs to no press. */
interface InputFields {
  press?: Press | null;
  /** Another finger or button of the same press went down. */
  isContinued?: boolean;
}

/** The events that concern everybody, and what each tells. `GlobalEventManager` knows no others. */
export interface GlobalEvents {
  /** Asks who wants a press, when it begins. */
  press: { press: Press };
  mouseDown: InputFields;
  mouseUp: InputFields;
  keyDown: InputFields;
  keyUp: InputFields;
  mouseMoved: NoFields;
  mouseWheel: NoFields;
  /** The control is the sender, in both. */
  objectGotFocus: NoFields;
  objectLostFocus: NoFields;
  uiAnimationStart: NoFields;
  uiAnimationFinish: NoFields;
  talkingStarted: { character: Partial<CharacterRecord> };
  talkingEnded: { character: Partial<CharacterRecord> };
  /** For the authoring editor: the command that it asked for has come, and things go on. */
  previewWaiting: NoFields;
  previewRestart: NoFields;
}

export type GlobalEventName = keyof GlobalEvents;

/** One handler for each event that somebody listens to. */
export type GlobalHandlers = { [Name in GlobalEventName]?: EventHandler<GlobalEvents[Name]> };
