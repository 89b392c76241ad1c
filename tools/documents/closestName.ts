/**
 * Returns the name that a writer probably meant by `name`: the one with the fewest different letters or, if all differ
 * too much, the first that begins with `name`.
 */
export function closestName(name: string, names: readonly string[]): string | undefined {
  const typed = simplifyName(name);
  const [best] = names
    .map((candidate) => ({ candidate, distance: editDistance(typed, simplifyName(candidate)) }))
    .filter(({ candidate, distance }) => distance <= Math.ceil(candidate.length / 3))
    .filter(({ candidate, distance }) => distance <= 1 || simplifyName(candidate)[0] === typed[0])
    .sort((a, b) => a.distance - b.distance);
  return best?.candidate ?? names.find((candidate) => typed && simplifyName(candidate).startsWith(typed));
}

/** Removes differences that should not count in a comparison: capital letters, punctuation and file extensions. */
const simplifyName = (name: string): string =>
  name
    .toLowerCase()
    .replace(/\.(png|txt)\b/, "")
    .replace(/[^\p{L}\p{N}]+/gu, " ")
    .trim();

/** Returns how many letters must be added, removed or replaced to change `a` to `b`. */
function editDistance(a: string, b: string): number {
  let row = Array.from({ length: b.length + 1 }, (_, column) => column);
  for (const letter of a) {
    const next = [row[0]! + 1];
    for (let column = 1; column <= b.length; column++) {
      const changed = row[column - 1]! + (letter === b[column - 1] ? 0 : 1);
      next.push(Math.min(changed, row[column]! + 1, next[column - 1]! + 1));
    }
    row = next;
  }
  return row.at(-1)!;
}
