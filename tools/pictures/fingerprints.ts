import { createHash } from "node:crypto";
import { existsSync, readFileSync, writeFileSync } from "node:fs";
import type { PictureJob } from "../../art/PictureJob";
import { bundleForNode } from "../bundleForNode.mjs";

export const picturesFolder = "public/resources/Graphics";
const recordFile = "art/painted.json";

/** What a picture was painted from, and what came out; both as hashes. */
interface PaintedPicture {
  readonly from: string;
  readonly picture: string;
}
type PaintedRecord = Record<string, PaintedPicture>;

const hashContents = (...contents: (string | Uint8Array)[]): string => {
  const hash = createHash("sha256");
  for (const content of contents) hash.update(content);
  return hash.digest("hex").slice(0, 20);
};

const painterHashes = new Map<string, Promise<string>>();

/**
 * Hash of a painter's code with everything it imports; comments and layout do not count. Another version of the bundler
 * writes other code, so package.json names one of its own for these tools, whatever Vite brings.
 */
function painterHash(painter: string): Promise<string> {
  let hash = painterHashes.get(painter);
  if (!hash) {
    hash = bundleMinified(painter).then((code) => hashContents(code));
    painterHashes.set(painter, hash);
  }
  return hash;
}

async function bundleMinified(painter: string): Promise<string> {
  const bundle = await bundleForNode(painter);
  const { output } = await bundle.generate({ format: "esm", minify: true });
  return output.map((part) => (part.type === "chunk" ? part.code : "")).join("");
}

/** What the job's pictures should have been painted from. Inputs that do not exist yet count as empty. */
export async function fingerprintOf(job: PictureJob): Promise<string> {
  const inputs = (job.inputs ?? []).map((file) => (existsSync(file) ? readFileSync(file) : ""));
  return hashContents(await painterHash(job.painter), JSON.stringify(job.settings ?? null), ...inputs);
}

function readRecord(): PaintedRecord {
  return existsSync(recordFile) ? (JSON.parse(readFileSync(recordFile, "utf8")) as PaintedRecord) : {};
}

/** Notes what a job's pictures were painted from. Reads the record anew, since several paints may run at once. */
export function recordAsPainted(job: PictureJob, from: string): void {
  const record = readRecord();
  for (const file of job.files) {
    record[file] = { from, picture: hashContents(readFileSync(`${picturesFolder}/${file}`)) };
  }
  const sorted = Object.fromEntries(Object.entries(record).sort(([a], [b]) => (a < b ? -1 : 1)));
  writeFileSync(recordFile, `${JSON.stringify(sorted, null, 2)}\n`);
}

type PaintReason = "missing" | "out of date" | "changed by hand";

/** Why the job has to be painted (again), or null when its pictures are as the painter would make them. */
export async function findReasonToPaint(job: PictureJob): Promise<PaintReason | null> {
  const record = readRecord();
  const from = await fingerprintOf(job);
  for (const file of job.files) {
    const path = `${picturesFolder}/${file}`;
    if (!existsSync(path)) return "missing";
    if (record[file]?.from !== from) return "out of date";
    if (record[file].picture !== hashContents(readFileSync(path))) return "changed by hand";
  }
  return null;
}
