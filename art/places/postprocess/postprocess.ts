import { Channel, type Film } from "../trace/Film";
import type { Rgb } from "../trace/scene";
import { brightness } from "../trace/srgb";
import { blur } from "./blur";
import { paintBrushStrokes } from "./brush";
import { drawContours } from "./contours";
import { drawLeaves } from "./leaves";
import { drawRain } from "./rain";
import { smoothLight } from "./smoothLight";

/** Settings that turn a traced film into a painting. */
export interface Grade {
  exposure: number;
  /** Limit for the light on a surface. 1 is about as bright as white paper. */
  brightest: number;
  /** Additional light on all surfaces. */
  ambient: Rgb;
  /** Colour of visible sunbeams, or null for none. */
  beams: Rgb | null;
  /** Factors for the red, green and blue of the whole picture. */
  tint: Rgb;
  saturation: number;
  /** Radius of the brush strokes in pixels, for a picture that is 1280 pixels wide. */
  brush: number;
  contours: number;
  /** Colour into which distant objects fade. Half of an object's colour is left at `hazeDistance` metres. */
  haze: Rgb;
  hazeDistance: number;
  /** Density of the rain outside, from 0 to 1. */
  rain: number;
}

const BRIGHT = 0.9;
/** Share of the sunlight that one metre of air scatters. */
const DUST = 0.012;

/**
 * Converts a film to 8-bit pixels. First applies light, air, glow and tone, then leaves, brush strokes, contours and
 * rain.
 */
export function postprocess(film: Film, grade: Grade): Uint8Array {
  const { width, height, scale } = film;
  // Replace NaN and Infinity, which the blur would spread over the whole picture.
  for (let i = 0; i < film.data.length; i++) if (!Number.isFinite(film.data[i])) film.data[i] = 0;
  let picture = composePicture(film, grade);
  addGlow(picture, film);
  applyTone(picture, grade);
  if (film.channelPlane(Channel.leaf).some((share) => share > 0)) picture = drawLeaves(picture, film);
  const radius = Math.max(1, Math.round(grade.brush * scale));
  picture = paintBrushStrokes(picture, width, height, radius, film.channelPlane(Channel.crisp));
  drawContours(picture, film, grade.contours);
  if (grade.rain > 0) drawRain(picture, film, grade.rain);
  return Uint8Array.from(picture, (value) => Math.max(0, Math.min(255, Math.round(value * 255))));
}

function composePicture(
  film: Film,
  { exposure, brightest, ambient, beams, haze, hazeDistance }: Grade,
): Float32Array {
  const { width, height, data, scale } = film;
  const light = smoothLight(film, ambient);
  compressHighlights(light, brightest / exposure);
  const dust = new Float32Array(light.length);
  if (beams) {
    film.channelPlane(Channel.air).forEach((metres, i) => {
      for (let c = 0; c < 3; c++) dust[i * 3 + c] = metres * DUST * beams[c];
    });
  }
  const air = beams ? blur(dust, width, height, Math.max(1, Math.round(8 * scale))) : dust;
  for (let i = 0; i < width * height; i++) {
    const pixel = i * Channel.SIZE;
    const clear = 0.5 ** (data[pixel + Channel.depth] / hazeDistance);
    const kept = data[pixel + Channel.outside] > 0.5 ? 1 : clear;
    for (let c = 0; c < 3; c++) {
      const own = data[pixel + Channel.color + c] * light[i * 3 + c] + data[pixel + Channel.glow + c];
      light[i * 3 + c] = (own * kept + haze[c] * (1 - kept) + air[i * 3 + c]) * exposure;
    }
  }
  return light;
}

/**
 * Compresses light above half of `brightest` and makes it paler. Otherwise the red of a lamp would be clipped before
 * its green, so that skin turns yellow and white objects lose their shape.
 */
function compressHighlights(light: Float32Array, brightest: number): void {
  const half = brightest / 2;
  for (let i = 0; i < light.length; i += 3) {
    const strongest = Math.max(light[i], light[i + 1], light[i + 2]);
    for (let c = 0; c < 3; c++) {
      const strength = (light[i + c] + strongest) / 2;
      if (strength > half) light[i + c] *= (brightest - half * Math.exp(1 - strength / half)) / strength;
    }
  }
}

/** Adds a narrow and a wide glow around bright areas. */
function addGlow(picture: Float32Array, { width, height, scale }: Film): void {
  const bright = picture.map((value) => Math.min(6, Math.max(0, value - BRIGHT)));
  const narrow = blur(bright, width, height, Math.max(1, Math.round(10 * scale)));
  const wide = blur(bright, width, height, Math.max(1, Math.round(44 * scale)));
  for (let i = 0; i < picture.length; i++) picture[i] += narrow[i] * 0.12 + wide[i] * 0.17;
}

function applyTone(picture: Float32Array, { tint, saturation }: Grade): void {
  const curve = (value: number) =>
    Math.max(0, Math.min(1, ((value * (1 + value / 7)) / (1 + value * 0.55)) * 1.16)) ** (1 / 2.35);
  for (let i = 0; i < picture.length; i += 3) {
    const red = curve(picture[i] * tint[0]);
    const green = curve(picture[i + 1] * tint[1]);
    const blue = curve(picture[i + 2] * tint[2]);
    const grey = brightness(red, green, blue);
    picture[i] = grey + (red - grey) * saturation;
    picture[i + 1] = grey + (green - grey) * saturation;
    picture[i + 2] = grey + (blue - grey) * saturation;
  }
}
