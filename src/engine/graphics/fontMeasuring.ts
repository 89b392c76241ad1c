export interface FontMetrics {
  /** Distance from the top of a line to its baseline. */
  ascent: number;
  height: number;
}

/** What stands in for a face that is not there; where nothing is named, the platform's usual one. */
const FALLBACKS: Record<string, string> = {
  "Times New Roman": "serif",
  Tallys: "serif",
  Courier: "monospace",
};

/**
 * How much of a letter's square lies above its baseline. The game's own faces say so apart from the height of their
 * lines, and no browser tells. Verdana stands for a face that is enlarged.
 */
const ASCENT_SHARES: Record<string, number> = {
  "Rubik-Regular": 935 / 1185,
  Verdana: (1.1 * 935) / 1185,
  Tallys: 1016 / 1361,
  "Times New Roman": 1420 / 1862,
};

let surface: CanvasRenderingContext2D | undefined;
let surfaceFont = "";

/** Letters stand where the font wants them, so that lines are as long on every device. */
export function withGeometricPrecision(surface: CanvasRenderingContext2D): CanvasRenderingContext2D {
  surface.textRendering = "geometricPrecision";
  return surface;
}

/** A canvas that nothing is drawn on. Setting a font is slow, so it happens only when another one is measured. */
function measuringSurface(font: string): CanvasRenderingContext2D {
  surface ??= withGeometricPrecision(document.createElement("canvas").getContext("2d")!);
  if (font !== surfaceFont) surface.font = surfaceFont = font;
  return surface;
}

/** Width in pixels, not rounded. */
export function measureWidth(font: string, text: string): number {
  return text === "" ? 0 : measuringSurface(font).measureText(text).width;
}

const metricsByFont = new Map<string, FontMetrics>();

/** Whole pixels, as the platform sets its own lines. */
export function measureMetrics(font: string): FontMetrics {
  let metrics = metricsByFont.get(font);
  if (!metrics) {
    const { fontBoundingBoxAscent, fontBoundingBoxDescent } = measuringSurface(font).measureText("hg");
    const ascent = Math.round(fontBoundingBoxAscent);
    metrics = { ascent, height: ascent + Math.round(fontBoundingBoxDescent) };
    metricsByFont.set(font, metrics);
  }
  return metrics;
}

/**
 * Distance from the top of the letters' square to the baseline. Every browser has a "top" of its own to write from;
 * the baseline is the same in all of them.
 */
export function measureLetterAscent(family: string, size: number, { ascent, height }: FontMetrics): number {
  // Browsers count lengths of text in sixty-fourths of a pixel.
  return Math.round(64 * size * (ASCENT_SHARES[family] ?? ascent / height)) / 64;
}

/** To be called when faces have loaded, since others stood in for them. */
export function clearFontMetrics(): void {
  metricsByFont.clear();
}

/** A family name with the faces that stand in for it. */
export function withFallback(family: string): string {
  return `"${family}", ${FALLBACKS[family] ?? "sans-serif"}`;
}
