import type { Coordinates } from "../components/DisplayObject";
import type { Easing } from "../engine/platform/Easing";
import type { EasingDescriptor } from "../engine/platform/Easings";
import type { SoundRecord } from "../runtime/records";
import { AudioManager } from "../services";
import type { AnimationCallback } from "./Component_Animation";
import { Component_EasedAnimation } from "./Component_EasedAnimation";
import { scrollOf } from "./Component_MoveAnimation";

export const AnimationLoopType = {
  /** Follows the path once. */
  NONE: 0,
  /** Repeats the path. A moving object starts each repetition at the position where the previous one ended. */
  NORMAL: 1,
  /** Repeats the path, alternately forward and backward. */
  REVERSE: 2,
} as const;

/** Quadratic curve from `pt1` to `pt2` with the control point `cpt`, or a straight line without it. */
export interface PathSegment {
  pt1: Coordinates;
  cpt?: Coordinates | null;
  pt2: Coordinates;
}

/** Sound that is played `time` frames after the start of the path. */
export interface PathEffect {
  time: number;
  sound: SoundRecord;
}

/** Arguments of `start` and `scroll`. `durationFrames` is the duration of one repetition. */
type PathArguments = [
  path: PathSegment[] | null | undefined,
  loopType: number,
  durationFrames: number,
  easing?: EasingDescriptor | null,
  effects?: PathEffect[] | null,
  callback?: AnimationCallback | null,
];

interface MeasuredPath {
  data: (PathSegment & { cpt: Coordinates })[];
  curveLength: number;
  curveLengths: { len: number; offset: number }[];
}

const MOVE = 0;
const SCROLL = 2;

/**
 * Moves an object along curves, or scrolls its contents, such as a tiled picture. In both cases, the path is relative
 * to the object's position at the start.
 */
export class Component_PathAnimation extends Component_EasedAnimation {
  path: MeasuredPath = { data: [], curveLength: 0, curveLengths: [] };
  startPosition: Coordinates = { x: 0, y: 0 };
  loopType: number = AnimationLoopType.NONE;
  /** 0 moves the object, 2 scrolls its contents. */
  animationType = MOVE;
  /** Sounds, ordered by time. */
  effects: PathEffect[] = [];
  /** Most recently played sound. */
  effect: PathEffect | null = null;

  constructor(bundle?: object) {
    super();
    if (bundle) this.restore(bundle);
  }

  override get changedProperty(): string {
    return this.animationType === SCROLL ? "scroll" : "position";
  }

  start(...run: PathArguments): this {
    this.animationType = MOVE;
    return this.beginPath(...run);
  }

  /** Like `start`, but scrolls the object's contents, such as a tiled picture, instead of moving the object. */
  scroll(...run: PathArguments): this {
    this.animationType = SCROLL;
    return this.beginPath(...run);
  }

  /** Omits the sounds, because the restored animation would play them again from the first one. */
  override toDataBundle(): object {
    return { ...super.toDataBundle(), effects: [], effect: null };
  }

  /** Moves the object to the current value of the easing, which is a percentage of the path. */
  protected override applyEasing({ value }: Easing): void {
    this.moveToPoint(this.pointAt(value));
    this.playDueSounds();
  }

  /** Shortens the movement to one frame, unless the path repeats. */
  override skip(): void {
    if (this.loopType === AnimationLoopType.NONE) this.easing.shorten(1);
  }

  private beginPath(...[path, loopType, durationFrames, easing, effects, callback]: PathArguments): this {
    this.begin([durationFrames, easing, callback]);
    this.effects = [...(effects ?? [])].sort((a, b) => a.time - b.time);
    this.effect = null;
    this.loopType = loopType;
    this.path = measurePath(path ?? []);
    this.startPosition = { x: this.object.dstRect.x, y: this.object.dstRect.y };
    const last = this.path.data.at(-1);
    if (!last) {
      this.finish();
    } else if (this.isInstant(durationFrames)) {
      this.moveToPoint(last.pt2);
      this.finish();
    } else {
      this.easing.startValue(0, 100, durationFrames);
    }
    return this;
  }

  /** Ends the animation, or starts the next repetition. */
  protected override onTargetReached(): void {
    const { easing, loopType } = this;
    const { dstRect } = this.object;
    if (loopType === AnimationLoopType.NORMAL) {
      this.startPosition = { x: dstRect.x, y: dstRect.y };
      easing.startValue(0, 100, easing.duration);
    } else if (loopType === AnimationLoopType.REVERSE) {
      this.effect = null;
      easing.startValue(easing.value, 100 - 2 * easing.value, easing.duration);
    } else {
      super.onTargetReached();
    }
  }

  /** Moves the object to a point of the path, relative to its start position and in whole pixels. */
  private moveToPoint({ x, y }: Coordinates): void {
    const { object, path, startPosition } = this;
    const origin = path.data[0]?.pt1 ?? { x, y };
    const target = this.animationType === SCROLL ? scrollOf(object) : object.dstRect;
    target.x = Math.round(x - origin.x + startPosition.x);
    target.y = Math.round(y - origin.y + startPosition.y);
  }

  /** Returns the point at a percentage of the path. Below 0 and above 100, the first or last curve is extended. */
  private pointAt(percent: number): Coordinates {
    const { data, curveLength, curveLengths } = this.path;
    const distance = (curveLength / 100) * percent;
    // Above 100 percent, the index is -1, so `at` returns the last curve.
    const index = curveLengths.findIndex(({ offset, len }) => distance <= offset + len);
    const [curve, length] = [data.at(index), curveLengths.at(index)];
    if (!curve || !length) return { x: 0, y: 0 };
    const t = length.len > 0 ? (distance - length.offset) / length.len : 0;
    const { pt1, cpt, pt2 } = curve;
    return {
      x: (1 - t) * (1 - t) * pt1.x + 2 * (1 - t) * t * cpt.x + t * t * pt2.x,
      y: (1 - t) * (1 - t) * pt1.y + 2 * (1 - t) * t * cpt.y + t * t * pt2.y,
    };
  }

  private playDueSounds(): void {
    const nextIndex = this.effect ? this.effects.indexOf(this.effect) + 1 : 0;
    for (const effect of this.effects.slice(nextIndex)) {
      if (this.easing.time < effect.time) return;
      AudioManager.playSound(effect.sound);
      this.effect = effect;
    }
  }
}

/** Calculates the length of a path. The length of a curve is the straight distance between its ends. */
function measurePath(segments: PathSegment[]): MeasuredPath {
  const data = segments.map(({ pt1, pt2, cpt }) => ({ pt1, pt2, cpt: cpt ?? midpoint(pt1, pt2) }));
  let curveLength = 0;
  const curveLengths = data.map(({ pt1, pt2 }) => {
    const len = Math.round(Math.hypot(pt2.x - pt1.x, pt2.y - pt1.y));
    const entry = { len, offset: curveLength };
    curveLength += len;
    return entry;
  });
  return { data, curveLength, curveLengths };
}

function midpoint(a: Coordinates, b: Coordinates): Coordinates {
  return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 };
}
