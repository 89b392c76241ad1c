import type { Press } from "../../components/Press";
import { isPointerOver } from "../../components/pointer";
import { Input } from "../../services";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { GlobalListeners } from "./GlobalListeners";

const PIXELS_PER_SPEED = 0.1;

/** Scrolls a control by the wheel, by two fingers, and by one finger or the held button that pulls its content. */
export class ListScrolling {
  private listeners = new GlobalListeners();

  /** The control keeps `scrollableHeight` up to date. */
  listen(control: Object_UIElement): void {
    this.listeners.listen(control, {
      mouseWheel: () => {
        if (isPointerOver(control)) scroll(control, -PIXELS_PER_SPEED * Input.Mouse.wheelSpeed);
      },
      press: ({ press }: { press: Press }) => {
        if (!control.scrollableHeight || press.button !== Input.Mouse.LEFT) return;
        press.want(control, {
          area: control.dstRect,
          axes: ["y"],
          onPull: () => scroll(control, -press.movedY),
        });
      },
    });
  }

  stop(): void {
    this.listeners.stop();
  }
}

function scroll(control: Object_UIElement, pixels: number): void {
  const offset = (control.scrollOffsetY ?? 0) + pixels;
  control.scrollOffsetY = Math.max(0, Math.min(offset, control.scrollableHeight ?? 0));
}
