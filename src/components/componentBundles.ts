import { findClass } from "../namespaces";
import type { Component } from "./Component";

/** A component's own record of its state, and the class that is built from it again. */
export interface ComponentBundle {
  className: string;
  [field: string]: unknown;
}

/** Builds a component from its bundle; an unknown class gives nothing and one line on the console. */
export function componentFromBundle(bundle: ComponentBundle): Component | null {
  const type = findClass("gs", bundle.className) as (new (bundle: ComponentBundle) => Component) | undefined;
  if (type) return new type(bundle);
  console.error(
    `[Object_Base] component class "${bundle.className}" is unknown; the object goes on without it`,
  );
  return null;
}
