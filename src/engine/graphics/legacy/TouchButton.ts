import { Input } from "../../../services";

const SIZE = 32;

/** A square on the host page. A touch of the square holds a key down until the finger is lifted. */
export class TouchButton {
  readonly element: HTMLElement = document.createElement("div");
  /** State of each key, by key code. */
  readonly keys: Uint8Array = Input.keys;

  constructor(readonly code: number) {
    Object.assign(this.element.style, {
      position: "absolute",
      width: `${SIZE}px`,
      height: `${SIZE}px`,
      backgroundColor: "rgba(255, 0, 0, 0.2)",
    });
    for (const event of ["touchstart", "touchmove"])
      this.element.addEventListener(event, () => Input.holdKey(this.code));
    for (const event of ["touchend", "touchcancel", "mouseout"]) {
      this.element.addEventListener(event, () => Input.releaseKey(this.code));
    }
  }

  width(): number {
    return SIZE;
  }

  height(): number {
    return SIZE;
  }

  setPosition(x: number, y: number): void {
    this.element.style.left = `${x}px`;
    this.element.style.top = `${y}px`;
  }
}
