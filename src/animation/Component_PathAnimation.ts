import type { Coordinates } from "../components/DisplayObject";
import { Easing } from "../engine/platform/Easing";
import type { EasingDescriptor } from "../engine/platform/Easings";
import type { SoundRecord } from "../runtime/records";
import { AudioManager } from "../services";
import { type AnimationCallback, Component_Animation } from "./Component_Animation";
import { scrollOf } from "./Component_MoveAnimation";

export const AnimationLoopType = {
  /** One pass, then the animation ends. */
  NONE: 0,
  /** Every pass starts at the path's beginning, from where the last one ended. */
  NORMAL: 1,
  /** Passes run forwards and backwards in turn. */
  REVERSE: 2,
} as const;

/** A quadratic curve from `pt1` to `pt2`, bent toward the control point; without one it is straight. */
export interface PathSegment {
  pt1: Coordinates;
  cpt?: Coordinates | null;
  pt2: Coordinates;
}

/** A sound at a number of frames after the start of a pass. */
export interface PathEffect {
  time: number;
  sound: SoundRecord;
}

/** A path to follow, how it repeats, and the timing of one pass. */
type PathRun = [
  path: PathSegment[] | null | undefined,
  loopType: number,
  durationFrames: number,
  easing?: EasingDescriptor | null,
  effects?: PathEffect[] | null,
  callback?: AnimationCallback | null,
];

interface Path {
  data: (PathSegment & { cpt: Coordinates })[];
  curveLength: number;
  curveLengths: { len: number; offset: number }[];
}

const MOVE = 0;
const SCROLL = 2;
const point: Coordinates = { x: 0, y: 0 };

/** Moves the object, or scrolls its visual, along curves, relative to where it stands when a pass begins. */
export class Component_PathAnimation extends Component_Animation {
  path: Path = { data: [], curveLength: 0, curveLengths: [] };
  /** The share of the path already travelled, in percent. */
  override easing: Easing = new Easing();
  startPosition: Coordinates = { x: 0, y: 0 };
  loopType: number = AnimationLoopType.NONE;
  /** 0 moves the object, 2 scrolls its visual. */
  animationType = MOVE;
  /** By time. */
  effects: PathEffect[] = [];
  /** The effect that sounded last. */
  effect: PathEffect | null = null;

  override get changes(): string {
    return this.animationType === SCROLL ? "scroll" : "position";
  }

  start(...run: PathRun): void {
    this.animationType = MOVE;
    this.beginPath(...run);
  }

  /** As `start`, for what the visual shows. */
  scroll(...run: PathRun): void {
    this.animationType = SCROLL;
    this.beginPath(...run);
  }

  override update(): void {
    super.update();
    if (!this.easing.isRunning) return;
    this.easing.updateValue();
    this.findPoint(this.easing.value);
    this.place(point.x, point.y);
    this.playEffects();
    if (!this.easing.isRunning) this.endPass();
  }

  /** A path without loop reaches its end in the second update from now; looping ones go on as they are. */
  override skip(): void {
    if (this.loopType === AnimationLoopType.NONE) this.easing.shorten(1);
  }

  private beginPath(...[path, loopType, durationFrames, easing, effects, callback]: PathRun): void {
    this.begin([durationFrames, easing, callback]);
    this.effects = [...(effects ?? [])].sort((a, b) => a.time - b.time);
    this.effect = null;
    this.loopType = loopType;
    this.path = measure(path ?? []);
    this.startPosition = { x: this.object.dstRect.x, y: this.object.dstRect.y };
    const last = this.path.data.at(-1);
    if (!last) {
      this.finish();
    } else if (this.isInstant(durationFrames)) {
      this.place(last.pt2.x, last.pt2.y);
      this.finish();
    } else {
      this.easing.startValue(0, 100, durationFrames);
    }
  }

  private endPass(): void {
    const { easing, loopType } = this;
    const { dstRect } = this.object;
    if (loopType === AnimationLoopType.NORMAL) {
      this.startPosition = { x: dstRect.x, y: dstRect.y };
      easing.startValue(0, 100, easing.duration);
    } else if (loopType === AnimationLoopType.REVERSE) {
      this.effect = null;
      easing.startValue(easing.value, 100 - 2 * easing.value, easing.duration);
    } else {
      this.finish();
    }
  }

  /** Writes a point of the path, in whole pixels. */
  private place(x: number, y: number): void {
    const { object, startPosition } = this;
    const first = this.path.data[0].pt1;
    const target = this.animationType === SCROLL ? scrollOf(object) : object.dstRect;
    target.x = Math.round(x - first.x + startPosition.x);
    target.y = Math.round(y - first.y + startPosition.y);
  }

  /** Easings that overshoot go on along the last or first curve. */
  private findPoint(percent: number): void {
    const { data, curveLength, curveLengths } = this.path;
    const distance = (curveLength / 100) * percent;
    let index = 0;
    while (index < data.length - 1 && curveLengths[index].offset + curveLengths[index].len < distance)
      index++;
    const { offset, len } = curveLengths[index];
    const t = len > 0 ? (distance - offset) / len : 0;
    const { pt1, cpt, pt2 } = data[index];
    point.x = (1 - t) * (1 - t) * pt1.x + 2 * (1 - t) * t * cpt.x + t * t * pt2.x;
    point.y = (1 - t) * (1 - t) * pt1.y + 2 * (1 - t) * t * cpt.y + t * t * pt2.y;
  }

  private playEffects(): void {
    const firstSilent = this.effect ? this.effects.indexOf(this.effect) + 1 : 0;
    for (let index = firstSilent; index < this.effects.length; index++) {
      const effect = this.effects[index];
      if (this.easing.time < effect.time) return;
      AudioManager.playSound(effect.sound);
      this.effect = effect;
    }
  }
}

/** A curve counts with the straight distance between its ends. */
function measure(segments: PathSegment[]): Path {
  const data = segments.map(({ pt1, pt2, cpt }) => ({ pt1, pt2, cpt: cpt ?? middleOf(pt1, pt2) }));
  let curveLength = 0;
  const curveLengths = data.map(({ pt1, pt2 }) => {
    const len = Math.round(Math.hypot(pt2.x - pt1.x, pt2.y - pt1.y));
    const entry = { len, offset: curveLength };
    curveLength += len;
    return entry;
  });
  return { data, curveLength, curveLengths };
}

function middleOf(a: Coordinates, b: Coordinates): Coordinates {
  return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 };
}
