// Paints all pictures that are missing, out of date or changed by hand, on all CPU cores:
//   npm run pictures [part of a file name …]
//   npm run pictures -- --accept [part of a file name …]
// With --accept, the current pictures count as up to date. Use it after a change that does not affect the pictures, or
// after you have edited a picture by hand.
import { mkdirSync, writeFileSync } from "node:fs";
import { availableParallelism } from "node:os";
import path from "node:path";
import { isMainThread, parentPort, Worker } from "node:worker_threads";
import type { PictureJob } from "../../art/PictureJob";
import { pictureJobs } from "../../art/pictures";
import { findReasonToPaint, fingerprintOf, picturesFolder, recordAsPainted } from "./fingerprints";

/** Runs in each worker. Receives indexes of `pictureJobs`, paints these jobs, and sends back the PNG files. */
function paintRequestedJobs(): void {
  parentPort!.on("message", async (index: number) => {
    parentPort!.postMessage(await pictureJobs[index]!.paint());
  });
}

const startWorker = () => new Worker(new URL(import.meta.url), { execArgv: ["--enable-source-maps"] });

function paintInWorker(worker: Worker, job: PictureJob): Promise<readonly Uint8Array[]> {
  return new Promise((resolve, reject) => {
    worker.removeAllListeners().once("message", resolve).once("error", reject);
    worker.postMessage(pictureJobs.indexOf(job));
  });
}

async function paintAndSave(worker: Worker, job: PictureJob): Promise<void> {
  const from = await fingerprintOf(job);
  const start = performance.now();
  const pictures = await paintInWorker(worker, job);
  job.files.forEach((file, i) => {
    const target = path.join(picturesFolder, file);
    mkdirSync(path.dirname(target), { recursive: true });
    writeFileSync(target, pictures[i]!);
  });
  recordAsPainted(job, from);
  const kilobytes = Math.round(pictures.reduce((sum, picture) => sum + picture.length, 0) / 1024);
  console.log(
    `${job.files.join(", ")}  ${kilobytes} KB, ${((performance.now() - start) / 1000).toFixed(1)} s`,
  );
}

/** Paints all jobs in parallel, one on each CPU core. Returns the jobs that failed. */
async function paintAll(jobs: readonly PictureJob[]): Promise<PictureJob[]> {
  const waiting = [...jobs];
  const failed: PictureJob[] = [];
  const paintWaitingJobs = async (): Promise<void> => {
    let worker = startWorker();
    for (let job = waiting.shift(); job; job = waiting.shift()) {
      try {
        await paintAndSave(worker, job);
      } catch (error) {
        console.error(`${job.files.join(", ")}: not painted:`, error);
        failed.push(job);
        await worker.terminate();
        worker = startWorker();
      }
    }
    await worker.terminate();
  };
  await Promise.all(Array.from({ length: Math.min(availableParallelism(), jobs.length) }, paintWaitingJobs));
  return failed;
}

/** Paints all outdated pictures. A picture that contains other pictures is painted after them. */
async function paintOutdated(jobs: readonly PictureJob[]): Promise<void> {
  const failed = new Set<PictureJob>();
  for (;;) {
    const reasons = await Promise.all(jobs.map(findReasonToPaint));
    const outdated = jobs.filter((job, i) => reasons[i] && !failed.has(job));
    if (outdated.length === 0) break;
    const unfinished = new Set(
      outdated.flatMap((job) => job.files.map((file) => `${picturesFolder}/${file}`)),
    );
    const ready = outdated.filter((job) => !job.inputs?.some((file) => unfinished.has(file)));
    if (ready.length === 0)
      throw new Error("some pictures need each other as input, so none of them can be painted first");
    for (const job of await paintAll(ready)) failed.add(job);
  }
  if (failed.size > 0) process.exitCode = 1;
  else console.log("All these pictures are up to date.");
}

async function paintOrAccept(): Promise<void> {
  const names = process.argv.slice(2).filter((argument) => !argument.startsWith("--"));
  const jobs = pictureJobs.filter(
    ({ files }) => names.length === 0 || files.some((file) => names.some((name) => file.includes(name))),
  );
  if (jobs.length === 0) {
    console.error(
      `No picture has ${names.join(" or ")} in its file name; art/pictures.ts lists all pictures.`,
    );
    process.exitCode = 1;
  }
  if (process.argv.includes("--accept")) {
    for (const job of jobs) recordAsPainted(job, await fingerprintOf(job));
  } else if (jobs.length > 0) {
    await paintOutdated(jobs);
  }
}

if (isMainThread) await paintOrAccept();
else paintRequestedJobs();
