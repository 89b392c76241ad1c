import { Component_EventEmitter } from "../components/Component_EventEmitter";
import { Object_Base } from "./Object_Base";

/** What every scene, a game's or a menu's, tells the scene manager and its own behaviour about how far it is. */
export abstract class Object_SceneRoot extends Object_Base {
  /** While it is true, everything in the scene reports that it needs an update. */
  preparing = true;
  loading = false;
  loadingData = false;
  loadingResources = false;
  loaded = false;
  /** Raises "dispose"; it is not a component. */
  events: Component_EventEmitter = new Component_EventEmitter();
}
