import type { Command } from "../../../game/builders/command";
import { eventUids } from "../../../game/names/events";
import { findTargetLabels } from "../findFaults";

/** Where the story goes on behind a command. */
interface Successors {
  /** Places in the same list. */
  readonly next: readonly number[];
  /** Uids of scenes, one of which is played before that. One that nobody has written plays nothing. */
  readonly calledScenes?: readonly string[];
  /** Uid of the scene that takes the place of all that is played. */
  readonly nextScene?: string;
}

/** The parameters that matter here, whatever the command. */
interface Params {
  readonly name?: string;
  readonly scene?: { readonly uid: string } | null;
  readonly waitForCompletion?: number;
  readonly action?: { readonly label: string };
  readonly commonEventId?: string;
  readonly parameters?: { readonly values: readonly string[] };
}

/** Conditions go both ways. Common events count as done, except for menus. No scene that was kept is come back to. */
export function findSuccessors(commands: readonly Command[], place: number): Successors {
  const command = commands[place]!;
  const params: Params = command.params;
  const goOn = { next: [place + 1] };
  const goTo = (labels: readonly string[]): Successors => ({
    next: labels.map((label) => commands.findIndex((other) => isLabel(other, label))),
  });
  switch (command.id) {
    case "gs.CallCommonEvent":
      return isMenuCall(command) ? { ...goOn, calledScenes: findMenuScenes(commands, place) } : goOn;
    case "vn.ShowChoices":
      return goTo(findChoiceLabels(commands, place));
    case "gs.JumpToLabel":
      return goTo([params.name!]);
    case "gs.ShowImageMap":
    case "gs.AddHotspot":
      // Its buttons work from now on, whatever comes meanwhile.
      return params.waitForCompletion
        ? goTo(findButtonLabels(commands))
        : { next: [place + 1, ...goTo(findButtonLabels([command])).next] };
    case "gs.Idle":
      return goTo(findButtonLabels(commands));
    case "gs.Condition":
      return { next: [place + 1, findElseStart(commands, place)] };
    case "gs.ConditionElse":
      return { next: [findBlockEnd(commands, place)] };
    case "vn.CallScene":
      return { ...goOn, calledScenes: [params.scene!.uid] };
    case "vn.ChangeScene":
      return { next: [], nextScene: params.scene?.uid };
    default:
      return goOn;
  }
}

/** Whether it waits for the player. */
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
  place: number,
  isRow: (command: Command) => boolean,
): Params[] {
  const others = commands.slice(0, place).findLastIndex((command) => !isRow(command));
  return commands.slice(others + 1, place).map(({ params }) => params);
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
