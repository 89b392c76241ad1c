/*
 * Queues one untextured quad in the shared renderer, whose appearance and transform must be set
 * before `drawRect`.
 */
import { Graphics } from "../../services";
import { Color } from "../platform/Color";
import { Rect } from "../platform/Rect";
import { GraphicObject } from "./GraphicObject";

/** A rectangle of one colour. */
export class Quad extends GraphicObject {
  rect: Rect = new Rect(0, 0, 100, 100);
  /** Alpha 0 hides the rectangle. */
  color: Color = new Color(255, 255, 255, 0);
  opacity = 255;
  /** One of `BlendMode`. */
  blendingMode = 0;
  /**
   * With null, `setAppearance` clips to the viewport's rectangle.
   */
  clipRect: Rect | null = null;

  override draw(): void {
    if (this.color.alpha === 0) return;
    const { rect } = this;
    const { renderer } = Graphics;
    this.updateTransform(rect.x - this.ox, rect.y - this.oy, rect.width, rect.height);
    renderer.setAppearance(this);
    renderer.transform = this.transform;
    renderer.drawRect();
    // Keeps this colour, opacity and blending from carrying over to later quads.
    renderer.reset();
  }
}
