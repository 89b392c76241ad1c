import { isScreenCovered, onNextFrame } from "./nextFrame";

/** Time per frame in which uploads to the GPU may start. */
const UPLOAD_BUDGET_MS = 8;

const queue: (() => void)[] = [];

/** Runs the uploads in order, over several frames if necessary. Resolves after the last one. */
export function queueUploads(uploads: (() => void)[]): Promise<void> {
  return new Promise((resolve) => {
    if (queue.length === 0) onNextFrame(runUploads);
    queue.push(...uploads, resolve);
  });
}

function runUploads(): void {
  const end = isScreenCovered() ? Number.POSITIVE_INFINITY : performance.now() + UPLOAD_BUDGET_MS;
  do queue.shift()?.();
  while (queue.length > 0 && performance.now() < end);
  if (queue.length > 0) onNextFrame(runUploads);
}
