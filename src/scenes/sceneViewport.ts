import { Viewport } from "../engine/graphics/Viewport";
import { gs } from "../namespaces";
import type { Object_Viewport } from "../objects/Object_Viewport";
import { GameManager, Graphics, SceneManager } from "../services";

/**
 * Sets and returns the viewport of the current scene: the saved viewport of a loaded game, or else a new one. Disposes
 * the viewport of the previous scene, unless that scene is kept.
 */
export function replaceSceneViewport(saved?: Object_Viewport | null): Object_Viewport {
  const last = findReusableViewport();
  const viewport = saved
    ? repairSavedViewport(saved)
    : new gs.Object_Viewport(reuseOrCreateNativeViewport(last));
  last?.dispose();
  GameManager.sceneViewport = viewport;
  return viewport;
}

/** Returns the viewport of the previous scene, or null if that scene is kept and will need the viewport again. */
function findReusableViewport(): Object_Viewport | null {
  const { sceneViewport: last } = GameManager;
  return SceneManager.previousScenes.some((kept) => "viewport" in kept && kept.viewport === last)
    ? null
    : last;
}

/**
 * Detaches and returns the `Viewport` of the viewport object `last`, so that its pictures stay visible in the next
 * scene. Without `last`, creates a `Viewport`.
 */
function reuseOrCreateNativeViewport(last: Object_Viewport | null): Viewport {
  const native = last?.visual.viewport;
  if (!native) return new Viewport(0, 0, Graphics.width, Graphics.height, Graphics.viewport);
  last.removeComponent(last.visual);
  return native;
}

/** Makes a saved viewport usable again. A game that was saved after closing a menu may contain a disposed viewport. */
function repairSavedViewport(saved: Object_Viewport): Object_Viewport {
  saved.disposed = saved.visual.disposed = false;
  if (!saved.components.includes(saved.visual)) saved.insertComponent(saved.visual, 0);
  if (saved.visual.viewport) saved.visual.viewport.viewport = Graphics.viewport;
  return saved;
}

/** Restores the viewport of an earlier scene, and disposes the current viewport. */
export function reactivateViewport(viewport: Object_Viewport | null): void {
  if (!viewport || viewport === GameManager.sceneViewport) return;
  GameManager.sceneViewport?.dispose();
  GameManager.sceneViewport = viewport;
}

/** Disposes the viewport of an ended scene. The current viewport is kept, because the next scene reuses it. */
export function disposeUnlessCurrent(viewport: Object_Viewport | null): void {
  if (viewport !== GameManager.sceneViewport) viewport?.dispose();
}
