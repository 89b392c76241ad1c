/*
 * Checks that compression restores each text exactly, and that damage is detected instead of
 * giving wrong text.
 */
import { expect, it } from "vitest";
import { compressText, decompressText } from "./textCompression";

it("compressed text contains only characters that every storage keeps", () => {
  const texts = [
    "",
    "a",
    "Hai, apa kabar? ✓ 日本 👋",
    JSON.stringify(Array.from({ length: 20_000 }, (_, i) => ({ i }))),
  ];
  for (const text of texts) {
    const compressed = compressText(text);
    expect(decompressText(compressed)).toBe(text);
    // Browser storage may not keep half of a surrogate pair.
    expect(compressed).not.toMatch(/\p{Surrogate}/u);
  }
  expect(compressText(texts[3]).length).toBeLessThan(texts[3].length / 5);
  // Text that was never compressed comes back unchanged.
  expect(decompressText('{"not":"compressed"}')).toBe('{"not":"compressed"}');
});

it("a damaged compressed text is rejected", () => {
  const text = JSON.stringify({ scene: "Prologue", lines: [1, 2, 3], note: "satu dua tiga" });
  const compressed = compressText(text);
  const tryDecompress = (damaged: string): string => {
    try {
      return decompressText(damaged);
    } catch {
      return "rejected";
    }
  };
  // Only the part after the first space from position 9 on is damaged; what comes before stays
  // intact.
  const results = [...compressed.slice(compressed.indexOf(" ", 9) + 1)].flatMap(
    (character, index, { length }) => {
      // `index` counts within that part: with 50 characters in all and 30 in the part, index 0 is
      // position 20.
      const position = compressed.length - length + index;
      // XOR with a number other than zero changes every character, so no replacement equals the
      // original.
      const other = String.fromCharCode(character.charCodeAt(0) ^ 0x1111);
      return [
        compressed.slice(0, position),
        compressed.slice(0, position) + other + compressed.slice(position + 1),
      ].map(tryDecompress);
    },
  );
  // A single attempt that returns text would add a second element to the set.
  expect(new Set(results)).toEqual(new Set(["rejected"]));
});
