import { render, svgDocument } from "../../lib/svg";
import type { Picture } from "../trace/scene";

/** Paints an SVG drawing as a picture to be laid on a surface, `scale` pixels for each of its units. */
export function drawing(width: number, height: number, content: string, scale = 1): Picture {
  const image = render(svgDocument(width, height, content), scale);
  const data = new Uint8Array(image.pixels);
  for (let i = 0; i < data.length; i += 4) {
    const cover = data[i + 3] / 255;
    if (cover > 0 && cover < 1) for (let c = i; c < i + 3; c++) data[c] = Math.min(255, data[c] / cover);
  }
  return { width: image.width, height: image.height, data };
}
