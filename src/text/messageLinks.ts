import { CallBack } from "../engine/platform/CallBack";
import { ui } from "../namespaces";
import type { Object_Scene } from "../objects/Object_Scene";
import { RecordManager } from "../services";
import type { Component_MessageTextRenderer } from "./Component_MessageTextRenderer";
import { linkFormat, parseLinkCode } from "./formatting";
import type { ShownLine } from "./LineSprites";

// A link is text between two codes: {LK:target}text{LK:E}, or SLK in the look of a style. Its target is a common event,
// by id, place or name, or else a label of the scene.

/** A link whose end has not been written yet. */
export interface LinkStart {
  target: string;
  /** The value of its code, "target,style", when the link has a look of its own. */
  look: string | number | null;
  /** In pixels of the message's area. */
  x: number;
  /** Where its text begins among the tokens of the line. */
  firstToken: number;
}

/** The tokens of a link on one line of the page. */
export interface LinkPart {
  look: string | number;
  line: number;
  firstToken: number;
  endToken: number;
}

export function startLink(
  renderer: Component_MessageTextRenderer,
  value: string | number,
  hasStyle: boolean,
): void {
  const target = hasStyle ? parseLinkCode(value)[0] : String(value);
  const firstToken = renderer.page.at(-1)?.tokens ?? 0;
  renderer.openLink = { target, look: hasStyle ? value : null, x: renderer.currentX, firstToken };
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
    area.setup();
    area.events.on("click", CallBack("onLinkClick", renderer, link.target), null, renderer);
    if (link.look !== null) {
      const line = renderer.page.length - 1;
      const endToken = renderer.page.at(-1)?.tokens ?? 0;
      const part: LinkPart = { look: link.look, line, firstToken: link.firstToken, endToken };
      area.events.on("enter", CallBack("onLinkEnter", renderer, part), null, renderer);
      area.events.on("leave", CallBack("onLinkLeave", renderer, part), null, renderer);
    }
    renderer.addCustomObject(area);
    area.dstRect.x -= width;
    area.dstRect.width = width;
    area.dstRect.height = renderer.page.at(-1)?.line.height ?? 0;
  }
  link.x = 0;
  link.firstToken = 0;
}

/** Shows a link the way its style looks under the pointer. */
export function highlightLink(shown: ShownLine, { look, firstToken, endToken }: LinkPart): void {
  const content = shown.line.content.map((token, index) => {
    const format = index >= firstToken && index < endToken ? token.format : null;
    return format ? { ...token, format: linkFormat(look, format, ":hover") } : token;
  });
  shown.highlighted = { ...shown.line, content };
}

export function followLink({ interpreter }: Object_Scene, target: string): void {
  const { commonEvents, commonEventsArray } = RecordManager;
  const isEvent = commonEvents[target] || commonEventsArray.some(({ name }) => name === target);
  if (isEvent) interpreter.onCallCommonEvent({ commonEventId: target });
  else interpreter.jumpToLabel(target);
}
