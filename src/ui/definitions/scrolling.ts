import { formula } from "../../runtime/Formula";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { FULL_SIZE } from "./Constants";

const SMALLEST_THUMB = 30;

/** A view on a list that may be longer than itself, with a bar at the right. */
export function scrollView(list: UIDescriptor): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    clipRect: true,
    controls: [
      {
        type: "ui.ScrollBar",
        frame: [0, 0, 15, "100%"],
        alignmentX: "right",
        updateBehavior: "continuous",
        formulas: [formula(syncThumbAndList)],
      },
      { ...list, frame: FULL_SIZE },
    ],
  };
}

/**
 * Formula of the bar, which shows only while there is more to see: a dragged thumb scrolls the list. At any other
 * time it stands where the list is.
 */
function syncThumbAndList(bar: Object_UIElement): void {
  const view = bar.parent as Object_UIElement;
  const list = view.controls?.[1];
  // The bar is built first.
  if (!list) return;
  const { scrollableHeight = 0, contentHeight = 0, scrollOffsetY = 0 } = list;
  bar.visible = scrollableHeight > 0;
  if (!bar.visible) return;
  const [thumb] = bar.controls as [Object_UIElement];
  const { height } = view.dstRect;
  thumb.dstRect.height = Math.max((height / contentHeight) * height, SMALLEST_THUMB);
  const room = height - thumb.dstRect.height;
  if (thumb.dragging) list.scrollOffsetY = Math.round((thumb.dstRect.y / room) * scrollableHeight);
  else thumb.dstRect.y = (scrollOffsetY / scrollableHeight) * room;
}
