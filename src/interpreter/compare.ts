/**
 * Compares two values with the operator at the given index, where 3 means `>=`; an unknown index
 * gives false.
 */
export type Comparable = number | string | boolean;

const comparisons: readonly ((a: Comparable, b: Comparable) => boolean)[] = [
  (a, b) => a === b,
  (a, b) => a !== b,
  (a, b) => a > b,
  (a, b) => a >= b,
  (a, b) => a < b,
  (a, b) => a <= b,
];

export function compare<T extends Comparable>(a: T, b: T, operation: number): boolean {
  return comparisons[operation]?.(a, b) ?? false;
}
