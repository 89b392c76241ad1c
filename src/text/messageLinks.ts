import { CallBack } from "../engine/platform/CallBack";
import { ui } from "../namespaces";
import type { Object_Scene } from "../objects/Object_Scene";
import { GameManager, RecordManager, SceneManager } from "../services";
import type { Component_MessageTextRenderer } from "./Component_MessageTextRenderer";

// A link is text between two codes: {LK:target}text{LK:E}, or SLK in the look of a style. Its target is a common event,
// by id or name, or else a label of the scene.

/** A link whose end has not been written yet. */
export interface LinkStart {
  target: string | number;
  /** In pixels of the message's area. */
  x: number;
}

/** "target,style" names a look as well, which the text has already. */
export function startLink(renderer: Component_MessageTextRenderer, value: string | number): void {
  const [target] = String(value).split(",");
  renderer.openLink = { target, x: renderer.currentX };
}

export function endLink(renderer: Component_MessageTextRenderer): void {
  if (renderer.openLink) addLinkArea(renderer, renderer.openLink);
  renderer.openLink = null;
}

/** Makes what is written of a link on this line react to taps; the link may go on at the start of the next line. */
export function addLinkArea(renderer: Component_MessageTextRenderer, link: LinkStart): void {
  const width = renderer.currentX - link.x;
  if (width > 0) {
    const area = new ui.Object_Hotspot();
    area.enabled = true;
    area.setup();
    area.events.on("click", CallBack("onLinkClick", renderer, link.target), null, renderer);
    renderer.addCustomObject(area);
    area.dstRect.x -= width;
    area.dstRect.width = width;
    area.dstRect.height = renderer.page.at(-1)?.line.height ?? 0;
  }
  link.x = 0;
}

export function followLink(target: string | number): void {
  const { interpreter } = SceneManager.scene as Object_Scene;
  const id = RecordManager.commonEventsArray.find(
    ({ index, name }) => index === target || name === target,
  )?.index;
  if (id && GameManager.findCommonEvent(id)) interpreter.callCommonEvent(id);
  else interpreter.jumpToLabel(String(target));
}
