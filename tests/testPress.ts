import { Press } from "../src/components/Press";
import { GlobalEventManager, Input } from "../src/services";

/** Presses and releases a mouse button at a point without running a frame. Returns the finished press. */
export function pressAt(x: number, y: number, button = Input.Mouse.LEFT): Press {
  Object.assign(Input.Mouse, { x, y });
  const press = new Press(button);
  GlobalEventManager.emit("press", null, { press });
  press.selectTarget();
  press.end();
  return press;
}
