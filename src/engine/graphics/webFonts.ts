const LONGEST_WAIT_MS = 10_000;

/**
 * Waits for every face that the page's style sheets declare: a canvas does not wait for a font, it writes with
 * another one. Rejects when a face cannot be read, or when they take too long.
 */
export async function loadWebFonts(): Promise<void> {
  const timeLimit = new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error("the fonts take too long")), LONGEST_WAIT_MS);
  });
  const faces = Array.from(document.fonts, loadFace);
  await Promise.race([Promise.allSettled(faces), timeLimit]);
  await Promise.all(faces);
}

async function loadFace(face: FontFace): Promise<void> {
  await face.load().catch(() => {
    throw new Error(`the face "${face.family}" cannot be read`);
  });
}
