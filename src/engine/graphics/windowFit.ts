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
  let [width, height] = [windowWidth, windowHeight];
  if (screen.keepRatio) {
    // Whichever side fills the window does so exactly, not up to a rounding error.
    width = Math.min(width, (windowHeight * screen.width) / screen.height);
    height = Math.min(height, (windowWidth * screen.height) / screen.width);
  }
  screen.x = Math.floor((windowWidth - width) / 2);
  screen.y = Math.floor((windowHeight - height) / 2);
  screen.scaleFactorX = screen.width / width;
  screen.scaleFactorY = screen.height / height;
  const { style } = screen.canvas;
  style.left = roundToDevicePixels(screen.x);
  style.top = roundToDevicePixels(screen.y);
  style.width = roundToDevicePixels(width);
  style.height = roundToDevicePixels(height);
}

/** The nearest length of whole device pixels: between them the browser would blur the picture. */
function roundToDevicePixels(length: number): string {
  return `${Math.round(length * devicePixelRatio) / devicePixelRatio}px`;
}
