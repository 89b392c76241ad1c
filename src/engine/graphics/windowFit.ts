/** A picture that is shown scaled in the window. */
export interface ScaledScreen {
  width: number;
  height: number;
  keepRatio: boolean;
  canvas: HTMLCanvasElement;
  /** The picture's corner in the window. */
  x: number;
  y: number;
  /** Pixels of the game for each pixel of the window. */
  scaleFactorX: number;
  scaleFactorY: number;
}

/** Fits the picture into the middle of the window. */
export function fitIntoWindow(screen: ScaledScreen, windowWidth: number, windowHeight: number): void {
  let scaleX = windowWidth / screen.width;
  let scaleY = windowHeight / screen.height;
  if (screen.keepRatio) scaleX = scaleY = Math.min(scaleX, scaleY);
  screen.x = Math.floor((windowWidth - screen.width * scaleX) / 2);
  screen.y = Math.floor((windowHeight - screen.height * scaleY) / 2);
  screen.scaleFactorX = 1 / scaleX;
  screen.scaleFactorY = 1 / scaleY;
  const { style } = screen.canvas;
  style.left = wholePixels(screen.x);
  style.top = wholePixels(screen.y);
  style.width = wholePixels(screen.width * scaleX);
  style.height = wholePixels(screen.height * scaleY);
}

/** The nearest length of whole device pixels: between them the browser would blur the picture. */
function wholePixels(length: number): string {
  return `${Math.round(length * devicePixelRatio) / devicePixelRatio}px`;
}
