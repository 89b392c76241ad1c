/*
 * Offers variables as plain lists, grouped by scope and kind. A subclass supplies the storage
 * through `variables`, `localsOf` and `locals`, and the getters look the lists up again at each
 * access. The lists are passed on without copying, so a change to an element reaches the object
 * that the subclass returned. There are no setters here: host code changes elements instead of
 * assigning a new list.
 */
import type { Variables } from "./variablesByDomain";

/** Scopes of variables. Any other number means local variables. */
export const GLOBAL = 1;
export const PERSISTENT = 2;

/** Gives host page code direct access to the current variables, as lists by variable index. */
export abstract class VariableLists {
  /**
   * The global and persistent getters without `ByDomain` use this domain, so their lists change
   * with it.
   */
  abstract domain: string | number;
  abstract domains: string[];
  abstract locals: Record<string, Variables>;

  /**
   * Has to accept a domain's index as well as its name, since `collectByDomain` passes the index.
   */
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

  /**
   * The `temp` getters cover the one set that `localsOf` returns, the `local` getters all sets in
   * `locals`.
   */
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

  // Local variables of all contexts, by the context's id.

  get localNumbers(): Record<string, number[]> {
    return this.collectLocals("numbers");
  }

  get localStrings(): Record<string, string[]> {
    return this.collectLocals("strings");
  }

  get localBooleans(): Record<string, boolean[]> {
    return this.collectLocals("booleans");
  }

  get localLists(): Record<string, unknown[][]> {
    return this.collectLocals("lists");
  }

  // Variables of all variable domains, by the domain's name and by its index.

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

  /**
   * Builds a new record at each access. A context that is added to `locals` later is missing from
   * a record fetched earlier, while the lists inside are the stored ones.
   */
  private collectLocals<K extends keyof Variables>(kind: K): Record<string, Variables[K]> {
    return Object.fromEntries(Object.entries(this.locals).map(([id, variables]) => [id, variables[kind]]));
  }

  private collectByDomain<K extends keyof Variables>(scope: number, kind: K): Record<string, Variables[K]> {
    // Both keys lead to the same list: the domains `["main", "shop"]` give the keys `main`, `0`,
    // `shop` and `1`. A loop over the record therefore meets each list twice.
    const entriesOf = (name: string, index: number) => {
      const list = this.variables(scope, index)[kind];
      return [
        [name, list],
        [index, list],
      ];
    };
    // `flatMap` removes one level of nesting, which leaves the key and list pairs that
    // `fromEntries` needs. If a key occurs twice, the later pair wins.
    return Object.fromEntries(this.domains.flatMap(entriesOf));
  }
}
