import { Bitmap } from "../engine/graphics/Bitmap";
import { Font } from "../engine/graphics/Font";
import { Sprite } from "../engine/graphics/Sprite";
import { Rect } from "../engine/platform/Rect";
import { Graphics } from "../services";
import type { Object_Message } from "../ui/framework/Object_Message";
import { drawLine, type Written } from "./drawLine";
import type { RendererTextLine } from "./RendererTextLine";

/** A line on the page of a message, in pixels from the top left corner of the message's area. */
export interface ShownLine extends Written {
  line: RendererTextLine;
  x: number;
  y: number;
}

interface LineSprite extends Written {
  sprite: Sprite;
  bitmap: Bitmap;
}

/** Shows the lines of a page, each on a bitmap of its own: only the one that is being written is drawn anew. */
export class LineSprites {
  private sprites: LineSprite[] = [];

  /** Lets the sprites follow their lines and the control that these belong to. */
  update(lines: readonly ShownLine[], control: Object_Message, padding: number): void {
    const { origin, dstRect, offset, zIndex, opacity, visible, mask } = control;
    for (let index = 0; index < lines.length; index++) {
      const shown = lines[index];
      this.sprites[index] ??= createSprite(shown, padding);
      const { sprite } = this.sprites[index];
      sprite.x = origin.x + dstRect.x + offset.x + shown.x;
      sprite.y = origin.y + dstRect.y + offset.y + shown.y;
      sprite.z = zIndex + 1;
      sprite.opacity = opacity;
      sprite.visible = visible;
      if (mask) sprite.mask = mask;
      write(this.sprites[index], shown, padding);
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

function createSprite({ line }: ShownLine, padding: number): LineSprite {
  const textWidth = line.content.reduce((width, token) => width + token.width, 0);
  const bitmap = new Bitmap(Math.ceil(textWidth) + 2 * padding, Math.max(Math.ceil(line.height), 1));
  const sprite = new Sprite(Graphics.viewport);
  sprite.bitmap = bitmap;
  sprite.srcRect = new Rect(0, 0, bitmap.width, bitmap.height);
  return { sprite, bitmap, tokens: 0, characters: 0 };
}

/** Draws from the start of the line, so that letters lie over each other as in one stroke. */
function write(sprite: LineSprite, { line, tokens, characters }: ShownLine, padding: number): void {
  if (sprite.tokens === tokens && sprite.characters === characters) return;
  sprite.tokens = tokens;
  sprite.characters = characters;
  sprite.bitmap.clear();
  drawLine(sprite.bitmap, line, padding, 0, DRAWING_FONT, sprite);
}

/** Takes the look of whatever is drawn. */
const DRAWING_FONT = new Font();
