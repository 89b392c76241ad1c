type Comparable = number | string | boolean;

const comparisons: readonly ((a: Comparable, b: Comparable) => boolean)[] = [
  (a, b) => a === b,
  (a, b) => a !== b,
  (a, b) => a > b,
  (a, b) => a >= b,
  (a, b) => a < b,
  (a, b) => a <= b,
];

/** Compares two values of a kind: 0 equal, 1 different, 2 greater, 3 at least, 4 less, 5 at most, else false. */
export function compare<T extends Comparable>(a: T, b: T, operation: number): boolean {
  return comparisons[operation]?.(a, b) ?? false;
}
