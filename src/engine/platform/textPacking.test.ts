import { expect, it } from "vitest";
import { packText, unpackText } from "./textPacking";

it("packs any text into characters that every storage keeps", () => {
  const texts = [
    "",
    "a",
    "Hai, apa kabar? ✓ 日本 👋",
    JSON.stringify(Array.from({ length: 5000 }, (_, i) => ({ i }))),
  ];
  for (const text of texts) {
    const packed = packText(text);
    expect(unpackText(packed)).toBe(text);
    // A lone half of a character pair would be lost on the way.
    expect(packed).not.toMatch(/\p{Surrogate}/u);
  }
  expect(packText(texts[3]).length).toBeLessThan(texts[3].length / 5);
  expect(unpackText('{"not":"packed"}')).toBe('{"not":"packed"}');
});
