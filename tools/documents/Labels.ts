import type { ScriptLines } from "./ScriptLines";

/** The labels of a scene, and the lines that lead to them, which may stand further up. */
export class Labels {
  private readonly names: string[] = [];
  private readonly targets: { readonly name: string; readonly place: number }[] = [];

  constructor(private readonly lines: ScriptLines) {}

  set(name: string): string {
    if (!name) this.lines.fail("the label needs a name, as in [label pulang]");
    if (this.names.includes(name)) this.lines.fail(`the label "${name}" stands above already`);
    this.names.push(name);
    return name;
  }

  target(name: string): string {
    if (!name) this.lines.fail("a label's name is missing, as in [jump pulang]");
    this.targets.push({ name, place: this.lines.place });
    return name;
  }

  /** Stops the build when a line leads nowhere. */
  check(): void {
    for (const { name, place } of this.targets) {
      const where = `this scene needs a line [label ${name}]; to other scenes lead [menu] and [change]`;
      this.lines.tryToRead(() => this.lines.known("label", name, this.names, where, place));
    }
    this.lines.stopAtFaults();
  }
}
