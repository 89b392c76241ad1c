import type { Component_EventEmitter } from "./components/Component_EventEmitter";
import type { Graphics_OpenGL } from "./engine/graphics/Graphics_OpenGL";
import type { GameStorage as GameStorageType } from "./engine/platform/GameStorage";
import type { Input as InputType } from "./engine/platform/Input";
import type { DataOptimizer as DataOptimizerType } from "./interpreter/DataOptimizer";
import type { AudioManager as AudioManagerType } from "./runtime/AudioManager";
import type { DataManager as DataManagerType } from "./runtime/DataManager";
import type { GameManager as GameManagerType } from "./runtime/GameManager";
import type { LanguageManager as LanguageManagerType } from "./runtime/LanguageManager";
import type { RuntimeParameters } from "./runtime/parameters";
import type { RecordManager as RecordManagerType } from "./runtime/RecordManager";
import type { ResourceLoader as ResourceLoaderType } from "./runtime/ResourceLoader";
import type { ResourceManager as ResourceManagerType } from "./runtime/ResourceManager";
import type { SceneManager as SceneManagerType } from "./runtime/SceneManager";
import type { UIManager as UIManagerType } from "./ui/framework/UIManager";

/**
 * The single instances that far-apart rooms share. They are live bindings: some are replaced while the game
 * starts, so read them where you use them and never keep a copy.
 */
export interface Services {
  /** Runtime parameters, `$PARAMS` to the host page. */
  $PARAMS: RuntimeParameters;
  Input: InputType;
  GameStorage: GameStorageType;
  Graphics: Graphics_OpenGL;
  DataManager: DataManagerType;
  RecordManager: RecordManagerType;
  LanguageManager: LanguageManagerType;
  ResourceManager: ResourceManagerType;
  ResourceLoader: ResourceLoaderType;
  AudioManager: AudioManagerType;
  GameManager: GameManagerType;
  SceneManager: SceneManagerType;
  /** Input, talking and live-preview events that concern everybody; `gs.GlobalEventManager` by name. */
  GlobalEventManager: Component_EventEmitter;
  DataOptimizer: DataOptimizerType;
  UIManager: UIManagerType;
}

export let $PARAMS: Services["$PARAMS"];
export let Input: Services["Input"];
export let GameStorage: Services["GameStorage"];
export let Graphics: Services["Graphics"];
export let DataManager: Services["DataManager"];
export let RecordManager: Services["RecordManager"];
export let LanguageManager: Services["LanguageManager"];
export let ResourceManager: Services["ResourceManager"];
export let ResourceLoader: Services["ResourceLoader"];
export let AudioManager: Services["AudioManager"];
export let GameManager: Services["GameManager"];
export let SceneManager: Services["SceneManager"];
export let GlobalEventManager: Services["GlobalEventManager"];
export let DataOptimizer: Services["DataOptimizer"];
export let UIManager: Services["UIManager"];

const setters: { [Name in keyof Services]: (service: Services[Name]) => void } = {
  $PARAMS: (service) => {
    $PARAMS = service;
  },
  Input: (service) => {
    Input = service;
  },
  GameStorage: (service) => {
    GameStorage = service;
  },
  Graphics: (service) => {
    Graphics = service;
  },
  DataManager: (service) => {
    DataManager = service;
  },
  RecordManager: (service) => {
    RecordManager = service;
  },
  LanguageManager: (service) => {
    LanguageManager = service;
  },
  ResourceManager: (service) => {
    ResourceManager = service;
  },
  ResourceLoader: (service) => {
    ResourceLoader = service;
  },
  AudioManager: (service) => {
    AudioManager = service;
  },
  GameManager: (service) => {
    GameManager = service;
  },
  SceneManager: (service) => {
    SceneManager = service;
  },
  GlobalEventManager: (service) => {
    GlobalEventManager = service;
  },
  DataOptimizer: (service) => {
    DataOptimizer = service;
  },
  UIManager: (service) => {
    UIManager = service;
  },
};

/** Puts services in place; the ones not named stay. Tests pass doubles here. */
export function provide(services: Partial<Services>): void {
  for (const [name, service] of Object.entries(services)) {
    (setters[name as keyof Services] as (service: unknown) => void)(service);
  }
}
