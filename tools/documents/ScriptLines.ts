import type { ScriptLine } from "../../game/builders/command";
import { closestName } from "./closestName";
import { formatLineError } from "./formatLineError";

class ScriptError extends Error {}

const NO_BREAK = "\u00A0";

/** Words that are no text, such as a name: only texts keep no-break blanks. */
export const replaceNoBreakSpaces = (words: string): string => words.replaceAll(NO_BREAK, " ");

/**
 * Walks through the lines of a scene's script and says where a mistake stands. Blank lines, the writer's notes, blanks
 * around a line and signs that nobody sees don't count.
 */
export class ScriptLines {
  private readonly lines: string[];
  private nextIndex = 0;
  /** What is wrong, each told with the first line that has it. */
  private readonly errors = new Map<string, string>();
  /** Number of the line that was taken last. */
  lineNumber = 0;

  constructor(
    script: string,
    private readonly file: string,
  ) {
    // The game's letters have no narrow one.
    const seen = script
      .normalize()
      .replace(/\p{Cf}/gu, "")
      .replaceAll("\u202F", NO_BREAK);
    this.lines = seen.split(/\r\n?|\n/).map((line) => line.replace(/[^\S\u00A0]/g, " ").trim());
  }

  /** The next line, or nothing at the end. It stays the next one until `take`. */
  peek(): string | undefined {
    while (/^(#|$)/.test(this.lines[this.nextIndex] ?? "end")) this.nextIndex++;
    return this.lines[this.nextIndex];
  }

  readLine(): string | undefined {
    const line = this.peek();
    this.lineNumber = ++this.nextIndex;
    return line;
  }

  /** How many lines look like that, in the whole script. */
  countMatching(form: RegExp): number {
    return this.lines.filter((line) => form.test(line)).length;
  }

  /** By default the line that was taken last. */
  getScriptLine(place = this.lineNumber): ScriptLine {
    return { position: `${this.file}:${place}`, text: this.lines[place - 1] ?? "" };
  }

  /** Gives a line up, by default the one that was taken last. */
  fail(message: string, place = this.lineNumber): never {
    if (!this.errors.has(message))
      this.errors.set(message, formatLineError(this.getScriptLine(place), message));
    throw this.createError();
  }

  private createError = (): ScriptError => new ScriptError([...this.errors.values()].join("\n"));

  /** Gives nothing for a line that has a mistake, so that those behind it are found as well. */
  tryToRead<Read>(read: () => Read): Read | undefined {
    try {
      return read();
    } catch (fault) {
      if (fault instanceof ScriptError) return undefined;
      throw fault;
    }
  }

  /** Stops the build if something was wrong. What is looked at afterwards might only follow from that. */
  throwCollectedErrors(): void {
    if (this.errors.size > 0) throw this.createError();
  }

  /** A name as the writer typed it must be one of these; `where` helps when none is like it. */
  requireName<Name extends string>(
    kind: string,
    name: string,
    names: readonly Name[],
    where: string,
    place = this.lineNumber,
  ): Name {
    const found = names.find((candidate) => candidate === name);
    if (found) return found;
    if (!name) this.fail(`the name of the ${kind} is missing; ${where}`, place);
    const guess = closestName(name, names);
    return this.fail(`there is no ${kind} "${name}"; ${guess ? `did you mean "${guess}"?` : where}`, place);
  }
}
