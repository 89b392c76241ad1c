/**
 * Services that the whole engine shares. `createServices.ts` declares and creates them. Do not store a service in a
 * variable, because some are replaced while the game starts.
 */
// biome-ignore lint/suspicious/noEmptyInterface: declared in a higher layer, which this file cannot import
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

/** Replaces the given services. Tests use this to pass test doubles. */
export function provide(services: Partial<Services>): void {
  ({
    $PARAMS = $PARAMS,
    Input = Input,
    GameStorage = GameStorage,
    Graphics = Graphics,
    DataManager = DataManager,
    RecordManager = RecordManager,
    LanguageManager = LanguageManager,
    ResourceManager = ResourceManager,
    ResourceLoader = ResourceLoader,
    AudioManager = AudioManager,
    GameManager = GameManager,
    SceneManager = SceneManager,
    GlobalEventManager = GlobalEventManager,
    DataOptimizer = DataOptimizer,
    UIManager = UIManager,
  } = services);
}
