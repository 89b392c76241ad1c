import { createHash } from "node:crypto";
import { existsSync, readFileSync, writeFileSync } from "node:fs";
import type { PictureJob } from "../../art/PictureJob";
import { bundleForNode } from "../bundleForNode.mjs";

export const picturesFolder = "public/resources/Graphics";
const recordFile = "art/painted.json";

interface PaintedPicture {
  /** Fingerprint of the code and inputs from which the picture was painted. */
  readonly from: string;
  /** Hash of the painted file. */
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
 * Returns a hash of a painter's code and the project's files that it imports. Comments and formatting do not change the
 * hash, but another version of the bundler can. So package.json requires an exact version of the bundler.
 */
function hashPainter(painter: string): Promise<string> {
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

/** Returns a hash of the painter's code, settings and input files. Input files that do not exist yet count as empty. */
export async function fingerprintOf(job: PictureJob): Promise<string> {
  const inputs = (job.inputs ?? []).map((file) => (existsSync(file) ? readFileSync(file) : ""));
  return hashContents(await hashPainter(job.painter), JSON.stringify(job.settings ?? null), ...inputs);
}

function readRecord(): PaintedRecord {
  return existsSync(recordFile) ? (JSON.parse(readFileSync(recordFile, "utf8")) as PaintedRecord) : {};
}

/**
 * Stores the fingerprint `from` for the job's pictures, so that they count as up to date. Reads the stored record
 * first, because another process may have changed it.
 */
export function recordAsPainted(job: PictureJob, from: string): void {
  const record = readRecord();
  for (const file of job.files) {
    record[file] = { from, picture: hashContents(readFileSync(`${picturesFolder}/${file}`)) };
  }
  const sorted = Object.fromEntries(Object.entries(record).sort(([a], [b]) => (a < b ? -1 : 1)));
  writeFileSync(recordFile, `${JSON.stringify(sorted, null, 2)}\n`);
}

type PaintReason = "missing" | "out of date" | "changed by hand";

/** Returns why the job's pictures must be painted again, or null if they are up to date. */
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
