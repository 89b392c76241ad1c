import type { Bitmap } from "../engine/graphics/Bitmap";
import type { Sprite } from "../engine/graphics/Sprite";
import { Rect } from "../engine/platform/Rect";
import { Graphics } from "../services";

/** Shows the whole bitmap in the centre of the screen. */
export function showCentered(sprite: Sprite, bitmap: Bitmap): void {
  const { height, width } = bitmap;
  sprite.bitmap = bitmap;
  sprite.x = (Graphics.width - width) / 2;
  sprite.y = (Graphics.height - height) / 2;
  sprite.srcRect = new Rect(0, 0, width, height);
}
