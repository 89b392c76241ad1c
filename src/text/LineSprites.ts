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

/** A line on the page of a message, in pixels from the top left corner of the message's area. */
export interface ShownLine extends WrittenPart {
  line: RendererTextLine;
  /** Takes its place while the pointer is over a link. */
  highlighted: RendererTextLine | null;
  x: number;
  y: number;
  /** The room that the written part takes. */
  width: number;
}

interface LineSprite extends WrittenPart {
  sprite: Sprite;
  bitmap: Bitmap;
  /** The line that the bitmap shows. */
  line: RendererTextLine | null;
  /** Whether the line is drawn as a whole and then uncovered, letter by letter. */
  revealsByWidth: boolean;
}

/** Shows the lines of a page, each on a bitmap of its own. */
export class LineSprites {
  private sprites: LineSprite[] = [];

  /** Lets the sprites follow their lines and the control that these belong to. */
  update(lines: readonly ShownLine[], control: Object_Message, padding: number): void {
    const { origin, dstRect, offset, zIndex, opacity, visible, mask, settings } = control;
    // In a window of another size, all letters need other pixels.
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
  const isUncovered = !line.content.some(overlapsNeighbours);
  return { sprite, bitmap, line: null, revealsByWidth: isUncovered, tokens: -1, characters: 0 };
}

/** Slanted and outlined letters reach into the room of the next ones. */
function overlapsNeighbours({ format }: RendererToken): boolean {
  return format !== null && (format.italic || format.border || format.shadow);
}

/** Most text only has to be uncovered; letters that overlap are drawn anew from the start of the line. */
function showWrittenPart(lineSprite: LineSprite, shown: ShownLine, renderer: Component_TextRenderer): void {
  const { tokens, characters, width } = shown;
  const line = shown.highlighted ?? shown.line;
  const isNew = lineSprite.line !== line;
  if (!isNew && lineSprite.tokens === tokens && lineSprite.characters === characters) return;
  Object.assign(lineSprite, { line, tokens, characters });
  const { sprite, bitmap, revealsByWidth: isUncovered } = lineSprite;
  const { padding } = renderer;
  if (isNew || !isUncovered) {
    bitmap.clear();
    drawLine(renderer, bitmap, line, padding, 0, SCRATCH_FONT, isUncovered ? undefined : lineSprite);
  }
  if (isUncovered) sprite.srcRect!.width = Math.ceil(padding + width);
}

/** Takes the look of whatever is drawn. */
const SCRATCH_FONT = new Font();
