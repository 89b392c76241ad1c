/** A file that the page has asked for while the game's script was on its way. */
export interface EarlyFile<Content> {
  file: string;
  loading: Promise<Content>;
}

/** If it is not there after so long, the line has lost it. */
const LONGEST_WAIT_MS = 10_000;

/** Null if it does not come: then it is read as any other. */
export function awaitEarly<Content>({ loading }: EarlyFile<Content>): Promise<Content | null> {
  const patience = new Promise<null>((resolve) => setTimeout(resolve, LONGEST_WAIT_MS, null));
  return Promise.race([loading, patience]).catch(() => null);
}
