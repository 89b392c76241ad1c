import { Bitmap } from "../engine/graphics/Bitmap";
import { Font } from "../engine/graphics/Font";
import { Sprite } from "../engine/graphics/Sprite";
import { Rect } from "../engine/platform/Rect";
import { Graphics } from "../services";
import type { Object_Message } from "../ui/framework/Object_Message";
import { drawLine } from "./drawLine";
import type { RendererTextLine } from "./RendererTextLine";

/** A line on the page of a message, in pixels from the top left corner of the message's area. */
export interface ShownLine {
  line: RendererTextLine;
  x: number;
  y: number;
  /** How much of it is uncovered, from its left edge. */
  shownWidth: number;
}

/** Shows the lines of a page. Each is drawn once, when it is new; after that only its visible part grows. */
export class LineSprites {
  private sprites: Sprite[] = [];

  /** Lets the sprites follow their lines and the control that these belong to. */
  update(lines: readonly ShownLine[], control: Object_Message, padding: number): void {
    const { origin, dstRect, offset, zIndex, opacity, visible, mask } = control;
    lines.forEach((shown, index) => {
      this.sprites[index] ??= createSprite(shown, control, padding);
      const sprite = this.sprites[index];
      sprite.x = origin.x + dstRect.x + offset.x + shown.x;
      sprite.y = origin.y + dstRect.y + offset.y + shown.y;
      sprite.z = zIndex + 1;
      sprite.opacity = opacity;
      sprite.visible = visible && shown.shownWidth > 0;
      if (mask) sprite.mask = mask;
      sprite.srcRect!.width = Math.min(Math.ceil(padding + shown.shownWidth), sprite.bitmap!.width);
    });
  }

  clear(): void {
    for (const sprite of this.sprites) {
      sprite.bitmap?.dispose();
      sprite.dispose();
    }
    this.sprites = [];
  }
}

function createSprite({ line }: ShownLine, control: Object_Message, padding: number): Sprite {
  const textWidth = line.content.reduce((width, token) => width + token.width, 0);
  const bitmap = new Bitmap(Math.ceil(textWidth) + 2 * padding, Math.max(Math.ceil(line.height), 1));
  drawLine(bitmap, line, padding, 0, new Font(control.font));
  const sprite = new Sprite(Graphics.viewport);
  sprite.bitmap = bitmap;
  sprite.srcRect = new Rect(0, 0, bitmap.width, bitmap.height);
  return sprite;
}
