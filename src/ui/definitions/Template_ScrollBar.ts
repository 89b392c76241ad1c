/*
 * Builds a three-part image that serves as a thumb and can be dragged along the vertical axis
 * only.
 */
import { formula } from "../../runtime/Formula";
import type { UIDescriptor } from "../framework/descriptors";

export function Template_ScrollBar(): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    controls: [
      {
        type: "ui.ThreePartImage",
        image: "scrollbar",
        frame: [0, 0, "100%"],
        firstPartSize: 7,
        lastPartSize: 7,
        margin: [0, 0, 5, 0],
        zIndex: 100,
        draggable: { rect: [0, 0, 24, 376], axisX: false, axisY: true, keepsGrip: true },
        formulas: [
          formula((thumb) => {
            const bar = thumb.parent as typeof thumb;
            // Replaces the initial height of 376 with the bar's real height, so the drag area
            // matches bars of other sizes.
            thumb.draggable!.rect!.height = bar.dstRect.height;
          }),
        ],
      },
    ],
  };
}
