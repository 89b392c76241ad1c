import type { EventName } from "../names/events";
import type { Variable } from "../names/variables";
import type { Steps } from "./command";

/** What a text may name: a scene by its uid, or a picture. Both are loaded together with the calling scene. */
type TextValueType = "text" | "sceneId" | "Graphics/Pictures";

interface EventParameter {
  readonly label: string;
  readonly type: 1 | 3;
  readonly numberVariable?: Variable<"number">;
  readonly stringVariable?: Variable<"text">;
  readonly stringValueType?: TextValueType;
}

/** Steps that scenes and other events share. */
export interface CommonEvent {
  readonly name: EventName;
  /** Place among its folder's events. */
  readonly order: number;
  readonly steps: Steps;
  readonly parameters?: readonly EventParameter[];
  /** "pasted": the steps stand in the caller's list and use its variables. */
  readonly runs?: "called" | "pasted" | "beside every scene";
  /** An event that runs beside the scenes does so only while this is on. */
  readonly onlyWhile?: Variable<"switch">;
  /** Every call starts with empty variables of its own, so calls may nest. */
  readonly freshVariables?: boolean;
}

/** A number that a call hands over, and the event's own variable that receives it. */
export const numberParameter = (label: string, numberVariable: Variable<"number">): EventParameter => ({
  label,
  type: 1,
  numberVariable,
});

/** A text that a call hands over. */
export const textParameter = (
  label: string,
  stringVariable: Variable<"text">,
  stringValueType: TextValueType = "text",
): EventParameter => ({ label, type: 3, stringVariable, stringValueType });
