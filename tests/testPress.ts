import { Press } from "../src/components/Press";
import { GlobalEventManager, Input } from "../src/services";

/** Taps a point of the screen without running a frame, and tells what became of it. */
export function pressAt(x: number, y: number, button = Input.Mouse.LEFT): Press {
  Object.assign(Input.Mouse, { x, y });
  const press = new Press(button);
  GlobalEventManager.emit("press", null, { press });
  press.selectTarget();
  press.end();
  return press;
}
