import { copyData } from "../engine/platform/records";
import type { StoredCommand } from "../runtime/documents";
import { splitAtBreaks } from "../runtime/messageParts";
import { defaultText, isLocalizable } from "../runtime/texts";
import { GameManager, RecordManager } from "../services";
import type { CommandList } from "./Command";

/**
 * Indexes of labels by name. Each inlined common event has its own scope, nested in the scope of the commands that call
 * the event.
 */
interface LabelScope {
  indexes: Map<unknown, number[]>;
  outer: LabelScope | null;
}

interface Entry {
  command: StoredCommand;
  labels: LabelScope;
}

/** Jump to a label, triggered later by the player or a timer. */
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

/** Name of the parameter that holds the label to jump to, by command id. */
const labelFields = new Map([
  ["gs.JumpToLabel", "name"],
  ["gs.CheckSwitch", "label"],
  ["gs.CheckNumberVariable", "label"],
  ["gs.CheckTextVariable", "label"],
]);

/**
 * Rewrites each command list once, before its commands first run: removes comments, splits messages at page breaks,
 * replaces calls of inline common events by their commands, and stores label indexes in jumps. Saved games contain
 * indexes of the rewritten list.
 */
export class DataOptimizer {
  /** Label scopes of the commands in each rewritten list. */
  private labels = new WeakMap<CommandList, LabelScope[]>();

  /** Rewrites a list in place and returns it. */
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

  /** Returns the index of a label, or -1. Labels in the scope of the command at index `from` take precedence. */
  findLabel(commands: CommandList, name: string, from: number): number {
    const [index] = findLabelIndexes(name, this.labels.get(commands)?.[from] ?? null);
    return index ?? commands.findIndex(({ id, params }) => id === "gs.Label" && params.name === name);
  }
}

function expandCommands(commands: readonly StoredCommand[], labels: LabelScope, indent: number): Entry[] {
  return commands.flatMap((stored): Entry[] => {
    const command = { ...stored, params: stored.params ?? {}, indent: (stored.indent ?? 0) + indent };
    switch (command.id) {
      case "gs.Comment":
      case "gs.EmptyCommand":
        // Keep comments in the live preview: the command indexes from the authoring editor count them.
        return GameManager.inLivePreview ? [{ command, labels }] : [];
      case "gs.ShowMessage":
        return splitMessage(command).map((part) => ({ command: part, labels }));
      case "gs.CallCommonEvent": {
        const id = command.params.commonEventId;
        if (!canInline(id, [])) return [{ command, labels }];
        const inlined = copyCommands(RecordManager.commonEvents[id as string]?.commands ?? []);
        return expandCommands(inlined, { indexes: new Map(), outer: labels }, command.indent);
      }
      default:
        return [{ command, labels }];
    }
  });
}

/** Whether a common event is marked as inline, and inlining would not recurse endlessly. */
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

/** Copies the commands of an inline common event, since each copy gets its own label indexes. */
function copyCommands(commands: readonly StoredCommand[]): StoredCommand[] {
  return commands.map(({ id, params, indent, uid }) => ({ id, params: copyData(params), indent, uid }));
}

/**
 * Splits a message at its page breaks and returns a command for each part. Each part of a translatable message keeps
 * the whole text and the part's number, so that the player can change the language. The number of parts does not depend
 * on the language, because saved games contain the indexes of commands.
 */
function splitMessage(command: StoredCommand): StoredCommand[] {
  const { message } = command.params;
  const parts = splitAtBreaks(String(defaultText(message) ?? ""));
  if (parts.length === 1 && !isLocalizable(message)) return [command];
  return parts.flatMap(({ text, clearsEarlierParts }, part) => {
    const params = { ...command.params, message: isLocalizable(message) ? { ...message, part } : text };
    return clearsEarlierParts
      ? [createClearCommand(command.indent), { ...command, params }]
      : [{ ...command, params }];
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
    // If several labels have the same name, jump commands and choices use the last one; hotspots, image maps and timers
    // use the first. Documents from the authoring editor may rely on this.
    const field = labelFields.get(id);
    if (field) params.labelIndex = findLabelIndexes(params[field], labels).at(-1);
    const action = params.action as JumpTarget | undefined;
    if (id === "vn.Choice" && action) action.labelIndex = findLabelIndexes(action.label, labels).at(-1);
    for (const target of deferredJumps[id]?.(params) ?? []) {
      if (target?.label) target.labelIndex = findLabelIndexes(target.label, labels)[0];
    }
  }
}

function findLabelIndexes(name: unknown, labels: LabelScope | null): number[] {
  return labels ? (labels.indexes.get(name) ?? findLabelIndexes(name, labels.outer)) : [];
}
