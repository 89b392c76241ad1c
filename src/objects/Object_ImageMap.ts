import { Component_Animator } from "../animation/Component_Animator";
import { DEFAULT_DOMAIN } from "../components/Component_DomainContainer";
import { Component_EventEmitter } from "../components/Component_EventEmitter";
import { Component_ImageMap, type ImageMapEvents } from "../components/Component_ImageMap";
import type { ImageMapEntry } from "../components/ImageMapEntry";
import { Object_Visual } from "./Object_Visual";

/** Picture with buttons. Set `images` and `hotspots` before you call `setup`. */
export class Object_ImageMap extends Object_Visual {
  static override objectCodecBlackList = ["parent", "subObjects"];

  /** Names of five pictures: background, hovered, unselected, selected, and selected while hovered. */
  images: (string | null | undefined)[] = [];
  hotspots: ImageMapEntry[] = [];
  domain = DEFAULT_DOMAIN;
  events: Component_EventEmitter<ImageMapEvents> = new Component_EventEmitter();
  animator: Component_Animator = new Component_Animator();
  visual: Component_ImageMap = new Component_ImageMap();

  constructor() {
    super();
    this.addComponent(this.animator);
    this.addComponent(this.visual);
    this.addComponent(this.events);
  }

  /**
   * Disables the buttons and emits "finish", so that commands stop waiting for a tap. Does nothing during the exit
   * animation, because "finish" was emitted when the animation started.
   */
  finish(): void {
    if (this.isLeaving) return;
    this.visual.active = false;
    this.events.emit("finish", this);
  }

  override dispose(): void {
    const isFirstCall = !this.disposed;
    super.dispose();
    if (isFirstCall) this.finish();
  }
}
