/*
 * Layers a shadow, two patterns and a frame by rising z-index, with the action on the topmost
 * layer. All of them inherit the window's properties, but a separate background opacity takes the
 * patterns out of the opacity inheritance.
 */
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";
import { FULL_SIZE } from "./Constants";

interface WindowParams {
  /** Opacity of the background patterns. Defaults to the window's opacity. */
  backgroundOpacity?: number;
  action?: ActionRecord;
}

/** Window behind boxes and menus: a shadow, two patterns and a frame. */
export function Template_Window(): UIDescriptor {
  // Shared by both patterns, so they have the same opacity. A `backgroundOpacity` of 128 gives
  // "exceptOpacity" and 128; without one, the result is true and the window's opacity is
  // inherited. The test is against undefined, so 0 also counts as a given value.
  const patternKeys = {
    inheritProperties: ({ backgroundOpacity }: WindowParams) =>
      backgroundOpacity === undefined || "exceptOpacity",
    opacity: ({ backgroundOpacity = 255 }: WindowParams) => backgroundOpacity,
  };
  return {
    type: "ui.FreeLayout",
    controls: [
      {
        type: "ui.Frame",
        style: "windowShadow",
        image: "dropshadow",
        frame: FULL_SIZE,
        inheritProperties: true,
        zIndex: 0,
        order: 0,
      },
      { type: "ui.Image", style: "windowTilePattern", frame: FULL_SIZE, ...patternKeys, zIndex: 1, order: 1 },
      {
        type: "ui.Image",
        style: "windowStretchPattern",
        frame: FULL_SIZE,
        ...patternKeys,
        zIndex: 2,
        order: 2,
      },
      {
        type: "ui.Frame",
        style: "windowFrame",
        frame: FULL_SIZE,
        action: ({ action }: WindowParams) => action,
        inheritProperties: true,
        zIndex: 3,
        order: 3,
      },
    ],
  };
}
