import { choiceMenu, type Rect, saveMenu } from "../../game/geometry";
import { globalList } from "../../game/names/variables";
import { until } from "../until";
import type { Game } from "./Game";
import { findText, type GamePage } from "./inPage";
import { messageBoxButton } from "./Player";

interface RoutePage extends GamePage {
  GameManager: GamePage["GameManager"] & {
    backlog: { message: string; choice?: { text: string | { defaultText: string } } }[];
    loadedSaveGame: object | null;
    variableStore: { listObjectOf(list: object): string[] };
  };
  findText: typeof findText;
  until: typeof until;
  Graphics: GamePage["Graphics"] & { viewport: { objects: DrawnObject[] } };
}

interface Choice {
  text: string;
  action: { label: string };
}

interface DrawnObject {
  visible: boolean;
  opacity?: number;
  x: number;
  y: number;
  bitmap?: { filePath?: string } | null;
}

interface RoutePlan {
  /** Seed for the chosen rows, the speed of reading, and the time and method of each save. */
  seed: number;
  /** Slot of a saved game from which the route continues. By default, the route starts in the current scene. */
  slot?: number;
  /**
   * Scene uids and label names. At each choice, the route takes the row that leads to one of them. If there is no such
   * row, the seed determines the row.
   */
  answers?: readonly string[];
  /** Approximate number of log entries between two saves. By default, the game is not saved. */
  saveEvery?: number;
  /** Number of log entries after which the route stops. By default, the route continues to the end of the story. */
  maxEntries?: number;
  constants: typeof constants;
}

interface RouteResult {
  /** Log entries that the loaded game already contained. */
  loadedLog: string[];
  /** Messages and chosen rows of this route, in order. Rows begin with "> ". */
  log: string[];
  /** For each slot, the number of log entries at the time of the save, and the method of saving. */
  saves: { entryCount: number; method: string }[];
  /** Path and position of each picture that is visible when the route stops, as in "Graphics/Pictures/Home 0 0". */
  pictures: string[];
}

const centerOf = ({ x, y, width, height }: Rect) => ({ x: x + width / 2, y: y + height / 2 });

/** Values from other modules for `playRouteInPage`, which runs in the page and cannot use imports. */
const constants = {
  choiceMenu,
  choices: globalList("Choices"),
  actions: globalList("Choice Actions"),
  saveButton: centerOf(messageBoxButton("save")),
  backButton: { x: saveMenu.buttons.back.x + 50, y: saveMenu.buttons.back.y + 35 },
  slots: Array.from({ length: 8 }, (_, slot) => {
    const { x, y } = saveMenu.buttons[`slot${slot + 1}` as "slot1"];
    return { x: x + 90, y: y + 50 };
  }),
};

/**
 * Plays the story with random choices, and can save the game from time to time. Equal seeds lead to the same route. The
 * whole loop runs in the page, which is much faster than one call to the page for each tap.
 */
export async function playRandomRoute(game: Game, plan: Omit<RoutePlan, "constants">): Promise<RouteResult> {
  await game.page.evaluate(`Object.assign(globalThis, { findText: ${findText}, until: ${until} })`);
  return game.page.evaluate(playRouteInPage, { ...plan, constants });
}

async function playRouteInPage({
  seed,
  slot,
  answers = [],
  saveEvery,
  maxEntries = Infinity,
  constants,
}: RoutePlan): Promise<RouteResult> {
  const page = globalThis as unknown as RoutePage;
  const { GameManager, stepFrames } = page;
  const canvas = document.querySelector("canvas")!;
  const log: string[] = [];
  const saves: RouteResult["saves"] = [];
  const loggedEntries = new Set<object>();
  let state = seed;
  const random = (limit: number): number => {
    state = (Math.imul(state, 1103515245) + 12345) & 0x7fffffff;
    return (state >> 8) % limit;
  };
  const textOf = (text: string | { defaultText: string }) =>
    typeof text === "string" ? text : text.defaultText;
  const addNewEntries = () => {
    for (const entry of GameManager.backlog) {
      if (loggedEntries.has(entry)) continue;
      loggedEntries.add(entry);
      log.push(entry.choice ? `> ${textOf(entry.choice.text)}` : entry.message);
    }
  };
  const runFramesWhile = (condition: () => unknown) =>
    page.until(
      async () => {
        await stepFrames(1);
        return !condition();
      },
      () => `the end of ${condition}`,
    );
  const runFrames = async (count: number) => {
    await stepFrames(count);
    // Wait for files, which load in real time, however fast the frames run.
    if (page.SceneManager.scene?.loading) await runFramesWhile(() => page.SceneManager.scene?.loading);
    addNewEntries();
  };
  const tap = async ({ x, y }: { x: number; y: number }) => {
    const { left, top, width, height } = canvas.getBoundingClientRect();
    const eventOptions = {
      clientX: left + (x / 1280) * width,
      clientY: top + (y / 720) * height,
      bubbles: true,
    };
    for (const type of ["mousemove", "mousedown", "mouseup"]) {
      canvas.dispatchEvent(new MouseEvent(type, eventOptions));
      await runFrames(2);
    }
  };
  const sceneName = () => page.SceneManager.scene?.sceneDocument?.items.name;
  const isSaveMenuOpen = () => sceneName() === "Save Menu";
  const runFramesUntil = async (condition: () => unknown, frames = 300) => {
    for (let frame = 0; frame < frames && !condition(); frame += 4) await runFrames(4);
    return Boolean(condition());
  };

  const saveDirectly = (slot: number) => {
    if (GameManager.prepareSaveGame() && GameManager.save(slot))
      saves[slot] = { entryCount: log.length, method: "directly" };
  };

  /** Saves the game, either immediately or in the save menu like a player. The seed determines the method. */
  const save = async (slot: number) => {
    if (random(2) === 0) {
      saveDirectly(slot);
      return;
    }
    await tap(constants.saveButton);
    if (!(await runFramesUntil(isSaveMenuOpen, 20))) return;
    saves[slot] = { entryCount: log.length, method: "in the save menu" };
    await runFramesUntil(() => !page.Graphics.frozen && page.SceneManager.scene?.layout);
    await runFrames(30);
    await tap(constants.slots[slot]!);
    await runFrames(5);
    await tap(constants.backButton);
    await runFramesUntil(() => !isSaveMenuOpen());
    await runFramesUntil(() => !page.Graphics.frozen);
  };

  /**
   * Taps the row that leads to one of the `answers`. If there is none, the seed and the texts of the rows determine the
   * row, so that a loaded game continues on the same route.
   */
  const chooseRow = async (rows: string[], targets: string[]) => {
    let hash = seed;
    for (const character of rows.join()) hash = (hash * 31 + character.charCodeAt(0)) % 1000003;
    const answer = targets.findIndex((target) => answers.includes(target));
    const row = answer < 0 ? hash % rows.length : answer;
    const { firstRow, rowDistance } = constants.choiceMenu;
    await tap(page.findText(rows[row]!) ?? { x: firstRow.x + 300, y: firstRow.y + 50 + row * rowDistance });
    await runFrames(10);
  };

  if (slot !== undefined) {
    GameManager.load(slot);
    await runFramesWhile(() => GameManager.loadedSaveGame);
    addNewEntries();
  }
  const loadedLog = log.splice(0);
  let roundsWithoutEntry = 0;
  while (roundsWithoutEntry < 25 && log.length < maxEntries) {
    const entryCount = log.length;
    const { choices = [] } = (page.SceneManager.scene ?? {}) as { choices?: Choice[] };
    const { variableStore } = GameManager;
    const rows = variableStore.listObjectOf(constants.choices);
    if (rows.length > 0) await chooseRow(rows, variableStore.listObjectOf(constants.actions));
    else if (choices.length > 0)
      await chooseRow(
        choices.map(({ text }) => textOf(text)),
        choices.map(({ action }) => action.label),
      );
    else await tap({ x: 640, y: 650 });
    await runFrames(1 + random(12));
    if (
      saveEvery &&
      saves.length < 8 &&
      log.length > (saves.at(-1)?.entryCount ?? 0) + saveEvery + random(saveEvery)
    )
      await save(saves.length);
    roundsWithoutEntry = log.length === entryCount ? roundsWithoutEntry + 1 : 0;
  }
  // Let all animations end.
  await runFrames(90);
  if (saveEvery) saveDirectly(saves.length);
  const pictures = page.Graphics.viewport.objects.flatMap(({ visible, opacity, x, y, bitmap }) =>
    visible && opacity !== 0 && bitmap?.filePath ? `${bitmap.filePath} ${x} ${y}` : [],
  );
  return { loadedLog, log, saves, pictures: pictures.sort() };
}
