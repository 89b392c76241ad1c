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

/** Puts services in place; the ones not named stay. Tests pass doubles here. */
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
