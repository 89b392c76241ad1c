// Paints drafts of places, one picture after the other, with several threads each:
//   node tools/run.mjs art/places/preview.ts <folder> [width] [samples] [part of a file name …]
import { mkdirSync, writeFileSync } from "node:fs";
import { isMainThread, Worker, workerData } from "node:worker_threads";
import { stageOf, storeFilm } from "./paintPlace";
import { placePictures } from "./pictures";
import { Film } from "./trace/Film";
import { PathTracer } from "./trace/PathTracer";

const THREADS = 6;

/**
 * Sent to each worker as a copy, except that the two shared buffers refer to the same memory in
 * all threads.
 */
interface Draft {
  file: string;
  width: number;
  samples: number;
  memory: SharedArrayBuffer;
  nextRow: SharedArrayBuffer;
}

/** In a worker: traces rows that nobody has taken yet until all are done. */
function traceRows({ file, width, samples, memory, nextRow }: Draft): void {
  const picture = placePictures.find((one) => one.file === file)!;
  // The size must match the one in `main`, since both lay a film over the same memory. A width
  // divisible by 16 gives a whole number of rows.
  const film = new Film(width, (width * 9) / 16, memory);
  const tracer = new PathTracer(stageOf(picture.place.build, picture).scene);
  const counter = new Int32Array(nextRow);
  for (;;) {
    // Atomics.add returns the old value, so no two workers get the same row, and a fast worker
    // simply takes more rows.
    const row = Atomics.add(counter, 0, 1);
    if (row >= film.height) return;
    tracer.traceRow(film, row, samples);
  }
}

async function traceTogether(draft: Draft): Promise<void> {
  const threads = Array.from({ length: THREADS }, () => {
    const worker = new Worker(new URL(import.meta.url), { workerData: draft });
    // An error rejects before the exit event arrives, and the later resolve then has no effect.
    return new Promise<void>((resolve, reject) => worker.on("error", reject).on("exit", () => resolve()));
  });
  await Promise.all(threads);
}

async function main(): Promise<void> {
  const [folder = "drafts", width = "640", samples = "16", ...names] = process.argv.slice(2);
  mkdirSync(folder, { recursive: true });
  const height = (Number(width) * 9) / 16;
  for (const picture of placePictures) {
    const { file } = picture;
    // Without names all pictures are painted; otherwise one matching part of the file name is
    // enough.
    if (names.length > 0 && !names.some((name) => file.includes(name))) continue;
    const start = performance.now();
    const memory = new SharedArrayBuffer(Film.bytes(Number(width), height));
    // Holds one 32-bit row counter, which starts at zero for each picture.
    const nextRow = new SharedArrayBuffer(4);
    await traceTogether({ file, width: Number(width), samples: Number(samples), memory, nextRow });
    const traced = performance.now();
    // Reads what the workers traced, so this must wait until they have all exited.
    const film = new Film(Number(width), height, memory);
    writeFileSync(
      `${folder}/${file}.png`,
      await storeFilm(film, stageOf(picture.place.build, picture).grade),
    );
    const seconds = (from: number, to: number) => ((to - from) / 1000).toFixed(1);
    console.log(
      `${file}: traced ${seconds(start, traced)} s, developed ${seconds(traced, performance.now())} s`,
    );
  }
}

// Workers load this same module. Without the check, each of them would start `main` again.
if (isMainThread) await main();
else traceRows(workerData as Draft);
