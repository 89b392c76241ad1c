let isCovered = false;

/**
 * Sets whether the host page covers the screen. While the screen is covered, game frames are not drawn and do not wait
 * for the display.
 */
export function setScreenCovered(covered: boolean): void {
  isCovered = covered;
}

export function isScreenCovered(): boolean {
  return isCovered;
}

/**
 * Calls `callback` once, at the next display frame. While the screen is covered, the call does not wait for the
 * display.
 */
export function onNextFrame(callback: FrameRequestCallback): void {
  if (isCovered) setTimeout(() => callback(performance.now()));
  else requestAnimationFrame(callback);
}
