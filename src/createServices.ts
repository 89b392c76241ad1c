/*
 * Builds the shared objects of the engine and registers them under the names by which other
 * modules import them from `services`. The type declaration and the function belong together: the
 * first tells the compiler which names exist, the second supplies the instances at run time.
 * Registration takes two steps, parameters first and then everything else.
 */
import { Component_EventEmitter } from "./components/Component_EventEmitter";
import type { GlobalEvents } from "./components/globalEvents";
import { Graphics_OpenGL } from "./engine/graphics/Graphics_OpenGL";
import { GameStorage } from "./engine/platform/GameStorage";
import { Input } from "./engine/platform/Input";
import { DataOptimizer } from "./interpreter/DataOptimizer";
import { AudioManager } from "./runtime/AudioManager";
import { DataManager } from "./runtime/DataManager";
import { GameManager } from "./runtime/GameManager";
import { LanguageManager } from "./runtime/LanguageManager";
import { createParameters, type RuntimeParameters } from "./runtime/parameters";
import { RecordManager } from "./runtime/RecordManager";
import { ResourceLoader } from "./runtime/ResourceLoader";
import { ResourceManager } from "./runtime/ResourceManager";
import { SceneManager } from "./runtime/SceneManager";
import { provide } from "./services";
import { UIManager } from "./ui/framework/UIManager";

/**
 * Merges these names into the `Services` interface of that module. This only affects types, so a
 * new service needs an entry here and an instance in `createServices`.
 */
declare module "./services" {
  interface Services {
    /** Runtime parameters. The host page sets and reads them as `$PARAMS`. */
    $PARAMS: RuntimeParameters;
    Input: Input;
    GameStorage: GameStorage;
    Graphics: Graphics_OpenGL;
    DataManager: DataManager;
    RecordManager: RecordManager;
    LanguageManager: LanguageManager;
    ResourceManager: ResourceManager;
    ResourceLoader: ResourceLoader;
    AudioManager: AudioManager;
    GameManager: GameManager;
    SceneManager: SceneManager;
    /** Emitter of global events, such as presses. Host pages use it as `gs.GlobalEventManager`. */
    GlobalEventManager: Component_EventEmitter<GlobalEvents>;
    DataOptimizer: DataOptimizer;
    UIManager: UIManager;
  }
}

/** Creates the services that the whole engine shares. Call `registerClasses` first. */
export function createServices(hostParameters?: Partial<RuntimeParameters>): void {
  provide({ $PARAMS: createParameters(hostParameters) });
  // All these constructors run, from top to bottom, before `provide` receives the object. They can
  // therefore rely on `$PARAMS`, which is already registered, but not on one another: a
  // constructor that needs another service of this list has to put off the access until later.
  provide({
    Input: new Input(),
    GameStorage: new GameStorage(),
    GlobalEventManager: new Component_EventEmitter(),
    DataManager: new DataManager(),
    ResourceManager: new ResourceManager(),
    RecordManager: new RecordManager(),
    LanguageManager: new LanguageManager(),
    AudioManager: new AudioManager(),
    ResourceLoader: new ResourceLoader(),
    DataOptimizer: new DataOptimizer(),
    Graphics: new Graphics_OpenGL(),
    GameManager: new GameManager(),
    SceneManager: new SceneManager(),
    UIManager: new UIManager(),
  });
}
