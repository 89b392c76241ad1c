import { copyData } from "../engine/platform/records";
import type { StoredCommand } from "../runtime/documents";
import { splitAtBreaks } from "../runtime/messageParts";
import { defaultText, isLocalizable } from "../runtime/texts";
import { GameManager, RecordManager } from "../services";
import type { CommandList } from "./Command";

/** Where the labels of a list stand. Those of a pasted event are its own; what they lack is looked for around the call. */
interface LabelScope {
  indexes: Map<unknown, number[]>;
  outer: LabelScope | null;
}

interface Entry {
  command: StoredCommand;
  labels: LabelScope;
}

/** What goes to a label when the player or a timer says so: by then the commands may be somewhere else. */
interface JumpTarget {
  label?: string;
  labelIndex?: number;
}

interface JumpTargetParams {
  actions?: Record<string, JumpTarget>;
  hotspots?: { data: JumpTarget }[];
  action?: { data?: JumpTarget };
}

const deferredJumps: Record<string, ((params: JumpTargetParams) => (JumpTarget | undefined)[]) | undefined> =
  {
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
  private labels = new WeakMap<CommandList, LabelScope[]>();

  /** Returns the list itself. */
  optimizeEventCommands(commands: CommandList): CommandList {
    if (commands.optimized) return commands;
    const entries = expandCommands(commands, { indexes: new Map(), outer: null }, 0);
    storeLabelIndexes(entries);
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
    const [place] = findLabelIndexes(name, this.labels.get(commands)?.[from] ?? null);
    return place ?? commands.findIndex(({ id, params }) => id === "gs.Label" && params.name === name);
  }
}

function expandCommands(commands: readonly StoredCommand[], labels: LabelScope, indent: number): Entry[] {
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
        if (!canInline(id, [])) return [{ command, labels }];
        const pasted = copyCommands(RecordManager.commonEvents[id as string]?.commands ?? []);
        return expandCommands(pasted, { indexes: new Map(), outer: labels }, command.indent);
      }
      default:
        return [{ command, labels }];
    }
  });
}

/** Whether an event is marked inline and its calls never lead back to it. */
function canInline(id: unknown, callers: readonly unknown[]): boolean {
  const event = typeof id === "string" || typeof id === "number" ? RecordManager.commonEvents[id] : undefined;
  return Boolean(event?.inline) && !callsItself(id, callers);
}

function callsItself(id: unknown, callers: readonly unknown[]): boolean {
  if (callers.includes(id)) return true;
  const event = typeof id === "string" || typeof id === "number" ? RecordManager.commonEvents[id] : undefined;
  if (!event?.inline) return false;
  return (event.commands ?? []).some(
    ({ id: name, params = {} }) =>
      name === "gs.CallCommonEvent" && callsItself(params.commonEventId, [...callers, id]),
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
  const parts = splitAtBreaks(String(defaultText(message) ?? ""));
  if (parts.length === 1) return [command];
  return parts.flatMap(({ text, clearsEarlierParts: isFresh }, part) => {
    const params = { ...command.params, message: isLocalizable(message) ? { ...message, part } : text };
    return isFresh ? [createClearCommand(command.indent), { ...command, params }] : [{ ...command, params }];
  });
}

function createClearCommand(indent: number): StoredCommand {
  const params = { duration: 30, waitForCompletion: true, fieldFlags: { duration: 1 } };
  return { id: "gs.ClearMessage", params, indent };
}

function storeLabelIndexes(entries: readonly Entry[]): void {
  entries.forEach(({ command: { id, params }, labels }, index) => {
    if (id === "gs.Label")
      labels.indexes.set(params.name, [...(labels.indexes.get(params.name) ?? []), index]);
  });
  for (const { command, labels } of entries) {
    const { id, params } = command;
    // Of several labels with one name, commands and choices mean the last, all others the first: documents from an
    // editor may count on that. The game's own scripts have no such labels.
    const field = labelFields.get(id);
    if (field) params.labelIndex = findLabelIndexes(params[field], labels).at(-1);
    const action = params.action as JumpTarget | undefined;
    if (id === "vn.Choice" && action) action.labelIndex = findLabelIndexes(action.label, labels).at(-1);
    for (const button of deferredJumps[id]?.(params) ?? []) {
      if (button?.label) button.labelIndex = findLabelIndexes(button.label, labels)[0];
    }
  }
}

function findLabelIndexes(name: unknown, labels: LabelScope | null): number[] {
  return labels ? (labels.indexes.get(name) ?? findLabelIndexes(name, labels.outer)) : [];
}
