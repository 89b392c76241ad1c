import { expect, it, vi } from "vitest";
import { Font } from "./Font";

it("waits for the faces of the page, and goes on without one that cannot be read", async () => {
  const load = (): Promise<boolean> => new Promise((resolve) => Font.loadCustomFonts(resolve));
  expect(await load()).toBe(false);
  const missing = new FontFace("Missing", "url(missing.woff2)");
  document.fonts.add(missing);
  expect(await load()).toBe(true);
  document.fonts.delete(missing);
  const message = '[Font] the face "Missing" cannot be read; other faces stand in';
  expect(console.error).toHaveBeenCalledExactlyOnceWith(message);
  vi.mocked(console.error).mockClear();
});
