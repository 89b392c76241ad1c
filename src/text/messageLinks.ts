import { CallBack } from "../engine/platform/CallBack";
import { ui } from "../namespaces";
import type { Object_Scene } from "../objects/Object_Scene";
import { RecordManager } from "../services";
import type { Component_MessageTextRenderer } from "./Component_MessageTextRenderer";
import { linkFormat, parseLinkCode } from "./formatting";
import type { ShownLine } from "./LineSprites";
import { RendererToken } from "./RendererToken";

// A link is text between two text codes: {LK:target}text{LK:E}, or {SLK:target}text{SLK:E} for a link with a style. The
// target is the id, index or name of a common event, or else a label of the scene.

/** Link that has begun but not ended yet. */
export interface LinkStart {
  target: string | number;
  /** Value of the link's text code, "target,style"; null for a link without a style. */
  look: string | number | null;
  /** Left edge in pixels, within the message control. */
  x: number;
  /** Index of the link's first token in the line. */
  firstToken: number;
}

/** Data of the event "click" of a link. */
export interface LinkClick {
  linkData: {
    /** Id, index or name of a common event, or a label of the scene. */
    commonEventId: string | number;
    /** Position of the link in pixels, within the message control. */
    cx: number;
    cy: number;
    /** Index of the link's first token in the line. */
    tokenIndex: number;
  };
}

/** Part of a link on one line: the tokens from `firstToken` up to, but not including, `endToken`. */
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
  const target = hasStyle && typeof value === "string" ? parseLinkCode(value)[0] : value;
  const firstToken = renderer.page.at(-1)?.tokens ?? 0;
  renderer.openLink = { target, look: hasStyle ? value : null, x: renderer.currentX, firstToken };
}

export function endLink(renderer: Component_MessageTextRenderer): void {
  if (renderer.openLink) addLinkArea(renderer, renderer.openLink);
  renderer.openLink = null;
}

/** Adds a tap area for the part of a link on the current line. The link can continue on the next line. */
export function addLinkArea(renderer: Component_MessageTextRenderer, link: LinkStart): void {
  const width = renderer.currentX - link.x;
  if (width > 0) {
    const area = new ui.Object_Hotspot();
    area.setup();
    const { target, x: cx, firstToken: tokenIndex } = link;
    const data: LinkClick = { linkData: { commonEventId: target, cx, cy: renderer.currentY, tokenIndex } };
    area.events.on("click", CallBack("onLinkClick", renderer), data, renderer);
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

/** Shows a link in the ":hover" format of its style. */
export function highlightLink(shown: ShownLine, { look, firstToken, endToken }: LinkPart): void {
  const content = shown.line.content.map((token, index) => {
    const format = index >= firstToken && index < endToken ? token.format : null;
    if (!format) return token;
    return Object.assign(new RendererToken(), token, { format: linkFormat(look, format, ":hover") });
  });
  shown.highlighted = { ...shown.line, content };
}

export function followLink({ interpreter }: Object_Scene, target: string): void {
  const { commonEvents, commonEventsArray } = RecordManager;
  const isEvent = commonEvents[target] || commonEventsArray.some(({ name }) => name === target);
  if (isEvent) interpreter.onCallCommonEvent({ commonEventId: target });
  else interpreter.jumpToLabel(target);
}
