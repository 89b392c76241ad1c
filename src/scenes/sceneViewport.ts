import { Viewport } from "../engine/graphics/Viewport";
import { gs } from "../namespaces";
import type { Object_Viewport } from "../objects/Object_Viewport";
import { GameManager, Graphics, SceneManager } from "../services";

// Each scene draws its stage on a layer. `GameManager.sceneViewport` is that of the scene which is shown.

/** Gives a new scene its layer: the one that was saved with it, or a fresh one. */
export function replaceSceneViewport(saved?: Object_Viewport | null): Object_Viewport {
  const last = findReusableViewport();
  const viewport = saved
    ? repairSavedViewport(saved)
    : new gs.Object_Viewport(reuseOrCreateNativeViewport(last));
  last?.dispose();
  GameManager.sceneViewport = viewport;
  return viewport;
}

/** That of the last scene, unless the scene is kept: then it needs its own when it comes back. */
function findReusableViewport(): Object_Viewport | null {
  const { sceneViewport: last } = GameManager;
  return SceneManager.previousScenes.some((kept) => "viewport" in kept && kept.viewport === last)
    ? null
    : last;
}

/** The native viewport outlives the scene, so that pictures which are carried over stay on the screen throughout. */
function reuseOrCreateNativeViewport(last: Object_Viewport | null): Viewport {
  const native = last?.visual.viewport;
  if (!native) return new Viewport(0, 0, Graphics.width, Graphics.height, Graphics.viewport);
  last.removeComponent(last.visual);
  return native;
}

/** Games that were saved after a visit to a menu hold one that had been given up. */
function repairSavedViewport(saved: Object_Viewport): Object_Viewport {
  saved.disposed = saved.visual.disposed = false;
  if (!saved.components.includes(saved.visual)) saved.insertComponent(saved.visual, 0);
  if (saved.visual.viewport) saved.visual.viewport.viewport = Graphics.viewport;
  return saved;
}

/** A kept scene is shown again. What stood over it had a layer of its own. */
export function reactivateViewport(viewport: Object_Viewport | null): void {
  if (!viewport || viewport === GameManager.sceneViewport) return;
  GameManager.sceneViewport?.dispose();
  GameManager.sceneViewport = viewport;
}

/** A scene ends. The next one takes over the layer that is in use. */
export function disposeUnlessCurrent(viewport: Object_Viewport | null): void {
  if (viewport !== GameManager.sceneViewport) viewport?.dispose();
}
