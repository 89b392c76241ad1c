import type { Rect } from "../../game/geometry";
import { reduceMenuStates } from "../lib/palette";
import { renderPng, svgDocument, uniqueId } from "../lib/svg";
import type { ButtonState } from "./paper";

/** A picture with buttons: one ground for all states, and the buttons as they look in each. */
export interface MenuPicture {
  readonly size: { readonly width: number; readonly height: number };
  /** Where the buttons are cut out; nothing that changes with the state shows outside. */
  readonly buttons: Readonly<Record<string, Rect>>;
  readonly ground: string;
  drawButtons(state: ButtonState): string;
}

/** Paints the menu once for each state. Outside the buttons all pictures are equal to the pixel. */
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
