import { Component } from "../../components/Component";
import { isTapped } from "../../components/Press";
import { isPointerOver } from "../../components/pointer";
import { formulaValue } from "../../runtime/formulaValue";
import { resolvePropertyPath } from "../../runtime/propertyPath";
import { Input } from "../../services";
import type { Object_UIElement } from "../framework/Object_UIElement";

/** Event that fires when the value at the property path `onChange` has changed since the last check. */
interface ChangeWatch {
  onChange: string;
  lastValue?: unknown;
}

type HandlerEvent = string | ChangeWatch;

/**
 * Compares `field` with the first value that is set: `equalTo`, `greaterThan`, `lessThan`, `notEqualTo`. All may be
 * formulas.
 */
export interface Condition {
  field: unknown;
  equalTo?: unknown;
  greaterThan?: unknown;
  lessThan?: unknown;
  notEqualTo?: unknown;
}

/**
 * Common fields of bindings, formulas, actions and animations. The events and conditions decide when such a record
 * runs.
 */
export interface HandlerRecord {
  event?: HandlerEvent | null;
  events?: HandlerEvent[];
  condition?: Condition;
  conditions?: Condition[];
}

/** Events that a tap fires, by mouse button: 1 is left, 3 is right. */
const tapEvents: Record<number, string[] | undefined> = {
  1: ["onAction", "onMouseClick", "onAccept"],
  3: ["onCancel"],
};

/** Base of the components that run a control's bindings, formulas, actions and animations. */
export abstract class Component_Handler extends Component<Object_UIElement> {
  mouseEntered = false;
  mouseLeaved = true;

  get initialized(): boolean {
    return this.isSetup;
  }

  /**
   * Whether a condition is true for an object. Tests equality with `===`. A condition without a value to compare with
   * is false.
   */
  static checkCondition(object: unknown, condition: Condition): boolean {
    const value = formulaValue(object, condition.field);
    if (isGiven(condition.equalTo)) return value === formulaValue(object, condition.equalTo);
    if (isGiven(condition.greaterThan)) return isGreater(value, formulaValue(object, condition.greaterThan));
    if (isGiven(condition.lessThan)) return isGreater(formulaValue(object, condition.lessThan), value);
    if (isGiven(condition.notEqualTo)) return value !== formulaValue(object, condition.notEqualTo);
    return false;
  }

  checkCondition(condition: Condition): boolean {
    return Component_Handler.checkCondition(this.object, condition);
  }

  checkConditions(conditions: Condition[]): boolean {
    return conditions.every((condition) => this.checkCondition(condition));
  }

  /** Whether `record` runs now, according to its events and conditions. */
  checkObject(record: HandlerRecord): boolean {
    return this.checkEvents(record) && this.checkConditions(record.conditions ?? []);
  }

  /** Whether one of the events of `record` fires now. Always true for a record without events. */
  protected checkEvents(record: HandlerRecord): boolean {
    normalizeRecord(record);
    const { events } = record;
    return !events?.length || events.some((event) => this.checkEvent(event));
  }

  /** Whether a tap event of the mouse button `button` would run `record` now. */
  runsOnTapEvent(record: HandlerRecord, button: number): boolean {
    normalizeRecord(record);
    const { conditions = [], events = [] } = record;
    return (
      events.some((event) => tapEvents[button]?.includes(event as string)) && this.checkConditions(conditions)
    );
  }

  /** Whether an event fires now. Unknown events never fire. */
  checkEvent(event: HandlerEvent): boolean {
    if (typeof event !== "string") return this.detectChange(event);
    const { LEFT, RIGHT } = Input.Mouse;
    switch (event) {
      case "onAlways":
        return true;
      case "onAction":
      case "onMouseClick":
        return isTapped(this.object, LEFT);
      case "onAccept":
        return Input.release(Input.KEY_RETURN) || isTapped(this.object, LEFT);
      case "onCancel":
        return isTapped(this.object, RIGHT);
      case "onMouseHover":
        // A finger may narrowly miss the control. `isTapped` is true for such a tap, but `isPointerOver` is not.
        return isPointerOver(this.object) || isTapped(this.object);
      case "onMouseEnter": {
        const wasInside = this.mouseEntered;
        this.mouseEntered = isPointerOver(this.object);
        return this.mouseEntered && !wasInside;
      }
      case "onMouseLeave": {
        const wasOutside = this.mouseLeaved;
        this.mouseLeaved = !isPointerOver(this.object);
        return this.mouseLeaved && !wasOutside;
      }
      default:
        return false;
    }
  }

  private detectChange(watch: ChangeWatch): boolean {
    const value = resolvePropertyPath(watch.onChange)?.get(this.object);
    const hasChanged = value !== watch.lastValue;
    watch.lastValue = value;
    return hasChanged;
  }
}

/** Whether `record` has an event that a tap fires, with any mouse button. */
export function hasTapEvent(record: HandlerRecord): boolean {
  return Object.values(tapEvents).some((names) => names?.some((name) => listensTo(record, name)));
}

/** Whether a handler record has the event `name`, in `event` or, if `event` is empty, in `events`. */
export function listensTo({ event, events }: HandlerRecord, name: string): boolean {
  return event ? event === name : (events?.includes(name) ?? false);
}

/** Moves `event` to the list `events`, and `condition` to the list `conditions`. Replaces the previous lists. */
function normalizeRecord(record: HandlerRecord): void {
  if (record.event) {
    record.events = [record.event];
    record.event = null;
  }
  if (record.condition) {
    record.conditions = [record.condition];
    record.condition = undefined;
  }
}

function isGiven(value: unknown): boolean {
  return value !== undefined && value !== null;
}

function isGreater(a: unknown, b: unknown): boolean {
  return (a as number) > (b as number);
}
