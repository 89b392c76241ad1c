import { normalize } from "./vector2";

/** A point on a curve. The curve is smooth at this point unless `corner` is set. */
export interface CurvePoint {
  readonly x: number;
  readonly y: number;
  readonly corner?: boolean;
  /**
   * How far the curve from the previous point to this one bulges: to the left of its direction if positive, to the
   * right if negative.
   */
  readonly bow?: number;
}

/**
 * Points on a curve, or their short form, in which "10,20" is a smooth point, "10,20*" a corner, and "10,20*3" a corner
 * with a `bow` of 3.
 */
export type Points = string | readonly CurvePoint[];

type Cubic = readonly [x1: number, y1: number, x2: number, y2: number, x: number, y: number];

interface Vector {
  readonly x: number;
  readonly y: number;
}

const shortForm = /^(-?[\d.]+(?:e-?\d+)?),(-?[\d.]+(?:e-?\d+)?)(\*(-?[\d.]+)?)?$/;

/** Parses the short form of a list of points. Throws if a point is malformed. */
export function toPoints(points: Points): readonly CurvePoint[] {
  if (typeof points !== "string") return points;
  return points
    .trim()
    .split(/\s+/)
    .map((text) => {
      const [, x, y, corner, bow] = shortForm.exec(text) ?? [];
      if (x === undefined) throw new Error(`not a point: "${text}"`);
      return { x: Number(x), y: Number(y), corner: corner !== undefined, bow: bow ? Number(bow) : undefined };
    });
}

/** Changes the position of every point. Keeps `corner` and `bow`. */
export function mapPoints(points: Points, change: (x: number, y: number) => [number, number]): CurvePoint[] {
  return toPoints(points).map((point) => {
    const [x, y] = change(point.x, point.y);
    return { ...point, x, y };
  });
}

export const round = (value: number): number => Math.round(value * 10) / 10;

function direction(from: Vector, to: Vector): Vector {
  const [x, y] = normalize(to.x - from.x, to.y - from.y);
  return { x, y };
}

/** Returns the part of a curve from `b` to `c`. Their neighbours `a` and `e` determine the slope at smooth points. */
function curveSegment(
  a: CurvePoint,
  b: CurvePoint,
  c: CurvePoint,
  e: CurvePoint,
  sharpB: boolean,
  sharpC: boolean,
): Cubic {
  if (c.bow !== undefined) return bowedSegment(b, c, c.bow);
  const third = Math.hypot(c.x - b.x, c.y - b.y) / 3;
  const leave = direction(sharpB ? b : a, c);
  const arrive = direction(b, sharpC ? c : e);
  let x1 = b.x + leave.x * third;
  let y1 = b.y + leave.y * third;
  let x2 = c.x - arrive.x * third;
  let y2 = c.y - arrive.y * third;
  // A corner has no slope of its own: its control point lies halfway to the control point of the other end.
  if (sharpB) [x1, y1] = [(b.x + x2) / 2, (b.y + y2) / 2];
  if (sharpC) [x2, y2] = [(c.x + x1) / 2, (c.y + y1) / 2];
  return [x1, y1, x2, y2, c.x, c.y];
}

function bowedSegment(b: CurvePoint, c: CurvePoint, bow: number): Cubic {
  const way = direction(b, c);
  const x = (b.x + c.x) / 2 + way.y * bow * 2;
  const y = (b.y + c.y) / 2 - way.x * bow * 2;
  return [
    b.x + ((x - b.x) * 2) / 3,
    b.y + ((y - b.y) * 2) / 3,
    c.x + ((x - c.x) * 2) / 3,
    c.y + ((y - c.y) * 2) / 3,
    c.x,
    c.y,
  ];
}

function curveSegments(points: readonly CurvePoint[], closed: boolean): Cubic[] {
  const count = points.length;
  const at = (index: number): CurvePoint =>
    closed ? points[(index + count) % count]! : points[Math.max(0, Math.min(count - 1, index))]!;
  const last = closed ? count : count - 1;
  return Array.from({ length: last }, (_, i) => {
    const b = at(i);
    const c = at(i + 1);
    const sharpB = b.corner === true || (!closed && i === 0);
    const sharpC = c.corner === true || (!closed && i === last - 1);
    return curveSegment(at(i - 1), b, c, at(i + 2), sharpB, sharpC);
  });
}

/** Returns the SVG path data of a curve through the points. */
export function curvePath(points: Points, closed = true): string {
  const list = toPoints(points);
  const [first] = list;
  const way = curveSegments(list, closed).map((cubic) => `C${cubic.map(round).join(" ")}`);
  return `M${round(first!.x)} ${round(first!.y)}${way.join("")}${closed ? "Z" : ""}`;
}

/** Returns points along an open curve. `perPart` is their number between two neighbouring `points`. */
export function sampleCurve(points: Points, perPart = 10): Vector[] {
  const list = toPoints(points);
  let { x, y } = list[0]!;
  const samples: Vector[] = [{ x, y }];
  for (const [x1, y1, x2, y2, endX, endY] of curveSegments(list, false)) {
    for (let step = 1; step <= perPart; step++) {
      const t = step / perPart;
      samples.push({ x: cubicAt(x, x1, x2, endX, t), y: cubicAt(y, y1, y2, endY, t) });
    }
    [x, y] = [endX, endY];
  }
  return samples;
}

function cubicAt(a: number, b: number, c: number, d: number, t: number): number {
  const u = 1 - t;
  return u * u * u * a + 3 * u * u * t * b + 3 * u * t * t * c + t * t * t * d;
}

/**
 * How the width of a brush stroke changes. `start` and `end` are the widths at its ends, as shares of the full width;
 * `peak` is the position of the full width along the stroke, from 0 to 1.
 */
export interface InkShape {
  readonly start?: number;
  readonly end?: number;
  readonly peak?: number;
}

/** Returns the SVG path data of a brush stroke along an open curve. The stroke is thickest at `peak`. */
export function inkStrokePath(
  points: Points,
  width: number,
  { start = 0, end = 0, peak = 0.5 }: InkShape = {},
): string {
  const samples = sampleCurve(points);
  const lengths = [0];
  for (let i = 1; i < samples.length; i++) {
    lengths.push(
      lengths[i - 1]! + Math.hypot(samples[i]!.x - samples[i - 1]!.x, samples[i]!.y - samples[i - 1]!.y),
    );
  }
  const total = lengths.at(-1) || 1;
  const left: string[] = [];
  const right: string[] = [];
  samples.forEach((sample, i) => {
    const t = lengths[i]! / total;
    const share = t < peak ? start : end;
    const rise = Math.sin(((t < peak ? t / peak : (1 - t) / (1 - peak)) * Math.PI) / 2) ** 0.8;
    const half = (width / 2) * (share + (1 - share) * rise);
    const way = direction(samples[Math.max(0, i - 1)]!, samples[Math.min(samples.length - 1, i + 1)]!);
    left.push(`${round(sample.x - way.y * half)} ${round(sample.y + way.x * half)}`);
    right.push(`${round(sample.x + way.y * half)} ${round(sample.y - way.x * half)}`);
  });
  return `M${[...left, ...right.reverse()].join("L")}Z`;
}
