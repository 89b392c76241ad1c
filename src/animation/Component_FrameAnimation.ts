import type { Bitmap } from "../engine/graphics/Bitmap";
import { Rect } from "../engine/platform/Rect";
import { picturePath } from "../runtime/picturePath";
import type { AnimationRecord, GraphicReference, NumberRange } from "../runtime/records";
import { ResourceManager } from "../services";
import { type AnimationCallback, Component_Animation } from "./Component_Animation";

/**
 * Plays a sprite sheet: shows one cell of the object's image after the other, row by row. The last cell stays visible
 * after the end. Does not block taps on messages, unlike components with the name "animation".
 */
export class Component_FrameAnimation extends Component_Animation {
  framesX = 1;
  framesY = 1;
  frameRange: NumberRange = { start: 0, end: 0 };
  /** Range of cells for all repetitions after the first run. */
  repetitionFrameRange: NumberRange = this.frameRange;
  /** Number of cells in the current run. */
  frameCount = 1;
  graphic: GraphicReference | null = null;
  repeat = false;
  position = 0;
  /** Number of display frames per cell. The last cells may get fewer frames, or none. */
  frameDuration = 10;
  /** Number of display frames since the first cell of the current run appeared. */
  frameCounter = 0;
  /** Number of display frames that one run through the cells takes. */
  duration = 10;
  isRunning = false;
  patternOffset = 0;
  /** Index of the current cell. */
  pattern = 0;
  /** False after the first repetition has begun. */
  firstRun = true;

  /**
   * Starts the animation immediately if `record` is the animation's record in the game's database. A record from
   * `toDataBundle` restores the animation instead.
   */
  constructor(record?: AnimationRecord | { frameCounter: number }) {
    super();
    this.name = "";
    if (!record) return;
    if ("frameCounter" in record) {
      this.restore(record);
    } else {
      this.refresh(record);
      this.isRunning = true;
    }
  }

  /** Applies the settings of a database record, stops the animation and selects its first cell. */
  refresh(record: AnimationRecord): void {
    const { start, end } = record.frameRange;
    this.name = record.name ?? "";
    this.framesX = record.framesX || 1;
    this.framesY = record.framesY || 1;
    this.frameRange = { start: Math.min(start, end), end: Math.max(start, end) };
    const repetition = record.useRepetitionFrameRange ? record.repetitionFrameRange : null;
    this.repetitionFrameRange = repetition ?? this.frameRange;
    this.graphic = record.graphic;
    this.repeat = record.repeat ?? false;
    this.position = record.position ?? 0;
    this.duration = record.duration || 10;
    this.isRunning = false;
    this.beginRun(this.frameRange);
    this.pattern = this.patternOffset;
  }

  override toDataBundle(): object {
    return { name: this.name, ...this.copyState() };
  }

  start(callback?: AnimationCallback | null): this {
    this.begin([this.duration, null, callback]);
    this.isRunning = true;
    this.beginRun(this.frameRange);
    return this;
  }

  override update(): void {
    super.update();
    if (!this.isRunning) return;
    if (this.frameCounter >= this.duration) {
      if (!this.repeat) {
        this.isRunning = false;
        this.finish();
        return;
      }
      this.beginRun(this.repetitionFrameRange, false);
    }
    this.pattern = this.patternOffset + Math.floor(this.frameCounter / this.frameDuration);
    this.frameCounter += 1;
    this.showCell();
  }

  private beginRun({ start, end }: NumberRange, firstRun = true): void {
    this.firstRun = firstRun;
    this.frameCounter = 0;
    this.frameCount = Math.max(end - start + 1, 1);
    this.frameDuration = Math.ceil(this.duration / this.frameCount);
    this.patternOffset = start;
  }

  private showCell(): void {
    const { object, framesX, framesY, pattern } = this;
    const sheet = object.bitmap ?? this.findSpriteSheet();
    if (!sheet) return;
    const width = Math.floor(sheet.width / framesX);
    const height = Math.floor(sheet.height / framesY);
    object.srcRect ??= new Rect();
    object.srcRect.set((pattern % framesX) * width, Math.floor(pattern / framesX) * height, width, height);
    const { dstRect } = object;
    if (dstRect.width === width && dstRect.height === height) return;
    dstRect.width = width;
    dstRect.height = height;
    // Draw the object again. Otherwise, the new cell would be stretched to the size of the old one.
    object.visual?.update();
  }

  private findSpriteSheet(): Bitmap | null {
    const { image, imageFolder } = this.object;
    return image ? ResourceManager.getBitmap(picturePath(image, imageFolder)) : null;
  }
}
