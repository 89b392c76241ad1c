import type { Object_UIElement } from "../framework/Object_UIElement";

/**
 * Keeps the rectangle of a clipping control equal to what of it can be seen: its place on the screen, without what
 * the controls around it cut off. The children hold the same rectangle, so they follow at once.
 */
export function updateClipRect({ clipRect, clipsContent, dstRect, origin, parent }: Object_UIElement): void {
  if (!clipsContent || !clipRect) return;
  clipRect.set(dstRect.x + origin.x, dstRect.y + origin.y, dstRect.width, dstRect.height);
  const outer = (parent as Object_UIElement | null)?.clipRect;
  if (outer) clipRect.shrink(outer.x, outer.y, outer.width, outer.height);
}
