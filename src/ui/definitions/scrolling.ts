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
        formulas: [formula(followThumb)],
      },
      { ...list, frame: FULL_SIZE, formulas: [formula(followList)] },
    ],
  };
}

/** What the thumb follows of the list already, and the list of the thumb. */
function lastSeen({ numbers }: Object_UIElement): number {
  return numbers?.[0] ?? 0;
}

function remember(control: Object_UIElement, value: number): void {
  control.numbers = [value];
}

function partsOf(view: Object_UIElement): {
  bar: Object_UIElement;
  thumb: Object_UIElement;
  list: Object_UIElement;
} {
  const [bar, list] = view.controls as [Object_UIElement, Object_UIElement];
  const [thumb] = bar.controls as [Object_UIElement];
  return { bar, thumb, list };
}

/** Formula of the bar: scrolls the list when the thumb was dragged, and shows only while there is more to see. */
function followThumb(bar: Object_UIElement): void {
  const view = bar.parent as Object_UIElement;
  if (!view.controls?.[1]) return;
  const { list, thumb } = partsOf(view);
  const { scrollableHeight = 0, contentHeight = 0 } = list;
  const { height } = view.dstRect;
  bar.visible = scrollableHeight > 0;
  if (scrollableHeight <= 0) return;
  if (thumb.dstRect.y !== lastSeen(bar)) {
    remember(bar, thumb.dstRect.y);
    list.scrollOffsetY = (thumb.dstRect.y / (height - thumb.dstRect.height)) * scrollableHeight;
  }
  thumb.dstRect.height = Math.max((height / contentHeight) * height, SMALLEST_THUMB);
}

/** Formula of the list: moves the thumb when the list was scrolled in another way. */
function followList(list: Object_UIElement): void {
  const { scrollableHeight = 0, scrollOffsetY = 0 } = list;
  if (scrollableHeight <= 0 || scrollOffsetY === lastSeen(list)) return;
  const { bar, thumb } = partsOf(list.parent as Object_UIElement);
  remember(list, scrollOffsetY);
  thumb.dstRect.y = (scrollOffsetY / scrollableHeight) * (list.dstRect.height - thumb.dstRect.height);
  // The bar must not take this for a drag.
  remember(bar, thumb.dstRect.y);
}
