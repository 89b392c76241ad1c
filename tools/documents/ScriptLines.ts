import type { ScriptLine } from "../../game/builders/command";
import { nearest } from "./nearest";
import { tellLine } from "./tellLine";

class ScriptFault extends Error {}

const NO_BREAK = "\u00A0";

/** Words that are no text, such as a name: only texts keep no-break blanks. */
export const plainWords = (words: string): string => words.replaceAll(NO_BREAK, " ");

/**
 * Walks through the lines of a scene's script and says where a mistake stands. Blank lines, the writer's notes, blanks
 * around a line and signs that nobody sees don't count.
 */
export class ScriptLines {
  private readonly lines: string[];
  private next = 0;
  /** What is wrong, each told with the first line that has it. */
  private readonly faults = new Map<string, string>();
  /** Number of the line that was taken last. */
  place = 0;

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
    while (/^(#|$)/.test(this.lines[this.next] ?? "end")) this.next++;
    return this.lines[this.next];
  }

  take(): string | undefined {
    const line = this.peek();
    this.place = ++this.next;
    return line;
  }

  /** How many lines look like that, in the whole script. */
  count(form: RegExp): number {
    return this.lines.filter((line) => form.test(line)).length;
  }

  /** By default the line that was taken last. */
  line(place = this.place): ScriptLine {
    return { place: `${this.file}:${place}`, text: this.lines[place - 1] ?? "" };
  }

  /** Gives a line up, by default the one that was taken last. */
  fail(message: string, place = this.place): never {
    if (!this.faults.has(message)) this.faults.set(message, tellLine(this.line(place), message));
    throw this.allFaults();
  }

  private allFaults = (): ScriptFault => new ScriptFault([...this.faults.values()].join("\n"));

  /** Gives nothing for a line that has a mistake, so that those behind it are found as well. */
  tryToRead<Read>(read: () => Read): Read | undefined {
    try {
      return read();
    } catch (fault) {
      if (fault instanceof ScriptFault) return undefined;
      throw fault;
    }
  }

  /** Stops the build if something was wrong. What is looked at afterwards might only follow from that. */
  stopAtFaults(): void {
    if (this.faults.size > 0) throw this.allFaults();
  }

  /** A name as the writer typed it must be one of these; `where` helps when none is like it. */
  known<Name extends string>(
    kind: string,
    name: string,
    names: readonly Name[],
    where: string,
    place = this.place,
  ): Name {
    const found = names.find((candidate) => candidate === name);
    if (found) return found;
    if (!name) this.fail(`the name of the ${kind} is missing; ${where}`, place);
    const guess = nearest(name, names);
    return this.fail(`there is no ${kind} "${name}"; ${guess ? `did you mean "${guess}"?` : where}`, place);
  }
}
