/** The variables of a domain or a context, by kind. What was never set is empty. */
export interface Variables {
  numbers: number[];
  strings: string[];
  booleans: boolean[];
  lists: unknown[][];
}

/** By the domain's name and by its place. There always is a first domain, for those that nobody declared. */
export type VariablesByDomain = Record<string, Variables> & { 0: Variables };

/** Persistent variables as the installation's data keep them: for each kind the lists by domain. */
export interface PersistentVariables {
  persistentNumbers: Record<string, number[]>;
  persistentStrings: Record<string, string[]>;
  persistentBooleans: Record<string, boolean[]>;
  persistentLists: Record<string, unknown[][]>;
}

/** Both ends belong to it. */
export interface IndexRange {
  start: number;
  end: number;
}

/** The kinds in the order of the numbers by which a reset names them, from 1; 0 means all. */
const kinds = ["booleans", "numbers", "strings", "lists"] as const;
const neutral = { booleans: () => false, numbers: () => 0, strings: () => "", lists: () => [] };

export function createVariables(): Variables {
  return { numbers: [], strings: [], booleans: [], lists: [] };
}

export function fileByDomain(
  [first = "", ...others]: string[],
  create: (domain: string, place: number) => Variables = createVariables,
): VariablesByDomain {
  const variables = create(first, 0);
  const filed: VariablesByDomain = { 0: variables, [first]: variables };
  others.forEach((domain, index) => {
    const place = index + 1;
    filed[place] = filed[domain] = create(domain, place);
  });
  return filed;
}

/** The very lists of the installation's data. */
export function filePersistent(domains: string[], data: PersistentVariables): VariablesByDomain {
  return fileByDomain(domains, (domain, place) => ({
    numbers: sharedList(data.persistentNumbers, domain, place),
    strings: sharedList(data.persistentStrings, domain, place),
    booleans: sharedList(data.persistentBooleans, domain, place),
    lists: sharedList(data.persistentLists, domain, place),
  }));
}

/** One list under both names of a domain. Stored data hold two copies of it. */
function sharedList<T>(lists: Record<string, T[]>, domain: string, index: number): T[] {
  const list = lists[index] ?? lists[domain] ?? [];
  lists[index] = list;
  lists[domain] = list;
  return list;
}

export function clearVariables(variables: Variables, type: number, range?: IndexRange | null): void {
  kinds.forEach((kind, place) => {
    if (type !== 0 && type !== place + 1) return;
    const slots: unknown[] = variables[kind];
    const end = range ? range.end : slots.length - 1;
    for (let index = range?.start ?? 0; index <= end; index++) slots[index] = neutral[kind]();
  });
}
