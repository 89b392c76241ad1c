import type { AppearAnimation } from "../animation/AppearAnimation";
import { DEFAULT_DOMAIN } from "../components/Component_DomainContainer";
import type { Looping } from "../components/Component_TilingSprite";
import type { MotionBlurRecord } from "../engine/graphics/MotionBlur";
import type { Viewport } from "../engine/graphics/Viewport";
import { CallBack } from "../engine/platform/CallBack";
import type { EasingDescriptor } from "../engine/platform/Easings";
import type { Flag } from "../interpreter/Command";
import { FADE, type Transition, tryBeginLeaving } from "../interpreter/commands/transitions";
import { vn } from "../namespaces";
import type { Object_Background } from "../objects/Object_Background";
import type { Object_Base } from "../objects/Object_Base";
import { Object_DomainContainer } from "../objects/Object_DomainContainer";
import {
  type CharacterObject,
  type CurrentDomains,
  type NumberedKind,
  numberedKinds,
} from "../objects/stageKinds";
import type { GraphicReference } from "../runtime/records";
import { Component_SceneQuestions } from "./Component_SceneQuestions";
import { type CarriedKind, handOverObjects } from "./sceneObjects";

type Entrance = Transition & { motionBlur: MotionBlurRecord | null };

interface BackgroundChange {
  background: Object_Background;
  looping?: Looping;
}

/** Duration of a background change in frames. */
const DEFAULT_DURATION = 30;

/**
 * Adds, replaces and removes the characters and backgrounds of a game scene. Also manages its numbered objects: selects
 * their domains, removes them, or passes them to the next scene.
 */
export abstract class Component_SceneStage extends Component_SceneQuestions {
  /** Group of numbered objects that commands use if they do not name one. */
  objectDomain = "";

  /** Viewport in which backgrounds and characters are drawn by default. */
  get viewport(): Viewport | null {
    return this.object.viewport?.visual.viewport ?? null;
  }

  /** Shows a character at its current position. */
  addCharacter(
    character: CharacterObject,
    noAnimation: boolean,
    { animation, easing, duration, motionBlur }: Partial<Entrance> = {},
  ): void {
    if (!noAnimation) {
      if (motionBlur) character.motionBlur.set(motionBlur);
      const { x, y } = character.dstRect;
      if (duration) character.animator.appear(x, y, animation ?? FADE, easing ?? null, duration);
    }
    character.viewport = this.viewport;
    character.visible = true;
    this.object.characterContainer.addObject(character);
  }

  removeCharacter(character: CharacterObject | null, { animation, easing, duration }: Transition): void {
    if (!character || !tryBeginLeaving(character, duration)) return;
    const callback = CallBack("onObjectDisappear", this, character);
    character.animator.disappear(animation, easing, duration, callback);
  }

  /** Disposes an object that has disappeared. Saved games refer to this method by name. */
  onObjectDisappear(_sender: unknown, object: Object_Base): void {
    object.dispose();
  }

  /**
   * Shows a new background on a layer. The old background stays visible under the new one until the new one has
   * appeared. `ox` and `oy` are the offset of the new background. Without `graphic`, the current background fades out.
   */
  changeBackground(
    graphic: GraphicReference | null,
    noAnimation: boolean,
    animation: AppearAnimation | null,
    easing: EasingDescriptor | null,
    duration: number | null = null,
    ox = 0,
    oy = 0,
    layer = 0,
    loopHorizontal: Flag = false,
    loopVertical: Flag = false,
  ): void {
    const current = this.object.backgrounds[layer] ?? null;
    if (!graphic) {
      if (current) this.fadeOutBackground(current, duration ?? 0, easing);
      return;
    }
    const background = new vn.Object_Background();
    background.image = graphic.name ?? null;
    background.offset.set(ox, oy);
    background.viewport = this.viewport;
    background.visual.looping = { horizontal: false, vertical: false };
    background.zIndex = layer;
    background.update();
    // The old background is removed from the container, but stays visible as `otherObject` of the new one.
    this.object.backgroundContainer.put(DEFAULT_DOMAIN, layer, background);
    if (current) {
      for (const replaced of current.selfAndReplaced()) replaced.zIndex = layer;
      background.animator.otherObject = current.isLeaving ? this.cancelFadeOut(current) : current;
    }
    const looping = { horizontal: Boolean(loopHorizontal), vertical: Boolean(loopVertical) };
    const finishing: BackgroundChange = { background, looping };
    const frames = duration ?? DEFAULT_DURATION;
    if (noAnimation || frames === 0) {
      this.onBackgroundAppear(null, finishing);
    } else {
      const callback = CallBack("onBackgroundAppear", this, finishing);
      background.animator.appear(0, 0, animation ?? FADE, easing, frames, callback);
    }
  }

  /** Fades out a background and all older backgrounds that are still visible under it. */
  private fadeOutBackground(
    background: Object_Background,
    duration: number,
    easing: EasingDescriptor | null,
  ): void {
    if (!tryBeginLeaving(background, duration)) return;
    const callback = CallBack("onBackgroundHide", this, { background });
    const pile = [...background.selfAndReplaced()];
    for (const layer of pile) layer.isLeaving = true;
    // Pass the callback to the lowest background: an upper one may still be invisible, and its fade-out would end
    // immediately.
    for (const layer of pile) layer.animator.hide(duration, easing, layer === pile.at(-1) ? callback : null);
  }

  /**
   * Stops the fade-out of a background and of all backgrounds under it, so that they stay visible while a new
   * background appears over them. Disposes backgrounds that are already invisible. Returns the topmost remaining
   * background.
   */
  private cancelFadeOut(background: Object_Background): Object_Background | null {
    const { animator } = background;
    animator.end("blend", "slide", "mask");
    background.isLeaving = false;
    // Round down: if the fade-out is stopped repeatedly, the opacity would otherwise never reach 0.
    background.opacity = Math.floor(background.opacity);
    const below = animator.otherObject && this.cancelFadeOut(animator.otherObject);
    const isSeen = background.opacity > 0;
    animator.otherObject = isSeen ? below : null;
    if (isSeen) return background;
    background.dispose();
    return below;
  }

  /** Disposes the old background and starts the tiling of the new one, which has fully appeared. */
  onBackgroundAppear(_sender: unknown, { background, looping }: BackgroundChange): void {
    if (background.animator.otherObject?.isLeaving) return;
    background.update();
    background.animator.otherObject?.dispose();
    background.animator.otherObject = null;
    if (looping) background.visual.looping = looping;
  }

  /** Disposes a background that has faded out, unless a new one is fading in over it. */
  onBackgroundHide(_sender: unknown, { background }: BackgroundChange): void {
    if (this.object.backgrounds.includes(background))
      this.object.backgroundContainer.disposeAndRemove(background);
  }

  /** Sets the object domain that commands use if they do not name one. */
  changeObjectDomain(domain: string): void {
    this.objectDomain = domain;
    for (const kind of numberedKinds) this.containerOf(kind).behavior.changeDomain(domain);
  }

  changePictureDomain(domain: string): void {
    this.object.pictureContainer.behavior.changeDomain(domain);
  }

  changeTextDomain(domain: string): void {
    this.object.textContainer.behavior.changeDomain(domain);
  }

  changeVideoDomain(domain: string): void {
    this.object.videoContainer.behavior.changeDomain(domain);
  }

  changeHotspotDomain(domain: string): void {
    this.object.hotspotContainer.behavior.changeDomain(domain);
  }

  changeMessageAreaDomain(domain: string): void {
    this.object.messageAreaContainer.behavior.changeDomain(domain);
  }

  /** Current domain of each kind of object, and `objectDomain`. Part of saved games. */
  get domains(): CurrentDomains {
    const named = numberedKinds.map((kind) => [kind, this.containerOf(kind).behavior.domain]);
    return { ...Object.fromEntries(named), object: this.objectDomain };
  }

  set domains(domains: CurrentDomains) {
    this.objectDomain = domains.object;
    for (const kind of numberedKinds) this.containerOf(kind).behavior.changeDomain(domains[kind]);
  }

  private containerOf(kind: NumberedKind): Object_DomainContainer {
    return this.object[`${kind}Container`];
  }

  /**
   * Disposes an object and frees its number. In games saved by earlier builds, `callback` may be a data object instead
   * of a function, and is then ignored.
   */
  onNumberedObjectDisappear(object: Object_Base, callback?: ((object: Object_Base) => void) | object): void {
    if (object.parent instanceof Object_DomainContainer) object.parent.disposeAndRemove(object);
    else object.dispose();
    if (typeof callback === "function") callback(object);
  }

  /**
   * Removes all objects of one kind from this scene and returns them for the next scene. Objects that are fading out
   * are disposed instead.
   */
  handOverObjects<Kind extends CarriedKind>(kind: Kind): ReturnType<typeof handOverObjects<Kind>> {
    return handOverObjects(this.object, kind);
  }
}
