import type { CharacterRecord } from "../runtime/records";
import type { EventHandler } from "./Component_EventEmitter";
import type { Press } from "./Press";

type NoFields = object;

/** Fields of mouse, touch and key events. Key events have no `press`. */
interface InputFields {
  press?: Press | null;
  /** True when a finger moves, or another button goes down, during the same press. */
  isContinued?: boolean;
}

/** Events of `GlobalEventManager`. Each entry is the name of an event with the fields that its handlers receive. */
export interface GlobalEvents {
  /**
   * Emitted when a press begins. If no object requests the press with `press.want`, emitted again when the press ends.
   */
  press: { press: Press };
  mouseDown: InputFields;
  mouseUp: InputFields;
  keyDown: InputFields;
  keyUp: InputFields;
  mouseMoved: NoFields;
  mouseWheel: NoFields;
  /** Emitted when a control gets or loses the focus. The sender is the control. */
  objectGotFocus: NoFields;
  objectLostFocus: NoFields;
  uiAnimationStart: NoFields;
  uiAnimationFinish: NoFields;
  talkingStarted: { character: Partial<CharacterRecord> };
  /**
   * Emitted when a character stops talking, and whenever the speaker changes. `character` is the previous speaker, or
   * null if there was none.
   */
  talkingEnded: { character: Partial<CharacterRecord> | null };
  /**
   * Emitted for the authoring editor when the preview has reached the requested command. "previewRestart" is emitted
   * when a preview starts or ends.
   */
  previewWaiting: NoFields;
  previewRestart: NoFields;
}

export type GlobalEventName = keyof GlobalEvents;

export type GlobalHandlers = { [Name in GlobalEventName]?: EventHandler<GlobalEvents[Name]> };
