/**
 * The single instances that far-apart rooms share. They are live bindings: some are replaced while the game
 * starts, so read them where you use them and never keep a copy.
 *
 * What each of them is declares `createServices.ts`, which makes them.
 */
// biome-ignore lint/suspicious/noEmptyInterface: filled from above, so that the lowest room names no higher one
export interface Services {}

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
