import { Graphics } from "../../services";
import { Color } from "../platform/Color";
import { Rect } from "../platform/Rect";
import { Tone } from "../platform/Tone";
import { GraphicObject } from "./GraphicObject";
import { Mask, type MaskRecord } from "./Mask";

/** Where and how a picture is shown, whatever it is made of. */
export abstract class PictureObject extends GraphicObject {
  x = 0;
  y = 0;
  opacity = 255;
  tone: Tone = new Tone();
  /** Mixed into the picture as strongly as its alpha says. */
  color: Color = new Color(255, 255, 255, 0);
  mask: MaskRecord | null = new Mask();
  /** A BlendMode. */
  blendingMode = 0;
  /** In pixels of the screen; null is the whole screen. */
  clipRect: Rect | null = new Rect(0, 0, Graphics.width, Graphics.height);
}
