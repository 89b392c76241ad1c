import { drawBody } from "./body";
import { drawHead } from "./head";
import type { Person } from "./Person";

/** Moves a drawing of the body to its position under the head. */
export const moveToBody = ({ shortNeck = 0 }: Person, drawing: string): string =>
  `<g transform="translate(0 ${-14 - shortNeck})">${drawing}</g>`;

/** Draws a whole person in the units of `Person`, without the light of the surroundings. */
export function drawFigure(person: Person): string {
  const { headTilt = 0, lean = 0 } = person;
  const { behind, front } = drawHead(person);
  const turned = `transform="rotate(${headTilt} 0 205)"`;
  return `
    <g transform="rotate(${lean} 0 620)">
      <g ${turned}>${behind}</g>
      ${moveToBody(person, drawBody(person))}
      <g ${turned}>${front}</g>
    </g>`;
}

/**
 * Scales a figure and moves it: the centre of the neck to `x` and the top of the skull to `y`. `scale` is in pixels per
 * unit.
 */
export function placeFigure(
  figure: string,
  { mirrored }: Person,
  x: number,
  y: number,
  scale: number,
): string {
  return `<g transform="translate(${x} ${y}) scale(${mirrored ? -scale : scale} ${scale})">${figure}</g>`;
}
