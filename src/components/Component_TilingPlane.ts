import type { Sprite } from "../engine/graphics/Sprite";
import { TilingPlane } from "../engine/graphics/TilingPlane";
import { Rect } from "../engine/platform/Rect";
import { Graphics } from "../services";
import { Component_Sprite } from "./Component_Sprite";
import type { Looping } from "./Component_TilingSprite";

/**
 * Shows a background as a sprite. If the background repeats along an axis, it is drawn as an endless plane that fills
 * the screen and moves with the object.
 */
export class Component_TilingPlane extends Component_Sprite {
  declare sprite: Sprite | TilingPlane | null;
  override visible = true;
  looping: Looping = { vertical: false, horizontal: false };

  /** The drawable, if the background does not repeat. */
  get tilingSprite(): Sprite | null {
    return this.sprite instanceof TilingPlane ? null : this.sprite;
  }

  /** The drawable, if the background repeats. */
  get tilingPlane(): TilingPlane | null {
    return this.sprite instanceof TilingPlane ? this.sprite : null;
  }

  override update(): void {
    this.disposeWrongDrawable();
    super.update();
  }

  /** Sets the size of the object to the size of its image. */
  override updateRect(): void {
    const { bitmap } = this.sprite!;
    if (!bitmap) return;
    const { object } = this;
    object.srcRect = new Rect(0, 0, bitmap.width, bitmap.height);
    object.dstRect.width = bitmap.width;
    object.dstRect.height = bitmap.height;
  }

  override updateProperties(): void {
    super.updateProperties();
    const { looping, tilingPlane } = this;
    if (!tilingPlane) return;
    // These fields only report the settings: a plane always repeats its picture along both axes.
    tilingPlane.vertical = looping.vertical;
    tilingPlane.horizontal = looping.horizontal;
  }

  override updatePadding(): void {}

  override setupSprite(): void {
    if (this.isLooping) this.sprite ??= new TilingPlane(Graphics.viewport, true);
    else super.setupSprite();
  }

  private get isLooping(): boolean {
    return this.looping.vertical || this.looping.horizontal;
  }

  /**
   * Disposes the drawable if its type does not match `looping`. A plane takes longer to draw than a sprite, so only
   * repeated backgrounds use planes.
   */
  private disposeWrongDrawable(): void {
    if (!this.sprite || this.sprite instanceof TilingPlane === this.isLooping) return;
    this.sprite.dispose();
    this.sprite = null;
    this.isSetup = false;
  }
}
