import type { ScriptLines } from "./ScriptLines";

/** The labels of a scene, and the lines that lead to them, which may stand further up. */
export class Labels {
  private readonly names: string[] = [];
  private readonly references: { readonly name: string; readonly place: number }[] = [];

  constructor(private readonly lines: ScriptLines) {}

  define(name: string): string {
    if (!name) this.lines.fail("the label needs a name, as in [label pulang]");
    if (this.names.includes(name)) this.lines.fail(`the label "${name}" stands above already`);
    this.names.push(name);
    return name;
  }

  addReference(name: string): string {
    if (!name) this.lines.fail("a label's name is missing, as in [jump pulang]");
    this.references.push({ name, place: this.lines.lineNumber });
    return name;
  }

  /** Stops the build when a line leads nowhere. */
  requireReferencedLabels(): void {
    for (const { name, place } of this.references) {
      const where = `this scene needs a line [label ${name}]; to other scenes lead [menu] and [change]`;
      this.lines.tryToRead(() => this.lines.requireName("label", name, this.names, where, place));
    }
    this.lines.throwCollectedErrors();
  }
}
