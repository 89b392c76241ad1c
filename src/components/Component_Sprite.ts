import type { Bitmap } from "../engine/graphics/Bitmap";
import { Sprite } from "../engine/graphics/Sprite";
import type { TilingPlane } from "../engine/graphics/TilingPlane";
import type { TilingSprite } from "../engine/graphics/TilingSprite";
import type { Video } from "../engine/graphics/Video";
import type { Viewport } from "../engine/graphics/Viewport";
import { ImageHandling } from "../engine/platform/enumerations";
import { isSameRect, Rect, type RectRecord } from "../engine/platform/Rect";
import { activePreview } from "../runtime/parameters";
import { picturePath } from "../runtime/picturePath";
import { Graphics, ResourceManager } from "../services";
import { Component_Visual } from "./Component_Visual";
import type { PlacedObject } from "./DisplayObject";
import { hasArrived } from "./hasArrived";

/** Drawable that shows a picture once or, in subclasses of `Component_Sprite`, repeats it. */
type SpriteDrawable = Sprite | TilingSprite | TilingPlane;

/** Part of the picture that an object shows, and the object's size on the screen. */
interface ShownArea {
  source: RectRecord | null;
  width: number;
  height: number;
}

/**
 * Draws the object's image, bitmap or video: the first of them that is set. Images are loaded from the object's
 * `imageFolder`, or from the component's `imageFolder` if the object has none.
 */
export class Component_Sprite extends Component_Visual {
  static override objectCodecBlackList = ["sprite", "shownIn", "visible"];

  sprite: SpriteDrawable | null = null;
  /** Name of the image that the sprite shows. */
  image: string | null = null;
  imageFolder = "Graphics/Pictures";
  /** Whether the picture has arrived. If loading fails, it may still arrive later. */
  imageLoaded = false;
  /**
   * Source area and size of the object before its picture arrived, to detect later changes. Null once the picture has
   * arrived.
   */
  provisional: ShownArea | null = null;
  videoName: string | null = null;
  /** Video of the sprite. Saved games contain the video, so that it continues at the same position. */
  video: Video | null = null;
  /** Viewport to which `updateVisibility` has added the sprite, or null. */
  private shownIn: Viewport | null = null;
  /** Whether an unmanaged sprite is in a viewport. Has no meaning for managed sprites. */
  visible = false;

  override get isProvisional(): boolean {
    return this.provisional !== null;
  }

  /**
   * If `managed` is false, the sprite is only in a viewport while its object is on the screen. This saves time when
   * drawing.
   */
  constructor(public managed = true) {
    super();
  }

  /** Disposes the sprite, but not its bitmap and video, which other sprites may use. */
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
    // In a loaded game, `image` is already set, so `updateImage` would not request the bitmap.
    if (this.image !== null) sprite.bitmap = this.findBitmap(this.image);
    if (this.video) this.showVideo();
    this.update();
  }

  override setupEventHandlers(): void {
    this.trackDrawingOrder(this.sprite);
  }

  /** Creates the sprite. Subclasses create other drawables. */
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

  /** Whether the object shows a video, or waits for its picture. */
  private get needsContinuousUpdate(): boolean {
    const { bitmap } = this.sprite!;
    return this.video !== null || (bitmap !== null && !hasArrived(bitmap));
  }

  /** If `managed` is false, removes the sprite from its viewport while the object is outside the screen. */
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
    this.visible = target !== null;
  }

  /** Shows the object's image, bitmap or video, if it has changed or just loaded. */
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
        // The previous image may never have loaded.
        if (this.imageLoaded) this.notifySized();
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

  /** Sets the sprite's bitmap to the object's image. */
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

  /**
   * Adjusts the object's size to a picture that arrived late. Keeps a width, height or source area that was changed
   * while the picture was loading.
   */
  private fitToLatePicture(updateSize: () => void): void {
    const { object, provisional } = this;
    const { dstRect, srcRect } = object;
    const { width, height } = dstRect;
    updateSize();
    this.provisional = null;
    if (!provisional) return;
    if (!isSameRect(srcRect, provisional.source)) object.srcRect = srcRect;
    if (width !== provisional.width) dstRect.width = width;
    if (height !== provisional.height) dstRect.height = height;
    this.notifySized();
  }

  /**
   * Sets the object's source area and size from the image, as its `imageHandling` defines. Until the image has loaded,
   * the object usually keeps its size, so that it still reacts to taps.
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

  /**
   * Moves and shrinks the picture by the padding of a control. The result is exact only if control and picture have the
   * same size.
   */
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
    if (activePreview()?.settings?.musicDisabled) this.video.volume = 0;
    this.video.loop = this.object.loop ?? false;
    this.video.play();
  }

  private showVideo(): void {
    this.sprite!.video = this.video;
    this.video?.shownBy.add(this);
  }

  /** Sets the object's size to that of a loaded video, unless the size is fixed. */
  private fitToVideo({ width, height }: Video): void {
    const { object } = this;
    this.imageLoaded = true;
    object.srcRect = new Rect(0, 0, width, height);
    if (object.fixedSize) return;
    object.dstRect.width = width;
    object.dstRect.height = height;
  }
}
