import type { Pupil } from "./Pupil";

const styles = ["neat", "bob", "curly", "veil", "tousled", "tied", "long"] as const;
const hairInks = ["ink", "brown", "black", "ink", "auburn"] as const;
const skins = ["tan", "light", "tan", "deep"] as const;
const mouths = ["smile", "calm", "open"] as const;

/** Creates a pupil whose appearance depends on `number`. The first hundred pupils are all different. */
export function createPupil(number: number): Pupil {
  return {
    hair: styles[number % 7],
    hairInk: hairInks[(number * 3) % 5],
    skin: skins[(number + Math.floor(number / 7)) % 4],
    mouth: mouths[number % 3],
    height: 0.93 + 0.03 * ((number * 2) % 5),
  };
}
