import { Component_Animator } from "../animation/Component_Animator";
import { DEFAULT_DOMAIN } from "../components/Component_DomainContainer";
import { Component_EventEmitter } from "../components/Component_EventEmitter";
import { Component_ImageMap, type ImageMapEvents } from "../components/Component_ImageMap";
import type { ImageMapEntry } from "../components/ImageMapEntry";
import { Object_Visual } from "./Object_Visual";

/** A picture with buttons. It is set up once `images` and `hotspots` are in place. */
export class Object_ImageMap extends Object_Visual {
  static override objectCodecBlackList = ["parent", "subObjects"];

  /** Names for ground, hovered, unselected, selected, selected and hovered. */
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

  /** Its buttons are dead from now on: whoever waits for one goes on. One that is leaving has told so before. */
  finish(): void {
    if (this.isLeaving) return;
    this.visual.active = false;
    this.events.emit("finish", this);
  }

  override dispose(): void {
    const wasThere = !this.disposed;
    super.dispose();
    if (wasThere) this.finish();
  }
}
