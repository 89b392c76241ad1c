import { Component } from "../../components/Component";
import type { Component_EventEmitter } from "../../components/Component_EventEmitter";
import type { DisplayObject } from "../../components/DisplayObject";
import type { Press } from "../../components/Press";
import { isPointerOver } from "../../components/pointer";
import type { Color } from "../../engine/platform/Color";
import type { Formula } from "../../runtime/Formula";
import { formulaValue } from "../../runtime/formulaValue";
import type { SoundRecord } from "../../runtime/records";
import { AudioManager, Graphics, Input } from "../../services";
import type { Component_UIBehavior } from "./Component_UIBehavior";
import { GlobalListeners } from "./GlobalListeners";
import { selectOrToggle } from "./selection";

/** What counts as the hotspot: its rectangle, or only what is drawn there. */
export const HotspotShape = { RECTANGLE: "rect", PIXEL: "pixel" } as const;

/** "stateChanged" and "action" follow a click, the one on a selectable object, the other on any other. */
export interface HotspotEvents {
  enter: object;
  leave: object;
  click: object;
  stateChanged: object;
  action: object;
}

/** An object that can be clicked. Its images stand for: base, hovered, selected, selected and hovered, unselected. */
interface HotspotObject extends DisplayObject {
  events: Component_EventEmitter<HotspotEvents>;
  color?: Color;
  /** Stays selected after a click; together with a `group` it is the only one of its group. */
  selectable?: boolean;
  /** Only controls have it. */
  ui?: Component_UIBehavior;
  images?: (string | null | undefined)[] | null;
  /** The object that the hotspot lies on, follows, and shows its images with. */
  target?: DisplayObject | null;
}

interface HotspotParams {
  actionButton?: string;
  sound?: SoundRecord | Formula | null;
  sounds?: (SoundRecord | Formula | null)[] | null;
}

const ACTION_BUTTONS: Record<string, number | undefined> = { left: 1, right: 3, middle: 2 };
const SELECT_SOUND = 0;
const UNSELECT_SOUND = 1;
const DISABLED_SHADE = 100;

/**
 * Makes an object clickable. A tap raises "click" and then "stateChanged" (selectable objects) or "action" on the
 * object's events; the object shows the image of its state. A hotspot that nobody listens to is there to keep taps of
 * every button from what lies beneath.
 */
export class Component_HotspotBehavior extends Component<HotspotObject> {
  static override objectCodecBlackList = ["listeners"];

  shape: string = HotspotShape.RECTANGLE;
  ownStates = { selected: false, enabled: true };
  containsPointer = false;
  buttonUp = false;
  buttonDown = false;
  /** Absent after an unknown name: then the hotspot takes presses but never clicks. */
  actionButton: number | undefined;
  sound: SoundRecord | Formula | null;
  /** Played on selecting and on unselecting; an empty entry falls back to `sound`. */
  sounds: (SoundRecord | Formula | null)[];
  /** The frame in which it came. */
  since = 0;
  protected override listeners = new GlobalListeners();

  constructor(params?: HotspotParams | null) {
    super();
    this.actionButton = ACTION_BUTTONS[params?.actionButton ?? "left"];
    this.sound = params?.sound ?? null;
    this.sounds = params?.sounds ?? [];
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

  /** A control is dressed by its states, so its `ui` keeps them. A hotspot of the stage has its own. */
  private get states(): { selected: boolean; enabled: boolean } {
    return this.object?.ui ?? this.ownStates;
  }

  /** Events reach the hotspot in the place of what can be seen of it. */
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
    this.listeners.listen(this, {
      press: ({ press }) => this.onPress(press),
      mouseMoved: () => this.onPointerMove(),
    });
  }

  /** Whether a point, counted from the hotspot's corner, belongs to its shape. */
  checkShape(x: number, y: number): boolean {
    if (this.shape !== HotspotShape.PIXEL) return true;
    const bitmap = this.object.bitmap ?? this.object.target?.bitmap;
    return bitmap?.isPixelSet(x, y) ?? false;
  }

  updateInput(): void {
    const button = this.actionButton;
    this.buttonDown = this.containsPointer && button !== undefined && Input.Mouse.press(button);
  }

  /** The click, when an enabled hotspot was tapped with the action button. */
  updateEvents(): void {
    const { object } = this;
    if (!this.buttonUp || !this.enabled || !object.visible) return;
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

  /** Darkens what is disabled. */
  updateColor(): void {
    this.object.color?.set(0, 0, 0, this.enabled ? 0 : DISABLED_SHADE);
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
