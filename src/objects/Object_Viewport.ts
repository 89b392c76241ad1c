import { Component_Animator } from "../animation/Component_Animator";
import { Component_Viewport } from "../components/Component_Viewport";
import type { Viewport } from "../engine/graphics/Viewport";
import { Rect } from "../engine/platform/Rect";
import { Graphics } from "../services";
import { Object_Visual } from "./Object_Visual";

/** Group of objects that are moved, rotated, coloured and distorted together. */
export class Object_Viewport extends Object_Visual {
  static override bundledFields = [
    "dstRect",
    "origin",
    "zIndex",
    "motionBlur",
    "zoom",
    "angle",
    "anchor",
    "offset",
    "tone",
  ];

  animator: Component_Animator = new Component_Animator();
  visual: Component_Viewport;

  /** Uses the given viewport, or creates one that covers the screen. */
  constructor(viewport?: Viewport | null) {
    super();
    this.dstRect = viewport
      ? Rect.fromObject(viewport.rect)
      : new Rect(0, 0, Graphics.width, Graphics.height);
    this.visual = new Component_Viewport(viewport);
    this.addComponent(this.visual);
    this.addComponent(this.animator);
  }
}
