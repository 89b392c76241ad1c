/** Takes the first occurrence of a value out of a list; a value that is not there changes nothing. */
export function removeFirst<T>(list: T[], value: T): void {
  const index = list.indexOf(value);
  if (index >= 0) list.splice(index, 1);
}
