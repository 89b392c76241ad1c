import type { Bitmap } from "../engine/graphics/Bitmap";
import { Sprite } from "../engine/graphics/Sprite";
import type { TilingPlane } from "../engine/graphics/TilingPlane";
import type { TilingSprite } from "../engine/graphics/TilingSprite";
import type { Video } from "../engine/graphics/Video";
import type { Viewport } from "../engine/graphics/Viewport";
import { ImageHandling } from "../engine/platform/enumerations";
import { Rect, type RectRecord } from "../engine/platform/Rect";
import { picturePath } from "../runtime/picturePath";
import { $PARAMS, Graphics, ResourceManager } from "../services";
import { Component_Visual } from "./Component_Visual";
import type { PlacedObject } from "./DisplayObject";
import { hasArrived } from "./hasArrived";

/** A plain sprite, or in subclasses one that repeats its picture. */
type SpriteDrawable = Sprite | TilingSprite | TilingPlane;

/** The part of its picture that an object shows, and its size on the screen. */
interface ShownArea {
  source: RectRecord | null;
  width: number;
  height: number;
}

/**
 * Shows the object's image, bitmap or video, in this order, through a sprite that follows the object's display
 * state. Images are looked for in the object's `imageFolder`, else in the component's.
 */
export class Component_Sprite extends Component_Visual {
  static override objectCodecBlackList = ["sprite", "shownIn"];

  sprite: SpriteDrawable | null = null;
  /** The name that the sprite's bitmap was loaded by. */
  image: string | null = null;
  imageFolder = "Graphics/Pictures";
  /** Whether the picture itself is there; one that did not come may do so at any time. */
  imageLoaded = false;
  /** What the object's rectangles are for want of the picture. Whoever changes them meanwhile has the last word. */
  provisional: ShownArea | null = null;
  videoName: string | null = null;
  /** Kept beside the sprite, so that a saved game goes on where the movie was. */
  video: Video | null = null;
  /** The viewport that an unmanaged sprite is in just now. */
  private shownIn: Viewport | null = null;

  override get isProvisional(): boolean {
    return this.provisional !== null;
  }

  /** An unmanaged sprite costs nothing while its object is off the screen. */
  constructor(public managed = true) {
    super();
  }

  /** Bitmap and video belong to the resource cache or to whoever made them. */
  override dispose(): void {
    super.dispose();
    const { sprite } = this;
    if (!sprite) return;
    sprite.dispose();
    this.video?.removeViewer(this);
    this.shownIn?.removeGraphicObject(sprite);
  }

  override setup(): void {
    this.setupSprite();
    const sprite = this.sprite!;
    this.restoreDrawableId(sprite);
    super.setup();
    // After loading a game the picture is known already.
    if (this.image !== null) sprite.bitmap = this.findBitmap(this.image);
    if (this.video) this.showVideo();
    this.update();
  }

  override setupEventHandlers(): void {
    this.trackDrawingOrder(this.sprite);
  }

  /** A subclass may bring a sprite of its own. */
  setupSprite(): void {
    this.sprite ??= new Sprite(Graphics.viewport, this.managed);
  }

  override update(): void {
    super.update();
    if (!this.isSetup) {
      this.setup();
      return;
    }
    this.updateVisibility();
    this.updateImage();
    if (this.needsContinuousUpdate) this.requestNextUpdate();
    this.updateProperties();
    this.updateOptionalProperties();
    this.updatePadding();
    const sprite = this.sprite!;
    this.object.rIndex = sprite.index;
    sprite.update();
  }

  /** A movie does, and a picture that has yet to come. */
  private get needsContinuousUpdate(): boolean {
    const { bitmap } = this.sprite!;
    return this.video !== null || (bitmap !== null && !hasArrived(bitmap));
  }

  /** Takes an unmanaged sprite out of its viewport while its object is off the screen. */
  updateVisibility(): void {
    if (this.managed) return;
    const sprite = this.sprite!;
    const { dstRect, origin, viewport } = this.object;
    const { width, height } = Graphics;
    const x = dstRect.x + origin.x;
    const y = dstRect.y + origin.y;
    const isOnScreen = Rect.intersect(x, y, dstRect.width, dstRect.height, 0, 0, width, height);
    const target = isOnScreen ? (viewport ?? Graphics.viewport) : null;
    if (target === this.shownIn) return;
    this.shownIn?.removeGraphicObject(sprite);
    target?.addGraphicObject(sprite);
    this.shownIn = target;
  }

  updateImage(): void {
    const { object } = this;
    const sprite = this.sprite!;
    if (typeof object.image === "string") {
      const isSame = object.image === this.image;
      if (isSame && (this.imageLoaded || !hasArrived(sprite.bitmap))) return;
      this.updateBitmap();
      if (isSame) {
        this.fitToLatePicture(() => this.updateRect());
      } else {
        this.updateRect();
        this.provisional = this.imageLoaded ? null : this.copyShownArea();
      }
    } else if (object.bitmap) {
      sprite.bitmap = object.bitmap;
      this.image = null;
    } else if (typeof object.video === "string" || this.videoName) {
      this.updateVideo();
    } else {
      this.image = null;
      object.bitmap = null;
      sprite.bitmap = null;
    }
  }

  /** Shows the image that the object names. */
  updateBitmap(): void {
    const sprite = this.sprite!;
    this.image = this.object.image ?? "";
    sprite.bitmap = this.findBitmap(this.image);
    this.imageLoaded = hasArrived(sprite.bitmap);
    this.object.bitmap = sprite.bitmap;
  }

  private copyShownArea(): ShownArea {
    const { dstRect, srcRect } = this.object;
    return { source: srcRect ? { ...srcRect } : null, width: dstRect.width, height: dstRect.height };
  }

  /** Fits the object to what has come late, as far as it is still as it was without that. */
  private fitToLatePicture(takeSize: () => void): void {
    const { object, provisional } = this;
    const { dstRect, srcRect } = object;
    const { width, height } = dstRect;
    takeSize();
    this.provisional = null;
    if (!provisional) return;
    if (!isSameRect(srcRect, provisional.source)) object.srcRect = srcRect;
    if (width !== provisional.width) dstRect.width = width;
    if (height !== provisional.height) dstRect.height = height;
    this.notifySized();
  }

  /**
   * Lets the object's source and destination size follow the image, as its `imageHandling` asks. Until that has a size,
   * the object keeps its own, so that a finger still finds it; what it cuts out of the image has one already.
   */
  updateRect(): void {
    const { bitmap } = this.sprite!;
    const { object } = this;
    const handling = object.imageHandling ?? ImageHandling.IMAGE_SIZE;
    if (!bitmap || (!bitmap.width && handling !== ImageHandling.CUSTOM_SIZE)) return;
    if (handling === ImageHandling.IMAGE_SIZE) {
      object.srcRect = new Rect(0, 0, bitmap.width, bitmap.height);
    } else if (handling === ImageHandling.HALF_IMAGE_HEIGHT) {
      object.srcRect = new Rect(0, 0, bitmap.width, bitmap.height / 2);
    } else if (handling !== ImageHandling.CUSTOM_SIZE) {
      return;
    }
    if (object.fixedSize || !object.srcRect) return;
    object.dstRect.width = object.srcRect.width;
    object.dstRect.height = object.srcRect.height;
  }

  updateVideo(): void {
    const name = this.object.video ?? null;
    if (name !== this.videoName) {
      this.videoName = name;
      this.startVideo(name);
    }
    const { video } = this;
    if (!video) return;
    if (!this.imageLoaded && video.loaded) this.fitToLatePicture(() => this.fitToVideo(video));
    video.update();
  }

  updateProperties(): void {
    const { object } = this;
    const sprite = this.sprite!;
    const { dstRect, origin } = object;
    const parent = object.parent as PlacedObject | null;
    if (sprite instanceof Sprite) {
      sprite.width = dstRect.width;
      sprite.height = dstRect.height;
      sprite.mirror = object.mirror ?? false;
    }
    sprite.x = dstRect.x;
    sprite.y = dstRect.y;
    sprite.mask = object.mask ?? null;
    sprite.angle = object.angle ?? 0;
    sprite.opacity = object.opacity ?? 255;
    sprite.clipRect = object.clipRect ?? null;
    sprite.srcRect = object.srcRect ?? null;
    sprite.blendingMode = object.blendMode ?? 0;
    sprite.visible = object.visible && parent?.visible !== false;
    sprite.ox = -origin.x;
    sprite.oy = -origin.y;
    sprite.z = this.screenZ();
  }

  updateOptionalProperties(): void {
    const sprite = this.sprite!;
    const { tone, color, viewport, effects, anchor, positionAnchor, zoom, motionBlur } = this.object;
    if (tone) sprite.tone = tone;
    if (color) sprite.color = color;
    if (viewport) sprite.viewport = viewport;
    if (effects) sprite.effects = effects;
    if (anchor) sprite.anchor.set(anchor.x, anchor.y);
    if (positionAnchor) sprite.positionAnchor.set(positionAnchor.x, positionAnchor.y);
    if (zoom) {
      sprite.zoomX = zoom.x;
      sprite.zoomY = zoom.y;
    }
    if (motionBlur) sprite.motionBlur = motionBlur;
  }

  /** Draws the picture smaller, inside the padding of a UI element. */
  updatePadding(): void {
    const { padding, srcRect } = this.object;
    if (!padding || !srcRect) return;
    const sprite = this.sprite!;
    sprite.x += padding.left;
    sprite.y += padding.top;
    sprite.zoomX -= (padding.left + padding.right) / srcRect.width;
    sprite.zoomY -= (padding.top + padding.bottom) / srcRect.height;
  }

  private findBitmap(image: string): Bitmap | null {
    return ResourceManager.getBitmap(picturePath(image, this.object.imageFolder || this.imageFolder));
  }

  private startVideo(name: string | null): void {
    this.video?.removeViewer(this);
    this.video = name === null ? null : ResourceManager.getVideo(`Movies/${name}`);
    this.imageLoaded = false;
    this.provisional = this.copyShownArea();
    this.showVideo();
    if (!this.video) return;
    if ($PARAMS.preview?.settings?.musicDisabled) this.video.volume = 0;
    this.video.loop = this.object.loop ?? false;
    this.video.play();
  }

  private showVideo(): void {
    this.sprite!.video = this.video;
    this.video?.shownBy.add(this);
  }

  /** A movie tells its size when it has loaded. */
  private fitToVideo({ width, height }: Video): void {
    const { object } = this;
    this.imageLoaded = true;
    object.srcRect = new Rect(0, 0, width, height);
    if (object.fixedSize) return;
    object.dstRect.width = width;
    object.dstRect.height = height;
  }
}

function isSameRect(one: RectRecord | undefined, other: RectRecord | null): boolean {
  return (["x", "y", "width", "height"] as const).every((side) => one?.[side] === other?.[side]);
}
