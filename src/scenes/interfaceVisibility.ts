import { Object_ImageMap } from "../objects/Object_ImageMap";
import type { Object_Scene } from "../objects/Object_Scene";
import type { Object_Visual } from "../objects/Object_Visual";
import { isLogOpen } from "../runtime/messageLog";
import { Graphics } from "../services";

/** Pictures that are hidden and shown together with the interface. */
type HiddenPictures = { visible: boolean }[];

/** Whether the message log or a menu covers a scene. A menu is an image map that is at least as large as the screen. */
export function isSceneCovered({ pictureContainer }: Object_Scene): boolean {
  const isMenu = (picture: Object_Visual): boolean =>
    picture instanceof Object_ImageMap &&
    picture.dstRect.width >= Graphics.width &&
    picture.dstRect.height >= Graphics.height;
  return isLogOpen() || [...pictureContainer.allObjects()].some(isMenu);
}

/**
 * Hides the interface of a scene: message boxes, texts, buttons and pictures that react to taps. Returns the hidden
 * pictures, for `showInterface`.
 */
export function hideInterface(scene: Object_Scene): HiddenPictures {
  const { hotspotContainer, layout, messageAreaContainer, pictureContainer, textContainer } = scene;
  if (layout) layout.visible = false;
  const buttons = new Set<object | null>([...hotspotContainer.allObjects()].map(({ target }) => target));
  const hidden = [...pictureContainer.allObjects()].filter(
    (picture) => picture.visible && (picture instanceof Object_ImageMap || buttons.has(picture)),
  );
  for (const picture of hidden) picture.visible = false;
  for (const container of [textContainer, messageAreaContainer, hotspotContainer]) {
    container.behavior.setVisible(false);
  }
  return hidden;
}

export function showInterface(scene: Object_Scene, hidden: HiddenPictures): void {
  if (scene.layout) scene.layout.visible = true;
  for (const picture of hidden) picture.visible = true;
  for (const container of [scene.textContainer, scene.messageAreaContainer, scene.hotspotContainer]) {
    container.behavior.setVisible(true);
  }
}
