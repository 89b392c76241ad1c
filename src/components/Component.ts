import type { Object_Base } from "../objects/Object_Base";

/**
 * Base of everything that gives a game object behaviour or looks. It belongs to one object, which sets it up
 * once and updates it every frame until it is disposed.
 *
 * A saved game rebuilds components without arguments and writes the saved fields over the new instance.
 */
export class Component<Host extends Object_Base = Object_Base> {
  /** Names of fields that a saved game leaves out. A list of a subclass replaces this one. */
  static objectCodecBlackList?: string[];

  object: Host = null as unknown as Host;
  disposed = false;
  id: string | null = null;
  /** A category that several components of one object may share, such as "animation". */
  name = "";
  isSetup = false;
  /** Stopped when the component is disposed. A class that has some excludes them from saved games. */
  protected listeners?: { stop(): void };

  setup(): void {
    this.isSetup = true;
    this.setupEventHandlers?.();
  }

  /** Listens to what the component answers to. It runs again after loading, as saved games keep no listeners. */
  setupEventHandlers?(): void;

  /** Plain data from which another one of its class can go on where this one is. Only what has it is in a bundle. */
  toDataBundle?(): object;
  restore?(bundle: object): void;

  /** Marks the component; its object drops it at the next update. */
  dispose(): void {
    this.disposed = true;
    this.listeners?.stop();
  }

  update(): void {}

  /** Rebuilds what a saved game leaves out, once it was decoded. One that had ended hears nothing any more. */
  onDataBundleRestore(_data?: unknown, _context?: unknown): void {
    if (!this.disposed) this.setupEventHandlers?.();
  }
}
