/** The name that was probably meant: one that goes on where this one ends, or one of nearly the same letters. */
export function closestName(name: string, names: readonly string[]): string | undefined {
  const typed = simplifyName(name);
  const [best] = names
    .map((candidate) => ({ candidate, distance: editDistance(typed, simplifyName(candidate)) }))
    .filter(({ candidate, distance }) => distance <= Math.ceil(candidate.length / 3))
    .filter(({ candidate, distance }) => distance <= 1 || simplifyName(candidate)[0] === typed[0])
    .sort((a, b) => a.distance - b.distance);
  return best?.candidate ?? names.find((candidate) => typed && simplifyName(candidate).startsWith(typed));
}

/** Without what is often typed around a name, such as brackets or the ending of its file. */
const simplifyName = (name: string): string =>
  name
    .toLowerCase()
    .replace(/\.(png|txt)\b/, "")
    .replace(/[^\p{L}\p{N}]+/gu, " ")
    .trim();

/** How many letters have to be added, dropped or changed. */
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
