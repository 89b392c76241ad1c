import type { Component } from "../components/Component";
import type { Coordinates, DisplayObject } from "../components/DisplayObject";
import { parentPosition } from "../components/placement";
import { Graphics } from "../services";
import type { Timing } from "./Component_Animation";
import { Component_EasedAnimation } from "./Component_EasedAnimation";
import { applyShifts, shiftOfOthers } from "./objectShift";

/** Where an object comes in from or leaves to. */
const MoveSide = { LEFT: 0, TOP: 1, RIGHT: 2, BOTTOM: 3 } as const;

/** What a movement changes. */
export const MoveTarget = { OFFSET: 0, POSITION: 1, SCROLL: 2 } as const;

type ScrollingVisual = Component & { scroll: Coordinates };

/** Most visuals have nothing to scroll: then it shows nowhere. */
export function scrollOf({ visual }: DisplayObject): Coordinates {
  return (visual as Partial<ScrollingVisual> | undefined)?.scroll ?? { x: 0, y: 0 };
}

/**
 * Moves the object to a place or by a speed, in from or out to a side of its viewport, or scrolls what its visual
 * shows. Positions are pixels, speeds pixels a frame. An object has one component for each of the three, so that it
 * can be moved while it slides in.
 */
export class Component_MoveAnimation extends Component_EasedAnimation {
  /** A value of `MoveTarget`. */
  animationType: number = MoveTarget.OFFSET;

  override get changedProperty(): string | null {
    return ["offset", "position", "scroll"][this.animationType] ?? null;
  }

  /** How far a slide shifts the object at the moment. */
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

  /** A duration of 0 moves endlessly, until the next movement or until the component is taken off. */
  move(speedX: number, speedY: number, ...timing: Timing): this {
    return this.animateAtSpeed(MoveTarget.POSITION, speedX, speedY, timing);
  }

  /** As `move`, for what the visual shows. */
  scroll(speedX: number, speedY: number, ...timing: Timing): this {
    return this.animateAtSpeed(MoveTarget.SCROLL, speedX, speedY, timing);
  }

  /** Moves the object in from outside to where it stands; `x` and `y` are not used. */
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
    // Before the first frame is drawn, the object has to be outside.
    this.object.update();
    this.easing.start(start.x, start.y, 0, 0, durationFrames);
    return this;
  }

  /** Leaves the object outside; hiding or disposing it is the caller's business. */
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

  /** Writes the easing's point to whatever is moving, in whole pixels. */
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

/** The offset at which the turned and zoomed object lies just outside its viewport, wherever it is shifted to now. */
function offsetOutside(object: DisplayObject, side: number): Coordinates {
  const offset = { x: 0, y: 0 };
  const { dstRect, zoom, anchor } = object;
  const parents = parentPosition(object);
  const box = object.angle ? dstRect.rotate(object.angle) : dstRect;
  const width = box.width * zoom.x;
  const height = box.height * zoom.y;
  const left = dstRect.x - (width - box.width) * anchor.x;
  const top = dstRect.y - (height - box.height) * anchor.y;
  const viewport = viewportSize(object);
  if (side === MoveSide.LEFT) offset.x = -(left + width + parents.x);
  else if (side === MoveSide.TOP) offset.y = -(top + height + parents.y);
  else if (side === MoveSide.RIGHT) offset.x = viewport.width - left;
  else if (side === MoveSide.BOTTOM) offset.y = viewport.height - top;
  return offset;
}
