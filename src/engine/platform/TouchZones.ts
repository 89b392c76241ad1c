import type { Input } from "./Input";

type ZoneButton = "LEFT" | "RIGHT" | "UP" | "DOWN" | "A" | "B" | "X" | "Y";

/**
 * Returns the virtual button at a point of the window: a direction pad in the lower left corner, four buttons in the
 * right half, and null elsewhere.
 */
export function buttonAt(x: number, y: number, width: number, height: number): ZoneButton | null {
  const column = Math.floor((x / width) * 4);
  const isLower = y >= height / 2;
  if (column >= 3) return isLower ? "B" : "X";
  if (column === 2) return isLower ? "A" : "Y";
  if (column === 1 || !isLower) return null;
  const row = Math.floor(((y - height / 2) / height) * 6);
  if (row === 0) return "UP";
  if (row >= 2) return "DOWN";
  return x < width / 8 ? "LEFT" : "RIGHT";
}

/**
 * Virtual gamepad on the touchscreen. Each finger holds the key of the zone where it went down, even if it moves to
 * another zone.
 */
export class TouchZones {
  private isEnabled = false;
  private readonly heldKeys = new Map<number, number>();

  constructor(private readonly input: Input) {}

  get enabled(): boolean {
    return this.isEnabled;
  }

  set enabled(enabled: boolean) {
    if (enabled === this.isEnabled) return;
    this.isEnabled = enabled;
    const toggleListener = enabled ? addEventListener : removeEventListener;
    toggleListener("touchstart", this.onTouchStart);
    toggleListener("touchend", this.onTouchEnd);
    toggleListener("touchcancel", this.onTouchEnd);
    for (const finger of [...this.heldKeys.keys()]) this.releaseKeyOf(finger);
  }

  private readonly onTouchStart = ({ changedTouches }: TouchEvent): void => {
    for (const { identifier, clientX, clientY } of changedTouches) {
      const button = buttonAt(clientX, clientY, innerWidth, innerHeight);
      if (!button) continue;
      this.heldKeys.set(identifier, this.input[button]);
      this.input.holdKey(this.input[button]);
    }
  };

  private readonly onTouchEnd = ({ changedTouches }: TouchEvent): void => {
    for (const { identifier } of changedTouches) this.releaseKeyOf(identifier);
  };

  private releaseKeyOf(finger: number): void {
    const key = this.heldKeys.get(finger);
    if (key !== undefined) this.input.releaseKey(key);
    this.heldKeys.delete(finger);
  }
}
