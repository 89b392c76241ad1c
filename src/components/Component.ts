import type { Object_Base } from "../objects/Object_Base";

/**
 * Base class of components. A component gives one object an ability, such as being drawn or moved. The object updates
 * its components, usually in every frame.
 *
 * Loading a game creates each component without arguments, and then sets the saved fields.
 */
export class Component<Host extends Object_Base = Object_Base> {
  /**
   * Names of the fields that saved games do not contain. The list of a subclass replaces the list of its base class.
   */
  static objectCodecBlackList?: string[];

  object: Host = null as unknown as Host;
  disposed = false;
  id: string | null = null;
  /** Category such as "animation". Several components of an object may have the same name. */
  name = "";
  isSetup = false;
  /** Event listeners, stopped by `dispose`. Subclasses that set `listeners` must add it to `objectCodecBlackList`. */
  protected listeners?: { stop(): void };

  setup(): void {
    this.isSetup = true;
    this.setupEventHandlers?.();
  }

  /** Registers event listeners. Called again after loading, because saved games do not contain all listeners. */
  setupEventHandlers?(): void;

  /**
   * Returns the component's state as plain data. `restore` copies this state to another component of the same class.
   */
  toDataBundle?(): object;
  restore?(bundle: object): void;

  /** Marks the component for removal in the next update of its object. */
  dispose(): void {
    this.disposed = true;
    this.listeners?.stop();
  }

  update(): void {}

  /** Called after loading. Rebuilds everything that is not saved, such as listeners. */
  onDataBundleRestore(_data?: unknown, _context?: unknown): void {
    if (!this.disposed) this.setupEventHandlers?.();
  }
}
