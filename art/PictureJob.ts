/**
 * Paints one or more picture files. `pictures.ts` lists the jobs of all painters, and `npm run pictures` runs each job
 * whose files are missing or out of date. A file is out of date if the job's `settings`, its `inputs`, the code of its
 * painter or the file itself have changed. The code includes all imported modules, but no comments. Each job uses one
 * core; there are as many parallel jobs as cores.
 */
export interface PictureJob {
  /** Painted files, relative to public/resources/Graphics, such as "Backgrounds/class.png". */
  readonly files: readonly string[];
  /** Path of the module that contains the painting code, such as "art/places/classroom.ts". */
  readonly painter: string;
  /** Values outside the painter's code that change the picture. They are compared as JSON. */
  readonly settings?: unknown;
  /** Paths of painted files that this job reads. The jobs of these files run first. */
  readonly inputs?: readonly string[];
  /** Returns the PNG files in the order of `files`. */
  paint(): Promise<readonly Uint8Array[]>;
}
