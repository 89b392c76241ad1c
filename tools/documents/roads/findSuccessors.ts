import type { Command } from "../../../game/builders/command";
import { eventUids } from "../../../game/names/events";
import { findTargetLabels } from "../findFaults";

/** Commands and scenes that can follow a command. */
interface Successors {
  /** Indexes of the next commands, in the list that contains the command. */
  readonly next: readonly number[];
  /**
   * Uids of the scenes that the command can call. The story continues with `next` afterwards. Scenes that are not
   * written yet are included.
   */
  readonly calledScenes?: readonly string[];
  /** Uid of the scene that replaces the current scene and all scenes that called it. */
  readonly nextScene?: string;
}

/** Parameters that decide what follows a command. Each kind of command has only some of them. */
interface Params {
  readonly name?: string;
  readonly scene?: { readonly uid: string } | null;
  readonly waitForCompletion?: number;
  readonly action?: { readonly label: string };
  readonly commonEventId?: string;
  readonly parameters?: { readonly values: readonly string[] };
}

/**
 * Returns what can follow a command: both blocks of a condition, and every answer of a question. Treats
 * `returnToPreviousScene`, and calls of common events other than "Show Choices", as if they did nothing.
 */
export function findSuccessors(commands: readonly Command[], index: number): Successors {
  const command = commands[index]!;
  const params: Params = command.params;
  const continueBelow = { next: [index + 1] };
  const successorsAt = (labels: readonly string[]): Successors => ({
    next: labels.map((label) => commands.findIndex((other) => isLabel(other, label))),
  });
  switch (command.id) {
    case "gs.CallCommonEvent":
      return isMenuCall(command)
        ? { ...continueBelow, calledScenes: findMenuScenes(commands, index) }
        : continueBelow;
    case "vn.ShowChoices":
      return successorsAt(findChoiceLabels(commands, index));
    case "gs.JumpToLabel":
      return successorsAt([params.name!]);
    case "gs.ShowImageMap":
    case "gs.AddHotspot":
      // Without `waitForCompletion`, the next commands run while the player can already press the buttons.
      return params.waitForCompletion
        ? successorsAt(findButtonLabels(commands))
        : { next: [index + 1, ...successorsAt(findButtonLabels([command])).next] };
    case "gs.Idle":
      return successorsAt(findButtonLabels(commands));
    case "gs.Condition":
      return { next: [index + 1, findElseStart(commands, index)] };
    case "gs.ConditionElse":
      return { next: [findBlockEnd(commands, index)] };
    case "vn.CallScene":
      return { ...continueBelow, calledScenes: [params.scene!.uid] };
    case "vn.ChangeScene":
      return { next: [], nextScene: params.scene?.uid };
    default:
      return continueBelow;
  }
}

/** Whether a command waits for the player or shows buttons. */
export const waitsForPlayer = (command: Command): boolean =>
  isMenuCall(command) ||
  ["gs.ShowMessage", "vn.ShowChoices", "gs.WaitForInput", "gs.ShowImageMap", "gs.Idle"].includes(command.id);

const isEventCall = ({ id, params }: Command, event: "Add Choice" | "Show Choices"): boolean =>
  id === "gs.CallCommonEvent" && (params as Params).commonEventId === eventUids[event];

const isMenuCall = (command: Command): boolean => isEventCall(command, "Show Choices");

const isLabel = ({ id, params }: Command, label: string): boolean =>
  id === "gs.Label" && (params as Params).name === label;

const findMenuScenes = (commands: readonly Command[], menu: number): string[] =>
  findRowsAbove(commands, menu, (command) => isEventCall(command, "Add Choice")).map(
    ({ parameters }) => parameters!.values[1]!,
  );

const findChoiceLabels = (commands: readonly Command[], menu: number): string[] =>
  findRowsAbove(commands, menu, ({ id }) => id === "vn.Choice").map(({ action }) => action!.label);

function findRowsAbove(
  commands: readonly Command[],
  index: number,
  isRow: (command: Command) => boolean,
): Params[] {
  const above = commands.slice(0, index).findLastIndex((command) => !isRow(command));
  return commands.slice(above + 1, index).map(({ params }) => params);
}

const findButtonLabels = (commands: readonly Command[]): string[] =>
  commands
    .filter(({ id }) => id === "gs.ShowImageMap" || id === "gs.AddHotspot")
    .flatMap(({ id, params }) => findTargetLabels(id, params));

function findElseStart(commands: readonly Command[], condition: number): number {
  const end = findBlockEnd(commands, condition);
  return commands[end]?.id === "gs.ConditionElse" ? end + 1 : end;
}

function findBlockEnd(commands: readonly Command[], start: number): number {
  const end = commands.findIndex(({ indent }, index) => index > start && indent <= commands[start]!.indent);
  return end < 0 ? commands.length : end;
}
