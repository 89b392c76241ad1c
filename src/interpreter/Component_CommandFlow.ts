import { ObjectCodec } from "../engine/platform/ObjectCodec";
import type { ObjectCodecContext } from "../engine/platform/ObjectCodecContext";
import type { StoredCommand } from "../runtime/documents";
import { DataOptimizer, GameManager } from "../services";
import type { CommandList } from "./Command";
import { Component_CommandCalls } from "./Component_CommandCalls";
import { describePositions, type SavedPositions } from "./commandPosition";

const NO_COMMANDS: CommandList = [];

/** Ends a frame whose commands never wait. The live preview shows a picture now and then while it hurries ahead. */
const COMMANDS_PER_FRAME = 100_000;
const COMMANDS_PER_PREVIEW_FRAME = 500;

/**
 * Steps through a list of commands: each frame all of them up to the next that waits. A command runs when it stands
 * in the open block, that is, when its indent equals the current one.
 */
export abstract class Component_CommandFlow extends Component_CommandCalls {
  /** Index of the next command; while one is carried out, its own. */
  pointer = 0;
  /** The one that is being carried out. */
  command: StoredCommand | null = null;
  /** Depth of the open block. */
  indent = 0;
  /** What the last condition gave, by depth. */
  conditions: boolean[] = [];
  /** Where the command of the open loop stands, by depth. */
  loops: (number | null)[] = [];
  /** Begins again after the last command instead of ending. */
  repeat = false;
  /** After loading, until the interpreter has found its place again. */
  places: SavedPositions | null = null;

  static toDataBundle(flow: Component_CommandFlow, context: ObjectCodecContext): Record<string, unknown> {
    // A game that a command saves goes on behind it.
    const pointer = flow.command ? flow.pointer + 1 : flow.pointer;
    const places = describePositions({ pointer, loops: flow.loops }, flow.optimizedCommands());
    const { objectCodecBlackList } = flow.constructor as typeof Component_CommandFlow;
    const source = flow.source?.disposed ? null : flow.source;
    const saved = { ...flow, pointer, places, source, subInterpreter: flow.subInterpreterToSave() };
    return ObjectCodec.encodeProperties(saved, context, objectCodecBlackList);
  }

  /** Rewrites the list before it first runs, and gives it. `pointer` counts in that. */
  optimizedCommands(): CommandList {
    return DataOptimizer.optimizeEventCommands(this.sourceCommands() ?? NO_COMMANDS);
  }

  protected sourceCommands(): CommandList | null {
    return this.object?.commands ?? null;
  }

  /** Begins at the first command, behind the one that may be asking for it. */
  start(): void {
    this.pointer = this.command ? -1 : 0;
    this.indent = 0;
    this.conditions.length = 0;
    this.loops.length = 0;
    this.endWaits();
    this.isRunning = true;
  }

  /** Pauses; `resume` goes on at the same place. */
  stop(): void {
    this.isRunning = false;
  }

  resume(): void {
    this.isRunning = true;
  }

  override update(): void {
    if (this.subInterpreter) {
      this.subInterpreter.update();
      return;
    }
    if (!this.isRunning) return;
    if (this.waitCounter > 0) {
      this.waitCounter--;
      this.isWaiting = this.waitCounter > 0;
      return;
    }
    GameManager.variableStore.runInContext(this.context, () => this.runCommands());
  }

  private runCommands(): void {
    const commands = this.optimizedCommands();
    const mostCommands = GameManager.inLivePreview ? COMMANDS_PER_PREVIEW_FRAME : COMMANDS_PER_FRAME;
    for (let count = 0; this.canRunNextCommand(); count++) {
      if (count === mostCommands) {
        this.wait(1);
        return;
      }
      this.closeEndedBlocks(commands);
      if (this.pointer >= commands.length) {
        if (!this.repeat) {
          this.end();
          return;
        }
        this.start();
        // Each round begins in a frame of its own.
        if (count > 0) return;
      }
      this.executeCommand(this.pointer);
    }
  }

  /** Carries out the command at an index, if it stands in the open block, and goes on behind it or where it jumps. */
  executeCommand(index: number): void {
    const command = this.optimizedCommands()[index];
    this.pointer = index;
    if (command?.indent === this.indent) {
      this.command = command;
      // Of the last wait. A page may begin one by the fields alone.
      this.isForPlayer = false;
      this.execute(command);
      this.command = null;
    }
    this.pointer++;
  }

  private canRunNextCommand(): boolean {
    return this.isRunning && !this.isWaiting && !this.subInterpreter;
  }

  protected abstract execute(command: StoredCommand): void;

  /** Closes the blocks that end before the next command, the inner ones first, up to a loop that goes round. */
  private closeEndedBlocks(commands: CommandList): void {
    const nextIndent = commands[this.pointer]?.indent ?? 0;
    while (this.indent > nextIndent) {
      this.indent--;
      const loop = this.loops[this.indent];
      if (typeof loop !== "number") continue;
      this.pointer = loop;
      return;
    }
  }

  // Jumps

  /** Goes on at the command at an index, in its block, and forgets the loops that do not hold it. */
  jumpTo(index: number): void {
    const commands = this.optimizedCommands();
    this.pointer = index;
    this.indent = commands[index]?.indent ?? 0;
    this.loops.forEach((loop, depth) => {
      const isInside = loop !== null && loop < index && !endsBlockBetween(commands, loop, index, depth);
      if (!isInside) this.loops[depth] = null;
    });
  }

  /** Moves to the next command of an indent, or back to the last one; without any, to that end of the list. */
  skip(indent: number, isForward = true): void {
    const commands = this.optimizedCommands();
    do this.pointer += isForward ? 1 : -1;
    while (this.pointer > 0 && this.pointer < commands.length && commands[this.pointer]?.indent !== indent);
  }

  /** Ends whatever wait and goes on at the first label of that name; without one nothing changes. */
  jumpToLabel(name: string): void {
    if (!name) return;
    // Between two commands it stands behind the one that waits.
    const from = this.command ? this.pointer : this.pointer - 1;
    const index = DataOptimizer.findLabel(this.optimizedCommands(), name, from);
    if (index < 0) return;
    this.jumpTo(index);
    this.endWaits();
  }

  // Waits

  /** Whether the last command had this id and has begun a wait that only somebody else can end. */
  isIdleAfter(id: string): boolean {
    return this.isWaiting && this.waitCounter === 0 && this.optimizedCommands()[this.pointer - 1]?.id === id;
  }

  /** Runs the command that is being carried out again in the next frame, when what it needs may be there. */
  retryCommand(): void {
    this.pointer--;
    this.wait(1);
  }

  /** The same while another event speaks or asks. */
  waitForMessage(): void {
    this.retryCommand();
  }
}

/** Whether a command between two places ends the block that the first one opens. */
function endsBlockBetween(commands: CommandList, first: number, last: number, depth: number): boolean {
  return commands.slice(first + 1, last + 1).some(({ indent }) => indent <= depth);
}
