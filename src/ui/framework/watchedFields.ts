import type { Object_Base } from "../../objects/Object_Base";
import type { Component_UIBehavior } from "../behaviours/Component_UIBehavior";

type Fields = Record<string, unknown>;

/**
 * Lets a class notice when values of its fields change: a write of another value is followed by `onChange`. The
 * values stand in plain fields, the names with a "_" behind, as saved games need them.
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

/** What belongs to a control, which is updated again whenever one of its values changes. */
export interface OwnedValue {
  object?: { needsUpdate: boolean } | null;
}

export function markOwnerForUpdate({ object }: OwnedValue): void {
  if (object) object.needsUpdate = true;
}

/** Marks an object together with all that it holds. */
export function markTreeForUpdate(object: object): void {
  (object as Object_Base).needsFullUpdate = true;
}

/** Lets a class of controls read and change whether it is enabled and selected: its `ui` keeps all view states. */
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
 * Gives a class a `visible` that is true only while every ancestor is visible too, and the object is on the page that
 * its layout shows; writing sets its own flag.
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

/** Gives a class a `zIndex` that reads as its own value on top of its parent's. */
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
