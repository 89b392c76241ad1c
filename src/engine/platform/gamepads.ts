import type { Input } from "./Input";

/** Buttons of a standard gamepad, with the button of the game that each stands for. The pad's first also confirms. */
const buttonMap = [
  [14, "LEFT"],
  [15, "RIGHT"],
  [12, "UP"],
  [13, "DOWN"],
  [0, "A"],
  [1, "B"],
  [2, "X"],
  [3, "Y"],
  [0, "START"],
] as const;

const heldIndices = new Set<number>();

/** Lets the first gamepad that is connected press and release keys. Its stick counts as the four arrows. */
export function pollGamepad(input: Input): void {
  const pad = navigator.getGamepads().find((candidate) => candidate?.connected);
  const [x = 0, y = 0] = (pad?.axes ?? []).map(Math.round);
  const isTilted = [x < 0, x > 0, y < 0, y > 0];
  buttonMap.forEach(([button, name], place) => {
    const isDown = Boolean(pad?.buttons[button]?.pressed || isTilted[place]);
    if (isDown === heldIndices.has(place)) return;
    if (isDown) {
      heldIndices.add(place);
      input.holdKey(input[name]);
    } else {
      heldIndices.delete(place);
      input.releaseKey(input[name]);
    }
  });
}
