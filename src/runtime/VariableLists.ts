import type { Variables } from "./variablesByDomain";

/** Scopes of variables; every other number means local ones. */
export const GLOBAL = 1;
export const PERSISTENT = 2;

/** The variables in use, as scripts and text codes read them: lists in which each variable stands at its index. */
export abstract class VariableLists {
  abstract domain: string | number;

  abstract variables(scope: number, domain: string | number): Variables;
  abstract localsOf(): Variables;

  get numbers(): number[] {
    return this.variables(GLOBAL, this.domain).numbers;
  }

  get strings(): string[] {
    return this.variables(GLOBAL, this.domain).strings;
  }

  get booleans(): boolean[] {
    return this.variables(GLOBAL, this.domain).booleans;
  }

  get lists(): unknown[][] {
    return this.variables(GLOBAL, this.domain).lists;
  }

  get persistentNumbers(): number[] {
    return this.variables(PERSISTENT, this.domain).numbers;
  }

  get persistentStrings(): string[] {
    return this.variables(PERSISTENT, this.domain).strings;
  }

  get persistentBooleans(): boolean[] {
    return this.variables(PERSISTENT, this.domain).booleans;
  }

  get persistentLists(): unknown[][] {
    return this.variables(PERSISTENT, this.domain).lists;
  }

  get tempNumbers(): number[] {
    return this.localsOf().numbers;
  }

  get tempStrings(): string[] {
    return this.localsOf().strings;
  }

  get tempBooleans(): boolean[] {
    return this.localsOf().booleans;
  }

  get tempLists(): unknown[][] {
    return this.localsOf().lists;
  }
}
