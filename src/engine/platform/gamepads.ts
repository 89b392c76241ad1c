import type { Input } from "./Input";

/** Buttons of a standard gamepad, each with the virtual button that it presses. Button 0 also confirms. */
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

/** Copies the state of the first connected gamepad to the virtual buttons. The stick acts as the arrow keys. */
export function pollGamepad(input: Input): void {
  const pad = navigator.getGamepads().find((candidate) => candidate?.connected);
  const [x = 0, y = 0] = (pad?.axes ?? []).map(Math.round);
  const isTilted = [x < 0, x > 0, y < 0, y > 0];
  buttonMap.forEach(([button, name], index) => {
    const isDown = Boolean(pad?.buttons[button]?.pressed || isTilted[index]);
    if (isDown === heldIndices.has(index)) return;
    if (isDown) {
      heldIndices.add(index);
      input.holdKey(input[name]);
    } else {
      heldIndices.delete(index);
      input.releaseKey(input[name]);
    }
  });
}
