import { Graphics } from "../../services";
import { Color } from "../platform/Color";
import { Rect } from "../platform/Rect";
import { Tone } from "../platform/Tone";
import { GraphicObject } from "./GraphicObject";
import { Mask, type MaskRecord } from "./Mask";

/** Base class of drawables that show an image. */
export abstract class PictureObject extends GraphicObject {
  x = 0;
  y = 0;
  opacity = 255;
  tone: Tone = new Tone();
  /** Colour that is blended over the image; its alpha is the strength. */
  color: Color = new Color(255, 255, 255, 0);
  mask: MaskRecord | null = new Mask();
  /** One of `BlendMode`. */
  blendingMode = 0;
  /** Visible area in game pixels; null is the whole screen. */
  clipRect: Rect | null = new Rect(0, 0, Graphics.width, Graphics.height);
}
