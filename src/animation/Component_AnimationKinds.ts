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

/**
 * The animation components of one object. Each is made when it is first needed, sits on the object while it runs, and
 * is used again.
 */
export abstract class Component_AnimationKinds extends Component<DisplayObject> {
  /** Those made so far, by kind: most objects use one or two, which keeps saved games small. */
  animations: Record<string, Component_Animation> = {};

  get moveAnimation(): Component_MoveAnimation {
    return this.ofKind("move", Component_MoveAnimation);
  }

  get slideAnimation(): Component_MoveAnimation {
    return this.ofKind("slide", Component_MoveAnimation);
  }

  get scrollAnimation(): Component_MoveAnimation {
    return this.ofKind("scroll", Component_MoveAnimation);
  }

  get pathAnimation(): Component_PathAnimation {
    return this.ofKind("path", Component_PathAnimation);
  }

  get scrollPathAnimation(): Component_PathAnimation {
    return this.ofKind("scrollPath", Component_PathAnimation);
  }

  get zoomAnimation(): Component_ZoomAnimation {
    return this.ofKind("zoom", Component_ZoomAnimation);
  }

  get blendAnimation(): Component_BlendAnimation {
    return this.ofKind("blend", Component_BlendAnimation);
  }

  get blurAnimation(): Component_BlurAnimation {
    return this.ofKind("blur", Component_BlurAnimation);
  }

  get pixelateAnimation(): Component_PixelateAnimation {
    return this.ofKind("pixelate", Component_PixelateAnimation);
  }

  get wobbleAnimation(): Component_WobbleAnimation {
    return this.ofKind("wobble", Component_WobbleAnimation);
  }

  get colorAnimation(): Component_ColorAnimation {
    return this.ofKind("color", Component_ColorAnimation);
  }

  get imageAnimation(): Component_ImageAnimation {
    return this.ofKind("image", Component_ImageAnimation);
  }

  get frameAnimation(): Component_FrameAnimation {
    return this.ofKind("frame", Component_FrameAnimation);
  }

  get fieldAnimation(): Component_FieldAnimation {
    return this.ofKind("field", Component_FieldAnimation);
  }

  get shakeAnimation(): Component_ShakeAnimation {
    return this.ofKind("shake", Component_ShakeAnimation);
  }

  get tintAnimation(): Component_TintAnimation {
    return this.ofKind("tint", Component_TintAnimation);
  }

  get rotateAnimation(): Component_RotateAnimation {
    return this.ofKind("rotate", Component_RotateAnimation);
  }

  get maskAnimation(): Component_MaskAnimation {
    return this.ofKind("mask", Component_MaskAnimation);
  }

  get l2dAnimation(): Component_Live2DAnimation {
    return this.ofKind("l2d", Component_Live2DAnimation);
  }

  isRunning(...kinds: string[]): boolean {
    return kinds.some((kind) => this.animations[kind]?.easing?.isRunning);
  }

  /** Stops running animations of some kinds where they are. */
  end(...kinds: string[]): void {
    for (const kind of kinds) this.animations[kind]?.end();
  }

  /** Games of earlier builds kept slides under "move", and callbacks that had been called already. */
  override onDataBundleRestore(): void {
    const { move } = this.animations;
    if (move instanceof Component_MoveAnimation && move.animationType !== MoveTarget.POSITION) {
      delete this.animations.move;
      this.animations[move.animationType === MoveTarget.OFFSET ? "slide" : "scroll"] ??= move;
    }
    for (const animation of Object.values(this.animations)) {
      if (!this.object.components.includes(animation)) animation.callback = null;
    }
  }

  private ofKind<Kind extends Component_Animation>(kind: string, type: new () => Kind): Kind {
    this.animations[kind] ??= new type();
    const animation = this.animations[kind] as Kind;
    animation.object = this.object;
    return animation;
  }
}
