import { isScreenCovered, onNextFrame } from "./nextFrame";

/** So much of a frame may go to pictures that are handed to the GPU. */
const UPLOAD_BUDGET_MS = 8;

const waiting: (() => void)[] = [];

/** Hands over one strip of a picture after the other, a few in each frame. Resolves after the last. */
export function queueUploads(strips: (() => void)[]): Promise<void> {
  return new Promise((resolve) => {
    if (waiting.length === 0) onNextFrame(runUploads);
    waiting.push(...strips, resolve);
  });
}

function runUploads(): void {
  const end = isScreenCovered() ? Number.POSITIVE_INFINITY : performance.now() + UPLOAD_BUDGET_MS;
  do waiting.shift()?.();
  while (waiting.length > 0 && performance.now() < end);
  if (waiting.length > 0) onNextFrame(runUploads);
}
