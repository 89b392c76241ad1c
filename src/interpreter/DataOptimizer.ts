import { copyData } from "../engine/platform/records";
import type { StoredCommand } from "../runtime/documents";
import { messageParts } from "../runtime/messageParts";
import { defaultText, isLocalizable } from "../runtime/texts";
import { GameManager, RecordManager } from "../services";
import type { CommandList } from "./Command";

/** Where the labels of a list stand. Those of a pasted event are its own; what they lack is looked for around the call. */
interface Labels {
  places: Map<unknown, number[]>;
  outer: Labels | null;
}

interface Entry {
  command: StoredCommand;
  labels: Labels;
}

/** What goes to a label when the player or a timer says so: by then the commands may be somewhere else. */
interface Button {
  label?: string;
  labelIndex?: number;
}

interface ButtonParams {
  actions?: Record<string, Button>;
  hotspots?: { data: Button }[];
  action?: { data?: Button };
}

const buttonsOf: Record<string, ((params: ButtonParams) => (Button | undefined)[]) | undefined> = {
  "gs.AddHotspot": ({ actions }) => Object.values(actions ?? {}),
  "gs.ShowImageMap": ({ hotspots }) => hotspots?.map(({ data }) => data) ?? [],
  "gs.StartTimer": ({ action }) => [action?.data],
};

/** Which parameter names the label that a command goes to. */
const labelFields = new Map([
  ["gs.JumpToLabel", "name"],
  ["gs.CheckSwitch", "label"],
  ["gs.CheckNumberVariable", "label"],
  ["gs.CheckTextVariable", "label"],
]);

/**
 * Rewrites each command list once, before it first runs: comments go, messages are split at their page marks, inline
 * events stand in place of their calls, and jumps know where their labels are. Saved games count in the new list.
 */
export class DataOptimizer {
  /** Of each list that is done, the labels as each command sees them. */
  private labels = new WeakMap<CommandList, Labels[]>();

  /** Returns the list itself. */
  optimizeEventCommands(commands: CommandList): CommandList {
    if (commands.optimized) return commands;
    const entries = expand(commands, { places: new Map(), outer: null }, 0);
    linkLabels(entries);
    commands.length = 0;
    for (const { command } of entries) commands.push(command);
    commands.optimized = true;
    this.labels.set(
      commands,
      entries.map(({ labels }) => labels),
    );
    return commands;
  }

  /** Where the first label of a name stands that a command sees, else the first one of all; -1 when there is none. */
  findLabel(commands: CommandList, name: string, from: number): number {
    const [place] = placesOf(name, this.labels.get(commands)?.[from] ?? null);
    return place ?? commands.findIndex(({ id, params }) => id === "gs.Label" && params.name === name);
  }
}

function expand(commands: readonly StoredCommand[], labels: Labels, indent: number): Entry[] {
  return commands.flatMap((stored): Entry[] => {
    const command = { ...stored, params: stored.params ?? {}, indent: (stored.indent ?? 0) + indent };
    switch (command.id) {
      case "gs.Comment":
      case "gs.EmptyCommand":
        // The live preview counts commands as the editor does.
        return GameManager.inLivePreview ? [{ command, labels }] : [];
      case "gs.ShowMessage":
        return splitMessage(command).map((part) => ({ command: part, labels }));
      case "gs.CallCommonEvent": {
        const id = command.params.commonEventId;
        if (!canPaste(id, [])) return [{ command, labels }];
        const pasted = copyCommands(RecordManager.commonEvents[id as string]?.commands ?? []);
        return expand(pasted, { places: new Map(), outer: labels }, command.indent);
      }
      default:
        return [{ command, labels }];
    }
  });
}

/** Whether an event is marked inline and its calls never lead back to it. */
function canPaste(id: unknown, callers: readonly unknown[]): boolean {
  const event = typeof id === "string" || typeof id === "number" ? RecordManager.commonEvents[id] : undefined;
  return Boolean(event?.inline) && !leadsBack(id, callers);
}

function leadsBack(id: unknown, callers: readonly unknown[]): boolean {
  if (callers.includes(id)) return true;
  const event = typeof id === "string" || typeof id === "number" ? RecordManager.commonEvents[id] : undefined;
  if (!event?.inline) return false;
  return (event.commands ?? []).some(
    ({ id: name, params = {} }) =>
      name === "gs.CallCommonEvent" && leadsBack(params.commonEventId, [...callers, id]),
  );
}

/** Without what an interpreter has attached to the event's own records. */
function copyCommands(commands: readonly StoredCommand[]): StoredCommand[] {
  return commands.map(({ id, params, indent, uid }) => ({ id, params: copyData(params), indent, uid }));
}

/**
 * A command for each part of a message. Where the text has translations, the parts keep it whole with their number, as
 * the player may change the language; how many there are, the default language says for all.
 */
function splitMessage(command: StoredCommand): StoredCommand[] {
  const { message } = command.params;
  const parts = messageParts(String(defaultText(message) ?? ""));
  if (parts.length === 1) return [command];
  return parts.flatMap(({ text, isFresh }, part) => {
    const params = { ...command.params, message: isLocalizable(message) ? { ...message, part } : text };
    return isFresh ? [clearCommand(command.indent), { ...command, params }] : [{ ...command, params }];
  });
}

function clearCommand(indent: number): StoredCommand {
  const params = { duration: 30, waitForCompletion: true, fieldFlags: { duration: 1 } };
  return { id: "gs.ClearMessage", params, indent };
}

function linkLabels(entries: readonly Entry[]): void {
  entries.forEach(({ command: { id, params }, labels }, index) => {
    if (id === "gs.Label") labels.places.set(params.name, [...(labels.places.get(params.name) ?? []), index]);
  });
  for (const { command, labels } of entries) {
    const { id, params } = command;
    // Of several labels with one name, commands and choices mean the last, all others the first: documents from an
    // editor may count on that. The game's own scripts have no such labels.
    const field = labelFields.get(id);
    if (field) params.labelIndex = placesOf(params[field], labels).at(-1);
    const action = params.action as Button | undefined;
    if (id === "vn.Choice" && action) action.labelIndex = placesOf(action.label, labels).at(-1);
    for (const button of buttonsOf[id]?.(params) ?? []) {
      if (button?.label) button.labelIndex = placesOf(button.label, labels)[0];
    }
  }
}

function placesOf(name: unknown, labels: Labels | null): number[] {
  return labels ? (labels.places.get(name) ?? placesOf(name, labels.outer)) : [];
}
