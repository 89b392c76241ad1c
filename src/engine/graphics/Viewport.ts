import { Graphics } from "../../services";
import { Color } from "../platform/Color";
import { removeFirst } from "../platform/lists";
import { Rect, type RectRecord } from "../platform/Rect";
import { Tone } from "../platform/Tone";
import { GraphicObject } from "./GraphicObject";
import { rotateAbout, scale, translate } from "./transform";

const byDrawingOrder = (a: GraphicObject, b: GraphicObject): number => a.z_ - b.z_ || a.id - b.id;

/**
 * Scrolls, zooms and rotates its drawables together, but neither clips nor hides them. The viewport's tone, effects and
 * flash change everything inside `rect` that precedes the viewport in the drawing order (`z`), even drawables of other
 * viewports. The root viewport draws the drawables of all viewports.
 */
export class Viewport extends GraphicObject {
  /** `objects` is not saved, since restored drawables join their viewport again. */
  static override objectCodecBlackList = [...GraphicObject.objectCodecBlackList, "objects"];

  rect: Rect;
  /** Colour of a flash over `rect`; its alpha is the strength of the flash. */
  color: Color = new Color(255, 255, 255, 0);
  tone: Tone = new Tone();
  /** Drawables that belong to this viewport. The root viewport contains the drawables of all viewports. */
  objects: GraphicObject[] = [];
  needsSort = true;

  /** Without an area the viewport covers the screen. */
  constructor(area?: RectRecord | null);
  constructor(x: number, y: number, width: number, height: number, parent?: Viewport | null);
  constructor(
    x?: number | RectRecord | null,
    y?: number,
    width?: number,
    height?: number,
    parent?: Viewport | null,
  ) {
    super(parent ?? null);
    if (typeof x === "number") this.rect = new Rect(x, y, width, height);
    else this.rect = x ? Rect.fromObject(x) : new Rect(0, 0, Graphics.width, Graphics.height);
  }

  private get isRoot(): boolean {
    return Graphics.viewport === this;
  }

  addGraphicObject(object: GraphicObject): void {
    if (this.isRoot) this.needsSort = true;
    else Graphics.addGraphicObject(object);
    if (!this.objects.includes(object)) this.objects.push(object);
    object.viewport_ = this;
  }

  removeGraphicObject(object: GraphicObject): void {
    if (!this.isRoot) Graphics.removeGraphicObject(object);
    removeFirst(this.objects, object);
  }

  override updateTransform(): void {
    const { rect, anchor, ox, oy, zoomX, zoomY, angle } = this;
    const transform = this.copyViewportTransform();
    translate(transform, ox, oy);
    if (angle === 0 && zoomX === 1 && zoomY === 1) return;
    const centerX = rect.width * anchor.x - ox;
    const centerY = rect.height * anchor.y - oy;
    translate(transform, -(zoomX - 1) * centerX, -(zoomY - 1) * centerY);
    if (angle !== 0) rotateAbout(transform, angle, zoomX * centerX, zoomY * centerY);
    scale(transform, zoomX, zoomY);
  }

  override update(): void {
    this.updateTransform();
  }

  override draw(): void {
    Graphics.renderer.reset();
    if (this.isRoot) this.drawObjects();
    this.applyToneAndEffects();
    this.drawFlash();
  }

  private drawObjects(): void {
    this.sortObjects();
    for (const object of this.objects) if (object.visible) object.draw();
  }

  /**
   * Sorts the drawables and updates their `index`. Drawing the scene also does this; call it only to read a current
   * `index` between two frames.
   */
  sortObjects(): void {
    const { objects } = this;
    if (this.needsSort) {
      objects.sort(byDrawingOrder);
      this.needsSort = false;
    }
    for (const [index, object] of objects.entries()) {
      if (object.index === index) continue;
      object.index = index;
      object.onIndexChange?.(index);
    }
  }

  private applyToneAndEffects(): void {
    const { tone, effects } = this;
    const effect = effects.list.find((candidate) => candidate.enabled);
    if (Tone.compare(tone, Tone.NORMAL) && !effect && !effects.wobble.enabled) return;
    const { renderer } = Graphics;
    renderer.prepareScreenRect();
    renderer.tone = tone;
    renderer.effects = effects;
    renderer.drawScreenRect(this.rect, effect?.mipmap, effect?.textureFilter);
    renderer.reset();
  }

  private drawFlash(): void {
    const { rect, color } = this;
    if (color.alpha === 0) return;
    const { renderer } = Graphics;
    renderer.color = color;
    renderer.clipRect(rect);
    renderer.setTargetRect(rect.x, rect.y, rect.width, rect.height);
    renderer.drawRect();
    renderer.reset();
  }

  /** Disposes the viewport and all drawables in it. */
  override dispose(): void {
    super.dispose();
    for (const object of [...this.objects]) {
      if (!object.disposed) object.dispose();
    }
  }
}
