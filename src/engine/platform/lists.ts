/** Takes the first occurrence of a value out of a list; a value that is not there changes nothing. */
export function removeFirst<T>(list: T[], value: T): void {
  const index = list.indexOf(value);
  if (index >= 0) list.splice(index, 1);
}

/** Takes out every element that matches, in place, and tells how many there were. */
export function removeAll<T>(list: T[], matches: (element: T) => boolean): number {
  let kept = 0;
  for (const element of list) {
    if (!matches(element)) list[kept++] = element;
  }
  const removed = list.length - kept;
  list.length = kept;
  return removed;
}
