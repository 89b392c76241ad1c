import { choiceMenu, type Rect, saveMenu } from "../../game/geometry";
import { globalList } from "../../game/names/variables";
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
  seed: number;
  /** A saved game to go on with. */
  slot?: number;
  /** Rows that are taken wherever they are offered, each by its scene or label. */
  answers?: readonly string[];
  /** So many games are saved on the way, in the first slots, after so many entries of the log each. */
  saveEvery?: number;
  /** The whole road if left out. */
  maxEntries?: number;
  places: typeof places;
}

interface RouteResult {
  /** What the saved game had in its log. */
  loadedLog: string[];
  /** What was said and chosen, in order. */
  log: string[];
  /** By slot: how much had been logged when the game was saved, and in which way. */
  saves: { logged: number; way: string }[];
  /** The pictures that stand on the screen at the end, each with its place. */
  pictures: string[];
}

const centerOf = ({ x, y, width, height }: Rect) => ({ x: x + width / 2, y: y + height / 2 });

const places = {
  choiceMenu,
  choices: globalList("Choices"),
  actions: globalList("Choice Actions"),
  saveButton: centerOf(messageBoxButton("save")),
  back: { x: saveMenu.buttons.back.x + 50, y: saveMenu.buttons.back.y + 35 },
  slots: Array.from({ length: 8 }, (_, slot) => {
    const { x, y } = saveMenu.buttons[`slot${slot + 1}` as "slot1"];
    return { x: x + 90, y: y + 50 };
  }),
};

/** Reads a road in the page itself, which is much quicker: the seed says which rows are taken, and when games are saved. */
export async function playRandomRoute(game: Game, plan: Omit<RoutePlan, "places">): Promise<RouteResult> {
  await game.page.evaluate(`globalThis.findText = ${findText}`);
  return game.page.evaluate(playRouteInPage, { ...plan, places });
}

async function playRouteInPage({
  seed,
  slot,
  answers = [],
  saveEvery,
  maxEntries = Infinity,
  places,
}: RoutePlan): Promise<RouteResult> {
  const page = globalThis as unknown as RoutePage;
  const { GameManager, stepFrames } = page;
  const canvas = document.querySelector("canvas")!;
  const log: string[] = [];
  const saves: RouteResult["saves"] = [];
  const seen = new Set<object>();
  let state = seed;
  const random = (limit: number): number => {
    state = (Math.imul(state, 1103515245) + 12345) & 0x7fffffff;
    return (state >> 8) % limit;
  };
  const wordsOf = (text: string | { defaultText: string }) =>
    typeof text === "string" ? text : text.defaultText;
  const listen = () => {
    for (const entry of GameManager.backlog) {
      if (seen.has(entry)) continue;
      seen.add(entry);
      log.push(entry.choice ? `> ${wordsOf(entry.choice.text)}` : entry.message);
    }
  };
  const step = async (count: number) => {
    await stepFrames(count);
    // What is being loaded needs time that no frame takes.
    while (page.SceneManager.scene?.loading) {
      await new Promise((resolve) => setTimeout(resolve, 5));
      await stepFrames(1);
    }
    listen();
  };
  const tap = async ({ x, y }: { x: number; y: number }) => {
    const { left, top, width, height } = canvas.getBoundingClientRect();
    const place = { clientX: left + (x / 1280) * width, clientY: top + (y / 720) * height, bubbles: true };
    for (const type of ["mousemove", "mousedown", "mouseup"]) {
      canvas.dispatchEvent(new MouseEvent(type, place));
      await step(2);
    }
  };
  const sceneName = () => page.SceneManager.scene?.sceneDocument?.items.name;
  const isInMenu = () => sceneName() === "Save Menu";
  const stepUntil = async (condition: () => unknown, frames = 300) => {
    for (let frame = 0; frame < frames && !condition(); frame += 4) await step(4);
    return Boolean(condition());
  };

  const saveNow = (slot: number) => {
    if (GameManager.prepareSaveGame() && GameManager.save(slot))
      saves[slot] = { logged: log.length, way: "now" };
  };

  /** Two ways: at this very frame, or through the menu as a player does it. */
  const save = async (slot: number) => {
    if (random(2) === 0) {
      saveNow(slot);
      return;
    }
    await tap(places.saveButton);
    if (!(await stepUntil(isInMenu, 20))) return;
    saves[slot] = { logged: log.length, way: "menu" };
    await stepUntil(() => !page.Graphics.frozen && page.SceneManager.scene?.layout);
    await step(30);
    await tap(places.slots[slot]!);
    await step(5);
    await tap(places.back);
    await stepUntil(() => !isInMenu());
    await stepUntil(() => !page.Graphics.frozen);
  };

  /** The same question gets the same answer, however far the road was read before. */
  const choose = async (rows: string[], ways: string[]) => {
    let sum = seed;
    for (const character of rows.join()) sum = (sum * 31 + character.charCodeAt(0)) % 1000003;
    const answer = ways.findIndex((way) => answers.includes(way));
    const row = answer < 0 ? sum % rows.length : answer;
    const { firstRow, rowDistance } = places.choiceMenu;
    await tap(page.findText(rows[row]!) ?? { x: firstRow.x + 300, y: firstRow.y + 50 + row * rowDistance });
    await step(10);
  };

  if (slot !== undefined) {
    GameManager.load(slot);
    await stepFrames(1);
    while (GameManager.loadedSaveGame) await stepFrames(1);
    listen();
  }
  const heard = log.splice(0);
  let silence = 0;
  while (silence < 25 && log.length < maxEntries) {
    const before = log.length;
    const { choices = [] } = (page.SceneManager.scene ?? {}) as { choices?: Choice[] };
    const { variableStore } = GameManager;
    const rows = variableStore.listObjectOf(places.choices);
    if (rows.length > 0) await choose(rows, variableStore.listObjectOf(places.actions));
    else if (choices.length > 0)
      await choose(
        choices.map(({ text }) => wordsOf(text)),
        choices.map(({ action }) => action.label),
      );
    else await tap({ x: 640, y: 650 });
    await step(1 + random(12));
    if (
      saveEvery &&
      saves.length < 8 &&
      log.length > (saves.at(-1)?.logged ?? 0) + saveEvery + random(saveEvery)
    )
      await save(saves.length);
    silence = log.length === before ? silence + 1 : 0;
  }
  // Whatever fades or moves comes to its end.
  await step(90);
  if (saveEvery) saveNow(saves.length);
  const pictures = page.Graphics.viewport.objects.flatMap(({ visible, opacity, x, y, bitmap }) =>
    visible && opacity !== 0 && bitmap?.filePath ? `${bitmap.filePath} ${x} ${y}` : [],
  );
  return { loadedLog: heard, log, saves, pictures: pictures.sort() };
}
