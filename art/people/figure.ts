import { drawBody } from "./body";
import { drawHead } from "./head";
import type { Person } from "./Person";

/** Puts drawings of the body where the head expects them. */
export const moveToBody = ({ shortNeck = 0 }: Person, drawing: string): string =>
  `<g transform="translate(0 ${-14 - shortNeck})">${drawing}</g>`;

/** A whole figure in its own units, without the light of a place. */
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

/** Puts a figure into a picture: the neck's middle at x, the crown at y, `scale` pixels to a unit. */
export function placeFigure(
  figure: string,
  { mirrored }: Person,
  x: number,
  y: number,
  scale: number,
): string {
  return `<g transform="translate(${x} ${y}) scale(${mirrored ? -scale : scale} ${scale})">${figure}</g>`;
}
