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

/** Object that shows a text. `sizeToFit` selects whether the width, the height or both adapt to the text. */
interface TextObject extends DisplayObject {
  /** Plain or localizable text. */
  text: unknown;
  font: Font;
  /** Whether text codes, such as those for colours, are applied. */
  formatting?: boolean;
  /** With `formatting`: whether long lines are wrapped. Default: true. */
  wordWrap?: boolean;
  sizeToFit?: boolean | { horizontal?: boolean; vertical?: boolean };
  textRenderer: Component_TextRenderer;
}

/**
 * Draws the text of an object into the object's bitmap. Draws the text again after a change of the text, its font or
 * the size, but only while the object is visible.
 */
export class Component_TextBehavior extends Component<TextObject> {
  /** Value of `object.text` when the text was last measured. */
  text: unknown = "";
  /** Text that the player sees: translated and formatted with `format`. */
  shownText = "";
  /** Lines of a text with text codes. Saved, because variables in the text may change later. */
  renderedLines: RendererTextLine[] | null = null;
  /** Space in pixels between the edges of the bitmap and the text. */
  padding: Space = new Space(6, 0, 6, 0);
  /** Copy of the font with which the text was last measured. */
  font: Font | null = null;
  /** Format of the text in the syntax of `printf`, such as "%03d". */
  format: string | null = null;
  /** Whether the text has been measured but not drawn yet, for example because the object is hidden. */
  isUndrawn = false;
  /** Whether the first drawing may be postponed to a later frame. Used for texts that appear with an animation. */
  waitsForTurn = false;

  override dispose(): void {
    super.dispose();
    this.object.bitmap?.dispose();
    this.object.bitmap = null;
  }

  /** Draws the object's text after loading a saved game. A text with text codes keeps its saved line breaks. */
  override onDataBundleRestore(): void {
    const { object, renderedLines } = this;
    if (!renderedLines) {
      this.refresh(true);
      return;
    }
    if (object.sizeToFit) this.refreshWithSize(object.textRenderer.measureFormattedLines(renderedLines));
    this.rememberSize();
    this.refreshBitmap();
    this.redraw();
  }

  override update(): void {
    this.refresh();
  }

  /**
   * Measures the text again after a change of the text, its font or the size, or if `force` is true. Then draws the
   * text, but only while the object is visible.
   */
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
    // The bitmap is no longer sharp after the browser window has been enlarged.
    if (!object.visible || !(this.isUndrawn || object.bitmap?.isSharp === false)) return;
    if (this.waitsForTurn && !object.bitmap && !Graphics.tryBeginBuilding()) return;
    this.isUndrawn = false;
    this.refreshBitmap();
    this.redraw();
  }

  /** Stores and lays out the current text of the object. With `sizeToFit`, also resizes the object to the text. */
  refreshSize(): void {
    const { object } = this;
    if (object.text === null || object.text === undefined) return;
    // An object that was created by the host page may have no font.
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

  /** Resizes the object to a text of this size, on the axes that adapt to the text. */
  refreshWithSize(size: { width: number; height: number }): void {
    const { dstRect } = this.object;
    const { left, top, right, bottom } = this.padding;
    if (this.isSizedToText("horizontal")) dstRect.width = size.width + left + right;
    if (this.isSizedToText("vertical")) dstRect.height = size.height + top + bottom;
  }

  /** Stores the current size in `srcRect`, so that `hasSizeChanged` can detect a later change. */
  private rememberSize(): void {
    const { object } = this;
    object.srcRect = new Rect(0, 0, object.dstRect.width, object.dstRect.height);
  }

  /** Clears the object's bitmap, or replaces it if the size has changed or the bitmap is no longer sharp. */
  refreshBitmap(): void {
    const { object } = this;
    const width = Math.max(1, Math.ceil(object.dstRect.width));
    const height = Math.max(1, Math.ceil(object.dstRect.height));
    const { bitmap } = object;
    if (!bitmap?.isSharp || bitmap.width !== width || bitmap.height !== height) {
      bitmap?.dispose();
      object.bitmap = new Bitmap(width, height);
      // Draw the object again: `visual` was updated before the text and still shows the old bitmap.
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

  /** Action of a control: appends a text to the object's text. */
  addText(sender: unknown, params: { text: string | Formula }): void {
    this.object.text = `${lcs(this.object.text)}${formulaValue(sender, params.text)}`;
    this.object.needsUpdate = true;
  }

  private hasChanged(): boolean {
    const shownText = this.resolveText();
    // A text that has always been empty needs no bitmap.
    if (!this.font && shownText === "") return false;
    return shownText !== this.shownText || !this.font?.compare(this.object.font) || this.hasSizeChanged();
  }

  private resolveText(): string {
    const text = textOf(this.object.text);
    return this.format ? printf(this.format, text) : text;
  }

  /** Whether the object was resized since the text was measured. Ignores a width or height that adapts to the text. */
  private hasSizeChanged(): boolean {
    const { dstRect, sizeToFit, srcRect } = this.object;
    if (!this.font || !srcRect) return false;
    const hasOwnWidth = !sizeToFit || !this.isSizedToText("horizontal");
    const hasOwnHeight = !sizeToFit || !this.isSizedToText("vertical");
    return (
      (hasOwnWidth && srcRect.width !== dstRect.width) || (hasOwnHeight && srcRect.height !== dstRect.height)
    );
  }

  private isSizedToText(side: "horizontal" | "vertical"): boolean {
    const { sizeToFit } = this.object;
    return typeof sizeToFit !== "object" || sizeToFit[side] !== false;
  }
}
