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
const INITIAL_SPEED_FACTOR = 3;

/**
 * Scrolls a control by the wheel, by two fingers, and by one finger or the held button that pulls its content. After
 * a flick the content glides on, until it comes to rest or the player touches it.
 */
export class ListScrolling {
  private listeners = new GlobalListeners();
  private stopListeners = new GlobalListeners();
  private glide: Component_FieldAnimation | null = null;
  /** Of the finger, in pixels a frame. */
  private fingerSpeed = 0;
  private lastDragFrame = 0;

  /** The control keeps `scrollableHeight` up to date. */
  listen(control: Object_UIElement): void {
    this.listeners.listen(control, {
      mouseWheel: () => {
        if (!isPointerOver(control)) return;
        this.stopGliding();
        const { isWheelByFingers, wheelSpeed } = Input.Mouse;
        scrollBy(control, -wheelSpeed * (isWheelByFingers ? FINGER_FACTOR : WHEEL_FACTOR));
      },
      press: ({ press }: { press: Press }) => {
        if (!control.scrollableHeight || press.button !== Input.Mouse.LEFT) return;
        press.want(control, {
          area: control.dstRect,
          axes: ["y"],
          onPull: () => this.dragContent(control, press.movedY),
          onLetGo: () => this.startGlide(control),
        });
      },
    });
    // A tap on a gliding list only stops it, whatever button passes by.
    const stopOnPress = ({ press }: { press: Press }): void => {
      if (!this.glide?.easing.isRunning || !isPointerOver(control)) return;
      this.stopGliding();
      press.want(control, { area: control.dstRect, onTap: () => {} });
    };
    this.stopListeners.listen(control, { press: stopOnPress }, 1);
  }

  stop(): void {
    this.listeners.stop();
    this.stopListeners.stop();
  }

  private dragContent(control: Object_UIElement, pixels: number): void {
    const frames = Graphics.frameCount - this.lastDragFrame;
    this.lastDragFrame = Graphics.frameCount;
    // A screen tells of a finger now and then a frame late.
    this.fingerSpeed = frames > REST_FRAMES ? pixels : (this.fingerSpeed + pixels / Math.max(1, frames)) / 2;
    scrollBy(control, -pixels);
  }

  private startGlide(control: Object_UIElement): void {
    if (!this.fingerSpeed || Graphics.frameCount - this.lastDragFrame > REST_FRAMES) return;
    const { scrollOffsetY = 0 } = control;
    const target = Math.round(clampOffset(control, scrollOffsetY - this.fingerSpeed * GLIDE_FACTOR));
    const frames = Math.round(
      (INITIAL_SPEED_FACTOR * Math.abs(target - scrollOffsetY)) / Math.abs(this.fingerSpeed),
    );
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

function scrollBy(control: Object_UIElement, pixels: number): void {
  control.scrollOffsetY = clampOffset(control, (control.scrollOffsetY ?? 0) + pixels);
}

function clampOffset({ scrollableHeight = 0 }: Object_UIElement, offset: number): number {
  return Math.max(0, Math.min(offset, scrollableHeight));
}
