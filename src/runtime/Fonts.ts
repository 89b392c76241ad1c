import { Font } from "../engine/graphics/Font";
import { Graphics, ResourceManager } from "../services";

const FONT_NAME = "Verdana";
/** Of the screen's height. */
const DEFAULT_SIZE = 9 / 240;

/** The fonts that objects take when nothing else is said. They exist as soon as there is a screen. */
export class Fonts {
  static TEXT: Font;
  static TRANSPARENT: Font;

  /** Fits texts to the height of the screen. */
  static initialize(): void {
    const size = Math.round(DEFAULT_SIZE * Graphics.height);
    Font.defaultSize = size;
    Fonts.TEXT = ResourceManager.getFont(FONT_NAME, size);
    Fonts.TRANSPARENT = new Font(FONT_NAME, size);
    Fonts.TRANSPARENT.color.alpha = 0;
  }
}
