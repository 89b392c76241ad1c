/*
 * Sends synthetic window, document and key events to an open game. A frame counter and the state
 * of the audio context show whether the game runs or is paused. For keys, the result is whether
 * the browser's default action survives.
 */
import { expect, it, vi } from "vitest";
import { openTestScreen } from "../../../tests/testScreen";
import { wait } from "../../../tests/testSounds";
import { until } from "../../../tests/until";
import { Graphics } from "../../services";
import { Audio } from "../audio/Audio";

it("the game and its sound pause while the window has no focus or is hidden", async () => {
  openTestScreen();
  let frames = 0;
  Graphics.onEachFrame(() => frames++);
  // Without this wait, a context that has not started yet could pass for a paused one below.
  await until(() => frames > 0 && Audio.context?.state === "running");

  dispatchEvent(new Event("blur"));
  await until(() => Audio.context?.state === "suspended");
  const last = frames;
  await wait(100);
  expect(frames).toBe(last);

  dispatchEvent(new Event("focus"));
  await until(() => frames > last && Audio.context?.state === "running");

  // The listener reads `document.hidden` to choose between pausing and resuming, so the event
  // alone would not pause.
  const isHidden = vi.spyOn(document, "hidden", "get").mockReturnValue(true);
  document.dispatchEvent(new Event("visibilitychange"));
  await until(() => Audio.context?.state === "suspended");
  isHidden.mockRestore();
  document.dispatchEvent(new Event("visibilitychange"));
  await until(() => Audio.context?.state === "running");

  // Pauses the game again: a tap must resume it too, since browsers may send no "focus" event to embedded pages.
  dispatchEvent(new Event("blur"));
  const pausedAt = frames;
  Graphics.canvas.dispatchEvent(new MouseEvent("mousedown", { bubbles: true }));
  await until(() => frames > pausedAt && Audio.context?.state === "running");
});

it("keys do not scroll a page around the game but still work on the page's own buttons", () => {
  openTestScreen();
  Graphics.onEachFrame(() => {});
  const button = document.body.appendChild(document.createElement("button"));
  const keys = ["Tab", " ", "ArrowDown", "PageDown", "a"];
  // `dispatchEvent` returns false once a listener calls `preventDefault`, which has an effect only
  // on cancelable events.
  const isLeftToBrowser = (target: Element) => (key: string) =>
    target.dispatchEvent(new KeyboardEvent("keydown", { key, bubbles: true, cancelable: true }));
  // Only "a" does not match `BROWSER_KEYS`, so it alone keeps its default action.
  expect(keys.map(isLeftToBrowser(Graphics.canvas))).toEqual([false, false, false, false, true]);
  expect(keys.map(isLeftToBrowser(button))).toEqual([true, true, true, true, true]);
});
