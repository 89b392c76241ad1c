import { GLOBAL, PERSISTENT, VariableLists } from "./VariableLists";
import { indexInContext, indexInDomain } from "./variableDeclarations";

/** Names one variable. Scope 0 is local, 1 global, 2 persistent; a domain is a name or its place in `domains`. */
export interface VariableReference {
  index: number;
  scope?: number;
  domain?: string | number;
  name?: string;
}

/** Whose local variables are current. The owner's declarations give their names. */
export interface VariableContext {
  id: string | number;
  owner?: object | null;
}

/** The variables of a domain or a context, by kind. What was never set is empty. */
export interface Variables {
  numbers: number[];
  strings: string[];
  booleans: boolean[];
  lists: unknown[][];
}

/** By the domain's name and by its place. There always is a first domain, for those that nobody declared. */
export type VariablesByDomain = Record<string, Variables> & { 0: Variables };

/** Both ends belong to it. */
export interface IndexRange {
  start: number;
  end: number;
}

/** Persistent variables as the installation's data keep them: for each kind the lists by domain. */
export interface PersistentVariables {
  persistentNumbers: Record<string, number[]>;
  persistentStrings: Record<string, string[]>;
  persistentBooleans: Record<string, boolean[]>;
  persistentLists: Record<string, unknown[][]>;
}

/** The kinds in the order of the numbers by which a reset names them, from 1; 0 means all. */
const kinds = ["booleans", "numbers", "strings", "lists"] as const;
const neutral = { booleans: () => false, numbers: () => 0, strings: () => "", lists: () => [] };

type Kind = keyof Variables;

/**
 * The numbers, texts, switches and lists that commands and text codes work with. Locals belong to a scene or an
 * event, globals to the game and are saved with it, persistent ones to the installation. A variable that was never
 * set reads 0, "", false or a new list; an index below 0 names none.
 */
export class VariableStore extends VariableLists {
  static objectCodecBlackList = ["context", "persistent", "persistentData"];

  context: VariableContext | null = null;
  domains: string[] = [""];
  /** The current domain, for readers and resets that name none. */
  domain: string | number = 0;
  globals: VariablesByDomain = fileByDomain([], createVariables);
  persistent: VariablesByDomain = fileByDomain([], createVariables);
  persistentData: PersistentVariables | null = null;
  locals: Record<string, Variables> = {};
  /** The locals of the current context. */
  temp: Variables = createVariables();

  /** Begins with empty globals for these domains. The persistent variables stay where the data keep them. */
  setupDomains(domains: string[], data: PersistentVariables): void {
    this.domains = [...domains];
    this.clearAllGlobalVariables();
    this.linkPersistent(data);
  }

  /** Works on the very lists of the installation's data. */
  linkPersistent(data: PersistentVariables): void {
    this.persistentData = data;
    this.persistent = fileByDomain(this.domains, (domain, place) => ({
      numbers: sharedList(data.persistentNumbers, domain, place),
      strings: sharedList(data.persistentStrings, domain, place),
      booleans: sharedList(data.persistentBooleans, domain, place),
      lists: sharedList(data.persistentLists, domain, place),
    }));
  }

  /** Makes a domain current; a new one begins empty. */
  changeDomain(domain: string): void {
    if (!this.domains.includes(domain)) {
      const place = this.domains.push(domain) - 1;
      this.globals[place] = this.globals[domain] = createVariables();
      if (this.persistentData) this.linkPersistent(this.persistentData);
    }
    this.domain = domain;
  }

  // Contexts

  /** Makes a context's locals current. They stay for the whole game. */
  setupTempVariables(context: VariableContext): void {
    this.context = context;
    this.temp = this.locals[context.id] ?? createVariables();
    this.locals[context.id] = this.temp;
  }

  // Resets: `type` 0 all kinds, 1 switches, 2 numbers, 3 texts, 4 lists

  /** Without a context the locals of all. */
  clearLocalVariables(context: VariableContext | null, type: number, range?: IndexRange | null): void {
    for (const [id, variables] of Object.entries(this.locals)) {
      if (!context || String(context.id) === id) clearVariables(variables, type, range);
    }
  }

  /** Of the current domain. */
  clearGlobalVariables(type: number, range?: IndexRange | null): void {
    clearVariables(this.variables(GLOBAL, this.domain), type, range);
  }

  /** Of the current domain. */
  clearPersistentVariables(type: number, range?: IndexRange | null): void {
    clearVariables(this.variables(PERSISTENT, this.domain), type, range);
  }

  clearAllGlobalVariables(): void {
    this.globals = fileByDomain(this.domains, createVariables);
  }

  clearAllLocalVariables(): void {
    this.locals = {};
    if (this.context) this.setupTempVariables(this.context);
  }

  // Values

  numberValueOf(value: number | VariableReference | null | undefined): number {
    return Number(isVariableReference(value) ? this.read("numbers", value) : value) || 0;
  }

  stringValueOf(value: string | VariableReference | null | undefined): string {
    return (isVariableReference(value) ? this.read("strings", value) : value) || "";
  }

  booleanValueOf(value: unknown): boolean {
    return Boolean(isVariableReference(value) ? this.read("booleans", value) : value);
  }

  /** The stored list itself. */
  listObjectOf(value: unknown[] | VariableReference | null | undefined): unknown[] {
    return (isVariableReference(value) ? this.read("lists", value) : value) || [];
  }

  setNumberValueTo(variable: VariableReference, value: number): void {
    this.write("numbers", variable, value);
  }

  setStringValueTo(variable: VariableReference, value: string): void {
    this.write("strings", variable, value);
  }

  setBooleanValueTo(variable: VariableReference, value: boolean): void {
    this.write("booleans", variable, value);
  }

  setListObjectTo(variable: VariableReference, value: unknown[]): void {
    this.write("lists", variable, value);
  }

  numberValueAtIndex(scope: number, index: number, domain?: string | number): number {
    return this.variables(scope, domain).numbers[index] || 0;
  }

  stringValueAtIndex(scope: number, index: number, domain?: string | number): string {
    return this.variables(scope, domain).strings[index] || "";
  }

  booleanValueAtIndex(scope: number, index: number, domain?: string | number): boolean {
    return this.variables(scope, domain).booleans[index] || false;
  }

  setNumberValueAtIndex(scope: number, index: number, value: number, domain?: string | number): void {
    this.write("numbers", { scope, index, domain }, value);
  }

  setStringValueAtIndex(scope: number, index: number, value: string, domain?: string | number): void {
    this.write("strings", { scope, index, domain }, value);
  }

  setBooleanValueAtIndex(scope: number, index: number, value: boolean, domain?: string | number): void {
    this.write("booleans", { scope, index, domain }, value);
  }

  /** The index declared for a name of a kind ("number", "string", "boolean", "list"); 0 when there is none. */
  indexOfVariable(name: string, type: string, scope: number, domain?: string | number): number {
    if (scope !== GLOBAL && scope !== PERSISTENT) return indexInContext(name, type, this.context);
    return indexInDomain(name, type, scope, typeof domain === "number" ? this.domains[domain] : domain);
  }

  /** Where the variables of a scope live. A domain that nobody declared counts as the first. */
  variables(scope: number | undefined, domain: string | number = 0): Variables {
    if (scope !== GLOBAL && scope !== PERSISTENT) return this.temp;
    const byDomain = scope === GLOBAL ? this.globals : this.persistent;
    return byDomain[domain] ?? byDomain[0];
  }

  private read<K extends Kind>(
    kind: K,
    { scope, index, domain }: VariableReference,
  ): Variables[K][number] | undefined {
    return this.variables(scope, domain)[kind][index];
  }

  private write<K extends Kind>(
    kind: K,
    { scope, index, domain }: VariableReference,
    value: Variables[K][number],
  ): void {
    if (index >= 0) this.variables(scope, domain)[kind][index] = value;
  }
}

export function isVariableReference(value: unknown): value is VariableReference {
  return typeof value === "object" && value !== null && ((value as VariableReference).index ?? null) !== null;
}

function createVariables(): Variables {
  return { numbers: [], strings: [], booleans: [], lists: [] };
}

function fileByDomain(
  [first = "", ...others]: string[],
  create: (domain: string, place: number) => Variables,
): VariablesByDomain {
  const variables = create(first, 0);
  const filed: VariablesByDomain = { 0: variables, [first]: variables };
  others.forEach((domain, index) => {
    const place = index + 1;
    filed[place] = filed[domain] = create(domain, place);
  });
  return filed;
}

function clearVariables(variables: Variables, type: number, range?: IndexRange | null): void {
  kinds.forEach((kind, place) => {
    if (type !== 0 && type !== place + 1) return;
    const slots: unknown[] = variables[kind];
    const end = range ? range.end : slots.length - 1;
    for (let index = range?.start ?? 0; index <= end; index++) slots[index] = neutral[kind]();
  });
}

/** One list under both names of a domain. Stored data hold two copies of it. */
function sharedList<T>(lists: Record<string, T[]>, domain: string, index: number): T[] {
  const list = lists[index] ?? lists[domain] ?? [];
  lists[index] = list;
  lists[domain] = list;
  return list;
}
