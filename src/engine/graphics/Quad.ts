import { Graphics } from "../../services";
import { Color } from "../platform/Color";
import { Rect } from "../platform/Rect";
import { GraphicObject } from "./GraphicObject";

/** A rectangle of one colour. */
export class Quad extends GraphicObject {
  rect: Rect = new Rect(0, 0, 100, 100);
  /** Nothing is drawn while its alpha is 0. */
  color: Color = new Color(255, 255, 255, 0);
  opacity = 255;
  /** A BlendMode. */
  blendingMode = 0;
  clipRect: Rect | null = null;

  override draw(): void {
    if (this.color.alpha === 0) return;
    const { rect } = this;
    const { renderer } = Graphics;
    this.updateTransform(rect.x - this.ox, rect.y - this.oy, rect.width, rect.height);
    renderer.setAppearance(this);
    renderer.transform = this.transform;
    renderer.drawRect();
    renderer.reset();
  }
}
