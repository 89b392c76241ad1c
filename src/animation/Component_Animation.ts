import { Component } from "../components/Component";
import type { DisplayObject } from "../components/DisplayObject";
import type { Easing } from "../engine/platform/Easing";
import { type EasingDescriptor, LINEAR } from "../engine/platform/Easings";
import { assignData, copyData } from "../engine/platform/records";
import { GameManager } from "../services";

/** Called when the animation ends. Only named handlers (`gs.CallBack`) are saved. */
// biome-ignore lint/suspicious/noExplicitAny: callers know their objects; named handlers get more arguments
export type AnimationCallback = (object: any, animation?: any, ...data: any[]) => unknown;

/** Duration, easing (linear by default) and end callback of an animation. */
export type Timing = [
  durationFrames: number,
  easing?: EasingDescriptor | null,
  callback?: AnimationCallback | null,
];

/** Recursion depth of each animation's end callback, which may restart the animation before it returns. */
const runningCallbacks = new WeakMap<Component_Animation, number>();

/** Number of restarts after which an end callback is assumed to restart its animation forever. */
const MAX_RESTARTS = 4;

/**
 * Base class of components that change a property of their object frame by frame. A duration of d frames takes d + 1
 * updates: the first sets the start value, the last sets the end value. With a duration of 0, or in skip mode with a
 * `skipTime` of 0, the animation usually ends before its start method returns.
 *
 * The callback runs exactly once: when the animation has ended, when another one replaces it, or when its object is
 * disposed.
 */
export abstract class Component_Animation<
  Host extends DisplayObject = DisplayObject,
> extends Component<Host> {
  easing?: Easing;
  private callback_: AnimationCallback | null = null;

  constructor() {
    super();
    // Messages usually ignore taps while they have a component with this name.
    this.name = "animation";
  }

  /** Function that runs when the animation ends, unless a host page has already called it. */
  get callback(): AnimationCallback | null {
    const { callback_: callback } = this;
    if (!callback) return null;
    const callOnce: AnimationCallback = (...args) => {
      if (this.callback_ === callback) this.callback_ = null;
      return callback(...args);
    };
    // Copy the fields of a named handler, so that the new function can be saved as well.
    return Object.assign(callOnce, callback);
  }

  set callback(callback: AnimationCallback | null) {
    this.callback_ = callback;
  }

  /**
   * Property that only one animation may change at a time, such as "position", or null. A new animation ends the
   * previous one.
   */
  get changedProperty(): string | null {
    return null;
  }

  override update(): void {
    this.object.needsFullUpdate = true;
  }

  override dispose(): void {
    super.dispose();
    this.finish();
  }

  /** Returns a copy of the animation's own fields, without its object and its callback, for `toDataBundle`. */
  protected copyState(): object {
    const { object, disposed, id, name, isSetup, listeners, callback_, ...state } = this;
    return copyData(state);
  }

  /**
   * Sets the fields that `toDataBundle` returned. Each class with fields of its own has a constructor that calls this
   * method, because the constructor of the base class runs before these fields get their initial values.
   */
  override restore(bundle: object): void {
    assignData(this, bundle);
  }

  /** Ends the animation at its current value. */
  end(): void {
    this.easing?.stop();
    this.finish();
  }

  /**
   * Restarts a running animation with the duration `tempSettings.skipTime`, unless the animation is already shorter. If
   * `skipTime` is 0, the next update ends the animation.
   */
  skip(): void {
    const { easing } = this;
    const { skipTime } = GameManager.tempSettings;
    if (!easing) return;
    if (skipTime > 0) easing.shorten(skipTime);
    else easing.time = easing.duration;
  }

  isInstantSkip(): boolean {
    const { skip, skipTime } = GameManager.tempSettings;
    return skip && skipTime === 0;
  }

  protected isInstant(durationFrames: number, isSkipped = this.isInstantSkip()): boolean {
    return !durationFrames || (isSkipped && !this.restartsForever);
  }

  /**
   * Whether the callback seems to restart the animation forever. Such an animation must not end immediately, because
   * this would cause an infinite loop.
   */
  private get restartsForever(): boolean {
    return (runningCallbacks.get(this) ?? 0) > MAX_RESTARTS;
  }

  /** Prepares a start: ends another animation of the same property, and attaches this animation to its object. */
  protected begin([, easing, callback]: Timing): void {
    const { changedProperty, object } = this;
    // `object` can be null: sprite-sheet and image animations may begin before they have an object.
    const rival = object?.components.find(
      (other) =>
        other !== this && changedProperty && (other as Partial<this>).changedProperty === changedProperty,
    ) as Component_Animation | undefined;
    rival?.endBeforeNextStart();
    if (rival) object.removeComponent(rival);
    this.endBeforeNextStart();
    this.callback = callback ?? null;
    if (this.easing) this.easing.type = easing || LINEAR;
    // Attach the animation again, since the callbacks of the ended animations may have removed it.
    object?.addComponent(this);
    // A disposed object is not updated any more, so the animation would never end.
    if (object?.disposed) this.finish();
  }

  /**
   * Ends the animation before it starts again, or before another one replaces it. If the callback restarts the
   * animation, ends it again, up to a limit.
   */
  private endBeforeNextStart(): void {
    for (let step = 0; this.callback && !this.restartsForever && step < MAX_RESTARTS; step++) this.end();
    this.callback = null;
    this.end();
  }

  /** Runs the callback. Call this last, because the callback may remove or restart the animation. */
  protected finish(): void {
    const { callback, object } = this;
    if (!callback || (object?.disposed && this.restartsForever)) return;
    this.callback = null;
    const count = runningCallbacks.get(this) ?? 0;
    runningCallbacks.set(this, count + 1);
    try {
      callback(object, this);
    } finally {
      if (count === 0) runningCallbacks.delete(this);
    }
  }
}
