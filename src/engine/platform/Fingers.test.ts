import { expect, it } from "vitest";
import { provide, type Services } from "../../services";
import { Fingers } from "./Fingers";
import { Mouse } from "./Mouse";

/** Movement of a finger in each frame, in CSS pixels. */
type Speed = [x: number, y: number];

/** Distance that the fingers scrolled, and whether they clicked the right button, which opens the settings. */
interface Effect {
  scrolled: number;
  clicked: boolean;
}

/** Puts two fingers down, moves them for `frames` frames, and lifts them, the second one `delay` frames later. */
function moveTwoFingers(speeds: Speed[], frames: number, delay: number): Effect {
  const mouse = new Mouse();
  const fingers = new Fingers(mouse);
  let scrolled = 0;
  // The last touch was a second ago.
  let timeStamp = 1000;
  const runFrame = (): void => {
    scrolled += mouse.wheelSpeed;
    mouse.update();
    timeStamp += 1000 / 60;
  };
  const touchesAt = (frame: number) =>
    speeds.map(([x, y], identifier) => ({
      identifier,
      clientX: 100 * identifier + x * frame,
      clientY: 60 + y * frame,
    }));
  const dispatch = (type: "onStart" | "onMove" | "onEnd", touches: object[]): void =>
    fingers[type]({ timeStamp, touches, changedTouches: touches } as unknown as TouchEvent);
  dispatch("onStart", touchesAt(0));
  for (let frame = 1; frame <= frames; frame++) {
    runFrame();
    dispatch("onMove", touchesAt(frame));
  }
  const [first, second] = touchesAt(frames);
  dispatch("onEnd", [first!]);
  for (let frame = 0; frame < delay; frame++) runFrame();
  dispatch("onEnd", [second!]);
  runFrame();
  return { scrolled, clicked: mouse.buttonUp };
}

it.each<[name: string, first: Speed, second: Speed, frames: number, delay: number, effect: Effect]>([
  ["that rest click", [0, 0], [0, 0], 10, 3, { scrolled: 0, clicked: true }],
  ["that tremble click", [0.5, 0], [0, 0], 10, 0, { scrolled: 0, clicked: true }],
  ["do not click if one stays down", [0, 0], [0, 0], 10, 40, { scrolled: 0, clicked: false }],
  ["that move down slowly scroll", [0, 1], [0, 1], 40, 0, { scrolled: 800, clicked: false }],
  ["that move up fast scroll", [0, -30], [0, -30], 4, 0, { scrolled: -2400, clicked: false }],
  ["that pinch slowly do nothing", [-1, -1], [1, 1], 40, 0, { scrolled: 0, clicked: false }],
])("two fingers %s", (_, first, second, frames, delay, effect) => {
  provide({ Graphics: { x: 0, y: 0, scaleFactorX: 1, scaleFactorY: 1 } as Services["Graphics"] });
  expect(moveTwoFingers([first, second], frames, delay)).toEqual(effect);
});
