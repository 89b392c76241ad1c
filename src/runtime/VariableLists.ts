import type { Variables } from "./variablesByDomain";

/** Scopes of variables; every other number means local ones. */
export const GLOBAL = 1;
export const PERSISTENT = 2;

/** The variables in use, as scripts and text codes read them: lists in which each variable stands at its index. */
export abstract class VariableLists {
  abstract domain: string | number;
  abstract domains: string[];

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

  // Those of all domains, by name and by place

  get numbersByDomain(): Record<string, number[]> {
    return this.collectByDomain(GLOBAL, "numbers");
  }

  get stringsByDomain(): Record<string, string[]> {
    return this.collectByDomain(GLOBAL, "strings");
  }

  get booleansByDomain(): Record<string, boolean[]> {
    return this.collectByDomain(GLOBAL, "booleans");
  }

  get listsByDomain(): Record<string, unknown[][]> {
    return this.collectByDomain(GLOBAL, "lists");
  }

  get persistentNumbersByDomain(): Record<string, number[]> {
    return this.collectByDomain(PERSISTENT, "numbers");
  }

  get persistentStringsByDomain(): Record<string, string[]> {
    return this.collectByDomain(PERSISTENT, "strings");
  }

  get persistentBooleansByDomain(): Record<string, boolean[]> {
    return this.collectByDomain(PERSISTENT, "booleans");
  }

  get persistentListsByDomain(): Record<string, unknown[][]> {
    return this.collectByDomain(PERSISTENT, "lists");
  }

  private collectByDomain<K extends keyof Variables>(scope: number, kind: K): Record<string, Variables[K]> {
    const entriesOf = (name: string, place: number) => {
      const list = this.variables(scope, place)[kind];
      return [
        [name, list],
        [place, list],
      ];
    };
    return Object.fromEntries(this.domains.flatMap(entriesOf));
  }
}
