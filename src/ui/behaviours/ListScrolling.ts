import type { Component_FieldAnimation } from "../../animation/Component_FieldAnimation";
import type { Press } from "../../components/Press";
import { isPointerOver } from "../../components/pointer";
import { Easings } from "../../engine/platform/Easings";
import { Graphics, Input } from "../../services";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { GlobalListeners } from "./GlobalListeners";

/** Scrolled pixels per unit of `wheelSpeed`. `FINGER_FACTOR` is for two fingers on the touch screen. */
const WHEEL_FACTOR = 1;
const FINGER_FACTOR = 0.1;
/** Number of frames that a finger may rest before it is lifted. After a longer rest, the list does not glide. */
const REST_FRAMES = 3;
/** Distance that a list glides after a flick, as a multiple of the finger's speed per frame. */
const GLIDE_FACTOR = 25;
/** Easing of a glide. This easing starts `INITIAL_SPEED_FACTOR` times as fast as its average speed. */
const GLIDE_EASING = Easings.EASE_CUBIC[0];
const INITIAL_SPEED_FACTOR = 3;

/**
 * Scrolls a control with the mouse wheel, with two fingers, or by dragging its content. After a flick, the content
 * glides until it stops or the player touches it.
 */
export class ListScrolling {
  private listeners = new GlobalListeners();
  private stopListeners = new GlobalListeners();
  private glide: Component_FieldAnimation | null = null;
  /** Vertical speed of the finger in pixels per frame. */
  private fingerSpeed = 0;
  private lastDragFrame = 0;

  /** Lets the player scroll `control`, which must keep its `scrollableHeight` up to date. */
  listen(control: Object_UIElement): void {
    this.listeners.replaceHandlers(control, {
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
    // A tap on a gliding list only stops the list and does not press a button in it.
    const stopOnPress = ({ press }: { press: Press }): void => {
      if (!this.glide?.easing.isRunning || !isPointerOver(control)) return;
      this.stopGliding();
      press.want(control, { area: control.dstRect, onTap: () => {} });
    };
    this.stopListeners.replaceHandlers(control, { press: stopOnPress }, 1);
  }

  stop(): void {
    this.listeners.stop();
    this.stopListeners.stop();
  }

  private dragContent(control: Object_UIElement, pixels: number): void {
    const frames = Graphics.frameCount - this.lastDragFrame;
    this.lastDragFrame = Graphics.frameCount;
    // Use the average of the last speeds, since touch events sometimes arrive a frame late.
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

  /** Stops the glide and rounds the offset, since texts are only sharp at whole pixels. */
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
