import { formula } from "../../runtime/Formula";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { FULL_SIZE } from "./Constants";

const MINIMUM_THUMB_HEIGHT = 30;

/** Returns a view that shows a part of a long list, with a scroll bar at the right. */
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

/** Scrolls the list while the player drags the thumb. Otherwise, moves the thumb to the list's scroll position. */
function syncThumbAndList(bar: Object_UIElement): void {
  const view = bar.parent as Object_UIElement;
  const list = view.controls?.[1];
  // The bar is created before the list, so the list is missing in the bar's first update.
  if (!list) return;
  const { scrollableHeight = 0, contentHeight = 0, scrollOffsetY = 0 } = list;
  bar.visible = scrollableHeight > 0;
  if (!bar.visible) return;
  const [thumb] = bar.controls as [Object_UIElement];
  const { height } = view.dstRect;
  thumb.dstRect.height = Math.max((height / contentHeight) * height, MINIMUM_THUMB_HEIGHT);
  const range = height - thumb.dstRect.height;
  if (thumb.dragging) list.scrollOffsetY = Math.round((thumb.dstRect.y / range) * scrollableHeight);
  else thumb.dstRect.y = (scrollOffsetY / scrollableHeight) * range;
}
