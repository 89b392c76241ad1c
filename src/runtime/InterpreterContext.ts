/** Names the set of local variables that an interpreter works with. Interpreters of the same id share them. */
export class InterpreterContext {
  static objectCodecBlackList: string[] = ["owner"];

  constructor(
    public id: string | number = 0,
    /** Declares the names of the local variables. */
    public owner: object | null = null,
  ) {}

  set(id: string | number, owner: object | null): void {
    this.id = id;
    this.owner = owner;
  }
}
