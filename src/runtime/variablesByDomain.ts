/**
 * Variables of one variable domain, or local variables of one context, by type. A list may have gaps for variables that
 * were never set.
 */
export interface Variables {
  numbers: number[];
  strings: string[];
  booleans: boolean[];
  lists: unknown[][];
}

/** Variables by the name of their variable domain. */
export type VariablesByDomain = Record<string, Variables>;

/**
 * Persistent variables as they are stored. Each field contains every list twice: under the name and under the index of
 * its variable domain.
 */
export interface PersistentVariables {
  persistentNumbers: Record<string, number[]>;
  persistentStrings: Record<string, string[]>;
  persistentBooleans: Record<string, boolean[]>;
  persistentLists: Record<string, unknown[][]>;
}

/** Range of variable indexes; `end` is included. A missing bound means the start or the end of the list. */
export interface IndexRange {
  start?: number;
  end?: number;
}

/** Types of variables, numbered from 1 in the commands that reset variables. The number 0 means all types. */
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
  create: (domain: string, index: number) => Variables = createVariables,
): VariablesByDomain {
  return Object.fromEntries(domains.map((domain, index) => [domain, create(domain, index)]));
}

/**
 * Returns the persistent variables in `data` by variable domain. The lists are not copied, so that changes are stored
 * with `data`.
 */
export function linkPersistentVariables(domains: string[], data: PersistentVariables): VariablesByDomain {
  const numbers = linkLists(data.persistentNumbers, domains);
  const strings = linkLists(data.persistentStrings, domains);
  const booleans = linkLists(data.persistentBooleans, domains);
  const lists = linkLists(data.persistentLists, domains);
  return createForDomains(domains, (_, index) => ({
    numbers: numbers[index]!,
    strings: strings[index]!,
    booleans: booleans[index]!,
    lists: lists[index]!,
  }));
}

const isIndex = (key: string) => /^\d+$/.test(key);
/** Returns the storage key of a variable domain: its name. Numbers and names such as "constructor" are quoted. */
const storageKeyOf = (domain: string) =>
  isIndex(domain) || domain in Object.prototype ? `"${domain}"` : domain;

/**
 * Returns the stored list of each domain and adds missing lists. Each list is stored twice: by domain name, which still
 * works after an update reorders the domains, and by domain index, for host pages.
 */
function linkLists<T>(lists: Record<string, T[]>, domains: string[]): T[][] {
  const [name, ...others] = Object.keys(lists).filter((key) => !isIndex(key));
  // If only one domain is stored, use its list by index, since earlier builds did not always write the list by name.
  if (lists[0] && others.length === 0) lists[name || storageKeyOf(domains[0] ?? "")] = lists[0];
  return domains.map((domain, index) => {
    lists[storageKeyOf(domain)] ??= [];
    lists[index] = lists[storageKeyOf(domain)]!;
    return lists[index];
  });
}

export function clearVariables(variables: Variables, type: number, range?: IndexRange | null): void {
  kinds.forEach((kind, kindIndex) => {
    if (type !== 0 && type !== kindIndex + 1) return;
    const values: unknown[] = variables[kind];
    const end = range?.end ?? values.length - 1;
    for (let index = range?.start ?? 0; index <= end; index++) values[index] = createDefault[kind]();
  });
}
