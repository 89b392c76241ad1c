import type { RectRecord } from "../engine/platform/Rect";
import type { Object_Base } from "../objects/Object_Base";
import { Input } from "../services";
import { nearestCandidate } from "./nearestCandidate";
import { distanceToPointer, type Touchable } from "./pointer";

type Axis = "x" | "y";

/** Options of `Press.want`. */
interface PressOptions {
  /**
   * Area that reacts to the press, relative to the object's parent. Objects with an area have priority over objects
   * without one.
   */
  area?: RectRecord;
  /**
   * Called when the object is tapped. Without `onTap` and `onPull`, the object only blocks taps on objects under it.
   */
  onTap?: (press: Press) => void;
  /** Axes along which the object can be dragged. */
  axes?: readonly Axis[];
  /** Called in each frame in which the pointer moves while it drags the object. */
  onPull?: (press: Press) => void;
  onLetGo?: () => void;
  /**
   * Frame in which the object appeared. A tap on an object without `onTap` can end a wait for input, unless the wait
   * began before this frame.
   */
  since?: number;
}

interface Candidate extends PressOptions {
  object: Object_Base & Touchable;
  distance: number;
}

/** Distance in pixels by which a finger may miss an object. */
const FINGER_REACH = 24;
/** Distance in pixels after which a press drags an object. */
const DRAG_DISTANCE = 12;
/**
 * Distance in pixels after which a press is no longer a tap. Does not apply to a mouse press that is still on its
 * object.
 */
const MAX_TAP_DISTANCE = 30;

/**
 * Press of a mouse button or a finger, from going down to going up. When the press begins, objects request it, and one
 * object gets it. A press that moves can drag this object or another one, usually a parent.
 */
export class Press {
  x: number;
  y: number;
  /** Vertical part of the latest movement, in pixels. */
  movedY = 0;
  isOver = false;
  /**
   * Position of the tapped object in the drawing order. Stored before the tap handlers run, because they may move or
   * remove the object.
   */
  tapped: { rIndex: number } | null = null;
  private readonly start = Input.Mouse.pressedAt ?? { x: Input.Mouse.x, y: Input.Mouse.y };
  private readonly isFinger = Input.Mouse.isFinger;
  private readonly reach = this.isFinger ? FINGER_REACH : 0;
  private readonly candidates: Candidate[] = [];
  private isSettled = false;
  private target: Candidate | null = null;
  private draggable: Candidate | null = null;

  constructor(readonly button: number) {
    this.x = this.start.x;
    this.y = this.start.y;
  }

  /** Requests the press for an object. If the press is offered again on release, ignores requests with an `area`. */
  want(object: Object_Base & Partial<Touchable>, options: PressOptions): void {
    if (this.isSettled && options.area) return;
    const candidate = { ...options, object: object as Candidate["object"], distance: 0 };
    if (options.area) candidate.distance = distanceToPointer(candidate.object, options.area, this);
    if (candidate.distance <= this.reach) this.candidates.push(candidate);
  }

  /** Selects the object that gets the press, after the objects have requested it. */
  selectTarget(): void {
    this.isSettled = true;
    const tappable = this.candidates.filter(({ onPull, onTap }) => onTap || !onPull);
    this.target = nearestCandidate(tappable.filter(hasArea)) ?? tappable.find(({ area }) => !area) ?? null;
  }

  get isWanted(): boolean {
    return this.candidates.length > 0;
  }

  /** Object that reacts to the press, or null. */
  get receiver(): object | null {
    const candidate = this.draggable ?? (this.target?.onTap ? this.target : null);
    return candidate?.object ?? null;
  }

  /** Whether the press counts as a tap: it drags nothing and has not moved too far. */
  get isTap(): boolean {
    if (this.draggable) return false;
    const { isFinger, reach, start, target } = this;
    const hasSlid = Math.hypot(this.x - start.x, this.y - start.y) > MAX_TAP_DISTANCE;
    if (hasSlid && (isFinger || !target?.area)) return false;
    return !target?.area || distanceToPointer(target.object, target.area, this) <= reach;
  }

  /**
   * Whether the press can end a wait for input that began in frame `since`. Only a tap to which no object reacts can do
   * this.
   */
  isFreeFor(since: number): boolean {
    return this.isTap && !this.receiver && (this.target?.since ?? 0) <= since;
  }

  /** Updates the position of the press, and drags an object if one can be dragged in this direction. */
  follow(): void {
    const { x, y } = Input.Mouse;
    if (x === this.x && y === this.y) return;
    this.movedY = y - this.y;
    this.x = x;
    this.y = y;
    this.draggable ??= this.findDraggable();
    this.draggable?.onPull?.(this);
  }

  /** Ends the press, and with it the drag or the tap. */
  end(): void {
    this.isOver = true;
    if (this.draggable) {
      this.draggable.onLetGo?.();
    } else if (this.isTap) {
      if (this.target?.area) this.tapped = { rIndex: this.target.object.rIndex };
      this.runTapHandlers();
    }
  }

  /** Ends the press without a tap, for example because a second finger has gone down. */
  cancel(): void {
    this.isOver = true;
    this.draggable?.onLetGo?.();
  }

  private runTapHandlers(): void {
    const { target } = this;
    if (!target?.onTap || isGone(target.object)) return;
    lastTap = this;
    // Several components of the object may have requested the press, so there may be several handlers.
    for (const { distance, object, onTap } of this.candidates) {
      if (object === target.object && distance <= target.distance) onTap?.(this);
    }
  }

  private findDraggable(): Candidate | null {
    const distanceX = Math.abs(this.x - this.start.x);
    const distanceY = Math.abs(this.y - this.start.y);
    if (Math.max(distanceX, distanceY) <= DRAG_DISTANCE) return null;
    const axis = distanceX > distanceY ? "x" : "y";
    const { candidates, target } = this;
    const draggables = candidates.filter(({ axes }) => axes?.includes(axis));
    for (let parent = target?.object as Object_Base | null | undefined; parent; parent = parent.parent) {
      const found = draggables.find(({ object }) => object === parent);
      if (found) return found;
    }
    // Otherwise, find a draggable object in front of the target.
    const isAbove = (draggable: Candidate): boolean =>
      !target?.area || candidates.indexOf(draggable) < candidates.indexOf(target);
    return draggables.find((draggable) => draggable.distance === 0 && isAbove(draggable)) ?? null;
  }
}

function hasArea(candidate: Candidate): candidate is Candidate & { area: RectRecord } {
  return candidate.area !== undefined;
}

/** Whether an object was disposed or hidden during the press. */
function isGone({ disposed, visible }: Object_Base & { visible?: boolean }): boolean {
  return disposed || visible === false;
}

let lastTap: Press | null = null;

/** Whether an object was tapped in this frame. Without `button`, any mouse button counts. */
export function isTapped(object: object, button = lastTap?.button): boolean {
  return lastTap?.receiver === object && lastTap.button === button;
}

/** Forgets the last tap. Called at the start of each frame, since `isTapped` is only true for one frame. */
export function clearLastTap(): void {
  lastTap = null;
}
