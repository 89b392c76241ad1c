import { expect, it } from "vitest";
import { openTestScreen } from "../../../tests/testScreen";
import { wait } from "../../../tests/testSounds";
import { until } from "../../../tests/until";
import { Graphics } from "../../services";
import { Audio } from "../audio/Audio";

it("lets the game and its sound rest while the player is elsewhere", async () => {
  openTestScreen();
  let frames = 0;
  Graphics.onEachFrame(() => frames++);
  await until(() => frames > 0 && Audio.context?.state === "running");

  dispatchEvent(new Event("blur"));
  await until(() => Audio.context?.state === "suspended");
  const last = frames;
  await wait(100);
  expect(frames).toBe(last);

  dispatchEvent(new Event("focus"));
  await until(() => frames > last && Audio.context?.state === "running");

  // A frame of another page, or a window whose address was typed in, may not hear that it has the focus again.
  dispatchEvent(new Event("blur"));
  const asleep = frames;
  Graphics.canvas.dispatchEvent(new MouseEvent("mousedown", { bubbles: true }));
  await until(() => frames > asleep && Audio.context?.state === "running");
});

it("keeps keys from scrolling a page around the game, but not from the page's own buttons", () => {
  openTestScreen();
  Graphics.onEachFrame(() => {});
  const button = document.body.appendChild(document.createElement("button"));
  const keys = ["Tab", " ", "ArrowDown", "PageDown", "a"];
  const isAnswered = (target: Element) => (key: string) =>
    target.dispatchEvent(new KeyboardEvent("keydown", { key, bubbles: true, cancelable: true }));
  expect(keys.map(isAnswered(Graphics.canvas))).toEqual([false, false, false, false, true]);
  expect(keys.map(isAnswered(button))).toEqual([true, true, true, true, true]);
});
