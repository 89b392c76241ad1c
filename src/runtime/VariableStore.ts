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

/** Names one variable. Scope 0 is local, 1 global, 2 persistent; a domain is a name or its place in `domains`. */
export interface VariableReference {
  index: number;
  scope?: number;
  domain?: string | number;
  name?: string;
}

/** Whose local variables are meant. The owner's declarations give their names. */
export interface VariableContext {
  id: string | number;
  owner?: object | null;
}

/** Whose locals are meant. A page's own code need not say it. */
type Context = VariableContext | null;
/** By name, or by its place in `domains`. */
type Domain = string | number;

type Kind = keyof Variables;

/**
 * The numbers, texts, switches and lists that commands and text codes work with. Locals belong to a scene or an
 * event, globals to the game and are saved with it, persistent ones to the installation. Whoever reads or writes says
 * whose locals he means. A variable that was never set reads 0, "", false or a new list; an index below 0 names none.
 */
export class VariableStore extends VariableLists {
  static objectCodecBlackList = ["context", "persistent", "persistentData"];

  /** For pages, whose code names none when it reads. */
  context: VariableContext | null = null;
  domains: string[] = [""];
  /** The current domain, for readers and resets that name none. */
  domain: string | number = 0;
  globals: VariablesByDomain = createForDomains(this.domains);
  persistentData: PersistentVariables = createPersistentVariables();
  persistent: VariablesByDomain = linkPersistentVariables(this.domains, this.persistentData);
  locals: Record<string, Variables> = {};
  /** By event: the number of the locals that its next call gets. */
  nextContexts: Record<string, number> = {};

  /** Begins with empty variables for these domains. There always is a first one, if only without a name. */
  setupDomains(domains: string[]): void {
    this.domains = domains.length > 0 ? [...domains] : [""];
    this.clearAllGlobalVariables();
    this.linkPersistent(createPersistentVariables());
  }

  /** Works on the very lists of the installation's data. */
  linkPersistent(data: PersistentVariables): void {
    this.persistentData = data;
    this.persistent = linkPersistentVariables(this.domains, data);
  }

  /**
   * Goes on with the domains that the game declares by now. Those that it had when it was saved keep their values, also
   * an only one that had no name yet, and the current one stays so at whatever place it stands.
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

  /** Makes a domain current; a new one begins empty. A place, or no name, only ever means one that is there. */
  changeDomain(domain: Domain): void {
    if (typeof domain === "string" && domain && !this.domains.includes(domain)) {
      this.domains.push(domain);
      this.globals[domain] = createVariables();
      this.linkPersistent(this.persistentData);
    }
    this.domain = domain;
  }

  // Contexts

  /** Chooses whose locals a page's own code means, up to the next frame of the story. */
  setup(context: VariableContext): void {
    this.context = context;
  }

  /** The same. Pages know both names. */
  setupTempVariables(context: VariableContext): void {
    this.setup(context);
  }

  /** Pages know it, but locals stay for the whole game. */
  clearTempVariables(_context?: VariableContext): void {}

  /** Chooses them for as long as something runs. That may itself choose others for what comes next. */
  runInContext(context: VariableContext, run: () => void): void {
    const { context: last } = this;
    this.context = context;
    run();
    if (this.context === context) this.context = last;
  }

  /** A context's locals, which stay for the whole game. */
  localsOf(context?: Context): Variables {
    const { id } = this.resolveContext(context);
    this.locals[id] ??= createVariables();
    return this.locals[id];
  }

  /** Without a name the commands that the scene runs now are meant. */
  private resolveContext(context: Context | undefined): VariableContext {
    return context ?? this.context ?? GameManager.scene?.interpreter.innermost().context ?? { id: "" };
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

  /** The first domain is the current one again. */
  clearAllGlobalVariables(): void {
    this.globals = createForDomains(this.domains);
    this.domain = 0;
  }

  clearAllLocalVariables(): void {
    this.locals = {};
  }

  // Values. The context is for references to local variables.

  numberValueOf(value: number | VariableReference | null | undefined, context?: Context): number {
    return Number(isVariableReference(value) ? this.read("numbers", value, context) : value) || 0;
  }

  stringValueOf(value: string | VariableReference | null | undefined, context?: Context): string {
    return (isVariableReference(value) ? this.read("strings", value, context) : value) || "";
  }

  booleanValueOf(value: unknown, context?: Context): boolean {
    return Boolean(isVariableReference(value) ? this.read("booleans", value, context) : value);
  }

  /** The stored list itself. */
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

  /** The index declared for a name of a kind ("number", "string", "boolean", "list"); 0 when there is none. */
  indexOfVariable(name: string, type: string, scope: number, domain?: Domain, context?: Context): number {
    if (!hasDomains(scope)) return findLocalVariableIndex(name, type, this.resolveContext(context));
    return findSharedVariableIndex(
      name,
      type,
      scope,
      typeof domain === "number" ? this.domains[domain] : domain,
    );
  }

  /** Where the variables of a scope live. Those of a domain that nobody declared read as if they were never set. */
  variables(scope: number | undefined, domain?: Domain | null, context?: Context): Variables {
    if (!hasDomains(scope)) return this.localsOf(context);
    const name = this.resolveDomain(domain);
    if (name === undefined) return createVariables();
    return (scope === GLOBAL ? this.globals : this.persistent)[name]!;
  }

  /** In a game that declares no domain, each name means the only one that there is. */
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

/** Whether its variables stand in domains. */
const hasDomains = (scope: number | undefined) => scope === GLOBAL || scope === PERSISTENT;

/** Each is told once, though a command may write there in every frame. */
const reportedDomains = new Set<unknown>();

function reportUnknownDomain(domain: unknown): void {
  if (reportedDomains.has(domain)) return;
  reportedDomains.add(domain);
  console.error(`[VariableStore] no document declares the domain "${domain}"; nothing is stored there`);
}

export function isVariableReference(value: unknown): value is VariableReference {
  return typeof value === "object" && value !== null && ((value as VariableReference).index ?? null) !== null;
}
