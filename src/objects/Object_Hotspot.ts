import { DEFAULT_DOMAIN } from "../components/Component_DomainContainer";
import { Component_EventEmitter } from "../components/Component_EventEmitter";
import { Component_Sprite } from "../components/Component_Sprite";
import { ImageHandling } from "../engine/platform/enumerations";
import type { DragEvents, DraggableRecord } from "../ui/behaviours/Component_Draggable";
import { Component_HotspotBehavior, type HotspotEvents } from "../ui/behaviours/Component_HotspotBehavior";
import { Object_Visual, type ObjectData } from "./Object_Visual";

/** An area of the screen that reacts to the pointer, with a picture for each of its states. */
export class Object_Hotspot extends Object_Visual {
  domain = DEFAULT_DOMAIN;
  /** The picture of the current state. */
  image: string | null = "";
  /** A click changes whether it is selected, instead of running its action. */
  selectable = true;
  visual: Component_Sprite = new Component_Sprite();
  imageHandling: number = ImageHandling.IMAGE_SIZE;
  behavior: Component_HotspotBehavior = new Component_HotspotBehavior();
  /** A picture or text that the hotspot follows and shows its state on. */
  target: Object_Visual | null = null;
  /** Names for base, hovered, selected, selected and hovered, unselected. */
  images: (string | null)[] | null = [];
  events: Component_EventEmitter<HotspotEvents & DragEvents> = new Component_EventEmitter();
  /** How it can be dragged; only with a component that does it. */
  draggable?: DraggableRecord;

  constructor(data?: ObjectData | null) {
    super(data);
    this.addComponent(this.events);
    this.addComponent(this.behavior);
    this.addComponent(this.visual);
  }

  // The behaviour keeps both. Games of earlier builds hold copies here, which the saved behaviour then replaces.

  get selected(): boolean {
    return this.behavior.selected;
  }

  set selected(isSelected: boolean) {
    this.behavior.selected = isSelected;
  }

  get enabled(): boolean {
    return this.behavior.enabled;
  }

  set enabled(isEnabled: boolean) {
    this.behavior.enabled = isEnabled;
  }
}
