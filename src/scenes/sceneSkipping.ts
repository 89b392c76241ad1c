/*
 * Fast-forwards one scene while the player skips. Each call of the exported function first applies
 * the setting, then asks whether skipping is on, and only then walks the scene's objects. They all
 * pass through one helper, which works on an object's components. Nothing is remembered here
 * between calls.
 */
import type { Component_Animation } from "../animation/Component_Animation";
import { Component_CommandFlow } from "../interpreter/Component_CommandFlow";
import { gs } from "../namespaces";
import type { Object_Base } from "../objects/Object_Base";
import type { Object_Scene } from "../objects/Object_Scene";
import { messageBoxes } from "../runtime/messageBoxes";
import { isSkipping } from "../runtime/messageLog";
import { GameManager, SceneManager } from "../services";

/** Ends skip mode if the settings forbid skipping. In skip mode, shortens the animations and waits of the scene. */
export function updateSkipping(scene: Object_Scene): void {
  const { settings, tempSettings } = GameManager;
  if (!settings.allowSkip) tempSettings.skip = false;
  if (isSkipping()) skipContent(scene);
}

/**
 * The helper does not descend into sub-objects, so each group must be listed here; an object that
 * is left out keeps its normal timing.
 */
function skipContent(scene: Object_Scene): void {
  const { pictureContainer, textContainer, videoContainer, backgroundContainer } = scene;
  for (const container of [pictureContainer, textContainer, videoContainer]) {
    for (const object of container.allObjects()) shortenAnimations(object);
  }
  for (const background of backgroundContainer.allObjects())
    [...background.selfAndReplaced()].forEach(shortenAnimations);
  scene.characters.forEach(shortenAnimations);
  shortenAnimations(scene.viewport);
  scene.viewportContainer.subObjects.forEach(shortenAnimations);
  // An id without an object is harmless, because the helper accepts null and undefined.
  for (const id of gs.UIConstants.MESSAGE_BOX_IDS) shortenAnimations(SceneManager.objectById(id));
  for (const area of scene.messageAreaContainer.allObjects()) shortenAnimations(area.message);
  for (const { messageId } of messageBoxes) shortenAnimations(SceneManager.objectById(messageId));
  scene.interpreter.shortenWaits();
  scene.commonEventContainer.subObjects.forEach(shortenAnimations);
}

function shortenAnimations(object: Object_Base | null | undefined): void {
  // Components are recognized by having a `skip` method, not by class, so those without one are
  // passed over.
  for (const component of object?.components ?? []) {
    // Do not call `skip` on an interpreter, because that jumps to another command.
    if (component instanceof Component_CommandFlow) component.shortenWaits();
    else (component as Partial<Component_Animation>).skip?.();
  }
}
