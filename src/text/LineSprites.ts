import { Bitmap } from "../engine/graphics/Bitmap";
import { Font } from "../engine/graphics/Font";
import { Sprite } from "../engine/graphics/Sprite";
import { Rect } from "../engine/platform/Rect";
import { Graphics } from "../services";
import type { Object_Message } from "../ui/framework/Object_Message";
import type { Component_TextRenderer } from "./Component_TextRenderer";
import { drawLine, type WrittenPart } from "./drawLine";
import type { RendererTextLine } from "./RendererTextLine";
import type { RendererToken } from "./RendererToken";

/** A line on the page of a message. Its position is relative to the message control. */
export interface ShownLine extends WrittenPart {
  line: RendererTextLine;
  /** Version of the line to show while the pointer is over one of its links. */
  highlighted: RendererTextLine | null;
  x: number;
  y: number;
  /** Width of the written part in pixels. */
  width: number;
}

interface LineSprite extends WrittenPart {
  sprite: Sprite;
  bitmap: Bitmap;
  /** The line that the bitmap shows. */
  line: RendererTextLine | null;
  /** Whether the line is drawn completely and then revealed by widening its sprite. */
  revealsByWidth: boolean;
}

/** Shows the lines of a page. Each line has its own sprite and bitmap. */
export class LineSprites {
  private sprites: LineSprite[] = [];

  /** Creates and updates a sprite for each line, with the position and opacity of the control. */
  update(lines: readonly ShownLine[], control: Object_Message, padding: number): void {
    const { origin, dstRect, offset, zIndex, opacity, visible, mask, settings } = control;
    // If the resolution of the screen has changed, all lines have to be redrawn.
    if (this.sprites[0]?.bitmap.isSharp === false) this.clear();
    for (const [index, shown] of lines.entries()) {
      const lineSprite = this.sprites[index] ?? createSprite(shown, padding, settings.lineHeight ?? 0);
      this.sprites[index] = lineSprite;
      const { sprite } = lineSprite;
      sprite.x = origin.x + dstRect.x + offset.x + shown.x;
      sprite.y = origin.y + dstRect.y + offset.y + shown.y;
      sprite.z = zIndex + 1;
      sprite.opacity = opacity;
      sprite.visible = visible;
      sprite.mask = mask ?? null;
      showWrittenPart(lineSprite, shown, control.textRenderer);
    }
  }

  clear(): void {
    for (const { sprite, bitmap } of this.sprites) {
      bitmap.dispose();
      sprite.dispose();
    }
    this.sprites = [];
  }
}

function createSprite({ line }: ShownLine, padding: number, minHeight: number): LineSprite {
  const textWidth = line.content.reduce((width, token) => width + token.width, 0);
  const height = Math.max(Math.ceil(line.height), minHeight, 1);
  const bitmap = new Bitmap(Math.ceil(textWidth) + 2 * padding, height);
  const sprite = new Sprite(Graphics.viewport);
  sprite.bitmap = bitmap;
  sprite.srcRect = new Rect(0, 0, bitmap.width, bitmap.height);
  const revealsByWidth = !line.content.some(overlapsNeighbours);
  return { sprite, bitmap, line: null, revealsByWidth, tokens: -1, characters: 0 };
}

/** Whether letters overlap the next ones, as italic, outlined and shadowed letters do. */
function overlapsNeighbours({ format }: RendererToken): boolean {
  return format !== null && (format.italic || format.border || format.shadow);
}

/** Shows the written part of a line: reveals more of its bitmap or, if letters overlap, redraws the line. */
function showWrittenPart(lineSprite: LineSprite, shown: ShownLine, renderer: Component_TextRenderer): void {
  const { tokens, characters, width } = shown;
  const line = shown.highlighted ?? shown.line;
  const isNew = lineSprite.line !== line;
  if (!isNew && lineSprite.tokens === tokens && lineSprite.characters === characters) return;
  Object.assign(lineSprite, { line, tokens, characters });
  const { sprite, bitmap, revealsByWidth } = lineSprite;
  const { padding } = renderer;
  if (isNew || !revealsByWidth) {
    bitmap.clear();
    const written = revealsByWidth ? undefined : lineSprite;
    drawLine(renderer, bitmap, line, padding, 0, SCRATCH_FONT, true, written);
  }
  if (revealsByWidth) sprite.srcRect!.width = Math.ceil(padding + width);
}

/** Reused for all drawing, so that not every line needs a new font. */
const SCRATCH_FONT = new Font();
