/**
 * Removes one occurrence in place; without the check, -1 would make `splice` remove the last
 * element.
 */
export function removeFirst<T>(list: T[], value: T): void {
  const index = list.indexOf(value);
  if (index >= 0) list.splice(index, 1);
}
