import type { DisplayObject } from "../components/DisplayObject";
import { removeFirst } from "../engine/platform/lists";
import { Point } from "../engine/platform/Point";
import type { Object_Message } from "../ui/framework/Object_Message";
import { Component_TextRenderer } from "./Component_TextRenderer";
import { LineSprites, type ShownLine } from "./LineSprites";
import { followLink, highlightLink, type LinkClick, type LinkPart, type LinkStart } from "./messageLinks";
import type { RendererTextLine } from "./RendererTextLine";

/**
 * The visible page of a message control: the written part of its lines, with their icons and links. `currentX` and
 * `currentY` are the position at the end of the written text, in pixels within the control.
 */
export abstract class Component_MessagePage extends Component_TextRenderer<Object_Message> {
  static override objectCodecBlackList = [...Component_TextRenderer.objectCodecBlackList, "sprites"];

  override padding = 6;
  override lineSpacing = 2;
  /** Position of the caret after the written text, in pixels within the control. */
  caretPosition: Point = new Point(0, 0);

  /** All lines on the page, including those of earlier messages. */
  page: ShownLine[] = [];
  /** Icons and tap areas of links, which are removed together with the text. */
  customObjects: DisplayObject[] = [];
  openLink: LinkStart | null = null;
  private sprites = new LineSprites();

  override dispose(): void {
    super.dispose();
    this.sprites.clear();
  }

  override update(): void {
    this.sprites.update(this.page, this.object, this.padding);
    const { mask, opacity } = this.object;
    for (const object of this.customObjects) {
      Object.assign(object, { mask, opacity });
      object.update();
    }
    const lineHeight = this.page.at(-1)?.line.height ?? 0;
    this.caretPosition.set(this.currentX + this.padding, this.currentY + lineHeight / 2);
  }

  protected beginLine(line: RendererTextLine): ShownLine {
    const { currentX: x, currentY: y } = this;
    const shown = { line, highlighted: null, x, y, width: 0, tokens: 0, characters: 0 };
    this.page.push(shown);
    return shown;
  }

  /** Moves the caret to the start of a new line. */
  newLine(): void {
    this.currentX = 0;
    this.currentY += (this.page.at(-1)?.line.height ?? 0) + this.lineSpacing;
  }

  protected extendLine(shown: ShownLine, width: number): void {
    shown.width += width;
    this.currentX += width;
  }

  /** Adds an object at the end of the written text. The object is removed when the text is cleared. */
  addCustomObject(object: DisplayObject): void {
    object.dstRect.x = this.currentX + this.padding;
    object.dstRect.y = this.currentY;
    object.zIndex = 1;
    this.object.addObject(object);
    this.customObjects.push(object);
  }

  removeCustomObject(object: DisplayObject): void {
    removeFirst(this.customObjects, object);
    this.object.removeObject(object);
    object.dispose();
  }

  /** Follows a tapped link. Links in saved games of earlier builds have no event data, but pass their target. */
  onLinkClick({ data }: { data?: LinkClick | null }, target?: string): void {
    if (this.object.scene) followLink(this.object.scene, String(data?.linkData.commonEventId ?? target));
  }

  onLinkEnter(_event: unknown, link: LinkPart): void {
    const shown = this.page[link.line];
    if (shown) highlightLink(shown, link);
  }

  onLinkLeave(_event: unknown, link: LinkPart): void {
    const shown = this.page[link.line];
    if (shown) shown.highlighted = null;
  }

  protected clearPage(): void {
    this.sprites.clear();
    this.page = [];
    this.currentX = 0;
    this.currentY = 0;
    this.clearCustomObjects();
  }

  clearCustomObjects(): void {
    for (const object of [...this.customObjects]) this.removeCustomObject(object);
  }
}
