/** The names and digits that descriptors use for places along an axis. */
export const alignments: Record<string, number> = {
  left: 0,
  top: 0,
  center: 1,
  bottom: 2,
  right: 2,
  0: 0,
  1: 1,
  2: 2,
};

/** With a name that is not in the table a control stays where it is. */
export function alignmentOf(name: string | number): number {
  const place = Object.hasOwn(alignments, name) ? alignments[name] : undefined;
  if (place !== undefined) return place;
  console.error(`[UIManager] alignment "${name}" is unknown; the control stays where it is`);
  return 0;
}
