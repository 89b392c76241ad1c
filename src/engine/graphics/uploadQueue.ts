import { isScreenCovered, onNextFrame } from "./nextFrame";

/** So much of a frame may go to pictures that are handed to the GPU. */
const MILLISECONDS_A_FRAME = 8;

const waiting: (() => void)[] = [];

/** Hands over one strip of a picture after the other, a few in each frame. Resolves after the last. */
export function uploadInTurns(strips: (() => void)[]): Promise<void> {
  return new Promise((resolve) => {
    if (waiting.length === 0) onNextFrame(serve);
    waiting.push(...strips, resolve);
  });
}

function serve(): void {
  const end = isScreenCovered() ? Number.POSITIVE_INFINITY : performance.now() + MILLISECONDS_A_FRAME;
  do waiting.shift()?.();
  while (waiting.length > 0 && performance.now() < end);
  if (waiting.length > 0) onNextFrame(serve);
}
