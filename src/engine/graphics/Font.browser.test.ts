/*
 * Checks in a browser how `Font` loads web fonts and bitmap fonts. The first three tests await
 * `load`, while the last one polls `loaded`, because `loadCustomFonts` does not wait for bitmap
 * fonts. The tests share `document.fonts`, `dataCache` and the mocked `console.error`, so what one
 * test leaves there can affect the next.
 */
import { expect, it, vi } from "vitest";
import { provideResources } from "../../../tests/testFiles";
import { until } from "../../../tests/until";
import { createParameters } from "../../runtime/parameters";
import { provide } from "../../services";
import { dataCache } from "../platform/Data";
import { Font } from "./Font";

/**
 * Resolves to `hasFailed`: true means that fallback fonts are used. A font that fails to load does
 * not reject the promise.
 */
const load = (): Promise<boolean> => new Promise((resolve) => Font.loadCustomFonts(resolve));

it("loading waits for the web fonts of the host page and skips one that cannot be read", async () => {
  expect(await load()).toBe(false);
  const missing = new FontFace("Missing", "url(missing.woff2)");
  document.fonts.add(missing);
  expect(await load()).toBe(true);
  document.fonts.delete(missing);
  const message = '[Font] the font "Missing" cannot be read; fallback fonts are used';
  expect(console.error).toHaveBeenCalledExactlyOnceWith(message);
  // `vi.mocked` only changes the type, so `console.error` must already be a mock. Clearing it
  // forgets the expected message.
  vi.mocked(console.error).mockClear();
});

it("loading adds the web fonts of the game's style sheet", async () => {
  const root = document.createElement("base");
  root.href = "/";
  // The first `base` element with an `href` decides how relative URLs resolve, hence `prepend`.
  document.head.prepend(root);
  dataCache.RESOURCES = { uid: "RESOURCES", items: { resources: { "Graphics/Fonts/Tallys": ".woff" } } };
  provide({ $PARAMS: createParameters() });
  expect(await load()).toBe(false);
  // Browsers may report a family name with quotes, so these are removed before comparing.
  const describeFace = ({ family, style, weight, sizeAdjust, status }: FontFace & { sizeAdjust?: string }) =>
    [family.replaceAll('"', ""), style, weight, sizeAdjust, status].join(" ");
  const expected = ["Times New Roman italic 700 100% loaded", "Verdana normal normal 110% loaded"];
  expect(Array.from(document.fonts, describeFace)).toEqual(expect.arrayContaining(expected));
  delete dataCache.RESOURCES;
  root.remove();
});

it("loading does not add a web font that the host page already declares", async () => {
  // Removes faces that scripts added earlier; a Tallys face among them would distort the count
  // below.
  document.fonts.clear();
  const styleSheet = document.createElement("style");
  styleSheet.textContent = `@font-face { font-family: Tallys; font-weight: 400; src: url(/resources/Graphics/Fonts/Tallys.woff) }`;
  document.head.append(styleSheet);
  dataCache.RESOURCES = { uid: "RESOURCES", items: { resources: { "Graphics/Fonts/Tallys": ".woff" } } };
  provide({ $PARAMS: createParameters() });
  expect(await load()).toBe(false);
  const families = Array.from(document.fonts, ({ family }) => family.replaceAll('"', ""));
  expect(families.filter((family) => family === "Tallys")).toHaveLength(1);
  // Shows that the game's fonts were loaded at all; otherwise a single Tallys would prove nothing.
  expect(families).toContain("Verdana");
  delete dataCache.RESOURCES;
  styleSheet.remove();
});

it("`update` finds a bitmap font that was added after the font was created", async () => {
  const font = new Font("metal", 20);
  const glyphs = [
    "info size=32",
    "common lineHeight=40 base=30",
    "char id=65 xadvance=25",
    "char id=128512 xadvance=30",
  ];
  provideResources({ "Graphics/Fonts/metal.fnt": new TextEncoder().encode(glyphs.join("\n")).buffer });
  provide({ $PARAMS: createParameters() });
  // The constructor looked for the bitmap font before its file was provided, so the lookup has to
  // be repeated.
  font.update();
  await until(() => font.loaded);
  // The size comes from the glyph file, not from the 20 passed above. The width is 25 + 30 = 55:
  // the emoji counts as one character, code point 128512, despite its two UTF-16 units.
  expect([font.size, font.ascent, font.measureText("A😀")]).toEqual([32, 30, { width: 55, height: 41 }]);
  expect(font.measureChar("😀!").width).toBe(30);
});
