import { Component } from "../components/Component";
import type { DisplayObject } from "../components/DisplayObject";
import type { Easing } from "../engine/platform/Easing";
import { type EasingDescriptor, Easings } from "../engine/platform/Easings";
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

/** The easing of whoever asks for none. */
export const LINEAR: EasingDescriptor = Easings.EASE_LINEAR[0];

/**
 * Base of the components that change something on their object frame by frame. A duration of d frames takes
 * d + 1 updates: the first writes the start value, the last the end value and calls back. With a duration of 0,
 * or while the game skips at once, a start reaches its target and calls back before it returns.
 */
export abstract class Component_Animation<
  Host extends DisplayObject = DisplayObject,
> extends Component<Host> {
  easing?: Easing;
  callback: AnimationCallback | null = null;

  constructor() {
    super();
    // Messages ignore taps while a component of this name is attached to them.
    this.name = "animation";
  }

  override update(): void {
    this.object.needsFullUpdate = true;
  }

  /** Lets a running animation start over within the skip time, or end in its next update. */
  override skip(): void {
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

  protected isInstant(durationFrames: number): boolean {
    return !durationFrames || this.isInstantSkip();
  }

  /** The last thing an animation does: the callback may detach it, dispose its object or start it again. */
  protected finish(): void {
    this.callback?.(this.object, this);
  }
}
