import { render, svgDocument } from "../../lib/svg";
import type { Picture } from "../trace/scene";

/** Renders an SVG drawing to a picture for a surface. `scale` is in pixels per unit of the drawing. */
export function drawing(width: number, height: number, content: string, scale = 1): Picture {
  const image = render(svgDocument(width, height, content), scale);
  const data = new Uint8Array(image.pixels);
  for (let i = 0; i < data.length; i += 4) {
    const cover = data[i + 3] / 255;
    if (cover > 0 && cover < 1) for (let c = i; c < i + 3; c++) data[c] = Math.min(255, data[c] / cover);
  }
  return { width: image.width, height: image.height, data };
}
