import type { EventData } from "../../components/Component_EventEmitter";
import type { GlobalHandlers } from "../../components/globalEvents";
import type { Press } from "../../components/Press";
import { isPointerOver } from "../../components/pointer";
import { GlobalEventManager, Input, SceneManager } from "../../services";
import type { Object_UIElement } from "../framework/Object_UIElement";
import type { Style } from "../framework/Style";
import { initialViewStates, ViewState, type ViewStateNumber, type ViewStates } from "../values/enumerations";
import { selfAndAncestors } from "../values/selfAndAncestors";
import { Component_HotspotBehavior } from "./Component_HotspotBehavior";
import { Component_TreeAnimation } from "./Component_TreeAnimation";
import { GlobalListeners, removeListenersOf } from "./GlobalListeners";
import { selectOrToggle } from "./selection";

/**
 * Stores the view states of a control (hover, selected, enabled, focused) and applies their styles. Also handles the
 * keyboard focus.
 */
export class Component_UIBehavior extends Component_TreeAnimation {
  static override objectCodecBlackList = ["listeners", "disappearCallback"];

  containsPointer = false;
  /** Id of the control that the Down or Right key focuses next. That control may be built later than this one. */
  nextKeyObjectId: string | null = null;
  private viewData_ = initialViewStates();
  private nextKeyObject_: Object_UIElement | null = null;
  private prevKeyObject_: Object_UIElement | null = null;
  protected override listeners = new GlobalListeners();

  constructor(control?: object) {
    super();
    if (control) this.object = control as Object_UIElement;
  }

  /** Flags, indexed by `ViewState`. If two controls use the same array, they share their states. */
  get viewData(): ViewStates {
    return this.viewData_;
  }

  set viewData(viewData: ViewStates) {
    if (viewData === this.viewData_) return;
    this.viewData_ = viewData;
    this.updateStyle();
  }

  get hover(): boolean {
    return this.viewData_[ViewState.HOVER];
  }

  set hover(isOn: boolean) {
    this.setState(ViewState.HOVER, isOn);
  }

  get selected(): boolean {
    return this.viewData_[ViewState.SELECTED];
  }

  set selected(isOn: boolean) {
    this.setState(ViewState.SELECTED, isOn);
  }

  get enabled(): boolean {
    return this.viewData_[ViewState.ENABLED];
  }

  set enabled(isOn: boolean) {
    this.setState(ViewState.ENABLED, isOn);
  }

  get focused(): boolean {
    return this.viewData_[ViewState.FOCUSED];
  }

  set focused(isOn: boolean) {
    this.setState(ViewState.FOCUSED, isOn);
  }

  get nextKeyObject(): Object_UIElement | null {
    return this.nextKeyObject_;
  }

  set nextKeyObject(control: Object_UIElement | null) {
    this.nextKeyObject_ = control;
    if (control) control.ui.prevKeyObject_ = this.object;
  }

  get prevKeyObject(): Object_UIElement | null {
    return this.prevKeyObject_;
  }

  set prevKeyObject(control: Object_UIElement | null) {
    this.prevKeyObject_ = control;
    if (control) control.ui.nextKeyObject_ = this.object;
  }

  /** Adds only the listeners that the control's current styles and fields need. */
  override setupEventHandlers(): void {
    const { focusable, selectable, styles = [] } = this.object;
    const hasStyleFor = (state: number): boolean => styles.some((style) => style.selector === state);
    const handlers: GlobalHandlers = {};
    if (hasStyleFor(ViewState.HOVER)) handlers.mouseMoved = () => this.onPointerMove();
    if (focusable || selectable) handlers.press = ({ press }) => this.onPress(press);
    if (focusable) {
      handlers.keyUp = (event: EventData) => this.onKeyUp(event);
      handlers.objectGotFocus = (event: EventData) => {
        if (event.sender !== this.object) this.blur();
      };
    }
    this.listeners.replaceHandlers(this.object, handlers);
  }

  override dispose(): void {
    super.dispose();
    removeListenersOf(this.object, ["mouseMoved", "mouseDown", "mouseUp", "keyUp", "objectGotFocus"]);
  }

  /** Attaches the `controller` that performs the control's actions. Several screens may share the controller. */
  attachController(): void {
    const { controller } = this.object;
    if (!controller || controller.object === this.object) return;
    controller.disposed = false;
    controller.object = this.object;
    this.object.addComponent(controller);
  }

  override update(): void {
    this.attachController();
    if (!this.nextKeyObjectId || this.nextKeyObject_) return;
    this.nextKeyObject = SceneManager.objectById(this.nextKeyObjectId) as Object_UIElement | null;
    // The next control may not have been built yet, so search for it again in the next update.
    if (!this.nextKeyObject_) this.object.needsUpdate = true;
  }

  /** Reverts the styles whose view state is inactive, then applies those whose view state is active. */
  updateStyle(): void {
    const { object } = this;
    // Pictures on the stage can have view states, but have no styles.
    if (!object.styles) return;
    for (const style of object.styles) if (!this.isStyleActive(style)) style.revert(object);
    for (const style of object.styles) if (this.isStyleActive(style)) style.apply(object);
    if (object.font) object.behavior?.refresh?.();
  }

  /** Updates the styles of all ancestors. */
  updateParentStyle(): void {
    for (const { ui } of selfAndAncestors(this.object.parent)) ui?.updateStyle();
  }

  /** Updates the styles of descendants, which may depend on the state of this control. */
  updateChildrenStyle(): void {
    for (const control of this.object.controls ?? []) {
      control?.ui?.updateStyle();
      control?.ui?.updateChildrenStyle();
    }
  }

  /**
   * Whether the view state `selector` is active in this control or, if `target` is set, in the nearest ancestor with
   * the style `target`.
   */
  private isStyleActive({ target, selector }: Style): boolean {
    if (target < 0) return this.viewData_[selector];
    return this.object.parentsByStyle?.[target]?.[0]?.ui.viewData_[selector] ?? false;
  }

  private setState(state: ViewStateNumber, isOn: boolean): void {
    if (this.viewData_[state] === isOn) return;
    this.viewData_[state] = isOn;
    this.updateStyle();
  }

  /** Focuses the control, if it is focusable. The previously focused control loses the focus. */
  focus(): void {
    if (!this.object.focusable || this.focused) return;
    this.focused = true;
    this.updateChildrenStyle();
    GlobalEventManager.emit("objectGotFocus", this.object);
  }

  blur(): void {
    if (!this.object.focusable || !this.focused) return;
    this.focused = false;
    this.updateChildrenStyle();
    GlobalEventManager.emit("objectLostFocus", this.object);
  }

  private onKeyUp(event: EventData): void {
    if (!this.focused) return;
    const isForward = Input.release(Input.KEY_DOWN) || Input.release(Input.KEY_RIGHT);
    const isBackward = Input.release(Input.KEY_UP) || Input.release(Input.KEY_LEFT);
    const target = (isForward && this.nextKeyObject_) || (isBackward && this.prevKeyObject_);
    if (!target) return;
    target.ui.focus();
    // Stop the event. Otherwise, the newly focused control would handle the same key and pass the focus on.
    event.breakChain = true;
  }

  private onPointerMove(): void {
    if (!this.enabled) return;
    const containsPointer = isPointerOver(this.object);
    if (containsPointer === this.containsPointer && !(this.hover && !containsPointer)) return;
    this.containsPointer = containsPointer;
    this.object.needsUpdate = true;
    this.hover = containsPointer;
    this.updateParentStyle();
    this.updateChildrenStyle();
  }

  /** Focuses the control as soon as it is pressed, but selects it only when it is tapped. */
  private onPress(press: Press): void {
    const { object } = this;
    if (!this.enabled || press.button !== Input.Mouse.LEFT) return;
    if (object.selectable && !this.hasHotspot)
      press.want(object, { area: object.dstRect, onTap: () => this.changeSelection() });
    if (!object.focusable || !isPointerOver(object)) return;
    this.focus();
    this.updateParentStyle();
  }

  /** Whether the control has a hotspot, which then handles the selection instead of this component. */
  private get hasHotspot(): boolean {
    return this.object.components.some((component) => component instanceof Component_HotspotBehavior);
  }

  private changeSelection(): void {
    this.object.needsUpdate = true;
    selectOrToggle(this);
    this.updateParentStyle();
  }
}
