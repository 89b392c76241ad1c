import type { EventName } from "../names/events";
import type { Variable } from "../names/variables";
import type { Steps } from "./command";

/**
 * Type of a text argument: plain text, the uid of a scene, or the name of a picture. The engine preloads scenes and
 * pictures that are arguments.
 */
type TextValueType = "text" | "sceneId" | "Graphics/Pictures";

interface EventParameter {
  readonly label: string;
  readonly type: 1 | 3;
  readonly numberVariable?: Variable<"number">;
  readonly stringVariable?: Variable<"text">;
  readonly stringValueType?: TextValueType;
}

/** A list of steps that scenes and other common events can call, like a function. */
export interface CommonEvent {
  readonly name: EventName;
  /** Position in the folder's list of events. */
  readonly order: number;
  readonly steps: Steps;
  readonly parameters?: readonly EventParameter[];
  /**
   * "called": runs when a command calls the event. "inline": like "called", but with the local variables of the caller.
   * "parallel": runs automatically next to every scene.
   */
  readonly runs?: "called" | "inline" | "parallel";
  /** Switch that must be on for a parallel event to start. */
  readonly onlyWhile?: Variable<"switch">;
  /**
   * Whether each call starts with its own empty local variables, so that calls may be nested. Otherwise the variables
   * keep their values from one call to the next.
   */
  readonly freshVariables?: boolean;
}

/** Declares a number parameter of a common event. A call stores its argument in `numberVariable`. */
export const numberParameter = (label: string, numberVariable: Variable<"number">): EventParameter => ({
  label,
  type: 1,
  numberVariable,
});

/** Declares a text parameter of a common event. A call stores its argument in `stringVariable`. */
export const textParameter = (
  label: string,
  stringVariable: Variable<"text">,
  stringValueType: TextValueType = "text",
): EventParameter => ({ label, type: 3, stringVariable, stringValueType });
