/** The variables of a domain or a context, by kind. What was never set is empty. */
export interface Variables {
  numbers: number[];
  strings: string[];
  booleans: boolean[];
  lists: unknown[][];
}

/** By the domain's name. */
export type VariablesByDomain = Record<string, Variables>;

/** Persistent variables as the installation's data keep them: for each kind the lists by domain (`shareLists`). */
export interface PersistentVariables {
  persistentNumbers: Record<string, number[]>;
  persistentStrings: Record<string, string[]>;
  persistentBooleans: Record<string, boolean[]>;
  persistentLists: Record<string, unknown[][]>;
}

/** Both ends belong to it. Where one is missing, it is that of the list. */
export interface IndexRange {
  start?: number;
  end?: number;
}

/** The kinds in the order of the numbers by which a reset names them, from 1; 0 means all. */
const kinds = ["booleans", "numbers", "strings", "lists"] as const;
const createDefault = { booleans: () => false, numbers: () => 0, strings: () => "", lists: () => [] };

export function createVariables(): Variables {
  return { numbers: [], strings: [], booleans: [], lists: [] };
}

export function createPersistentVariables(): PersistentVariables {
  return { persistentNumbers: {}, persistentStrings: {}, persistentBooleans: {}, persistentLists: {} };
}

export function createForDomains(
  domains: string[],
  find: (domain: string, place: number) => Variables = createVariables,
): VariablesByDomain {
  return Object.fromEntries(domains.map((domain, place) => [domain, find(domain, place)]));
}

/** The very lists of the installation's data. */
export function linkPersistentVariables(domains: string[], data: PersistentVariables): VariablesByDomain {
  const numbers = linkLists(data.persistentNumbers, domains);
  const strings = linkLists(data.persistentStrings, domains);
  const booleans = linkLists(data.persistentBooleans, domains);
  const lists = linkLists(data.persistentLists, domains);
  return createForDomains(domains, (_, place) => ({
    numbers: numbers[place]!,
    strings: strings[place]!,
    booleans: booleans[place]!,
    lists: lists[place]!,
  }));
}

const isIndex = (key: string) => /^\d+$/.test(key);
/** In quotes stands a name that would be a place there, or that every record has a field of. */
const storageKeyOf = (domain: string) =>
  isIndex(domain) || domain in Object.prototype ? `"${domain}"` : domain;

/**
 * The lists of these domains. The data keep each of them under its domain's name, which stays when an update moves the
 * domain, and under its place, where pages look for it.
 */
function linkLists<T>(lists: Record<string, T[]>, domains: string[]): T[][] {
  const [name, ...others] = Object.keys(lists).filter((key) => !isIndex(key));
  // Data of a single domain mean it by "0", whatever they hold under its name; it need not have one.
  if (lists[0] && others.length === 0) lists[name || storageKeyOf(domains[0] ?? "")] = lists[0];
  return domains.map((domain, place) => {
    lists[storageKeyOf(domain)] ??= [];
    lists[place] = lists[storageKeyOf(domain)]!;
    return lists[place];
  });
}

export function clearVariables(variables: Variables, type: number, range?: IndexRange | null): void {
  kinds.forEach((kind, place) => {
    if (type !== 0 && type !== place + 1) return;
    const slots: unknown[] = variables[kind];
    const end = range?.end ?? slots.length - 1;
    for (let index = range?.start ?? 0; index <= end; index++) slots[index] = createDefault[kind]();
  });
}
