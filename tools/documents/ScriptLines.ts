import type { ScriptLine } from "../../game/builders/command";
import { closestName } from "./closestName";
import { formatLineError } from "./formatLineError";

class ScriptError extends Error {}

const NO_BREAK_SPACE = "\u00A0";

/** Replaces non-breaking spaces with normal ones, so that the words can be compared with names. */
export const replaceNoBreakSpaces = (words: string): string => words.replaceAll(NO_BREAK_SPACE, " ");

/**
 * Reads the script of a scene line by line, and collects the errors with their line numbers. Skips empty lines and
 * notes (`# …`), and removes invisible characters and the spaces around a line.
 */
export class ScriptLines {
  private readonly lines: string[];
  private nextIndex = 0;
  /** Formatted errors, by message. A repeated mistake is reported only for its first line. */
  private readonly errors = new Map<string, string>();
  /** Number of the line that was read most recently, counted from 1. */
  lineNumber = 0;

  constructor(
    script: string,
    private readonly file: string,
  ) {
    // Removes invisible characters, and widens narrow non-breaking spaces, which the game's fonts lack.
    const visible = script
      .normalize()
      .replace(/\p{Cf}/gu, "")
      .replaceAll("\u202F", NO_BREAK_SPACE);
    this.lines = visible.split(/\r\n?|\n/).map((line) => line.replace(/[^\S\u00A0]/g, " ").trim());
  }

  /** Returns the line that `readLine` will return next, or undefined at the end of the script. */
  peek(): string | undefined {
    while (/^(#|$)/.test(this.lines[this.nextIndex] ?? "end")) this.nextIndex++;
    return this.lines[this.nextIndex];
  }

  readLine(): string | undefined {
    const line = this.peek();
    this.lineNumber = ++this.nextIndex;
    return line;
  }

  /** Returns how many lines of the whole script match a pattern. */
  countMatching(pattern: RegExp): number {
    return this.lines.filter((line) => pattern.test(line)).length;
  }

  getScriptLine(lineNumber = this.lineNumber): ScriptLine {
    return { position: `${this.file}:${lineNumber}`, text: this.lines[lineNumber - 1] ?? "" };
  }

  /** Adds an error for a line, and throws all errors that were collected so far. `tryToRead` catches them. */
  fail(message: string, lineNumber = this.lineNumber): never {
    if (!this.errors.has(message))
      this.errors.set(message, formatLineError(this.getScriptLine(lineNumber), message));
    throw this.createError();
  }

  private createError = (): ScriptError => new ScriptError([...this.errors.values()].join("\n"));

  /**
   * Returns the result of `read`, or undefined if it fails. The caller can then find more errors in the following
   * lines.
   */
  tryToRead<Read>(read: () => Read): Read | undefined {
    try {
      return read();
    } catch (error) {
      if (error instanceof ScriptError) return undefined;
      throw error;
    }
  }

  /** Throws the collected errors, if there are any, so that later checks do not report consequences of these errors. */
  throwCollectedErrors(): void {
    if (this.errors.size > 0) throw this.createError();
  }

  /**
   * Returns `name` if it is one of `names`, and fails otherwise. The error suggests a similar name.
   * @param advice End of the error message if there is no similar name
   */
  requireName<Name extends string>(
    kind: string,
    name: string,
    names: readonly Name[],
    advice: string,
    lineNumber = this.lineNumber,
  ): Name {
    const found = names.find((candidate) => candidate === name);
    if (found) return found;
    if (!name) this.fail(`the name of the ${kind} is missing; ${advice}`, lineNumber);
    const similar = closestName(name, names);
    const suggestion = similar ? `did you mean "${similar}"?` : advice;
    return this.fail(`there is no ${kind} "${name}"; ${suggestion}`, lineNumber);
  }
}
