import { Graphics } from "../../services";
import { Rect } from "../platform/Rect";
import type { Bitmap } from "./Bitmap";
import { MotionBlur } from "./MotionBlur";
import { PictureObject } from "./PictureObject";
import type { Video } from "./Video";

/** What drawables that repeat their picture have in common: place, zoom and angle are those of the pattern. */
export abstract class TilingObject extends PictureObject {
  bitmap: Bitmap | Video | null = null;
  /** Takes the place of `bitmap` once it has loaded. */
  video: Video | null = null;
  vertical = true;
  horizontal = true;
  /** Carried for the owner; a repeated picture leaves no trail. */
  motionBlur: MotionBlur = new MotionBlur();
  /** Null is the whole picture. */
  srcRect: Rect | null = null;
  /** The area that the pattern covers. */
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
