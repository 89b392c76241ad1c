import { Input } from "../../services";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { GlobalListeners } from "./GlobalListeners";
import { isPointerOver } from "./pointer";

const PIXELS_PER_SPEED = 0.1;

/** Scrolls a control while the wheel turns, or two fingers move, over it. */
export class WheelScrolling {
  private listeners = new GlobalListeners();

  /** The control keeps `scrollableHeight` up to date. */
  listen(control: Object_UIElement): void {
    this.listeners.listen(control, {
      mouseWheel: () => {
        if (!isPointerOver(control)) return;
        const offset = (control.scrollOffsetY ?? 0) - PIXELS_PER_SPEED * Input.Mouse.wheelSpeed;
        control.scrollOffsetY = Math.max(0, Math.min(offset, control.scrollableHeight ?? 0));
      },
    });
  }

  stop(): void {
    this.listeners.stop();
  }
}
