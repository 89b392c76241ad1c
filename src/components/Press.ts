import type { RectRecord } from "../engine/platform/Rect";
import type { Object_Base } from "../objects/Object_Base";
import { Input } from "../services";
import { nearestCandidate } from "./nearestCandidate";
import { distanceToPointer, type Touchable } from "./pointer";

type Axis = "x" | "y";

/** What an object wants of the presses on it. */
interface PressOptions {
  /** In the pixels of the object's parent. Who names none gets what is left over, wherever it is on the screen. */
  area?: RectRecord;
  /** The press was let go where it began. Without this the object only holds back what lies beneath. */
  onTap?: (press: Press) => void;
  /** Ways in which the object goes along with the pointer. */
  axes?: readonly Axis[];
  /** The pointer has moved, and the press belongs to the object because of it. */
  onPull?: (press: Press) => void;
  onLetGo?: () => void;
  /** The frame in which the object appeared. An event that began to wait for a press before then does not get it. */
  since?: number;
}

interface Candidate extends PressOptions {
  object: Object_Base & Touchable;
  distance: number;
}

/** How far from its edge a finger still finds an object, in pixels of the game; half the way to a nearer one. */
const FINGER_REACH = 24;
/** A press that moves no further may still become a tap. */
const DRAG_DISTANCE = 12;
/** Who slides further does not mean to tap any more, except with a mouse that is still on the same button. */
const MAX_TAP_DISTANCE = 30;

/**
 * A button or a finger from going down to going up. All that want it are asked once, topmost first; it then belongs
 * to one of them. As soon as it moves it passes to whoever goes along that way: the object itself or what holds it.
 */
export class Press {
  x: number;
  y: number;
  /** Since the last frame. */
  movedY = 0;
  isOver = false;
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

  /** Whoever is asked answers with this. Who has come while the button was down gets only what is left over. */
  want(object: Object_Base & Partial<Touchable>, wish: PressOptions): void {
    if (this.isSettled && wish.area) return;
    const candidate = { ...wish, object: object as Candidate["object"], distance: 0 };
    if (wish.area) candidate.distance = distanceToPointer(candidate.object, wish.area, this);
    if (candidate.distance <= this.reach) this.candidates.push(candidate);
  }

  /** Once all have been asked. */
  selectTarget(): void {
    this.isSettled = true;
    const takers = this.candidates.filter(({ onPull, onTap }) => onTap || !onPull);
    this.target = nearestCandidate(takers.filter(hasArea)) ?? takers.find(({ area }) => !area) ?? null;
  }

  get isWanted(): boolean {
    return this.candidates.length > 0;
  }

  /** Whom the press belongs to, if it does anything there. */
  get owner(): object | null {
    const candidate = this.draggable ?? (this.target?.onTap ? this.target : null);
    return candidate?.object ?? null;
  }

  /** Whether it is, or was, a tap and no pull; one that has left its target is none either. */
  get isTap(): boolean {
    if (this.draggable) return false;
    const { isFinger, reach, start, target } = this;
    const hasSlid = Math.hypot(this.x - start.x, this.y - start.y) > MAX_TAP_DISTANCE;
    if (hasSlid && (isFinger || !target?.area)) return false;
    return !target?.area || distanceToPointer(target.object, target.area, this) <= reach;
  }

  /** Whether somebody may have it who has waited since a frame: nobody else does anything with it. */
  isFreeFor(since: number): boolean {
    return this.isTap && !this.owner && (this.target?.since ?? 0) <= since;
  }

  /** The pointer is where it is in this frame. */
  follow(): void {
    const { x, y } = Input.Mouse;
    if (x === this.x && y === this.y) return;
    this.movedY = y - this.y;
    this.x = x;
    this.y = y;
    this.draggable ??= this.findDraggable();
    this.draggable?.onPull?.(this);
  }

  /** Let go: whoever has the press acts now. */
  end(): void {
    this.isOver = true;
    if (this.draggable) this.draggable.onLetGo?.();
    else if (this.isTap) this.runTapHandlers();
  }

  /** Taken away, by a second finger for instance: nobody acts. */
  cancel(): void {
    this.isOver = true;
    this.draggable?.onLetGo?.();
  }

  private runTapHandlers(): void {
    const { target } = this;
    if (!target?.onTap || isGone(target.object)) return;
    lastTap = this;
    // Several parts of one object may want it.
    for (const { distance, object, onTap } of this.candidates) {
      if (object === target.object && distance <= target.distance) onTap?.(this);
    }
  }

  private findDraggable(): Candidate | null {
    const across = Math.abs(this.x - this.start.x);
    const down = Math.abs(this.y - this.start.y);
    if (Math.max(across, down) <= DRAG_DISTANCE) return null;
    const axis = across > down ? "x" : "y";
    const { candidates, target } = this;
    const pullers = candidates.filter(({ axes }) => axes?.includes(axis));
    for (let holder = target?.object as Object_Base | null | undefined; holder; holder = holder.parent) {
      const found = pullers.find(({ object }) => object === holder);
      if (found) return found;
    }
    // What lies above the target was passed over only because it takes no taps.
    const isAbove = (puller: Candidate): boolean =>
      !target?.area || candidates.indexOf(puller) < candidates.indexOf(target);
    return pullers.find((puller) => puller.distance === 0 && isAbove(puller)) ?? null;
  }
}

function hasArea(candidate: Candidate): candidate is Candidate & { area: RectRecord } {
  return candidate.area !== undefined;
}

/** Whether an object went while it was pressed. The last tap may have ended what it stood for. */
function isGone({ disposed, visible }: Object_Base & { visible?: boolean }): boolean {
  return disposed || visible === false;
}

let lastTap: Press | null = null;

/** Whether an object was tapped in this frame, with a certain button if one is given. */
export function isTapped(object: object, button = lastTap?.button): boolean {
  return lastTap?.owner === object && lastTap.button === button;
}

/** The next frame begins. */
export function clearLastTap(): void {
  lastTap = null;
}
