/** Returns a generator of random numbers from 0 to 1. Equal seeds give equal numbers. */
export function seededRandom(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state * 48271) % 2147483647;
    return state / 2147483647;
  };
}
