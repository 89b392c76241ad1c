import { Component_EventEmitter } from "../components/Component_EventEmitter";
import { Object_Base } from "./Object_Base";

/** Phases of a scene in order: loading documents, loading pictures and sounds, all objects created, running. */
type ScenePhase = "documents" | "resources" | "built" | "running";

/** Base class of game scenes and menus. */
export abstract class Object_SceneRoot extends Object_Base {
  phase: ScenePhase = "documents";
  /** While true, `needsUpdate` is true for all objects of the scene. */
  preparing = true;
  /** Not in `components`, because the emitter needs no updates. */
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
