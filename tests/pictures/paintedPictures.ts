import { Bitmap } from "../../src/engine/graphics/Bitmap";
import { Color } from "../../src/engine/platform/Color";
import { Rect } from "../../src/engine/platform/Rect";

/** Paints hills and a sun in front of a vertical gradient. The picture fills the test screen. */
export function paintLandscape(top: Color, bottom: Color, hills: string): Bitmap {
  const bitmap = new Bitmap(640, 360, 1);
  bitmap.gradientFillRect(new Rect(0, 0, 640, 360), top, bottom, true);
  paintEllipses(bitmap, [
    ["rgb(255, 224, 150)", 480, 90, 40, 40],
    [hills, 160, 400, 320, 150],
    [hills, 520, 420, 300, 130],
  ]);
  return bitmap;
}

/** Paints a girl of 80 by 200 pixels. She has only one arm, so that the mirrored picture looks different. */
export function paintFigure(): Bitmap {
  const bitmap = new Bitmap(80, 200, 1);
  paintEllipses(bitmap, [
    ["rgb(70, 40, 40)", 40, 46, 27, 40],
    ["rgb(200, 60, 90)", 40, 140, 26, 62],
    ["rgb(240, 200, 175)", 40, 44, 18, 22],
    ["rgb(240, 200, 175)", 66, 110, 8, 34],
    ["rgb(40, 40, 60)", 34, 42, 3, 5],
    ["rgb(40, 40, 60)", 48, 42, 3, 5],
  ]);
  return bitmap;
}

/** Paints a horizontal gradient from black to white. */
export function paintMask(): Bitmap {
  const bitmap = new Bitmap(256, 64, 1);
  bitmap.gradientFillRect(new Rect(0, 0, 256, 64), Color.BLACK, Color.WHITE);
  return bitmap;
}

/**
 * Paints a picture from which frames and bars are built: a dark border with light corners around a transparent centre.
 */
export function paintSkin(): Bitmap {
  const bitmap = new Bitmap(48, 48, 1);
  bitmap.fillRect(0, 0, 48, 48, new Color(40, 50, 90));
  bitmap.clearRect(16, 16, 16, 16);
  for (const x of [2, 34]) for (const y of [2, 34]) bitmap.fillRect(x, y, 12, 12, new Color(250, 210, 120));
  return bitmap;
}

type Ellipse = [color: string, x: number, y: number, radiusX: number, radiusY: number];

function paintEllipses({ context }: Bitmap, ellipses: Ellipse[]): void {
  for (const [color, x, y, radiusX, radiusY] of ellipses) {
    context!.fillStyle = color;
    context!.beginPath();
    context!.ellipse(x, y, radiusX, radiusY, 0, 0, 2 * Math.PI);
    context!.fill();
  }
}
