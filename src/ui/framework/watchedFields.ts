import type { Object_Base } from "../../objects/Object_Base";
import type { Component_UIBehavior } from "../behaviours/Component_UIBehavior";

type Fields = Record<string, unknown>;

/**
 * Defines properties that call `onChange` after their value has changed. The values are stored in fields such as
 * `opacity_`; saved games contain these names.
 */
export function watchFields<T extends object>(
  prototype: T,
  names: string[],
  onChange: (object: T) => void,
): void {
  for (const name of names) {
    const store = `${name}_`;
    Object.defineProperty(prototype, name, {
      configurable: true,
      get(this: Fields) {
        return this[store];
      },
      set(this: Fields, value: unknown) {
        if (this[store] === value) return;
        this[store] = value;
        onChange(this as T);
      },
    });
  }
}

export function markForUpdate(object: object): void {
  (object as Object_Base).needsUpdate = true;
}

/** Value that belongs to a control, such as its rectangle. Changing the value requests an update of the control. */
export interface OwnedValue {
  object?: { needsUpdate: boolean } | null;
}

export function markOwnerForUpdate({ object }: OwnedValue): void {
  if (object) object.needsUpdate = true;
}

/** Requests an update of an object and all of its descendants. */
export function markTreeForUpdate(object: object): void {
  (object as Object_Base).needsFullUpdate = true;
}

/** Defines `enabled` and `selected` as shortcuts to the view states in `ui`. */
export function delegateStatesToUi(prototype: object): void {
  for (const state of ["enabled", "selected"] as const) {
    Object.defineProperty(prototype, state, {
      configurable: true,
      get(this: { ui: Component_UIBehavior }) {
        return this.ui[state];
      },
      set(this: { ui: Component_UIBehavior }, isOn: boolean) {
        this.ui[state] = isOn;
      },
    });
  }
}

interface Visible extends Object_Base {
  visible_: boolean;
  isOnOtherPage?: boolean;
}

/**
 * Defines the property `visible`. It is true if the object itself and all of its ancestors are visible, and its layout
 * shows the page that contains the object. Setting `visible` only changes the object's own value.
 */
export function inheritVisibility(prototype: object): void {
  Object.defineProperty(prototype, "visible", {
    configurable: true,
    get(this: Visible) {
      return (
        this.visible_ &&
        !this.isOnOtherPage &&
        (this.parent as { visible?: boolean } | null)?.visible !== false
      );
    },
    set(this: Visible, visible: boolean) {
      if (this.visible_ === visible) return;
      this.visible_ = visible;
      this.needsUpdate = true;
    },
  });
}

/** Defines the property `zIndex`. Reading `zIndex` returns the object's own value plus that of its parent. */
export function addParentZIndex(prototype: object): void {
  Object.defineProperty(prototype, "zIndex", {
    configurable: true,
    get(this: Object_Base & { zIndex_?: number }) {
      return (this.zIndex_ ?? 0) + ((this.parent as { zIndex?: number } | null)?.zIndex ?? 0);
    },
    set(this: { zIndex_?: number }, zIndex: number) {
      this.zIndex_ = zIndex;
    },
  });
}
