import { Component } from "../../components/Component";
import type { DisplayObject } from "../../components/DisplayObject";
import { Bitmap } from "../../engine/graphics/Bitmap";
import { Font } from "../../engine/graphics/Font";
import { printf } from "../../engine/platform/printf";
import { Rect } from "../../engine/platform/Rect";
import { Fonts } from "../../runtime/Fonts";
import type { Formula } from "../../runtime/Formula";
import { formulaValue } from "../../runtime/formulaValue";
import { lcs, textOf } from "../../runtime/texts";
import { Graphics } from "../../services";
import type { Component_TextRenderer } from "../../text/Component_TextRenderer";
import { copyFormat } from "../../text/formatting";
import type { RendererTextLine } from "../../text/RendererTextLine";
import { Space } from "../values/Space";

/** An object that shows a text; which sides follow the text's size is said by `sizeToFit`. */
interface TextObject extends DisplayObject {
  /** A plain or a localizable text. */
  text: unknown;
  font: Font;
  /** The text may hold text codes. */
  formatting?: boolean;
  /** Absent counts as true. */
  wordWrap?: boolean;
  sizeToFit?: boolean | { horizontal?: boolean; vertical?: boolean };
  textRenderer: Component_TextRenderer;
}

/**
 * Keeps a text object's bitmap in step with its text, font and size. It draws only when one of them has changed, and
 * not before the object is visible.
 */
export class Component_TextBehavior extends Component<TextObject> {
  /** The text of the last drawing, as the object gave it. */
  text: unknown = "";
  /** The same as the reader saw it: in their language, formatted. */
  shownText = "";
  /** A text with text codes, laid out: by the time it is drawn anew, its variables may hold something else. */
  renderedLines: RendererTextLine[] | null = null;
  /** Room between the bitmap's edges and the text. */
  padding: Space = new Space(6, 0, 6, 0);
  /** The font of the last drawing. */
  font: Font | null = null;
  /** A pattern such as "%03d" that the text is put into. */
  format: string | null = null;
  /** The text has its size but was not drawn yet, since nobody could see it. */
  isUndrawn = false;
  /** Several texts may come at once: each is first drawn in a frame that has time for it. */
  waitsForTurn = false;

  override dispose(): void {
    super.dispose();
    this.object.bitmap?.dispose();
    this.object.bitmap = null;
  }

  /** A formatted text keeps the line breaks that it was saved with. */
  override onDataBundleRestore(): void {
    const { object, renderedLines } = this;
    if (!renderedLines) {
      this.refresh(true);
      return;
    }
    this.refreshWithSize(object.textRenderer.measureFormattedLines(renderedLines));
    this.rememberSize();
    this.refreshBitmap();
    this.redraw();
  }

  override update(): void {
    this.refresh();
  }

  /** Measures and draws anew if anything that shows has changed, or always with `force`. */
  refresh(force = false): void {
    const { object } = this;
    if (object.text === null || object.text === undefined) return;
    if (force || this.hasChanged()) {
      this.refreshSize();
      this.font ??= new Font();
      copyFormat(this.font, object.font);
      this.rememberSize();
      this.isUndrawn = true;
    }
    // Of a window that has grown, a text needs more pixels.
    if (!object.visible || !(this.isUndrawn || object.bitmap?.isSharp === false)) return;
    if (this.waitsForTurn && !object.bitmap && !Graphics.tryBeginBuilding()) return;
    this.isUndrawn = false;
    this.refreshBitmap();
    this.redraw();
  }

  /** Takes the object's text over and lets the object's size follow it, where it does. */
  refreshSize(): void {
    const { object } = this;
    if (object.text === null || object.text === undefined) return;
    // A page's own object may have none.
    object.font ??= new Font(Fonts.TEXT);
    this.text = object.text;
    this.shownText = this.resolveText();
    const { formatting, sizeToFit, textRenderer, wordWrap } = object;
    this.renderedLines = formatting ? textRenderer.calculateLines(this.shownText, wordWrap !== false) : null;
    if (!sizeToFit) return;
    this.refreshWithSize(
      this.renderedLines
        ? textRenderer.measureFormattedLines(this.renderedLines)
        : textRenderer.measureText(this.shownText),
    );
  }

  refreshWithSize(size: { width: number; height: number }): void {
    const { dstRect } = this.object;
    const { left, top, right, bottom } = this.padding;
    if (this.isSizedToText("horizontal")) dstRect.width = size.width + left + right;
    if (this.isSizedToText("vertical")) dstRect.height = size.height + top + bottom;
  }

  /** Whoever changes the size from now on has the text laid out anew. */
  private rememberSize(): void {
    const { object } = this;
    object.srcRect = new Rect(0, 0, object.dstRect.width, object.dstRect.height);
  }

  /** Gives the object an empty bitmap of its size. */
  refreshBitmap(): void {
    const { object } = this;
    const width = Math.max(1, Math.ceil(object.dstRect.width));
    const height = Math.max(1, Math.ceil(object.dstRect.height));
    const { bitmap } = object;
    if (!bitmap?.isSharp || bitmap.width !== width || bitmap.height !== height) {
      bitmap?.dispose();
      object.bitmap = new Bitmap(width, height);
      // Shows it in this frame: the object's picture was updated before its text.
      object.visual?.update();
    }
    this.clearBitmap();
  }

  private clearBitmap(): void {
    const { bitmap, font } = this.object;
    bitmap?.clear();
    if (bitmap) bitmap.font = font;
  }

  redraw(): void {
    const { object } = this;
    const { bitmap, textRenderer } = object;
    if (!bitmap) return;
    this.clearBitmap();
    const { left, top, right, bottom } = this.padding;
    if (this.renderedLines) textRenderer.drawFormattedLines(left, top, right, bottom, this.renderedLines);
    else textRenderer.drawText(left, top, right, bottom, this.shownText);
  }

  /** Action: puts a text behind the one that the object shows. */
  addText(sender: unknown, params: { text: string | Formula }): void {
    this.object.text = `${lcs(this.object.text)}${formulaValue(sender, params.text)}`;
    this.object.needsUpdate = true;
  }

  private hasChanged(): boolean {
    const shownText = this.resolveText();
    // An empty text needs no bitmap until there was another.
    if (!this.font && shownText === "") return false;
    return shownText !== this.shownText || !this.font?.compare(this.object.font) || this.hasSizeChanged();
  }

  private resolveText(): string {
    const text = textOf(this.object.text);
    return this.format ? printf(this.format, text) : text;
  }

  /** Whether somebody else resized the object since its text was drawn. */
  private hasSizeChanged(): boolean {
    const { dstRect, sizeToFit, srcRect } = this.object;
    if (!this.font || !srcRect) return false;
    const followsWidth = !sizeToFit || !this.isSizedToText("horizontal");
    const followsHeight = !sizeToFit || !this.isSizedToText("vertical");
    return (
      (followsWidth && srcRect.width !== dstRect.width) ||
      (followsHeight && srcRect.height !== dstRect.height)
    );
  }

  private isSizedToText(side: "horizontal" | "vertical"): boolean {
    const { sizeToFit } = this.object;
    return typeof sizeToFit !== "object" || sizeToFit[side] !== false;
  }
}
