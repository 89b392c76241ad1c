import type { Component_FieldAnimation } from "../../animation/Component_FieldAnimation";
import type { Press } from "../../components/Press";
import { isPointerOver } from "../../components/pointer";
import { Easings } from "../../engine/platform/Easings";
import { Graphics, Input } from "../../services";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { GlobalListeners } from "./GlobalListeners";

/** The wheel tells pixels, as to every page; two fingers tell much more, and take the content twice as far. */
const WHEEL_FACTOR = 1;
const FINGER_FACTOR = 0.1;
/** A finger that has lain still for so many frames flicks nothing. */
const REST_FRAMES = 3;
/** What a flick is worth: so many times the way of its last frame. */
const GLIDE_FACTOR = 25;
/** The curve begins so many times as fast as it is on average, so a list goes on just as the finger left it. */
const GLIDE_EASING = Easings.EASE_CUBIC[0];
const FIRST_SPEED = 3;

/**
 * Scrolls a control by the wheel, by two fingers, and by one finger or the held button that pulls its content. After
 * a flick the content glides on, until it comes to rest or the player touches it.
 */
export class ListScrolling {
  private listeners = new GlobalListeners();
  private brake = new GlobalListeners();
  private glide: Component_FieldAnimation | null = null;
  /** Of the finger, in pixels a frame. */
  private speed = 0;
  private lastPull = 0;

  /** The control keeps `scrollableHeight` up to date. */
  listen(control: Object_UIElement): void {
    this.listeners.listen(control, {
      mouseWheel: () => {
        if (!isPointerOver(control)) return;
        this.stopGliding();
        const { isWheelByFingers, wheelSpeed } = Input.Mouse;
        scroll(control, -wheelSpeed * (isWheelByFingers ? FINGER_FACTOR : WHEEL_FACTOR));
      },
      press: ({ press }: { press: Press }) => {
        if (!control.scrollableHeight || press.button !== Input.Mouse.LEFT) return;
        press.want(control, {
          area: control.dstRect,
          axes: ["y"],
          onPull: () => this.pull(control, press.movedY),
          onLetGo: () => this.startGlide(control),
        });
      },
    });
    // A tap on a gliding list only stops it, whatever button passes by.
    const stop = ({ press }: { press: Press }): void => {
      if (!this.glide?.easing.isRunning || !isPointerOver(control)) return;
      this.stopGliding();
      press.want(control, { area: control.dstRect, onTap: () => {} });
    };
    this.brake.listen(control, { press: stop }, 1);
  }

  stop(): void {
    this.listeners.stop();
    this.brake.stop();
  }

  private pull(control: Object_UIElement, pixels: number): void {
    const frames = Graphics.frameCount - this.lastPull;
    this.lastPull = Graphics.frameCount;
    // A screen tells of a finger now and then a frame late.
    this.speed = frames > REST_FRAMES ? pixels : (this.speed + pixels / Math.max(1, frames)) / 2;
    scroll(control, -pixels);
  }

  private startGlide(control: Object_UIElement): void {
    if (!this.speed || Graphics.frameCount - this.lastPull > REST_FRAMES) return;
    const { scrollOffsetY = 0 } = control;
    const target = Math.round(clampOffset(control, scrollOffsetY - this.speed * GLIDE_FACTOR));
    const frames = Math.round((FIRST_SPEED * Math.abs(target - scrollOffsetY)) / Math.abs(this.speed));
    if (!frames) return;
    this.glide = control.animator!.change(target, "o.scrollOffsetY", frames, GLIDE_EASING);
    control.needsUpdate = true;
  }

  /** Texts are sharp on whole pixels only. */
  private stopGliding(): void {
    if (!this.glide) return;
    this.glide.end();
    const control = this.glide.object as Object_UIElement;
    control.scrollOffsetY = Math.round(control.scrollOffsetY ?? 0);
    this.glide = null;
  }
}

function scroll(control: Object_UIElement, pixels: number): void {
  control.scrollOffsetY = clampOffset(control, (control.scrollOffsetY ?? 0) + pixels);
}

function clampOffset({ scrollableHeight = 0 }: Object_UIElement, offset: number): number {
  return Math.max(0, Math.min(offset, scrollableHeight));
}
