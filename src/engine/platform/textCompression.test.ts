import { expect, it } from "vitest";
import { compressText, decompressText } from "./textCompression";

it("packs any text into characters that every storage keeps", () => {
  const texts = [
    "",
    "a",
    "Hai, apa kabar? ✓ 日本 👋",
    JSON.stringify(Array.from({ length: 20_000 }, (_, i) => ({ i }))),
  ];
  for (const text of texts) {
    const packed = compressText(text);
    expect(decompressText(packed)).toBe(text);
    // A lone half of a character pair would be lost on the way.
    expect(packed).not.toMatch(/\p{Surrogate}/u);
  }
  expect(compressText(texts[3]).length).toBeLessThan(texts[3].length / 5);
  expect(decompressText('{"not":"packed"}')).toBe('{"not":"packed"}');
});

it("gives a packed text back as it was, or not at all", () => {
  const text = JSON.stringify({ scene: "Prologue", lines: [1, 2, 3], note: "satu dua tiga" });
  const packed = compressText(text);
  const read = (damaged: string): string => {
    try {
      return decompressText(damaged);
    } catch {
      return "refused";
    }
  };
  const results = [...packed.slice(packed.indexOf(" ", 9) + 1)].flatMap((character, index, { length }) => {
    const place = packed.length - length + index;
    const other = String.fromCharCode(character.charCodeAt(0) ^ 0x1111);
    return [packed.slice(0, place), packed.slice(0, place) + other + packed.slice(place + 1)].map(read);
  });
  expect(new Set(results)).toEqual(new Set(["refused"]));
});
