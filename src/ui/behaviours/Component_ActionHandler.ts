import type { EventData } from "../../components/Component_EventEmitter";
import type { GlobalHandlers } from "../../components/globalEvents";
import type { Press } from "../../components/Press";
import { isPointerOver } from "../../components/pointer";
import { Formula } from "../../runtime/Formula";
import { formulaValue } from "../../runtime/formulaValue";
import type { SoundRecord } from "../../runtime/records";
import { AudioManager, Input, SceneManager } from "../../services";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { Component_Handler, type HandlerRecord } from "./Component_Handler";
import { GlobalListeners } from "./GlobalListeners";

/** An operation of `target` that a control calls by name, with itself and `params`. */
export interface ActionRecord extends HandlerRecord {
  name?: string;
  params?: unknown;
  /** An object; or, also from a formula, the id of one, with a point and a component's id behind it. */
  target?: object | string | Formula | null;
  sound?: SoundRecord;
  /** Frames that the actions behind this one wait. */
  wait?: number;
}

type ActionMethod = (sender: Object_UIElement, params: unknown) => void;

/** They hold while a control is being tapped, so a tap runs what waits for them. */
const CONTINUOUS_EVENTS = ["onAlways", "onMouseHover"];
const HOVER_EVENTS = ["onMouseEnter", "onMouseLeave", "onMouseHover"];

/**
 * Runs the actions of a control when it is tapped, or when Return is released while it has the focus. A control wants
 * only the taps that one of its actions, formulas, bindings or animations answers to.
 */
export class Component_ActionHandler extends Component_Handler {
  static override objectCodecBlackList = ["listeners", "waitingActions"];

  /** Frames until the waiting actions run; until then no others do. */
  waitCounter = 0;
  containsPointer = false;
  private waitingActions: ActionRecord[] = [];
  protected override listeners = new GlobalListeners();

  private get actions(): ActionRecord[] {
    return (this.object.actions ?? []).filter((action) => action !== null);
  }

  override setup(): void {
    super.setup();
    this.setupActions();
  }

  override setupEventHandlers(): void {
    const handlers: GlobalHandlers = { press: ({ press }) => this.onPress(press) };
    if (this.object.focusable) handlers.keyUp = () => this.onKeyUp();
    if (this.actions.some(({ event }) => HOVER_EVENTS.includes(event as string))) {
      handlers.mouseMoved = () => this.onPointerMove();
    }
    this.listeners.listen(this.object, handlers);
    this.object.events.offByOwner("action", this);
    this.object.events.on("action", (event: EventData) => this.onHotspotAction(event), null, this);
  }

  setupActions(): void {
    for (const action of this.actions) {
      if (!action.event && !action.events) action.event = "onAction";
      if (typeof action.target === "string") this.updateActionTarget(action);
    }
  }

  override update(): void {
    if (this.waitCounter <= 0) return;
    this.waitCounter--;
    this.object.needsUpdate = true;
    if (this.waitCounter > 0) return;
    const actions = this.waitingActions;
    this.waitingActions = [];
    if (this.canExecuteActions())
      this.runActions(actions, ({ conditions }) => this.checkConditions(conditions ?? []));
  }

  checkAction(action: ActionRecord): boolean {
    return hasEvent(action) && this.checkObject(action);
  }

  canExecuteActions(): boolean {
    const { ui, visible } = this.object;
    return this.waitCounter <= 0 && ui.enabled && visible;
  }

  /** Runs the actions whose events and conditions hold, and tells whether there was one. */
  executeActions(actions: ActionRecord[] = this.actions): boolean {
    if (!this.canExecuteActions()) return false;
    // Behind an action that waits it is too late to ask for events.
    const called = actions.filter((action) => hasEvent(action) && this.checkEvents(action));
    return this.runActions(called, (action) => this.checkAction(action));
  }

  executeAction(action: ActionRecord): void {
    const target = action.target ?? this.object.target;
    if (!target) return;
    if (action.sound) AudioManager.playSound(action.sound);
    findMethod(target as object, action.name)?.call(target, this.object, action.params);
  }

  /** Turns an action's target into the object that it names, for good. */
  updateActionTarget(action: ActionRecord): void {
    action.target ??= this.object.controller;
    const target =
      action.target instanceof Formula ? formulaValue(this.object, action.target) : action.target;
    action.target =
      typeof target === "string" ? this.findTarget(target, action.name) : (target as object | null);
  }

  /** Each action sees what those before it have done; its conditions may ask for that. */
  private runActions(actions: ActionRecord[], isDue: (action: ActionRecord) => boolean): boolean {
    let hasRun = false;
    for (const [index, action] of actions.entries()) {
      if (!isDue(action)) continue;
      this.updateActionTarget(action);
      this.executeAction(action);
      hasRun = true;
      if (!action.wait) continue;
      this.waitCounter = action.wait;
      this.waitingActions = actions.slice(index + 1);
      this.object.needsUpdate = true;
      break;
    }
    return hasRun;
  }

  /** An unknown object id means the acting control. */
  private findTarget(path: string, operation: string | undefined): object | null {
    const [objectId = "", componentId] = path.split(".");
    const object = SceneManager.objectById(objectId);
    if (!object) return this.object;
    const named = componentId ? object.findComponentById(componentId) : undefined;
    return named ?? object.components.find((component) => findMethod(component, operation)) ?? null;
  }

  /** A disabled control takes the tap as well: what lies beneath is not meant. */
  private onPress(press: Press): void {
    const { animations, bindings, dstRect, formulas } = this.object;
    const others = [formulas, bindings, animations].flatMap((list): HandlerRecord[] => list ?? []);
    const isWanted =
      this.actions.some((action) => this.runsOnTap(action, press.button)) ||
      others.some((record) => this.runsOnTapEvent(record, press.button));
    if (!isWanted) return;
    press.want(this.object, { area: dstRect, onTap: () => this.onTap() });
  }

  private runsOnTap(action: ActionRecord, button: number): boolean {
    if (this.runsOnTapEvent(action, button)) return true;
    const { conditions = [], events } = action;
    const isLasting = events?.length === 0 || CONTINUOUS_EVENTS.some((event) => events?.includes(event));
    return isLasting && this.checkConditions(conditions);
  }

  private onTap(): void {
    this.object.needsUpdate = true;
    this.executeActions();
  }

  private onKeyUp(): void {
    if (!Input.release(Input.KEY_RETURN) || !this.object.ui.focused) return;
    this.object.needsUpdate = true;
    this.executeActions();
  }

  private onPointerMove(): void {
    const containsPointer = isPointerOver(this.object);
    if (containsPointer === this.containsPointer) return;
    this.containsPointer = containsPointer;
    this.object.needsUpdate = true;
  }

  /** An image map asks for the first action of the hotspot that was hit. */
  private onHotspotAction({ actions, action }: EventData): void {
    const wanted = (actions as ActionRecord[] | undefined)?.[0] ?? (action as ActionRecord | undefined);
    if (wanted) this.executeAction(wanted);
  }
}

function hasEvent({ event, events }: ActionRecord): boolean {
  return Boolean(event || events);
}

/** Only what the target's own classes offer can be called by name. */
function findMethod(target: object, name: string | undefined): ActionMethod | undefined {
  if (!name || name in Object.prototype) return undefined;
  const operation = (target as Record<string, unknown>)[name];
  return typeof operation === "function" ? (operation as ActionMethod) : undefined;
}
