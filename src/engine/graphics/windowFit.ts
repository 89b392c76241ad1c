/** A canvas that is scaled to the size of the window. */
export interface ScaledScreen {
  width: number;
  height: number;
  keepRatio: boolean;
  canvas: HTMLCanvasElement;
  /** Position of the canvas in the window, in CSS pixels. */
  x: number;
  y: number;
  /** Game pixels per CSS pixel. */
  scaleFactorX: number;
  scaleFactorY: number;
}

/** Scales the canvas to fit into the window and centres it. */
export function fitIntoWindow(screen: ScaledScreen, windowWidth: number, windowHeight: number): void {
  let [width, height] = [windowWidth, windowHeight];
  if (screen.keepRatio) {
    // Shortens the side that is too long for the ratio. The other side keeps the window's exact length.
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

/** Returns a CSS length rounded to whole device pixels; with fractions the browser would blur the canvas. */
function roundToDevicePixels(length: number): string {
  return `${Math.round(length * devicePixelRatio) / devicePixelRatio}px`;
}
