import { Component } from "../components/Component";
import type { DisplayObject } from "../components/DisplayObject";
import type { Easing } from "../engine/platform/Easing";
import { type EasingDescriptor, LINEAR } from "../engine/platform/Easings";
import { assignData, copyData } from "../engine/platform/records";
import { GameManager } from "../services";

/** Receives the object and the animation. Only a named handler (`gs.CallBack`) survives saving. */
// biome-ignore lint/suspicious/noExplicitAny: callers know their own objects; named handlers get data behind them
export type AnimationCallback = (object: any, animation?: any, ...data: any[]) => unknown;

/** How many frames a change takes, along which curve (linear if none is given), and whom its end is told. */
export type Timing = [
  durationFrames: number,
  easing?: EasingDescriptor | null,
  callback?: AnimationCallback | null,
];

/** How many ends an animation has told while its first one is still being told: each may be answered by a new start. */
const runningCallbacks = new WeakMap<Component_Animation, number>();

/** So many starts, each in answer to the end before, are steps of a plan. Whoever goes on then never stops. */
const MAX_RESTARTS = 4;

/**
 * Base of the components that change something on their object frame by frame. A duration of d frames takes
 * d + 1 updates: the first writes the start value, the last the end value and calls back. With a duration of 0,
 * or while the game skips at once, a start reaches its target and calls back before it returns.
 *
 * Whoever waits for an animation hears of it exactly once: when it has ended, when another has taken its place, or
 * when its object is gone.
 */
export abstract class Component_Animation<
  Host extends DisplayObject = DisplayObject,
> extends Component<Host> {
  easing?: Easing;
  private callback_: AnimationCallback | null = null;

  constructor() {
    super();
    // Messages ignore taps while a component of this name is attached to them.
    this.name = "animation";
  }

  /** Who waits. To call it, as a page's own kinds do by themselves, is to tell him: then nobody waits any more. */
  get callback(): AnimationCallback | null {
    const { callback_: callback } = this;
    if (!callback) return null;
    const tell: AnimationCallback = (...end) => {
      if (this.callback_ === callback) this.callback_ = null;
      return callback(...end);
    };
    // A named handler stays one: whoever puts his own around it finds it in a saved game.
    return Object.assign(tell, callback);
  }

  set callback(callback: AnimationCallback | null) {
    this.callback_ = callback;
  }

  /** What several kinds of animation change: one that begins ends the other, so the last one counts. */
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

  /** All that is its own, but not who waits for it: what a bundle holds of the kinds that numbers and texts describe. */
  protected copyState(): object {
    const { object, disposed, id, name, isSetup, listeners, callback_, ...state } = this;
    return copyData(state);
  }

  override restore(bundle: object): void {
    assignData(this, bundle);
  }

  /** Stops where it is. */
  end(): void {
    this.easing?.stop();
    this.finish();
  }

  /** Lets a running animation start over within the skip time, or end in its next update. */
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

  /** Whether each of its ends is answered by a new start. What ended at once then would never come to an end. */
  private get restartsForever(): boolean {
    return (runningCallbacks.get(this) ?? 0) > MAX_RESTARTS;
  }

  /** Takes the object over from whatever was changing the same, and takes the easing and the callback of a start. */
  protected begin([, easing, callback]: Timing): void {
    const { changedProperty: changes, object } = this;
    // Frame and image animations may begin before they have an object.
    const rival = object?.components.find(
      (other) => other !== this && changes && (other as Partial<this>).changedProperty === changes,
    ) as Component_Animation | undefined;
    rival?.endBeforeNextStart();
    if (rival) object.removeComponent(rival);
    this.endBeforeNextStart();
    this.callback = callback ?? null;
    if (this.easing) this.easing.type = easing || LINEAR;
    // A callback may also have taken the component off.
    object?.addComponent(this);
    // Nobody updates an object that is gone.
    if (object?.disposed) this.finish();
  }

  /** Ends for the start of another, and so does what is begun in answer. A pulse is over then. */
  private endBeforeNextStart(): void {
    for (let step = 0; this.callback && !this.restartsForever && step < MAX_RESTARTS; step++) this.end();
    this.callback = null;
    this.end();
  }

  /** The last thing an animation does: the callback may detach it, dispose its object or start it again. */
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
