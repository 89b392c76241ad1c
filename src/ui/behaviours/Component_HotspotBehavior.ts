import { Component } from "../../components/Component";
import type { Component_EventEmitter } from "../../components/Component_EventEmitter";
import type { DisplayObject } from "../../components/DisplayObject";
import type { Press } from "../../components/Press";
import { isPointerOver } from "../../components/pointer";
import type { Color } from "../../engine/platform/Color";
import { DOWN, RELEASED, UP } from "../../engine/platform/Mouse";
import type { Formula } from "../../runtime/Formula";
import { formulaValue } from "../../runtime/formulaValue";
import type { SoundRecord } from "../../runtime/records";
import { AudioManager, Graphics, Input } from "../../services";
import type { Component_UIBehavior } from "./Component_UIBehavior";
import { GlobalListeners } from "./GlobalListeners";
import { selectOrToggle } from "./selection";

/** Clickable area of a hotspot: its whole rectangle, or only the visible pixels of its image. */
export const HotspotShape = { RECTANGLE: "rect", PIXEL: "pixel" } as const;

/** Events of a hotspot. A click emits "click", then "stateChanged" if the object is selectable, otherwise "action". */
export interface HotspotEvents {
  enter: object;
  leave: object;
  click: object;
  stateChanged: object;
  action: object;
}

/**
 * Clickable object. Order of its `images`: fallback (also while disabled), hovered, selected, selected and hovered,
 * unselected.
 */
interface HotspotObject extends DisplayObject {
  events: Component_EventEmitter<HotspotEvents>;
  color?: Color;
  /** If false, the object is dark and ignores clicks. Controls and their hotspots share this state. */
  enabled?: boolean;
  /** Whether a click toggles the selection. In a `group`, a click selects the object and deselects all others. */
  selectable?: boolean;
  /** View states, if the object is a control. */
  ui?: Component_UIBehavior;
  images?: (string | null | undefined)[] | null;
  /** Another object that the hotspot covers and makes clickable. The target then shows the hotspot's images. */
  target?: DisplayObject | null;
}

interface HotspotParams {
  actionButton?: string;
  sound?: SoundRecord | Formula | null;
  sounds?: (SoundRecord | Formula | null)[] | null;
}

const SELECT_SOUND = 0;
const UNSELECT_SOUND = 1;
const DISABLED_SHADE = 100;

/**
 * Makes an object clickable and shows the image for its state. The object emits `HotspotEvents`. Objects beneath
 * receive no clicks with `actionButton`, and no clicks at all if the hotspot has no event listeners.
 */
export class Component_HotspotBehavior extends Component<HotspotObject> {
  static override objectCodecBlackList = ["listeners"];

  shape: string = HotspotShape.RECTANGLE;
  ownStates = { selected: false, enabled: true };
  containsPointer = false;
  buttonUp = false;
  buttonDown = false;
  /** Number of the mouse button that clicks the hotspot. Undefined if `params.actionButton` is unknown. */
  actionButton: number | undefined;
  sound: SoundRecord | Formula | null;
  /** Sounds for selecting and deselecting. An empty entry falls back to `sound`. */
  sounds: (SoundRecord | Formula | null)[];
  /** Number of the frame in which the hotspot appeared. */
  since = 0;
  protected override listeners = new GlobalListeners();

  constructor(params?: HotspotParams | null) {
    super();
    this.actionButton = this.actionButtons[params?.actionButton ?? "left"];
    this.sound = params?.sound ?? null;
    this.sounds = params?.sounds ?? [];
  }

  /** Numbers of the mouse buttons, by the names that `params.actionButton` can have. */
  get actionButtons(): Record<string, number | undefined> {
    return { left: 1, right: 3, middle: 2 };
  }

  get selected(): boolean {
    return this.states.selected;
  }

  set selected(isSelected: boolean) {
    this.states.selected = isSelected;
  }

  get enabled(): boolean {
    return this.states.enabled;
  }

  set enabled(isEnabled: boolean) {
    this.states.enabled = isEnabled;
  }

  /** Selected and enabled state. A control stores both in its `ui`, which also applies their styles. */
  private get states(): { selected: boolean; enabled: boolean } {
    return this.object?.ui ?? this.ownStates;
  }

  /** Position in the drawing order. The topmost object receives global events first. */
  get rIndex(): number {
    return this.object.target?.rIndex ?? this.object.rIndex;
  }

  override setup(): void {
    this.since = Graphics.frameCount;
    super.setup();
    this.sound = formulaValue(this.object, this.sound);
    this.sounds = (this.sounds ?? []).map((sound) => formulaValue(this.object, sound));
  }

  override setupEventHandlers(): void {
    this.listeners.replaceHandlers(this, {
      press: ({ press }) => this.onPress(press),
      mouseMoved: () => this.onPointerMove(),
    });
    // With priority 1, objects on top cannot stop the event.
    this.listeners.addHandlers(this, { mouseUp: () => this.updateInput() }, 1);
  }

  /**
   * Whether a point inside the hotspot's rectangle is clickable. The point is relative to the top left corner. With the
   * shape "pixel", only visible pixels are clickable.
   */
  checkShape(x: number, y: number): boolean {
    if (this.shape !== HotspotShape.PIXEL) return true;
    const bitmap = this.object.bitmap ?? this.object.target?.bitmap;
    return bitmap?.isPixelSet(x, y) ?? false;
  }

  /** Stores whether the mouse button is held down over the hotspot, or was released there in this frame. */
  updateInput(): void {
    const { actionButton, containsPointer } = this;
    const state = containsPointer && actionButton ? Input.Mouse.buttons[actionButton] : UP;
    this.buttonDown = state === DOWN;
    this.buttonUp = state === RELEASED;
  }

  /** Handles the click on an enabled hotspot: changes the selection, plays the sound and emits the events. */
  updateEvents(): void {
    const { object } = this;
    if (!this.buttonUp || !this.enabled || object.enabled === false || !object.visible) return;
    if (object.selectable) {
      selectOrToggle(this);
      this.playSound(this.selected ? SELECT_SOUND : UNSELECT_SOUND);
      object.events.emit("click", this);
      object.events.emit("stateChanged", object);
    } else {
      this.playSound(SELECT_SOUND);
      object.events.emit("click", this);
      object.events.emit("action", this);
    }
  }

  updateImage(): void {
    const { images, target } = this.object;
    if (!images) return;
    const receiver = target ?? this.object;
    receiver.image = this.stateImage(images) || null;
    if (!receiver.image) receiver.bitmap = null;
  }

  /** Copies the position and size of the target. */
  updateFromTarget(): void {
    const { dstRect, offset, origin, target } = this.object;
    if (!target) return;
    dstRect.x = target.dstRect.x;
    dstRect.y = target.dstRect.y;
    dstRect.width = target.dstRect.width;
    dstRect.height = target.dstRect.height;
    offset.x = target.offset.x;
    offset.y = target.offset.y;
    origin.x = target.origin.x;
    origin.y = target.origin.y;
  }

  /** Darkens the object while `object.enabled` is false. */
  updateColor(): void {
    this.object.color?.set(0, 0, 0, this.object.enabled === false ? DISABLED_SHADE : 0);
  }

  override update(): void {
    if (!this.object.visible) return;
    this.updateColor();
    this.updateFromTarget();
    this.updateImage();
  }

  private onPress(press: Press): void {
    const { object, shape, since } = this;
    if (!object.visible || (shape === HotspotShape.PIXEL && !this.isUnderPointer())) return;
    const area = object.dstRect;
    if (press.button === this.actionButton) press.want(object, { area, onTap: () => this.onTap() });
    else if (Object.keys(object.events.handlers).length === 0) press.want(object, { area, since });
  }

  private onTap(): void {
    this.buttonUp = true;
    this.buttonDown = false;
    this.updateEvents();
    this.buttonUp = false;
    this.object.needsUpdate = true;
  }

  private onPointerMove(): void {
    const { object } = this;
    if (!object.visible) return;
    const containsPointer = this.isUnderPointer();
    if (containsPointer !== this.containsPointer) {
      this.containsPointer = containsPointer;
      object.needsUpdate = true;
      object.events.emit(containsPointer ? "enter" : "leave", this);
    }
    this.updateInput();
  }

  private isUnderPointer(): boolean {
    const { dstRect, origin } = this.object;
    const { x, y } = Input.Mouse;
    return isPointerOver(this.object) && this.checkShape(x - origin.x - dstRect.x, y - origin.y - dstRect.y);
  }

  private playSound(index: number): void {
    const sound = this.sounds[index] || this.sound;
    if (sound) AudioManager.playSound(sound as SoundRecord);
  }

  private stateImage(images: NonNullable<HotspotObject["images"]>): string | null | undefined {
    const [ground, hovered, selected, selectedHovered, unselected] = images;
    const base = (this.enabled && unselected) || ground;
    if (!this.selected) return (this.containsPointer && hovered) || base;
    if (this.containsPointer) return selectedHovered || selected || base;
    return selected || unselected || base;
  }
}
