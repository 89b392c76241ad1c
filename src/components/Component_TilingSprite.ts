import { TilingSprite } from "../engine/graphics/TilingSprite";
import { Rect } from "../engine/platform/Rect";
import { Graphics } from "../services";
import { Component_Sprite } from "./Component_Sprite";
import type { Coordinates } from "./DisplayObject";

export interface Looping {
  vertical: boolean;
  horizontal: boolean;
}

/** Fills the object's rectangle with copies of its image, shifted by `scroll`. */
export class Component_TilingSprite extends Component_Sprite {
  declare sprite: TilingSprite | null;
  override visible = true;
  looping: Looping = { vertical: true, horizontal: true };
  scroll: Coordinates = { x: 0, y: 0 };

  override setupSprite(): void {
    this.sprite ??= new TilingSprite(Graphics.viewport, true);
  }

  /** Shows the whole image. Unlike in other sprites, the object does not change to the size of the image. */
  override updateRect(): void {
    const { bitmap } = this.sprite!;
    if (bitmap) this.object.srcRect = new Rect(0, 0, bitmap.width, bitmap.height);
  }

  override updateProperties(): void {
    super.updateProperties();
    const sprite = this.sprite!;
    sprite.mirror = this.object.mirror ?? false;
    sprite.vertical = this.looping.vertical;
    sprite.horizontal = this.looping.horizontal;
    sprite.x = this.scroll.x;
    sprite.y = this.scroll.y;
    sprite.rect.set(this.object.dstRect);
  }

  override updatePadding(): void {
    const { padding } = this.object;
    if (!padding) return;
    const { rect } = this.sprite!;
    rect.x += padding.left;
    rect.y += padding.top;
    rect.width -= padding.left + padding.right;
    rect.height -= padding.top + padding.bottom;
  }
}
