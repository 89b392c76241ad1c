import { Graphics } from "../../services";
import type { Rect } from "../platform/Rect";
import type { Bitmap } from "./Bitmap";
import { MotionBlur } from "./MotionBlur";
import { PictureObject } from "./PictureObject";
import { snapToPixels, type Transform } from "./transform";
import type { Video } from "./Video";

/** One of the fading copies that form a sprite's motion blur. */
export interface Ghost {
  transform: Transform;
  opacity: number;
}

/** Shows a part of a bitmap or video. Nothing is shown until `srcRect` is set. */
export class Sprite extends PictureObject {
  bitmap: Bitmap | Video | null = null;
  video_: Video | null = null;
  /** Visible part of the bitmap, in pixels. */
  srcRect: Rect | null = null;
  /** Size in pixels before zoom; 0 uses the size of `srcRect`. */
  width = 0;
  height = 0;
  /** Flips the picture from left to right. */
  mirror = false;
  motionBlur: MotionBlur = new MotionBlur();
  motionBlurGhosts: Ghost[] = [];

  get video(): Video | null {
    return this.video_;
  }

  set video(video: Video | null) {
    this.video_ = video;
    this.bitmap = video;
  }

  /** Adds new copies to the motion blur and fades the old ones. */
  override update(): void {
    const { motionBlur } = this;
    if (!motionBlur.enabled) return;
    if ((Graphics.frameCount + 1) % motionBlur.delay === 0) {
      this.motionBlurGhosts.push({ transform: [...this.transform], opacity: motionBlur.opacity });
    }
    this.motionBlurGhosts = this.motionBlurGhosts.filter(({ opacity }) => opacity > 0);
    for (const ghost of this.motionBlurGhosts) {
      ghost.opacity = Math.max(ghost.opacity - motionBlur.dissolveSpeed, 0);
    }
  }

  override draw(): void {
    const { srcRect, video_ } = this;
    if (!srcRect) return;
    if (video_?.loaded) this.bitmap = video_;
    this.updateTransform(
      Math.trunc(this.x - this.ox),
      Math.trunc(this.y - this.oy),
      this.width || srcRect.width,
      this.height || srcRect.height,
    );
    const { bitmap } = this;
    const { renderer } = Graphics;
    if (!bitmap || bitmap.disposed || !renderer.setBitmap(bitmap)) return;
    // Text is stored in device pixels, and looks sharp only if it is aligned with the pixels of the screen.
    if (renderer.texture!.resolution !== 1) snapToPixels(this.transform, Graphics.pixelRatio);
    renderer.setAppearance(this);
    renderer.mirror = this.mirror;
    this.drawAt(this.transform, srcRect);
    if (this.motionBlur.enabled) this.drawGhosts(srcRect);
    renderer.reset();
  }

  private drawGhosts(srcRect: Rect): void {
    const { renderer } = Graphics;
    renderer.color = this.motionBlur.color;
    for (const ghost of this.motionBlurGhosts) {
      renderer.opacity = ghost.opacity;
      this.drawAt(ghost.transform, srcRect);
    }
  }

  private drawAt(transform: Transform, srcRect: Rect): void {
    const { renderer } = Graphics;
    renderer.transform = transform;
    renderer.setSourcePart(srcRect);
    renderer.drawTransform();
  }
}
