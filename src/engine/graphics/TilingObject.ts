import { Graphics } from "../../services";
import { Rect } from "../platform/Rect";
import type { Bitmap } from "./Bitmap";
import { MotionBlur } from "./MotionBlur";
import { PictureObject } from "./PictureObject";
import type { Ghost } from "./Sprite";
import type { Video } from "./Video";

/**
 * Base class of drawables that fill an area with copies of a picture. Position and zoom apply to the copies, not to the
 * area.
 */
export abstract class TilingObject extends PictureObject {
  bitmap: Bitmap | Video | null = null;
  /** Video that replaces `bitmap` as soon as it has loaded. */
  video: Video | null = null;
  vertical = true;
  horizontal = true;
  /** Has no effect. The field exists because `Component_Sprite` sets it for tiled pictures as well. */
  motionBlur: MotionBlur = new MotionBlur();
  /** Always empty, because `motionBlur` has no effect. */
  motionBlurGhosts: Ghost[] = [];
  /** The part of the picture that a `TilingSprite` repeats; null is the whole picture. */
  srcRect: Rect | null = null;
  /** The area that the copies fill. */
  rect: Rect = new Rect(0, 0, Graphics.width, Graphics.height);

  protected abstract drawTiles(): void;

  override draw(): void {
    if (this.video?.loaded) this.bitmap = this.video;
    if (!this.bitmap?.loaded) return;
    const { renderer } = Graphics;
    if (this.bitmap.disposed || !renderer.setBitmap(this.bitmap)) return;
    renderer.setAppearance(this);
    this.drawTiles();
    renderer.reset();
  }
}
