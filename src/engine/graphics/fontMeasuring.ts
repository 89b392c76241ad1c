export interface FontMetrics {
  /** Distance from the top of a line to its baseline. */
  ascent: number;
  height: number;
}

/** Generic font that replaces a missing font family. Families that are not listed fall back to "sans-serif". */
const FALLBACKS: Record<string, string> = {
  "Times New Roman": "serif",
  Tallys: "serif",
  Courier: "monospace",
};

/**
 * Share of the em square above the baseline, by font family. Copied from the font files, because browsers report only
 * the ascent of the line. The game's style sheet declares Rubik at 110 % as "Verdana".
 */
const ASCENT_SHARES: Record<string, number> = {
  "Rubik-Regular": 935 / 1185,
  Verdana: (1.1 * 935) / 1185,
  Tallys: 1016 / 1361,
  "Times New Roman": 1420 / 1862,
};

let surface: CanvasRenderingContext2D | undefined;
let surfaceFont = "";

/** Turns off the rounding of letter widths, so that a text has the same length on every device. */
export function withGeometricPrecision(surface: CanvasRenderingContext2D): CanvasRenderingContext2D {
  surface.textRendering = "geometricPrecision";
  return surface;
}

/** Returns a canvas context for measuring texts. Setting a font is slow, so it is only set when it changes. */
function measuringSurface(font: string): CanvasRenderingContext2D {
  surface ??= withGeometricPrecision(document.createElement("canvas").getContext("2d")!);
  if (font !== surfaceFont) surface.font = surfaceFont = font;
  return surface;
}

/** Returns the width of a text in pixels, not rounded. */
export function measureWidth(font: string, text: string): number {
  return text === "" ? 0 : measuringSurface(font).measureText(text).width;
}

const metricsByFont = new Map<string, FontMetrics>();

/** Returns a font's metrics, rounded to whole pixels as browsers do for their own text. */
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
 * Returns the distance from the top of the em square to the baseline. Texts are positioned by their baseline, since the
 * canvas setting `textBaseline = "top"` differs between browsers.
 */
export function measureLetterAscent(family: string, size: number, { ascent, height }: FontMetrics): number {
  // Rounds to 1/64 of a pixel, as browsers do when they measure texts.
  return Math.round(64 * size * (ASCENT_SHARES[family] ?? ascent / height)) / 64;
}

/**
 * Clears cached metrics. Call it when fonts have loaded, because the cache contains the metrics of their fallback
 * fonts.
 */
export function clearFontMetrics(): void {
  metricsByFont.clear();
}

/** Returns a CSS font family with its fallback. */
export function withFallback(family: string): string {
  return `"${family}", ${FALLBACKS[family] ?? "sans-serif"}`;
}
