const STYLE_SHEET = "resources/fonts.css";
const LONGEST_WAIT_MS = 10_000;

/**
 * Makes every face that the game's style sheet declares usable: a canvas does not wait for a font, it writes with
 * another one. Rejects when the sheet or a face cannot be read, or takes too long.
 */
export async function loadWebFonts(): Promise<void> {
  const timeLimit = new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error("the fonts take too long")), LONGEST_WAIT_MS);
  });
  await Promise.race([loadFaces(), timeLimit]);
}

async function loadFaces(): Promise<void> {
  await loadStyleSheet();
  await Promise.all(Array.from(document.fonts, (face) => face.load()));
}

function loadStyleSheet(): Promise<void> {
  return new Promise((resolve, reject) => {
    const link = document.createElement("link");
    link.rel = "stylesheet";
    link.href = STYLE_SHEET;
    link.onload = () => resolve();
    link.onerror = () => reject(new Error(`"${STYLE_SHEET}" cannot be read`));
    document.head.append(link);
  });
}
