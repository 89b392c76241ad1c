/*
 * Paints rain over a finished picture, in place. The film supplies the depth, the normals and the
 * amount of open air per pixel, which keep rain out of rooms. Rings come first, then streaks, and
 * both draw from one generator with a fixed seed, so the same film gives the same rain.
 */
import { seededRandom } from "../../lib/seededRandom";
import { Channel, type Film } from "../trace/Film";
import { AIR_REACH } from "../trace/PathTracer";

/** How many pixels a drop moves to the left while it falls by one pixel. */
const SLANT = 0.14;

interface Streak {
  x: number;
  y: number;
  length: number;
  thickness: number;
  light: number;
}

/**
 * Draws rain: slanted streaks where the film contains open air, and small rings on level ground. Near streaks are long,
 * distant streaks short and more frequent.
 */
export function drawRain(picture: Float32Array, film: Film, strength: number): void {
  const { width, height, scale } = film;
  const air = film.channelPlane(Channel.air);
  const random = seededRandom(1234);
  // A rejected ring uses two random numbers and an accepted one three. A change to the rings
  // therefore also moves the streaks.
  for (let i = 0; i < 420 * strength; i++) drawRipple(picture, film, air, random);
  for (let i = 0; i < 3600 * strength; i++) {
    // Distances run from 2 to 26, and the square root favours the far ones.
    const distance = 2 + 24 * Math.sqrt(random());
    const length = Math.min(110, 420 / distance) * (0.6 + 0.8 * random()) * scale;
    const streak = {
      length,
      x: random() * (width + 80 * scale),
      y: random() * (height + length) - length,
      thickness: Math.max(0.9, 5 / distance) * scale,
      light: 0.1 + 0.3 * random(),
    };
    // Streaks may start above the picture or beyond its right edge, because they move down and to
    // the left. Otherwise those borders would get less rain.
    drawStreak(picture, film, air, streak);
  }
}

function lighten(picture: Float32Array, pixel: number, share: number): void {
  // Blends towards a pale, slightly blue grey instead of adding light, so overlapping drops cannot
  // burn out.
  for (let c = 0; c < 3; c++) picture[pixel * 3 + c] += (0.9 + 0.03 * c - picture[pixel * 3 + c]) * share;
}

function drawStreak(picture: Float32Array, film: Film, air: Float32Array, streak: Streak): void {
  const { width, height } = film;
  const reach = Math.max(1, streak.thickness);
  for (let down = 0; down < streak.length; down++) {
    const y = Math.round(streak.y + down);
    if (y < 0 || y >= height) continue;
    const middle = streak.x - down * SLANT;
    const fade = Math.sin((Math.PI * (down + 0.5)) / streak.length) * streak.light;
    for (let x = Math.max(0, Math.floor(middle - reach)); x <= Math.min(width - 1, middle + reach); x++) {
      // Gives soft sides: a streak of thickness 1 covers a pixel at its middle fully and one half
      // a pixel away by half.
      const cover = Math.max(0, Math.min(1, streak.thickness / 2 + 0.5 - Math.abs(x - middle)));
      lighten(picture, y * width + x, cover * fade * Math.min(1, air[y * width + x] / 4));
    }
  }
}

function drawRipple(picture: Float32Array, film: Film, air: Float32Array, random: () => number): void {
  const { width, height, data, scale } = film;
  const x = Math.floor(random() * width);
  const y = Math.floor((0.45 + 0.55 * random()) * height);
  const pixel = y * width + x;
  const depth = data[pixel * Channel.SIZE + Channel.depth];
  const isLevel = data[pixel * Channel.SIZE + Channel.normal + 1] > 0.95;
  // Most of the way to the ground must lie in open air, up to the reach that the film records.
  const isOpen = air[pixel] > 0.8 * Math.min(depth, AIR_REACH);
  if (!isLevel || !isOpen || depth > 20) return;
  const radius = ((22 + 34 * random()) / depth) * scale;
  for (let step = 0; step < 40; step++) {
    const angle = (step / 40) * 2 * Math.PI;
    const column = Math.round(x + Math.cos(angle) * radius);
    // Flattens the ring with distance: its height is half its width at depth 3, but 0.15 of it at
    // depth 10.
    const row = Math.round(y + (Math.sin(angle) * radius * 1.5) / Math.max(3, depth));
    if (column >= 0 && column < width && row >= 0 && row < height)
      lighten(picture, row * width + column, 0.2);
  }
}
