/** Walks through the lines of a scene's script and says where a mistake stands. Blank lines are passed over. */
export class ScriptLines {
  private readonly lines: string[];
  private next = 0;
  private taken = 0;

  constructor(
    script: string,
    private readonly file: string,
  ) {
    this.lines = script.split(/\r?\n/);
  }

  /** The next line, or nothing at the end. It stays the next one until `take`. */
  peek(): string | undefined {
    while (this.lines[this.next]?.trim() === "") this.next++;
    return this.lines[this.next];
  }

  take(): string | undefined {
    const line = this.peek();
    this.taken = ++this.next;
    return line;
  }

  /** Stops the build at the line that was taken last. */
  fail(message: string): never {
    throw new Error(`${this.file}:${this.taken}: ${message}`);
  }
}
