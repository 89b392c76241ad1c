import type { Rect } from "../../game/geometry";
import { reduceMenuStates } from "../lib/palette";
import { renderPng, svgDocument, uniqueId } from "../lib/svg";
import type { ButtonState } from "./paper";

/** A menu that is painted once for each state of its buttons. */
export interface MenuPicture {
  readonly size: { readonly width: number; readonly height: number };
  /** Areas of the buttons. Anything that `drawButtons` draws outside these areas is cut off. */
  readonly buttons: Readonly<Record<string, Rect>>;
  /** SVG of everything behind the buttons, which is the same in all states. */
  readonly ground: string;
  drawButtons(state: ButtonState): string;
}

/** Paints a menu once for each state. All pixels outside the buttons are equal in these pictures. */
export async function paintStates(menu: MenuPicture, states: readonly ButtonState[]): Promise<Uint8Array[]> {
  const places = Object.values(menu.buttons);
  const clip = uniqueId();
  const cuts = places.map(
    ({ x, y, width, height }) => `<rect x="${x}" y="${y}" width="${width}" height="${height}"/>`,
  );
  const pictures = states.map((state) =>
    renderPng(
      svgDocument(
        menu.size.width,
        menu.size.height,
        `<clipPath id="${clip}">${cuts.join("")}</clipPath>${menu.ground}
         <g clip-path="url(#${clip})">${menu.drawButtons(state)}</g>`,
      ),
    ),
  );
  const [idle, ...others] = pictures;
  return reduceMenuStates(idle!, others, places);
}
