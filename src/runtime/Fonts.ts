import { Font } from "../engine/graphics/Font";
import { Graphics, ResourceManager } from "../services";

const FACE = "Verdana";
/** Of the screen's height. */
const SIZE = 9 / 240;

/** The fonts that objects take when nothing else is said. They exist from the end of the start-up on. */
export class Fonts {
  static TEXT: Font;
  static TRANSPARENT: Font;

  static initialize(): void {
    const size = Math.round(SIZE * Graphics.height);
    Fonts.TEXT = ResourceManager.getFont(FACE, size);
    Fonts.TRANSPARENT = new Font(FACE, size);
    Fonts.TRANSPARENT.color.alpha = 0;
  }
}
