/*
 * Copies the object's rectangle, colour, visibility and depth to a `Quad` in each update, and
 * reports the quad's index back as `rIndex`; an update before setup creates the quad first.
 */
import { Quad } from "../engine/graphics/Quad";
import { Colors } from "../engine/platform/enumerations";
import { Graphics } from "../services";
import { Component_Visual } from "./Component_Visual";

/** Draws the object as a rectangle in its colour. An object without a colour is invisible. */
export class Component_Quad extends Component_Visual {
  static override objectCodecBlackList = ["quad"];

  quad: Quad | null = null;

  override dispose(): void {
    super.dispose();
    this.quad?.dispose();
  }

  override setup(): void {
    this.quad = new Quad(Graphics.viewport);
    this.restoreDrawableId(this.quad);
    super.setup();
    this.update();
  }

  override setupEventHandlers(): void {
    this.trackDrawingOrder(this.quad);
  }

  override update(): void {
    super.update();
    if (!this.isSetup) {
      // `setup` ends with its own call of `update`, which has already copied the properties.
      this.setup();
      return;
    }
    const { object } = this;
    const quad = this.quad as Quad;
    object.rIndex = quad.index;
    quad.rect.set(object.dstRect);
    quad.visible = object.visible;
    // Negated as for sprites: `origin.x` 100 gives `ox` -100.
    quad.ox = -object.origin.x;
    quad.oy = -object.origin.y;
    quad.z = this.screenZ();
    quad.color = object.color ?? Colors.TRANSPARENT;
    quad.opacity = object.opacity ?? 255;
    quad.clipRect = object.clipRect ?? null;
    // If the object's viewport becomes null, the quad stays in its last one, initially
    // `Graphics.viewport`.
    if (object.viewport) quad.viewport = object.viewport;
  }
}
