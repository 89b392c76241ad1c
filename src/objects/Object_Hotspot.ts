import { DEFAULT_DOMAIN } from "../components/Component_DomainContainer";
import { Component_EventEmitter } from "../components/Component_EventEmitter";
import { Component_Sprite } from "../components/Component_Sprite";
import { ImageHandling } from "../engine/platform/enumerations";
import type { DragEvents, DraggableRecord } from "../ui/behaviours/Component_Draggable";
import { Component_HotspotBehavior, type HotspotEvents } from "../ui/behaviours/Component_HotspotBehavior";
import { Object_Visual, type ObjectData } from "./Object_Visual";

/** Area of the screen that reacts to the pointer. It can show a different picture for each state. */
export class Object_Hotspot extends Object_Visual {
  domain = DEFAULT_DOMAIN;
  /** Name of the picture for the current state. */
  image: string | null = "";
  /** If true, a click changes `selected`. */
  selectable = true;
  /** If false, the hotspot is dark and ignores clicks. If `behavior.enabled` is false, it only ignores clicks. */
  enabled = true;
  visual: Component_Sprite = new Component_Sprite();
  imageHandling: number = ImageHandling.IMAGE_SIZE;
  behavior: Component_HotspotBehavior = new Component_HotspotBehavior();
  /** Picture or text that the hotspot covers. A covered picture also shows the images for the hotspot's states. */
  target: Object_Visual | null = null;
  /** Picture names: normal, hovered, selected, selected while hovered. A fifth replaces "normal" while enabled. */
  images: (string | null)[] | null = [];
  events: Component_EventEmitter<HotspotEvents & DragEvents> = new Component_EventEmitter();
  /** Drag settings. They only work together with a `Component_Draggable`. */
  draggable?: DraggableRecord;

  constructor(data?: ObjectData | null) {
    super(data);
    this.addComponent(this.events);
    this.addComponent(this.behavior);
    this.addComponent(this.visual);
  }

  /** Stored in `behavior`. The copy in old saved games is ignored. */
  get selected(): boolean {
    return this.behavior.selected;
  }

  set selected(isSelected: boolean) {
    this.behavior.selected = isSelected;
  }
}
