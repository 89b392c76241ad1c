/** So many pixels can be handed to the GPU in a frame without a stall: those of one picture that fills the screen. */
const PIXELS_A_FRAME = 1280 * 720;

const waiting: { pixels: number; begin: () => void }[] = [];

/** Resolves when it is a picture's turn to be handed to the GPU. */
export function uploadTurn(pixels: number): Promise<void> {
  return new Promise((begin) => {
    waiting.push({ pixels, begin });
    if (waiting.length === 1) requestAnimationFrame(serve);
  });
}

function serve(): void {
  let served = 0;
  for (const { pixels, begin } of [...waiting]) {
    if (served > 0 && served + pixels > PIXELS_A_FRAME) break;
    served += pixels;
    waiting.shift();
    begin();
  }
  if (waiting.length > 0) requestAnimationFrame(serve);
}
