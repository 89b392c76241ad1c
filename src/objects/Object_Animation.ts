import { Component_FrameAnimation } from "../animation/Component_FrameAnimation";
import type { AnimationRecord } from "../runtime/records";
import { Object_Picture } from "./Object_Picture";

/** Picture that plays a sprite-sheet animation from the game's database. */
export class Object_Animation extends Object_Picture {
  constructor(record?: AnimationRecord | null) {
    super();
    this.image = record?.graphic?.name ?? null;
    this.addComponent(new Component_FrameAnimation(record ?? undefined));
  }
}
