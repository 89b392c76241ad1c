/** A file that the page has asked for while the game's script was on its way. */
export interface PreloadedFile<Content> {
  file: string;
  loading: Promise<Content>;
}

/** If it is not there after so long, the line has lost it. */
const MIN_TIMEOUT_MS = 10_000;
/** No line is so slow; the phone has slept meanwhile. */
const MAX_TIMEOUT_MS = 60_000;

/** Null if it does not come: then it is read as any other. */
export function awaitPreloaded<Content>({ loading }: PreloadedFile<Content>): Promise<Content | null> {
  // The game's script is the largest of the first files. What came beside it needs no longer, however slow the line is.
  const durations = performance.getEntriesByType("resource").map(({ duration }) => duration);
  const patience = Math.min(Math.max(MIN_TIMEOUT_MS, ...durations), MAX_TIMEOUT_MS);
  const silence = new Promise<null>((resolve) => setTimeout(resolve, patience, null));
  return Promise.race([loading, silence]).catch(() => null);
}
