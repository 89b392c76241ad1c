import type { Component_Animation } from "../animation/Component_Animation";
import { Component_CommandFlow } from "../interpreter/Component_CommandFlow";
import { gs } from "../namespaces";
import type { Object_Base } from "../objects/Object_Base";
import type { Object_Scene } from "../objects/Object_Scene";
import { messageBoxes } from "../runtime/messageBoxes";
import { isSkipping } from "../runtime/messageLog";
import { GameManager, SceneManager } from "../services";

export function updateSkipping(scene: Object_Scene): void {
  const { settings, tempSettings } = GameManager;
  if (!settings.allowSkip) tempSettings.skip = false;
  if (isSkipping()) skipContent(scene);
}

/** Running animations and waits shrink to the skip time. */
function skipContent(scene: Object_Scene): void {
  const { pictureContainer, textContainer, videoContainer, backgroundContainer } = scene;
  for (const container of [pictureContainer, textContainer, videoContainer]) {
    for (const object of container.each()) skipObject(object);
  }
  for (const background of backgroundContainer.each()) [...background.pile()].forEach(skipObject);
  scene.characters.forEach(skipObject);
  skipObject(scene.viewport);
  scene.viewportContainer.subObjects.forEach(skipObject);
  for (const id of gs.UIConstants.MESSAGE_BOX_IDS) skipObject(SceneManager.objectById(id));
  for (const area of scene.messageAreaContainer.each()) skipObject(area.message);
  for (const { messageId } of messageBoxes) skipObject(SceneManager.objectById(messageId));
  scene.interpreter.shortenWaits();
  scene.commonEventContainer.subObjects.forEach(skipObject);
}

function skipObject(object: Object_Base | null | undefined): void {
  for (const component of object?.components ?? []) {
    // Its `skip` moves among commands.
    if (component instanceof Component_CommandFlow) component.shortenWaits();
    else (component as Partial<Component_Animation>).skip?.();
  }
}
