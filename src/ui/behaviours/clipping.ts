import type { Object_UIElement } from "../framework/Object_UIElement";

/**
 * Updates the `clipRect` of a control that clips its children: the visible part of the control, in screen coordinates.
 * Changes the existing `Rect`, because the children use the same object.
 */
export function updateClipRect({ clipRect, clipsContent, dstRect, origin, parent }: Object_UIElement): void {
  if (!clipsContent || !clipRect) return;
  clipRect.set(dstRect.x + origin.x, dstRect.y + origin.y, dstRect.width, dstRect.height);
  const outer = (parent as Object_UIElement | null)?.clipRect;
  if (outer) clipRect.shrink(outer.x, outer.y, outer.width, outer.height);
}
