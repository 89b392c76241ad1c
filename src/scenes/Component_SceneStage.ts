import type { AppearAnimation } from "../animation/AppearAnimation";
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

/** In frames. */
const DEFAULT_DURATION = 30;

/** What commands change on the stage of a game scene: figures, backgrounds and numbered objects. */
export abstract class Component_SceneStage extends Component_SceneQuestions {
  /** Where commands look for an object when they name no domain. */
  objectDomain = "";

  /** The native viewport that everything on the stage is drawn in. */
  get viewport(): Viewport | null {
    return this.object.viewport?.visual.viewport ?? null;
  }

  // Figures

  /** Brings a figure in at its own place. */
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

  /** Ends whatever has left the stage; saved games call it by name. */
  onObjectDisappear(_sender: unknown, object: Object_Base): void {
    object.dispose();
  }

  // Backgrounds

  /**
   * Puts a new background on a layer, or with no name fades the layer out. While the new one comes in, whatever the
   * layer shows stays under it. `ox` and `oy` are its origin.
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
    background.update();
    // The old one leaves the list, but not the screen: from now on the new one holds it.
    this.object.backgroundContainer.setObject(background, layer);
    if (current) {
      current.zIndex = layer;
      background.animator.otherObject = current.isLeaving ? this.stopFadingOut(current) : current;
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

  /** One that is still coming in fades together with what it comes over, or the screen would turn dark at once. */
  private fadeOutBackground(
    background: Object_Background,
    duration: number,
    easing: EasingDescriptor | null,
  ): void {
    if (!tryBeginLeaving(background, duration)) return;
    const callback = CallBack("onBackgroundHide", this, { background });
    const pile = [...background.selfAndReplaced()];
    for (const place of pile) place.isLeaving = true;
    // The lowest has come first, so it is the one that is seen to the end.
    for (const place of pile) place.animator.hide(duration, easing, place === pile.at(-1) ? callback : null);
  }

  /**
   * Keeps what was leaving as it is, for as long as the next one needs to stand over it. What has faded out goes. Gives
   * the topmost that is left.
   */
  private stopFadingOut(background: Object_Background): Object_Background | null {
    const { animator } = background;
    animator.end("blend", "slide", "mask");
    background.isLeaving = false;
    // In whole steps, or what is taken away again and again would only come ever closer to nothing.
    background.opacity = Math.floor(background.opacity);
    const below = animator.otherObject && this.stopFadingOut(animator.otherObject);
    const isSeen = background.opacity > 0;
    animator.otherObject = isSeen ? below : null;
    if (isSeen) return background;
    background.dispose();
    return below;
  }

  /** The new background stands: the one under it goes, and tiling begins. */
  onBackgroundAppear(_sender: unknown, { background, looping }: BackgroundChange): void {
    if (background.animator.otherObject?.isLeaving) return;
    background.update();
    background.animator.otherObject?.dispose();
    background.animator.otherObject = null;
    if (looping) background.visual.looping = looping;
  }

  /** Another may have come over it meanwhile: then it stays until that stands. */
  onBackgroundHide(_sender: unknown, { background }: BackgroundChange): void {
    if (this.object.backgrounds.includes(background))
      this.object.backgroundContainer.disposeAndRemove(background);
  }

  // Numbered objects of a domain

  /** Makes a domain the one that counts for commands that name none. */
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

  /** The domain that was named last for each kind, and the one for commands that name none. Saved games hold them. */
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

  /** An object has left: its number is free. In games of earlier builds a record stands in place of the callback. */
  onNumberedObjectDisappear(object: Object_Base, callback?: ((object: Object_Base) => void) | object): void {
    if (object.parent instanceof Object_DomainContainer) object.parent.disposeAndRemove(object);
    else object.dispose();
    if (typeof callback === "function") callback(object);
  }

  /** Takes all objects of a kind out of this scene, which is about to end, and gives them for the next one. */
  handOverObjects<Kind extends CarriedKind>(kind: Kind): ReturnType<typeof handOverObjects<Kind>> {
    return handOverObjects(this.object, kind);
  }
}
