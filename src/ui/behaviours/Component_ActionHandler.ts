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

/** Method call that a control makes when an event fires: `target[name](control, params)`. */
export interface ActionRecord extends HandlerRecord {
  name?: string;
  params?: unknown;
  /**
   * Object with the method `name`, or its path: "objectId.componentId". The path "objectId" selects the object's first
   * component with this method.
   */
  target?: object | string | Formula | null;
  sound?: SoundRecord;
  /** Frames to wait after this action before the next one runs. */
  wait?: number;
}

type ActionMethod = (sender: Object_UIElement, params: unknown) => void;

/** Events that can fire in every frame. Actions with these events run once at each tap instead. */
const CONTINUOUS_EVENTS = ["onAlways", "onMouseHover"];
const HOVER_EVENTS = ["onMouseEnter", "onMouseLeave", "onMouseHover"];

/** Runs the actions of a control after a tap, or when the Return key is released while the control has the focus. */
export class Component_ActionHandler extends Component_Handler {
  static override objectCodecBlackList = ["listeners", "waitingActions"];

  /** Frames until `waitingActions` run. Until then, no other actions of the control run. */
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
    this.listeners.replaceHandlers(this.object, handlers);
    this.object.events.offByOwner("action", this);
    this.object.events.on("action", (event: EventData) => this.onHotspotAction(event), null, this);
  }

  /** Sets the event "onAction" for actions without an event, and replaces target ids by the objects. */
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

  /** Runs the actions whose events fire and whose conditions are true. Returns whether any action has run. */
  executeActions(actions: ActionRecord[] = this.actions): boolean {
    if (!this.canExecuteActions()) return false;
    // Check all events now: when the actions after a `wait` run, the events no longer fire.
    const called = actions.filter((action) => hasEvent(action) && this.checkEvents(action));
    return this.runActions(called, (action) => this.checkAction(action));
  }

  executeAction(action: ActionRecord): void {
    const target = action.target ?? this.object.target;
    if (!target) return;
    if (action.sound) AudioManager.playSound(action.sound);
    findMethod(target as object, action.name)?.call(target, this.object, action.params);
  }

  /** If the target of an action is an id or a formula, replaces it by the target object. */
  updateActionTarget(action: ActionRecord): void {
    action.target ??= this.object.controller;
    const target =
      action.target instanceof Formula ? formulaValue(this.object, action.target) : action.target;
    action.target =
      typeof target === "string" ? this.findTarget(target, action.name) : (target as object | null);
  }

  /**
   * Runs the due actions in order. Calls `isDue` just before each action, because earlier actions can change the
   * result.
   */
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

  /** Finds the target of an action by its path. If no object has the id, returns the control itself. */
  private findTarget(path: string, methodName: string | undefined): object | null {
    const [objectId = "", componentId] = path.split(".");
    const object = SceneManager.objectById(objectId);
    if (!object) return this.object;
    const named = componentId ? object.findComponentById(componentId) : undefined;
    return named ?? object.components.find((component) => findMethod(component, methodName)) ?? null;
  }

  /**
   * Claims the press if the control reacts to a tap. A disabled control also claims it, so that the tap does not reach
   * the controls beneath.
   */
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
    const isContinuous = events?.length === 0 || CONTINUOUS_EVENTS.some((event) => events?.includes(event));
    return isContinuous && this.checkConditions(conditions);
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

  /** Runs the first of the actions that an image map defines for the tapped hotspot. */
  private onHotspotAction({ actions, action }: EventData): void {
    const firstAction = (actions as ActionRecord[] | undefined)?.[0] ?? (action as ActionRecord | undefined);
    if (firstAction) this.executeAction(firstAction);
  }
}

function hasEvent({ event, events }: ActionRecord): boolean {
  return Boolean(event || events);
}

/** Finds a method by its name, except methods that every object has, such as `toString`. */
function findMethod(target: object, name: string | undefined): ActionMethod | undefined {
  if (!name || name in Object.prototype) return undefined;
  const method = (target as Record<string, unknown>)[name];
  return typeof method === "function" ? (method as ActionMethod) : undefined;
}
