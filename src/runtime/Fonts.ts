import { Font } from "../engine/graphics/Font";
import { Graphics, ResourceManager } from "../services";

const FONT_NAME = "Verdana";
/** Font size as a fraction of the screen height. */
const DEFAULT_SIZE = 9 / 240;

/** Default fonts of objects that show text. Available after `initialize`. */
export class Fonts {
  static TEXT: Font;
  static TRANSPARENT: Font;

  /** Creates the default fonts in proportion to the screen height. */
  static initialize(): void {
    const size = Math.round(DEFAULT_SIZE * Graphics.height);
    Font.defaultSize = size;
    Fonts.TEXT = ResourceManager.getFont(FONT_NAME, size);
    Fonts.TRANSPARENT = new Font(FONT_NAME, size);
    Fonts.TRANSPARENT.color.alpha = 0;
  }
}
