import type { Variables } from "./VariableStore";

/** The variables in use, as scripts and text codes read them: lists in which each variable stands at its index. */
export abstract class VariableLists {
  abstract domain: string | number;
  abstract globals: Record<string, Variables>;
  abstract persistent: Record<string, Variables>;
  abstract temp: Variables;

  get numbers(): number[] {
    return this.globals[this.domain].numbers;
  }

  get strings(): string[] {
    return this.globals[this.domain].strings;
  }

  get booleans(): boolean[] {
    return this.globals[this.domain].booleans;
  }

  get lists(): unknown[][] {
    return this.globals[this.domain].lists;
  }

  get persistentNumbers(): number[] {
    return this.persistent[this.domain].numbers;
  }

  get persistentStrings(): string[] {
    return this.persistent[this.domain].strings;
  }

  get persistentBooleans(): boolean[] {
    return this.persistent[this.domain].booleans;
  }

  get persistentLists(): unknown[][] {
    return this.persistent[this.domain].lists;
  }

  get tempNumbers(): number[] {
    return this.temp.numbers;
  }

  get tempStrings(): string[] {
    return this.temp.strings;
  }

  get tempBooleans(): boolean[] {
    return this.temp.booleans;
  }

  get tempLists(): unknown[][] {
    return this.temp.lists;
  }
}
