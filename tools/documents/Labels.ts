import type { ScriptLines } from "./ScriptLines";

/**
 * Labels of one scene, and the lines that lead to them. Missing labels are reported at the end of the scene, because a
 * label can be below the lines that lead to it.
 */
export class Labels {
  private readonly names: string[] = [];
  private readonly references: { readonly name: string; readonly lineNumber: number }[] = [];

  constructor(private readonly lines: ScriptLines) {}

  define(name: string): string {
    if (!name) this.lines.fail("[label] needs a name, as in [label pulang]");
    if (this.names.includes(name))
      this.lines.fail(`there is already a [label ${name}] above; use another name for this one`);
    this.names.push(name);
    return name;
  }

  /**
   * Remembers that the current line leads to the label `name`.
   * @param errorIfEmpty Error message for a line that contains no name
   */
  addReference(name: string, errorIfEmpty: string): string {
    if (!name) this.lines.fail(errorIfEmpty);
    this.references.push({ name, lineNumber: this.lines.lineNumber });
    return name;
  }

  /** Throws an error if a line leads to a missing label. */
  requireReferencedLabels(): void {
    for (const { name, lineNumber } of this.references) {
      const advice = `write [label ${name}] in this scene, or lead to another scene with [menu] or [change]`;
      this.lines.tryToRead(() => this.lines.requireName("label", name, this.names, advice, lineNumber));
    }
    this.lines.throwCollectedErrors();
  }
}
