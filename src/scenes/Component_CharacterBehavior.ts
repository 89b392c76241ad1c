import type { AppearAnimation } from "../animation/AppearAnimation";
import { Component } from "../components/Component";
import { CallBack } from "../engine/platform/CallBack";
import type { EasingDescriptor } from "../engine/platform/Easings";
import { gs } from "../namespaces";
import type { Object_Character } from "../objects/Object_Character";
import type { Object_Picture } from "../objects/Object_Picture";
import type { CharacterRecord, ExpressionRecord } from "../runtime/records";
import { GameManager, GlobalEventManager } from "../services";

/** How one expression gives way to the next; `fading` 1 fades the old one out as well. */
type ChangeAnimation = AppearAnimation & { fading?: number };

interface ExpressionChange {
  picture: Object_Picture | null;
  callback: (() => void) | null;
}

const FRAMES_PER_IMAGE = 5;
const TALKING_EVENTS = ["talkingStarted", "talkingEnded"] as const;

/**
 * Gives a character its face: changes expressions with a cross-fade, moves the mouth in random pictures while the
 * character talks, and plays idle pictures with random rests between them.
 */
export class Component_CharacterBehavior extends Component<Object_Character> {
  imageIndex = 0;
  /** Frames left for the picture shown; none is timed at 0 or less. */
  imageDuration = 30;
  /** Frames left of the rest between two idle runs. */
  idleTime = 120 + 120 * Math.random();
  initialized = false;

  override setup(): void {
    super.setup();
    this.initialized = true;
    this.update();
  }

  override setupEventHandlers(): void {
    for (const name of TALKING_EVENTS) {
      GlobalEventManager.offByOwner(name, this);
      GlobalEventManager.on(name, CallBack("onTalking", this, name === "talkingStarted"), null, this);
    }
  }

  override dispose(): void {
    super.dispose();
    for (const name of TALKING_EVENTS) GlobalEventManager.offByOwner(name, this);
  }

  onTalking(event: { character?: CharacterRecord | null }, isTalking: boolean): void {
    if (event.character?.index !== this.object.rid) return;
    this.object.talking = isTalking;
    this.imageIndex = 0;
  }

  override update(): void {
    super.update();
    if (!this.initialized) this.setup();
    if (this.object.talking) this.updateTalking();
    else this.updateIdle();
  }

  startTalking(): void {
    this.object.talking = true;
  }

  stopTalking(): void {
    this.object.talking = false;
  }

  updateTalking(): void {
    const { expression } = this.object;
    const images = expression?.talking ?? [];
    if (!expression || images.length === 0) {
      this.updateIdle();
    } else if (GameManager.tempSettings.skip) {
      this.object.talking = false;
      this.imageIndex = 0;
      this.showCurrentImage(images);
    } else {
      if (--this.imageDuration <= 0) {
        this.imageIndex = randomOtherIndex(this.imageIndex, images.length);
        const frames = (expression.talkingSpeed / 100) * FRAMES_PER_IMAGE;
        this.imageDuration = frames + Math.round(frames * Math.random());
      }
      this.showCurrentImage(images);
    }
  }

  updateIdle(): void {
    const { expression } = this.object;
    const images = expression?.idle ?? [];
    if (!expression || images.length === 0) return;
    const frames = (expression.idleSpeed / 100) * FRAMES_PER_IMAGE;
    if (this.imageDuration <= 0 && --this.idleTime <= 0) {
      const { start, end } = expression.idleTime;
      this.idleTime = start + (end - start) * Math.random();
      this.imageDuration = frames;
    }
    if (this.imageDuration > 0 && --this.imageDuration <= 0) {
      this.imageIndex = (this.imageIndex + 1) % images.length;
      this.imageDuration = this.imageIndex === 0 ? 0 : frames;
    }
    this.showCurrentImage(images);
  }

  private showCurrentImage(images: ExpressionRecord["idle"]): void {
    const image = images[this.imageIndex] ?? images[0];
    this.object.image = image?.resource?.name ?? null;
  }

  /**
   * Shows another expression, over a still picture of the last one that goes when the change ends. The callback
   * runs then, or at once when there is nothing to fade or the character is on the move, away from the still picture.
   */
  changeExpression(
    expression: ExpressionRecord | null,
    animation: ChangeAnimation,
    easing: EasingDescriptor | null,
    duration: number,
    callback: (() => void) | null = null,
  ): void {
    const { object } = this;
    const previous = object.expression;
    object.expression = expression;
    const lastImage = previous?.idle?.[0]?.resource?.name;
    const isMoving = object.isLeaving || object.animator.isRunning("move", "path", "slide");
    if (!lastImage || !expression || expression.index === previous?.index || isMoving) {
      callback?.();
      return;
    }
    this.imageIndex = 0;
    const picture = this.addStillPicture(lastImage);
    const change: ExpressionChange = { picture, callback };
    if (animation.fading) {
      picture.animator.disappear(animation, easing, duration, CallBack("onStillGone", this));
      picture.update();
      change.picture = null;
    }
    const { x, y } = object.dstRect;
    object.animator.appear(x, y, animation, easing, duration, CallBack("onExpressionShown", this, change));
    object.update();
  }

  onStillGone(picture: Object_Picture): void {
    picture.dispose();
  }

  onExpressionShown(_character: unknown, { picture, callback }: ExpressionChange): void {
    picture?.dispose();
    callback?.();
  }

  /** A picture of the last expression as it stands there, centred on the character, one step under it. */
  private addStillPicture(image: string): Object_Picture {
    const { object } = this;
    const picture = new gs.Object_Picture();
    picture.imageFolder = "Graphics/Characters";
    picture.image = image;
    picture.update();
    const { anchor, angle, dstRect, mirror, zoom } = object;
    picture.dstRect.x = dstRect.x + Math.round((dstRect.width - picture.dstRect.width) / 2);
    picture.dstRect.y = dstRect.y + Math.round((dstRect.height - picture.dstRect.height) / 2);
    picture.zIndex = object.zIndex - 1;
    Object.assign(picture, { angle, mirror });
    picture.anchor.set(anchor.x, anchor.y);
    picture.zoom.set(zoom.x, zoom.y);
    picture.viewport = object.viewport;
    picture.update();
    object.parent?.addObject(picture);
    return picture;
  }
}

/** Any index but the last one; the outer pictures come up half as often as the others. */
function randomOtherIndex(last: number, count: number): number {
  if (count < 2) return last;
  let index = last;
  while (index === last) index = Math.round(Math.random() * (count - 1));
  return index;
}
