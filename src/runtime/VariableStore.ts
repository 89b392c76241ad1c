import { GameManager } from "../services";
import { GLOBAL, PERSISTENT, VariableLists } from "./VariableLists";
import { findLocalVariableIndex, findSharedVariableIndex } from "./variableDeclarations";
import {
  clearVariables,
  createForDomains,
  createPersistentVariables,
  createVariables,
  type IndexRange,
  linkPersistentVariables,
  type PersistentVariables,
  type Variables,
  type VariablesByDomain,
} from "./variablesByDomain";

/**
 * Refers to a variable. `scope` is 0 for local, 1 for global and 2 for persistent variables. `domain` is the name of a
 * variable domain, or its index in `VariableStore.domains`.
 */
export interface VariableReference {
  index: number;
  scope?: number;
  domain?: string | number;
  name?: string;
}

/** Identifies the set of local variables of a scene or common event. `owner` declares the names of the variables. */
export interface VariableContext {
  id: string | number;
  owner?: object | null;
}

/** Selects a set of local variables; null selects the default (see `resolveContext`). */
type Context = VariableContext | null;
/** Name of a variable domain, or its index in `domains`. */
type Domain = string | number;

type Kind = keyof Variables;

/**
 * Stores the numbers, texts, switches and lists that commands and text codes use. Local variables belong to a scene or
 * a common event, global ones to the running game, and persistent ones to all games on the device. Global and
 * persistent variables are divided into variable domains, each with its own indexes. A variable that was never set
 * reads as 0, "", false or a new list. Writing to a negative index does nothing.
 */
export class VariableStore extends VariableLists {
  static objectCodecBlackList = ["context", "persistent", "persistentData"];

  /** Selects the local variables that host page code uses by default. */
  context: VariableContext | null = null;
  domains: string[] = [""];
  /** Selected variable domain, by name or index. */
  domain: string | number = 0;
  globals: VariablesByDomain = createForDomains(this.domains);
  persistentData: PersistentVariables = createPersistentVariables();
  persistent: VariablesByDomain = linkPersistentVariables(this.domains, this.persistentData);
  locals: Record<string, Variables> = {};
  /** Number of the set of local variables for the next call of each common event, by the event's id. */
  nextContexts: Record<string, number> = {};

  /**
   * Sets the variable domains and replaces all global and persistent variables by empty ones. An empty list sets one
   * domain without a name.
   */
  setupDomains(domains: string[]): void {
    this.domains = domains.length > 0 ? [...domains] : [""];
    this.clearAllGlobalVariables();
    this.linkPersistent(createPersistentVariables());
  }

  /** Uses the lists in `data` as the persistent variables, so that changes are stored with `data`. */
  linkPersistent(data: PersistentVariables): void {
    this.persistentData = data;
    this.persistent = linkPersistentVariables(this.domains, data);
  }

  /**
   * Adds the variable domains that the current build declares to those of a saved game. Saved variables keep their
   * values, and the current domain stays selected even if its index has changed. An unnamed first domain gets the first
   * declared name.
   */
  migrateDomains(declared: string[]): void {
    const [first] = this.domains;
    const currentName = (domain: string) => (domain || first ? domain : (declared[0] ?? ""));
    const saved = new Map(this.domains.map((domain) => [currentName(domain), this.globals[domain]]));
    const current = typeof this.domain === "number" ? this.domains[this.domain] : this.domain;
    this.domain = currentName(current ?? "");
    this.domains = [...new Set([...declared, ...saved.keys()])];
    this.globals = createForDomains(this.domains, (domain) => saved.get(domain) ?? createVariables());
  }

  /** Selects a variable domain by name or index. An unknown name creates a new domain; "" selects the first one. */
  changeDomain(domain: Domain): void {
    if (typeof domain === "string" && domain && !this.domains.includes(domain)) {
      this.domains.push(domain);
      this.globals[domain] = createVariables();
      this.linkPersistent(this.persistentData);
    }
    this.domain = domain;
  }

  /**
   * Selects the local variables that host page code uses by default. The next update of the story scene ends the
   * selection.
   */
  setup(context: VariableContext): void {
    this.context = context;
  }

  /** Another name of `setup` for host pages. */
  setupTempVariables(context: VariableContext): void {
    this.setup(context);
  }

  /** Does nothing, since local variables outlast their scene or common event. Host pages may call it. */
  clearTempVariables(_context?: VariableContext): void {}

  /** Calls `run`, with `context` as the default for local variables. If `run` calls `setup`, that selection stays. */
  runInContext(context: VariableContext, run: () => void): void {
    const { context: last } = this;
    this.context = context;
    run();
    if (this.context === context) this.context = last;
  }

  /** Returns the local variables of a context. The variables outlast their scene or common event. */
  localsOf(context?: Context): Variables {
    const { id } = this.resolveContext(context);
    this.locals[id] ??= createVariables();
    return this.locals[id];
  }

  /** Returns the given context. The default is `this.context`, or else the context of the running commands. */
  private resolveContext(context: Context | undefined): VariableContext {
    return context ?? this.context ?? GameManager.scene?.interpreter.innermost().context ?? { id: "" };
  }

  // In the following methods, `type` is 0 for all types of variables, 1 for switches, 2 for numbers, 3 for texts and 4
  // for lists.

  /** Resets the local variables of a context, or of all contexts if `context` is null. */
  clearLocalVariables(context: VariableContext | null, type: number, range?: IndexRange | null): void {
    for (const [id, variables] of Object.entries(this.locals)) {
      if (!context || String(context.id) === id) clearVariables(variables, type, range);
    }
  }

  /** Resets the global variables of the current variable domain. */
  clearGlobalVariables(type: number, range?: IndexRange | null): void {
    clearVariables(this.variables(GLOBAL, this.domain), type, range);
  }

  /** Resets the persistent variables of the current variable domain. */
  clearPersistentVariables(type: number, range?: IndexRange | null): void {
    clearVariables(this.variables(PERSISTENT, this.domain), type, range);
  }

  /** Resets the global variables of all variable domains and selects the first domain. */
  clearAllGlobalVariables(): void {
    this.globals = createForDomains(this.domains);
    this.domain = 0;
  }

  clearAllLocalVariables(): void {
    this.locals = {};
  }

  // Methods named `…ValueOf` read a variable, or return a plain value unchanged. `context` only matters for local
  // variables.

  numberValueOf(value: number | VariableReference | null | undefined, context?: Context): number {
    return Number(isVariableReference(value) ? this.read("numbers", value, context) : value) || 0;
  }

  stringValueOf(value: string | VariableReference | null | undefined, context?: Context): string {
    return (isVariableReference(value) ? this.read("strings", value, context) : value) || "";
  }

  booleanValueOf(value: unknown, context?: Context): boolean {
    return Boolean(isVariableReference(value) ? this.read("booleans", value, context) : value);
  }

  /** Returns the stored list itself, not a copy. */
  listObjectOf(value: unknown[] | VariableReference | null | undefined, context?: Context): unknown[] {
    return (isVariableReference(value) ? this.read("lists", value, context) : value) || [];
  }

  setNumberValueTo(variable: VariableReference, value: number, context?: Context): void {
    this.write("numbers", variable, value, context);
  }

  setStringValueTo(variable: VariableReference, value: string, context?: Context): void {
    this.write("strings", variable, value, context);
  }

  setBooleanValueTo(variable: VariableReference, value: boolean, context?: Context): void {
    this.write("booleans", variable, value, context);
  }

  setListObjectTo(variable: VariableReference, value: unknown[], context?: Context): void {
    this.write("lists", variable, value, context);
  }

  numberValueAtIndex(scope: number, index: number, domain?: Domain, context?: Context): number {
    return this.variables(scope, domain, context).numbers[index] || 0;
  }

  stringValueAtIndex(scope: number, index: number, domain?: Domain, context?: Context): string {
    return this.variables(scope, domain, context).strings[index] || "";
  }

  booleanValueAtIndex(scope: number, index: number, domain?: Domain, context?: Context): boolean {
    return this.variables(scope, domain, context).booleans[index] || false;
  }

  setNumberValueAtIndex(
    scope: number,
    index: number,
    value: number,
    domain?: Domain,
    context?: Context,
  ): void {
    this.write("numbers", { scope, index, domain }, value, context);
  }

  setStringValueAtIndex(
    scope: number,
    index: number,
    value: string,
    domain?: Domain,
    context?: Context,
  ): void {
    this.write("strings", { scope, index, domain }, value, context);
  }

  setBooleanValueAtIndex(
    scope: number,
    index: number,
    value: boolean,
    domain?: Domain,
    context?: Context,
  ): void {
    this.write("booleans", { scope, index, domain }, value, context);
  }

  /**
   * Returns the index of the variable with a declared name, or 0 for an unknown name. `type` is "number", "string",
   * "boolean" or "list".
   */
  indexOfVariable(name: string, type: string, scope: number, domain?: Domain, context?: Context): number {
    if (!hasDomains(scope)) return findLocalVariableIndex(name, type, this.resolveContext(context));
    return findSharedVariableIndex(
      name,
      type,
      scope,
      typeof domain === "number" ? this.domains[domain] : domain,
    );
  }

  /**
   * Returns the stored variables of a scope, not a copy. For an unknown variable domain, returns empty variables that
   * are not stored.
   */
  variables(scope: number | undefined, domain?: Domain | null, context?: Context): Variables {
    if (!hasDomains(scope)) return this.localsOf(context);
    const name = this.resolveDomain(domain);
    if (name === undefined) return createVariables();
    return (scope === GLOBAL ? this.globals : this.persistent)[name]!;
  }

  /**
   * Returns the name of a variable domain, or undefined for an unknown one. If the first domain is unnamed, every
   * unknown name refers to that domain.
   */
  private resolveDomain(domain?: Domain | null): string | undefined {
    const name = typeof domain === "string" ? domain : this.domains[domain ?? 0];
    if (name !== undefined && this.domains.includes(name)) return name;
    const [first] = this.domains;
    return name === "" || first === "" ? first : undefined;
  }

  private read<K extends Kind>(
    kind: K,
    { scope, index, domain }: VariableReference,
    context?: Context,
  ): Variables[K][number] | undefined {
    return this.variables(scope, domain, context)[kind][index];
  }

  private write<K extends Kind>(
    kind: K,
    { scope, index, domain }: VariableReference,
    value: Variables[K][number],
    context?: Context,
  ): void {
    if (index < 0) return;
    const isUnknown = hasDomains(scope) && this.resolveDomain(domain) === undefined;
    if (isUnknown) reportUnknownDomain(domain);
    else this.variables(scope, domain, context)[kind][index] = value;
  }
}

const hasDomains = (scope: number | undefined) => scope === GLOBAL || scope === PERSISTENT;

/** Unknown variable domains that were already reported, since a command may write to one in every frame. */
const reportedDomains = new Set<unknown>();

function reportUnknownDomain(domain: unknown): void {
  if (reportedDomains.has(domain)) return;
  reportedDomains.add(domain);
  console.error(`[VariableStore] no document declares the domain "${domain}"; nothing is stored there`);
}

export function isVariableReference(value: unknown): value is VariableReference {
  return typeof value === "object" && value !== null && ((value as VariableReference).index ?? null) !== null;
}
