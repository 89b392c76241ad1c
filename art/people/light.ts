import { uniqueId } from "../lib/svg";

/** Light on finished figures. */
export interface FigureLight {
  /** Colour of the bright rim along the upper edges. */
  readonly rim: string;
  readonly rimOpacity: number;
  readonly rimShift: readonly [x: number, y: number];
  /**
   * Colour of the warm light at the heads. It fades into a cool colour at the feet, which draws attention to the faces.
   */
  readonly warm: string;
  readonly warmOpacity: number;
  readonly cool: string;
  readonly coolOpacity: number;
  /** Factors for the red, green and blue of the whole figure. */
  readonly tint?: readonly [red: number, green: number, blue: number];
}

/** Neutral light for the characters on the stage, whose pictures are used at all times of day. */
export const stageLight: FigureLight = {
  rim: "#FFF3DC",
  rimOpacity: 0.5,
  rimShift: [0, 2.1],
  warm: "#FFD9A0",
  warmOpacity: 0.16,
  cool: "#5A4A86",
  coolOpacity: 0.3,
};

/** Light of a low sun on the right behind the figures. */
export const duskLight: FigureLight = {
  rim: "#FFE2A6",
  rimOpacity: 0.95,
  rimShift: [-2.5, 2.6],
  warm: "#FFB870",
  warmOpacity: 0.22,
  cool: "#5A3A78",
  coolOpacity: 0.5,
  tint: [1, 0.93, 0.9],
};

/** Size of the picture, and height (y) of the highest head, in pixels. */
interface LitArea {
  readonly width: number;
  readonly height: number;
  readonly top: number;
}

/** Adds light to a drawing of figures, which must already have its final size and position. */
export function addFigureLight(figures: string, area: LitArea, look: FigureLight = stageLight): string {
  const id = uniqueId();
  const whole = `x="0" y="0" width="${area.width}" height="${area.height}"`;
  const [red, green, blue] = look.tint ?? [1, 1, 1];
  const stop = (at: number, colour: string, opacity: number) =>
    `<stop offset="${at}" stop-color="${colour}" stop-opacity="${opacity}"/>`;
  return `
    <defs><g id="${id}">${figures}</g>
      <filter id="${id}-white" x="0" y="0" width="1" height="1">
        <feColorMatrix values="0 0 0 0 1  0 0 0 0 1  0 0 0 0 1  0 0 0 1 0"/>
      </filter>
      <filter id="${id}-rim" filterUnits="userSpaceOnUse" ${whole}>
        <feColorMatrix in="SourceGraphic" values="${red} 0 0 0 0  0 ${green} 0 0 0  0 0 ${blue} 0 0  0 0 0 1 0" result="figure"/>
        <feOffset in="SourceAlpha" dx="${look.rimShift[0]}" dy="${look.rimShift[1]}" result="moved"/>
        <feComposite in="SourceAlpha" in2="moved" operator="out"/>
        <feGaussianBlur stdDeviation=".5" result="edge"/>
        <feFlood flood-color="${look.rim}" flood-opacity="${look.rimOpacity}"/>
        <feComposite operator="in" in2="edge"/>
        <feComposite operator="in" in2="SourceAlpha" result="rim"/>
        <feMerge><feMergeNode in="figure"/><feMergeNode in="rim"/></feMerge>
      </filter>
      <mask id="${id}-mask" maskUnits="userSpaceOnUse" ${whole}><use href="#${id}" filter="url(#${id}-white)"/></mask>
      <linearGradient id="${id}-run" gradientUnits="userSpaceOnUse" x1="0" y1="${area.top}" x2="0" y2="${area.height}">
        ${stop(0, look.warm, look.warmOpacity)}${stop(0.34, look.warm, 0)}
        ${stop(0.55, look.cool, 0)}${stop(1, look.cool, look.coolOpacity)}
      </linearGradient>
    </defs>
    <g filter="url(#${id}-rim)"><use href="#${id}"/></g>
    <rect width="${area.width}" height="${area.height}" fill="url(#${id}-run)" mask="url(#${id}-mask)"/>`;
}
