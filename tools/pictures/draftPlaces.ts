// Paints small previews of backgrounds into .cache/drafts, to check changes in art/places. Uses all CPU cores.
//   node tools/run.mjs tools/pictures/draftPlaces.ts [--width 640] [--samples 16] [part of a file name …]
import { mkdirSync, writeFileSync } from "node:fs";
import { availableParallelism } from "node:os";
import { parseArgs } from "node:util";
import { isMainThread, Worker, workerData } from "node:worker_threads";
import { buildStage, filmToPng } from "../../art/places/paintPlace";
import { placePictures } from "../../art/places/pictures";
import { Film } from "../../art/places/trace/Film";
import { PathTracer } from "../../art/places/trace/PathTracer";

const folder = ".cache/drafts";

interface Draft {
  file: string;
  width: number;
  height: number;
  samples: number;
  /** Pixels of the preview. All worker threads write to this memory. */
  memory: SharedArrayBuffer;
  /** Contains the index of the next row that no thread has started yet. */
  nextRow: SharedArrayBuffer;
}

const buildStageOf = (file: string) => {
  const picture = placePictures.find((candidate) => candidate.file === file)!;
  return buildStage(picture.place.build, picture);
};

/** Runs in each worker. Traces one row of pixels after another until all rows are done. */
function traceRows({ file, width, height, samples, memory, nextRow }: Draft): void {
  const film = new Film(width, height, memory);
  const tracer = new PathTracer(buildStageOf(file).scene);
  const counter = new Int32Array(nextRow);
  for (;;) {
    const row = Atomics.add(counter, 0, 1);
    if (row >= height) return;
    tracer.traceRow(film, row, samples);
  }
}

async function traceInWorkers(draft: Draft): Promise<void> {
  const threads = Array.from({ length: availableParallelism() }, () => {
    const worker = new Worker(new URL(import.meta.url), { workerData: draft });
    return new Promise<void>((resolve, reject) => worker.on("error", reject).on("exit", () => resolve()));
  });
  await Promise.all(threads);
}

async function draftPlace(file: string, width: number, samples: number): Promise<void> {
  const height = (width * 9) / 16;
  const memory = new SharedArrayBuffer(Film.byteSize(width, height));
  await traceInWorkers({ file, width, height, samples, memory, nextRow: new SharedArrayBuffer(4) });
  const target = `${folder}/${file}.png`;
  writeFileSync(target, await filmToPng(new Film(width, height, memory), buildStageOf(file).grade));
  console.log(target);
}

async function draftMatchingPlaces(): Promise<void> {
  const { values, positionals: names } = parseArgs({
    allowPositionals: true,
    options: { width: { type: "string", default: "640" }, samples: { type: "string", default: "16" } },
  });
  mkdirSync(folder, { recursive: true });
  for (const { file } of placePictures) {
    if (names.length > 0 && !names.some((name) => file.includes(name))) continue;
    await draftPlace(file, Number(values.width), Number(values.samples));
  }
}

if (isMainThread) await draftMatchingPlaces();
else traceRows(workerData as Draft);
