/** Alignments along one axis, by their names or numbers in descriptors. */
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

/** Returns the number of an alignment. Logs an error for an unknown name and returns 0. */
export function alignmentOf(name: string | number): number {
  const alignment = Object.hasOwn(alignments, name) ? alignments[name] : undefined;
  if (alignment !== undefined) return alignment;
  console.error(`[UIManager] alignment "${name}" is unknown; the control is not aligned`);
  return 0;
}
