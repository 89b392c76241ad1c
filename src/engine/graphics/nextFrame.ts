let isCovered = false;

/** While something lies over the whole screen nobody sees a frame: none is drawn, none waits for the display. */
export function setScreenCovered(covered: boolean): void {
  isCovered = covered;
}

export function isScreenCovered(): boolean {
  return isCovered;
}

/** Calls back when the next frame is to be made. */
export function onNextFrame(callback: FrameRequestCallback): void {
  if (isCovered) setTimeout(() => callback(performance.now()));
  else requestAnimationFrame(callback);
}
