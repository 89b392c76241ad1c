/**
 * One piece of painting work. Every painter exports a list of jobs; `pictures.ts` gathers them, and
 * `npm run pictures` paints those whose picture is missing or out of date.
 *
 * A picture counts as out of date when the code of its painter (the module and all that it imports, comments
 * aside), its `settings` or one of its `inputs` has changed. Each job runs on one core and as many jobs run
 * at once as there are cores, so a painter needs no threads of its own.
 */
export interface PictureJob {
  /** What it paints, below public/resources/Graphics: "Backgrounds/class.png". */
  readonly files: readonly string[];
  /** The module that paints, from the repository's root: "art/places/classroom.ts". */
  readonly painter: string;
  /** Numbers and names that decide the look but stand outside the painter's code; compared as JSON. */
  readonly settings?: unknown;
  /** Other files that are painted into this one, from the repository's root. They are painted first. */
  readonly inputs?: readonly string[];
  /** Gives the finished PNG files, in the order of `files`. */
  paint(): Promise<readonly Uint8Array[]>;
}
