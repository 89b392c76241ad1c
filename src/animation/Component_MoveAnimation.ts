import type { Component } from "../components/Component";
import type { Coordinates, DisplayObject } from "../components/DisplayObject";
import { parentPosition } from "../components/placement";
import { Graphics } from "../services";
import type { Timing } from "./Component_Animation";
import { Component_EasedAnimation } from "./Component_EasedAnimation";
import { applyShifts, shiftOfOthers } from "./objectShift";

/** Side of the viewport at which an object enters or leaves. */
const MoveSide = { LEFT: 0, TOP: 1, RIGHT: 2, BOTTOM: 3 } as const;

/** Property of the object that a movement changes. */
export const MoveTarget = { OFFSET: 0, POSITION: 1, SCROLL: 2 } as const;

type ScrollingVisual = Component & { scroll: Coordinates };

/**
 * Returns the scroll position of a tiled picture or of a viewport object. Other objects cannot scroll: for them,
 * changes to the returned point have no effect.
 */
export function scrollOf({ visual }: DisplayObject): Coordinates {
  return (visual as Partial<ScrollingVisual> | undefined)?.scroll ?? { x: 0, y: 0 };
}

/**
 * Moves an object, slides it into or out of its viewport, or scrolls its contents, such as a tiled picture. Positions
 * are in pixels, speeds in pixels per frame. An object has a separate component for each `MoveTarget`, so that it can
 * be moved while it slides in.
 */
export class Component_MoveAnimation extends Component_EasedAnimation {
  /** Property that the animation changes: a value of `MoveTarget`. */
  animationType: number = MoveTarget.OFFSET;

  constructor(bundle?: object) {
    super();
    if (bundle) this.restore(bundle);
  }

  override get changedProperty(): string | null {
    return ["offset", "position", "scroll"][this.animationType] ?? null;
  }

  /** Current shift of an object that slides in or out. Null for other movements. */
  get shift(): Coordinates | null {
    const { x, y } = this.easing;
    return this.animationType === MoveTarget.OFFSET ? { x: Math.floor(x), y: Math.floor(y) } : null;
  }

  moveTo(x: number, y: number, ...timing: Timing): this {
    return this.animateTo(MoveTarget.POSITION, x, y, timing);
  }

  scrollTo(x: number, y: number, ...timing: Timing): this {
    return this.animateTo(MoveTarget.SCROLL, x, y, timing);
  }

  /**
   * Moves the object at a constant speed. With a duration of 0, the object moves until the next movement starts or the
   * component is removed.
   */
  move(speedX: number, speedY: number, ...timing: Timing): this {
    return this.animateAtSpeed(MoveTarget.POSITION, speedX, speedY, timing);
  }

  /** Scrolls the object's contents, such as a tiled picture, at a constant speed. The object itself does not move. */
  scroll(speedX: number, speedY: number, ...timing: Timing): this {
    return this.animateAtSpeed(MoveTarget.SCROLL, speedX, speedY, timing);
  }

  /** Slides the object from outside the viewport to its position. */
  moveIn(_x: number, _y: number, side: number, ...timing: Timing): this {
    this.beginMovement(MoveTarget.OFFSET, timing);
    const [durationFrames] = timing;
    this.setShift({ x: 0, y: 0 });
    if (this.isInstant(durationFrames)) {
      this.object.update();
      this.finish();
      return this;
    }
    const start = offsetOutside(this.object, side);
    this.setShift(start);
    // Move the object outside before the next frame is drawn.
    this.object.update();
    this.easing.start(start.x, start.y, 0, 0, durationFrames);
    return this;
  }

  /** Slides the object out of the viewport. Afterwards, the caller has to hide or dispose the object. */
  moveOut(side: number, ...timing: Timing): this {
    this.beginMovement(MoveTarget.OFFSET, timing);
    const { offset } = this.object;
    const others = shiftOfOthers(this.object, this);
    const start = { x: offset.x - others.x, y: offset.y - others.y };
    const [durationFrames] = timing;
    const target = offsetOutside(this.object, side);
    const { width, height } = viewportSize(this.object);
    if (side === MoveSide.RIGHT) target.x = width;
    if (side === MoveSide.BOTTOM) target.y = height;
    if (this.isInstant(durationFrames)) {
      this.setShift(target);
      this.finish();
    } else {
      this.easing.start(start.x, start.y, target.x, target.y, durationFrames);
    }
    return this;
  }

  protected override applyEasing(): void {
    this.updateCoordinates();
  }

  protected override onTargetReached(): void {
    const { dstRect } = this.object;
    dstRect.x = Math.round(dstRect.x);
    dstRect.y = Math.round(dstRect.y);
    super.onTargetReached();
  }

  /** Applies the current point of the easing to the object, in whole pixels. */
  updateCoordinates(): void {
    const { easing } = this;
    if (this.animationType === MoveTarget.OFFSET) {
      applyShifts(this.object);
      return;
    }
    const round = this.animationType === MoveTarget.SCROLL ? Math.round : Math.floor;
    const target = this.pointToAnimate();
    target.x = round(easing.x);
    target.y = round(easing.y);
  }

  private animateTo(target: number, x: number, y: number, timing: Timing): this {
    this.beginMovement(target, timing);
    const point = this.pointToAnimate();
    if (point.x !== x || point.y !== y) return this.startEasingTo(x, y, timing);
    this.finish();
    return this;
  }

  private animateAtSpeed(target: number, speedX: number, speedY: number, timing: Timing): this {
    this.beginMovement(target, timing);
    const [durationFrames] = timing;
    const { x, y } = this.pointToAnimate();
    if (durationFrames)
      return this.startEasingTo(x + durationFrames * speedX, y + durationFrames * speedY, timing);
    this.easing.x = x;
    this.easing.y = y;
    this.easing.startEndless(speedX, speedY);
    return this;
  }

  private startEasingTo(x: number, y: number, [durationFrames]: Timing): this {
    const point = this.pointToAnimate();
    const isScroll = this.animationType === MoveTarget.SCROLL;
    if (this.isInstant(durationFrames)) {
      point.x = isScroll ? x : Math.floor(x);
      point.y = isScroll ? y : Math.floor(y);
      this.finish();
    } else {
      this.easing.start(point.x, point.y, x, y, durationFrames);
    }
    return this;
  }

  private beginMovement(target: number, timing: Timing): void {
    this.animationType = target;
    this.begin(timing);
  }

  private setShift({ x, y }: Coordinates): void {
    this.easing.x = x;
    this.easing.y = y;
    applyShifts(this.object);
  }

  private pointToAnimate(): Coordinates {
    return this.animationType === MoveTarget.SCROLL ? scrollOf(this.object) : this.object.dstRect;
  }
}

function viewportSize(object: DisplayObject): { width: number; height: number } {
  return (object.viewport ?? Graphics.viewport).rect;
}

/** Returns the offset at which an object, with its rotation and zoom, is just outside its viewport. */
function offsetOutside(object: DisplayObject, side: number): Coordinates {
  const offset = { x: 0, y: 0 };
  const { dstRect, zoom, anchor } = object;
  const parent = parentPosition(object);
  const box = object.angle ? dstRect.rotate(object.angle) : dstRect;
  const width = box.width * zoom.x;
  const height = box.height * zoom.y;
  const left = dstRect.x - (width - box.width) * anchor.x;
  const top = dstRect.y - (height - box.height) * anchor.y;
  const viewport = viewportSize(object);
  if (side === MoveSide.LEFT) offset.x = -(left + width + parent.x);
  else if (side === MoveSide.TOP) offset.y = -(top + height + parent.y);
  else if (side === MoveSide.RIGHT) offset.x = viewport.width - left;
  else if (side === MoveSide.BOTTOM) offset.y = viewport.height - top;
  return offset;
}
