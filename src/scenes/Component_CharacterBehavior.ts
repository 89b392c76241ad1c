import type { AppearAnimation } from "../animation/AppearAnimation";
import { Component } from "../components/Component";
import { CallBack } from "../engine/platform/CallBack";
import type { EasingDescriptor } from "../engine/platform/Easings";
import { gs } from "../namespaces";
import type { Object_Character } from "../objects/Object_Character";
import type { Object_Picture } from "../objects/Object_Picture";
import type { CharacterRecord, ExpressionRecord } from "../runtime/records";
import type { TempSettings } from "../runtime/tempSettings";
import { GameManager, GlobalEventManager } from "../services";

/**
 * Animation between two expressions. With `fading` 1, the old expression fades out while the new one appears.
 * Otherwise, the old expression stays until the new one has appeared.
 */
type ChangeAnimation = AppearAnimation & { fading?: number };

interface ExpressionChange {
  picture: Object_Picture | null;
  callback: (() => void) | null;
}

const FRAMES_PER_IMAGE = 5;
const TALKING_EVENTS = ["talkingStarted", "talkingEnded"] as const;

/**
 * Animates the face of a character: cross-fades between expressions, moves the mouth while the character talks, and
 * plays idle animations, such as blinking, at random intervals.
 */
export class Component_CharacterBehavior extends Component<Object_Character> {
  imageIndex = 0;
  /** Number of frames until the next image of the face. 0 or less while the face does not move. */
  imageDuration = 30;
  /** Number of frames until the next idle animation. */
  idleTime = 120 + 120 * Math.random();
  initialized = false;

  get tempSettings(): TempSettings {
    return GameManager.tempSettings;
  }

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
   * Shows another expression and then runs the callback. The new expression appears over a still picture of the
   * previous one. The change is immediate if there is nothing to fade, or if the character is moving, because the still
   * picture would not move with the character.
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

  /**
   * Adds a still picture of the previous expression, centred on the character and drawn directly under the character.
   */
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

/**
 * Returns a random index that differs from `last`, if possible. Index 0 and the highest index are rarer than the
 * others, because of the rounding.
 */
function randomOtherIndex(last: number, count: number): number {
  if (count < 2) return last;
  let index = last;
  while (index === last) index = Math.round(Math.random() * (count - 1));
  return index;
}
