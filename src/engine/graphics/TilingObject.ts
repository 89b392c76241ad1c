import { Graphics } from "../../services";
import { Color } from "../platform/Color";
import { Rect } from "../platform/Rect";
import { Tone } from "../platform/Tone";
import type { Bitmap } from "./Bitmap";
import { GraphicObject } from "./GraphicObject";
import { Mask, type MaskRecord } from "./Mask";
import { MotionBlur } from "./MotionBlur";
import type { Video } from "./Video";
import type { Viewport } from "./Viewport";

/** What drawables that repeat their picture have in common. A subclass draws the copies. */
export abstract class TilingObject extends GraphicObject {
  bitmap: Bitmap | Video | null = null;
  /** Takes the place of `bitmap` once it has loaded. */
  video: Video | null = null;
  mask: MaskRecord = new Mask();
  color: Color = new Color(255, 255, 255, 0);
  opacity = 255;
  tone: Tone = new Tone();
  /** A BlendMode. */
  blendingMode = 0;
  vertical = true;
  horizontal = true;
  /** Carried for the owner; a repeated picture leaves no trail. */
  motionBlur: MotionBlur = new MotionBlur();
  /** In pixels of the screen; null is the whole screen. */
  clipRect: Rect | null = new Rect(0, 0, Graphics.width, Graphics.height);
  srcRect: Rect | null = null;
  /** Scroll of the pattern. */
  x = 0;
  y = 0;
  /** Zoom and rotation of the pattern. */
  override zoomX: number = 1;
  override zoomY: number = 1;
  override angle: number = 0;
  /** The area that the pattern covers. */
  rect: Rect = new Rect(0, 0, Graphics.width, Graphics.height);

  constructor(viewport?: Viewport | null, managed?: boolean) {
    super(viewport, managed);
  }

  protected abstract drawTiles(): void;

  override draw(): void {
    if (this.video?.loaded) this.bitmap = this.video;
    if (!this.bitmap?.loaded) return;
    const { renderer } = Graphics;
    if (this.bitmap.disposed || !renderer.setBitmap(this.bitmap)) return;
    this.srcRect ??= new Rect(0, 0, this.bitmap.width, this.bitmap.height);
    renderer.setAppearance(this);
    this.drawTiles();
    renderer.reset();
  }
}
