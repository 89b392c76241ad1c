import { Component_EventEmitter } from "../components/Component_EventEmitter";
import { Object_Base } from "./Object_Base";

/**
 * How far a scene is: its documents are coming, then its pictures and sounds; it is built, though what it asked for
 * last may still be on its way; it runs.
 */
type ScenePhase = "documents" | "resources" | "built" | "running";

/** What every scene, a game's or a menu's, tells the scene manager and its own behaviour. */
export abstract class Object_SceneRoot extends Object_Base {
  phase: ScenePhase = "documents";
  /** While it is true, everything in the scene reports that it needs an update. */
  preparing = true;
  /** It is not a component. */
  events: Component_EventEmitter<{ dispose: object }> = new Component_EventEmitter();

  get loading(): boolean {
    return this.phase !== "running";
  }

  get loadingData(): boolean {
    return this.phase === "documents";
  }

  get loadingResources(): boolean {
    return !this.loaded;
  }

  get loaded(): boolean {
    return this.phase === "built" || this.phase === "running";
  }
}
