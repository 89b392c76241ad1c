/** Identifies the local variables of an interpreter. Interpreters with the same id share their variables. */
export class InterpreterContext {
  static objectCodecBlackList: string[] = ["owner"];

  constructor(
    public id: string | number = 0,
    /** Scene or common event that declares the names of the local variables. */
    public owner: object | null = null,
  ) {}

  set(id: string | number, owner: object | null): void {
    this.id = id;
    this.owner = owner;
  }
}
