import type { Rgb } from "./scene";

/** Linear light for each sRGB value from 0 to 255. */
export const toLinear = Float64Array.from({ length: 256 }, (_, value) => {
  const share = value / 255;
  return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
});

/** Converts a colour such as "#1A2B3C" to linear light. Throws for any other format. */
export function hexToLinear(hex: string): Rgb {
  if (!/^#[0-9a-f]{6}$/i.test(hex)) throw new Error(`"${hex}" is no colour of the form #RRGGBB`);
  const channel = (start: number) => toLinear[Number.parseInt(hex.slice(start, start + 2), 16)];
  return [channel(1), channel(3), channel(5)];
}

/** Returns the perceived brightness of a colour. */
export function brightness(red: number, green: number, blue: number): number {
  return red * 0.3 + green * 0.59 + blue * 0.11;
}
