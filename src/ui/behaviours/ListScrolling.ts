import type { EventData } from "../../components/Component_EventEmitter";
import { Input } from "../../services";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { GlobalListeners } from "./GlobalListeners";
import { isButtonHeld, isPointerOver } from "./pointer";

const PIXELS_PER_SPEED = 0.1;
/** A finger that moves less far taps. */
const TAP_TOLERANCE = 12;
/** The release that ends a scroll must not reach the row under the finger. */
const BEFORE_CONTROLS = 1;

/** Scrolls a control by the wheel, by two fingers, and by one finger or the held button that pulls its content. */
export class ListScrolling {
  private listeners = new GlobalListeners();
  private releaseListeners = new GlobalListeners();
  private start: { x: number; y: number } | null = null;
  private lastY = 0;
  private isPulling = false;

  /** The control keeps `scrollableHeight` up to date. */
  listen(control: Object_UIElement): void {
    this.listeners.listen(control, {
      mouseWheel: () => {
        if (isPointerOver(control)) scroll(control, -PIXELS_PER_SPEED * Input.Mouse.wheelSpeed);
      },
      mouseDown: (event: EventData) => this.onPress(control, event),
      mouseMoved: () => this.onMove(control),
    });
    this.releaseListeners.listen(
      control,
      { mouseUp: (event: EventData) => this.onRelease(event) },
      BEFORE_CONTROLS,
    );
  }

  stop(): void {
    this.listeners.stop();
    this.releaseListeners.stop();
  }

  private onPress(control: Object_UIElement, { isContinued, isDragged }: EventData): void {
    if (isContinued) return;
    const { x, y } = Input.Mouse;
    this.isPulling = false;
    this.lastY = y;
    this.start = !isDragged && isPointerOver(control) ? { x, y } : null;
  }

  private onMove(control: Object_UIElement): void {
    if (!this.start) return;
    const { LEFT, x, y } = Input.Mouse;
    const [movedX, movedY] = [Math.abs(x - this.start.x), Math.abs(y - this.start.y)];
    if (!isButtonHeld(LEFT) || (!this.isPulling && movedX > TAP_TOLERANCE)) {
      this.start = null;
      return;
    }
    this.isPulling ||= movedY > TAP_TOLERANCE && Boolean(control.scrollableHeight);
    if (this.isPulling) scroll(control, this.lastY - y);
    this.lastY = y;
  }

  private onRelease(event: EventData): void {
    if (this.isPulling) {
      event.breakChain = true;
      // Events of the game may read the button itself.
      Input.Mouse.buttons[Input.Mouse.LEFT] = 0;
    }
    this.isPulling = false;
    this.start = null;
  }
}

function scroll(control: Object_UIElement, pixels: number): void {
  const offset = (control.scrollOffsetY ?? 0) + pixels;
  control.scrollOffsetY = Math.max(0, Math.min(offset, control.scrollableHeight ?? 0));
}
