let isCovered = false;

/**
 * Sets whether the host page covers the screen. If so, game frames are not drawn and do not wait for the display, which
 * shortens the start-up.
 */
export function setScreenCovered(covered: boolean): void {
  isCovered = covered;
}

export function isScreenCovered(): boolean {
  return isCovered;
}

/** Calls `callback` at the next display frame, or as soon as possible while the host page covers the screen. */
export function onNextFrame(callback: FrameRequestCallback): void {
  if (isCovered) setTimeout(() => callback(performance.now()));
  else requestAnimationFrame(callback);
}
