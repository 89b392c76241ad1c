import { Mask } from "../engine/graphics/Mask";
import { Video } from "../engine/graphics/Video";
import type { Easing } from "../engine/platform/Easing";
import type { GraphicReference } from "../runtime/records";
import { ResourceManager } from "../services";
import type { Timing } from "./Component_Animation";
import { Component_EasedAnimation } from "./Component_EasedAnimation";

/** Settings of a mask in a story command or a user interface animation. Grey levels range from 0 to 255. */
export interface MaskSettings {
  graphic?: GraphicReference | null;
  /** Width of the soft edge, in grey levels. */
  vague?: number;
  /** Grey level below which the object is hidden. */
  value?: number;
  /**
   * 0 selects the image `graphic`, any other value selects `video`. Entrance and exit animations always use `graphic`.
   */
  sourceType?: number;
  video?: { name?: string | null } | null;
}

const DYNAMIC_MASK = 1;
const REMOVED_AT_END = 0;
const STAYS = 1;

/**
 * Shows or hides an object gradually. The grey levels of an image or a repeating video determine which parts change
 * first.
 */
export class Component_MaskAnimation extends Component_EasedAnimation {
  /** 1 if the object keeps its mask after the current animation, otherwise 0. */
  animationType = REMOVED_AT_END;

  constructor(bundle?: object) {
    super();
    if (bundle) this.restore(bundle);
  }

  maskIn(mask: MaskSettings, ...timing: Timing): this {
    return this.animateMask(mask, 255, -(mask.vague ?? 0), timing);
  }

  maskOut(mask: MaskSettings, ...timing: Timing): this {
    return this.animateMask(mask, -(mask.vague ?? 0), 255, timing);
  }

  /** Changes the grey level of the object's mask gradually. The mask stays on the object afterwards. */
  maskTo(settings: MaskSettings, ...timing: Timing): this {
    this.begin(timing);
    const [durationFrames] = timing;
    const mask = this.findOrCreateMask();
    mask.type = DYNAMIC_MASK;
    setMaskSource(mask, getMaskSource(settings));
    mask.vague = settings.vague ?? 0;
    const value = settings.value ?? 0;
    if (this.isInstant(durationFrames)) {
      this.animationType = REMOVED_AT_END;
      mask.value = value;
      this.finish();
    } else {
      this.animationType = STAYS;
      this.easing.startValue(mask.value, value - mask.value, durationFrames);
    }
    return this;
  }

  protected override applyEasing({ value }: Easing): void {
    this.findOrCreateMask().value = value;
  }

  protected override onTargetReached(): void {
    this.clearTransitionMask();
    super.onTargetReached();
  }

  override end(): void {
    if (this.easing.isRunning) this.clearTransitionMask();
    super.end();
  }

  /** Removes the mask of an object that has appeared or disappeared. A mask from `maskTo` stays. */
  private clearTransitionMask(): void {
    if (this.animationType === REMOVED_AT_END) {
      const mask = this.findOrCreateMask();
      setMaskSource(mask, null);
      mask.vague = 0;
    }
    this.animationType = REMOVED_AT_END;
  }

  private animateMask(settings: MaskSettings, from: number, to: number, timing: Timing): this {
    this.begin(timing);
    this.animationType = REMOVED_AT_END;
    const [durationFrames] = timing;
    if (this.isInstant(durationFrames)) {
      this.finish();
      return this;
    }
    const mask = this.findOrCreateMask();
    mask.type = DYNAMIC_MASK;
    setMaskSource(mask, getMaskImage(settings));
    mask.vague = settings.vague ?? 0;
    mask.value = Math.max(from, 0);
    this.easing.startValue(from, to - from, durationFrames);
    return this;
  }

  private findOrCreateMask(): Mask {
    this.object.mask ??= new Mask();
    return this.object.mask;
  }
}

/** Returns the image or video of a mask, and loads it if necessary. Returns null if the name is missing. */
export function getMaskSource(settings: MaskSettings): Mask["source"] {
  const { sourceType, video } = settings;
  if (!sourceType) return getMaskImage(settings);
  return video?.name ? ResourceManager.getVideo(`Movies/${video.name}`) : null;
}

function getMaskImage({ graphic }: MaskSettings): Mask["source"] {
  return graphic?.name ? ResourceManager.getBitmap(`Graphics/Masks/${graphic.name}`) : null;
}

/** Replaces the image or video of a mask. A video starts to play and repeats. */
export function setMaskSource(mask: Mask, source: Mask["source"]): void {
  if (mask.source instanceof Video) mask.source.removeViewer(mask);
  mask.source = source;
  if (!(source instanceof Video)) return;
  source.shownBy.add(mask);
  source.loop = true;
  source.play();
}
