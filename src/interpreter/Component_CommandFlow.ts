import { ObjectCodec } from "../engine/platform/ObjectCodec";
import type { ObjectCodecContext } from "../engine/platform/ObjectCodecContext";
import type { StoredCommand } from "../runtime/documents";
import { DataOptimizer, GameManager } from "../services";
import type { CommandList } from "./Command";
import { Component_CommandCalls } from "./Component_CommandCalls";
import { describePositions, type SavedPositions } from "./commandPosition";
import { LivePreviewInfo } from "./LivePreviewInfo";

const NO_COMMANDS: CommandList = [];

/** Maximum commands in one frame, so that an infinite loop does not freeze the game. */
const COMMANDS_PER_FRAME = 100_000;
/**
 * Maximum commands in one frame of the live preview. The limit is low, so that the preview still draws frames while it
 * skips ahead.
 */
const COMMANDS_PER_PREVIEW_FRAME = 501;

/**
 * Runs a list of commands. Each frame runs all commands up to the next wait. A command runs only in the open block,
 * that is, if its `indent` equals the interpreter's.
 */
export abstract class Component_CommandFlow extends Component_CommandCalls {
  /** Index of the running command or, between commands, of the next one. */
  pointer = 0;
  command: StoredCommand | null = null;
  /** Depth of the open block. Commands with another `indent` do not run. */
  indent = 0;
  /** Result of the latest condition, by block depth. */
  conditions: boolean[] = [];
  /** Index of the loop command of each open loop, by block depth. */
  loops: (number | null)[] = [];
  /** Whether the commands start again after the last one instead of ending. */
  repeat = false;
  /** Saved positions of the current command and the open loops; null after `restorePositions` has used them. */
  places: SavedPositions | null = null;
  previewInfo: LivePreviewInfo = new LivePreviewInfo();

  static toDataBundle(flow: Component_CommandFlow, context: ObjectCodecContext): Record<string, unknown> {
    // A game saved by a command resumes after that command.
    const pointer = flow.command ? flow.pointer + 1 : flow.pointer;
    const places = describePositions({ pointer, loops: flow.loops }, flow.optimizedCommands());
    const { objectCodecBlackList } = flow.constructor as typeof Component_CommandFlow;
    const source = flow.source?.disposed ? null : flow.source;
    const { isPaused: isWaiting, ...fields } = flow;
    const subInterpreter = flow.subInterpreterToSave();
    const saved = { ...fields, isWaiting, pointer, places, source, subInterpreter };
    return ObjectCodec.encodeProperties(saved, context, objectCodecBlackList);
  }

  /** Returns the commands as rewritten by `DataOptimizer`. `pointer` is an index of this list. */
  optimizedCommands(): CommandList {
    return DataOptimizer.optimizeEventCommands(this.object?.commands ?? NO_COMMANDS);
  }

  start(): void {
    // If a running command restarts its own list, `executeCommand` then increases the pointer from -1 to 0.
    this.pointer = this.command ? -1 : 0;
    this.indent = 0;
    this.conditions.length = 0;
    this.loops.length = 0;
    this.endWaits();
    this.isRunning = true;
  }

  /** Pauses the commands; `resume` continues at the same position. */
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
      this.isPaused = this.waitCounter > 0;
      return;
    }
    GameManager.variableStore.runInContext(this.context, () => this.runCommands());
  }

  private runCommands(): void {
    const commands = this.optimizedCommands();
    const { previewInfo } = this;
    for (let count = 0; this.canRunNextCommand(); count++) {
      if (count === COMMANDS_PER_FRAME || previewInfo.executedCommands === COMMANDS_PER_PREVIEW_FRAME) {
        previewInfo.executedCommands = 0;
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
        // Repeat the list at most once a frame, since the list may contain no wait.
        if (count > 0) return;
      }
      if (GameManager.inLivePreview) previewInfo.executedCommands++;
      this.executeCommand(this.pointer);
    }
  }

  /** Runs the command at `index`, unless it is outside the open block, and advances `pointer`. */
  executeCommand(index: number): void {
    const command = this.optimizedCommands()[index];
    this.pointer = index;
    if (command?.indent === this.indent) {
      this.command = command;
      // Reset `isForPlayer` after the previous wait, since a host page's command may set only `isWaiting` and
      // `waitCounter`.
      this.isForPlayer = false;
      this.execute(command);
      this.command = null;
    }
    this.pointer++;
  }

  private canRunNextCommand(): boolean {
    return this.isRunning && !this.isPaused && !this.previewInfo.waiting && !this.subInterpreter;
  }

  protected abstract execute(command: StoredCommand): void;

  /**
   * Closes the blocks that end before the next command, innermost first. The end of a loop block jumps back to the
   * loop's start.
   */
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

  /** Jumps to the command at `index` and closes the loops that do not contain it. */
  jumpTo(index: number): void {
    const commands = this.optimizedCommands();
    this.pointer = index;
    this.indent = commands[index]?.indent ?? 0;
    this.loops.forEach((loop, depth) => {
      const isInside = loop !== null && loop < index && !endsBlockBetween(commands, loop, index, depth);
      if (!isInside) this.loops[depth] = null;
    });
  }

  /** Moves `pointer` to the next or previous command with this indent, or else to the end or start of the list. */
  skip(indent: number, isForward = true): void {
    const commands = this.optimizedCommands();
    do this.pointer += isForward ? 1 : -1;
    while (this.pointer > 0 && this.pointer < commands.length && commands[this.pointer]?.indent !== indent);
  }

  /** Jumps to a label and ends the current wait. An unknown label changes nothing. */
  jumpToLabel(name: string): void {
    if (!name) return;
    // Between commands, `pointer` is already one past the command that waits.
    const from = this.command ? this.pointer : this.pointer - 1;
    const index = DataOptimizer.findLabel(this.optimizedCommands(), name, from);
    if (index < 0) return;
    this.jumpTo(index);
    this.endWaits();
  }

  /** Whether a command with this id has paused the interpreter without a time limit. */
  isIdleAfter(id: string): boolean {
    return this.isPaused && this.waitCounter === 0 && this.optimizedCommands()[this.pointer - 1]?.id === id;
  }

  /** Runs the current command again after a pause of one frame, for instance because an image is still loading. */
  retryCommand(): void {
    this.pointer--;
    this.wait(1);
  }

  /** Retries the current command after a pause of one frame, usually because another message or question is open. */
  waitForMessage(): void {
    this.retryCommand();
  }
}

/** Whether the block that starts at index `first` ends at or before index `last`. */
function endsBlockBetween(commands: CommandList, first: number, last: number, depth: number): boolean {
  return commands.slice(first + 1, last + 1).some(({ indent }) => indent <= depth);
}
