import { Component } from "../components/Component";
import type { DisplayObject } from "../components/DisplayObject";
import type { Component_Animation } from "./Component_Animation";
import { Component_BlendAnimation } from "./Component_BlendAnimation";
import { Component_BlurAnimation } from "./Component_BlurAnimation";
import { Component_ColorAnimation } from "./Component_ColorAnimation";
import { Component_FieldAnimation } from "./Component_FieldAnimation";
import { Component_FrameAnimation } from "./Component_FrameAnimation";
import { Component_ImageAnimation } from "./Component_ImageAnimation";
import { Component_Live2DAnimation } from "./Component_Live2DAnimation";
import { Component_MaskAnimation } from "./Component_MaskAnimation";
import { Component_MoveAnimation, MoveTarget } from "./Component_MoveAnimation";
import { Component_PathAnimation } from "./Component_PathAnimation";
import { Component_PixelateAnimation } from "./Component_PixelateAnimation";
import { Component_RotateAnimation } from "./Component_RotateAnimation";
import { Component_ShakeAnimation } from "./Component_ShakeAnimation";
import { Component_TintAnimation } from "./Component_TintAnimation";
import { Component_WobbleAnimation } from "./Component_WobbleAnimation";
import { Component_ZoomAnimation } from "./Component_ZoomAnimation";

/** Classes of all animations. The catalogue registers them under these names, which saved games contain. */
export const animationClasses = {
  Component_BlendAnimation,
  Component_BlurAnimation,
  Component_ColorAnimation,
  Component_FieldAnimation,
  Component_FrameAnimation,
  Component_ImageAnimation,
  Component_Live2DAnimation,
  Component_MaskAnimation,
  Component_MoveAnimation,
  Component_PathAnimation,
  Component_PixelateAnimation,
  Component_RotateAnimation,
  Component_ShakeAnimation,
  Component_TintAnimation,
  Component_WobbleAnimation,
  Component_ZoomAnimation,
};

/** Name of the class of each kind of animation. An object can run one animation of each kind at a time. */
const classNames = {
  move: "Component_MoveAnimation",
  slide: "Component_MoveAnimation",
  scroll: "Component_MoveAnimation",
  path: "Component_PathAnimation",
  scrollPath: "Component_PathAnimation",
  zoom: "Component_ZoomAnimation",
  blend: "Component_BlendAnimation",
  blur: "Component_BlurAnimation",
  pixelate: "Component_PixelateAnimation",
  wobble: "Component_WobbleAnimation",
  color: "Component_ColorAnimation",
  image: "Component_ImageAnimation",
  frame: "Component_FrameAnimation",
  field: "Component_FieldAnimation",
  shake: "Component_ShakeAnimation",
  tint: "Component_TintAnimation",
  rotate: "Component_RotateAnimation",
  mask: "Component_MaskAnimation",
  l2d: "Component_Live2DAnimation",
} as const satisfies Record<string, keyof typeof animationClasses>;

export type AnimationKind = keyof typeof classNames;
type Animations = {
  [Kind in AnimationKind]: InstanceType<(typeof animationClasses)[(typeof classNames)[Kind]]>;
};

/**
 * Contains the animation components of one object. A component is created when it is first needed, attached to the
 * object while the animation runs, and then reused.
 */
export abstract class Component_AnimationKinds extends Component<DisplayObject> {
  /** Components that have been needed so far. Most objects need one or two, which keeps saved games small. */
  animations: Partial<Animations> = {};

  get moveAnimation(): Component_MoveAnimation {
    return this.findOrCreate("move");
  }

  get slideAnimation(): Component_MoveAnimation {
    return this.findOrCreate("slide");
  }

  get scrollAnimation(): Component_MoveAnimation {
    return this.findOrCreate("scroll");
  }

  get pathAnimation(): Component_PathAnimation {
    return this.findOrCreate("path");
  }

  get scrollPathAnimation(): Component_PathAnimation {
    return this.findOrCreate("scrollPath");
  }

  get zoomAnimation(): Component_ZoomAnimation {
    return this.findOrCreate("zoom");
  }

  get blendAnimation(): Component_BlendAnimation {
    return this.findOrCreate("blend");
  }

  get blurAnimation(): Component_BlurAnimation {
    return this.findOrCreate("blur");
  }

  get pixelateAnimation(): Component_PixelateAnimation {
    return this.findOrCreate("pixelate");
  }

  get wobbleAnimation(): Component_WobbleAnimation {
    return this.findOrCreate("wobble");
  }

  get colorAnimation(): Component_ColorAnimation {
    return this.findOrCreate("color");
  }

  get imageAnimation(): Component_ImageAnimation {
    return this.findOrCreate("image");
  }

  get frameAnimation(): Component_FrameAnimation {
    return this.findOrCreate("frame");
  }

  get fieldAnimation(): Component_FieldAnimation {
    return this.findOrCreate("field");
  }

  get shakeAnimation(): Component_ShakeAnimation {
    return this.findOrCreate("shake");
  }

  get tintAnimation(): Component_TintAnimation {
    return this.findOrCreate("tint");
  }

  get rotateAnimation(): Component_RotateAnimation {
    return this.findOrCreate("rotate");
  }

  get maskAnimation(): Component_MaskAnimation {
    return this.findOrCreate("mask");
  }

  get l2dAnimation(): Component_Live2DAnimation {
    return this.findOrCreate("l2d");
  }

  /** Whether an animation of one of the given kinds is running. */
  isRunning(...kinds: AnimationKind[]): boolean {
    return kinds.some((kind) => this.isAttached(this.animations[kind]));
  }

  /** Ends the running animations of the given kinds at their current values. */
  end(...kinds: AnimationKind[]): void {
    for (const kind of kinds) this.animations[kind]?.end();
  }

  /**
   * Migrates games saved by earlier builds, which stored slides and scrolls as "move", and kept callbacks that had
   * already run.
   */
  override onDataBundleRestore(): void {
    const { move } = this.animations;
    if (move && move.animationType !== MoveTarget.POSITION) {
      delete this.animations.move;
      this.animations[move.animationType === MoveTarget.OFFSET ? "slide" : "scroll"] ??= move;
    }
    for (const animation of Object.values(this.animations)) {
      if (!this.isAttached(animation)) animation.callback = null;
    }
  }

  private isAttached(animation: Component_Animation | undefined): boolean {
    return animation !== undefined && this.object.components.includes(animation);
  }

  private findOrCreate<Kind extends AnimationKind>(kind: Kind): Animations[Kind] {
    const animation = this.animations[kind] ?? (new animationClasses[classNames[kind]]() as Animations[Kind]);
    this.animations[kind] = animation;
    animation.object = this.object;
    return animation;
  }
}
