/*
 * Opens the menu layouts in a test interface and checks which scene commands their controls
 * trigger. The methods of `scene` only record calls, so no game is started, loaded or saved and no
 * second screen opens. A typical test sets up game data, opens a layout, taps a text or a fixed
 * point, and compares `calls` with the expected commands in order. Data has to be in place before
 * the layout is opened.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import {
  centerOfText,
  createControl,
  openTestInterface,
  settleLayout,
  tap,
  waitForResources,
} from "../../../tests/testInterface";
import { addTestPicture } from "../../../tests/testScreen";
import { dataFields } from "../../runtime/dataFields";
import type { Formula } from "../../runtime/Formula";
import { GameManager, SceneManager, UIManager } from "../../services";
import type { Object_UIElement } from "../framework/Object_UIElement";

/**
 * Action parameters such as the slot reach the scene as formulas, which give their value only for
 * the control that sent the action.
 */
const evaluate = (sender: object, value: unknown): unknown => (value as Formula).exec(sender);

/** Calls to the methods of `scene`, such as "load 3". */
let calls: string[] = [];

const scene = {
  newGame: () => calls.push("newGame"),
  quitGame: () => calls.push("quitGame"),
  previousLayout: () => calls.push("previousLayout"),
  switchLayout: (_sender: object, { name }: { name: string }) => calls.push(name),
  // Records the id alone, so a confirmation dialog counts as requested but never appears, and its
  // "Yes" actions do not run.
  createControl: (_sender: object, { descriptor }: { descriptor: { id: string } }) =>
    calls.push(descriptor.id),
  loadGame: (sender: object, { slot }: { slot: unknown }) => calls.push(`load ${evaluate(sender, slot)}`),
  saveGame: (sender: object, { slot }: { slot: unknown }) => calls.push(`save ${evaluate(sender, slot)}`),
  fullRefreshObject: vi.fn(),
  selectLanguage: (sender: object, index: unknown) => calls.push(`language ${evaluate(sender, index)}`),
};

beforeEach(() => {
  // The methods of `scene` read the variable on each call, so a new array is enough to separate
  // the tests.
  calls = [];
  openTestInterface(scene);
});

/**
 * Waits for resources and layout before returning, because the tests tap at positions that must be
 * final by then.
 */
async function openLayout(layout: string): Promise<Object_UIElement> {
  const screen = createControl(UIManager.layouts[layout]);
  await waitForResources();
  settleLayout();
  return screen;
}

function tapText(root: Object_UIElement, text: string): void {
  tap(...centerOfText(text, root));
}

// "Quit" is centred 40 to the left of "New Game" and 200 below it.
it("the title's entries are centred on a diagonal and open their screens", async () => {
  const title = await openLayout("titleLayout");
  expect(["New Game", "Quit"].map((text) => centerOfText(text, title))).toEqual([
    [896, 360],
    [856, 560],
  ]);
  for (const entry of ["New Game", "Load Game", "Gallery", "Settings", "Quit"]) tapText(title, entry);
  expect(calls).toEqual(["newGame", "loadMenuLayout", "cgGalleryLayout", "settingsMenuLayout", "quitGame"]);
});

it("the language menu selects the tapped language before it opens the title", async () => {
  const languages = ["English", "日本語"].map((name) => ({ name, icon: { name: "" } }));
  Object.assign(dataFields!, { languages });
  tapText(await openLayout("languageMenuLayout"), "日本語");
  // The index counts from 0, so the second language is 1. The order matters here: the title must
  // open after the language has changed.
  expect(calls).toEqual(["language 1", "titleLayout"]);
});

it('the settings menu shows "Back to Title" only while a game runs', async () => {
  const menu = await openLayout("settingsMenuLayout");
  // `centerOfText` throws if it doesn't find the text, which serves as the check that the entry is
  // absent.
  expect(() => centerOfText("Back to Title", menu)).toThrow();
  tapText(menu, "Audio");
  GameManager.tempFields.inGame = true;
  tapText(await openLayout("settingsMenuLayout"), "Back to Title");
  // "Back to Title" asks first, so the dialog's id is recorded and not the exit itself.
  expect(calls).toEqual(["settingsAudio", "confirmationDialog"]);
});

describe("save slots", () => {
  const SLOT = { date: "Tue Dec 22 2026", chapter: "Chapter 1", scene: "", image: null };
  const EMPTY = { date: "", chapter: "", scene: "", image: null };
  /** Point on the fourth slot: second row, second column. */
  const FOURTH: [number, number] = [391, 200];

  beforeEach(() => {
    // Only index 3 of the 100 slots holds a game.
    Object.assign(GameManager, { saveGameSlots: [EMPTY, EMPTY, EMPTY, SLOT, ...Array(96).fill(EMPTY)] });
  });

  // The columns after the title are the confirmation setting, the access to the load menu, and the
  // expected calls. A dialog appears only if both flags are true.
  it.each([
    ["after a confirmation", true, true, ["confirmationDialog"]],
    ["at once if the player wants no confirmation", false, true, ["load 3"]],
    ["at once if the game has disabled its load menu", true, false, ["load 3"]],
  ])("load their game %s, and do nothing if empty", async (_, confirmation, loadMenuAccess, expected) => {
    GameManager.settings.confirmation = confirmation;
    GameManager.tempSettings.loadMenuAccess = loadMenuAccess;
    await openLayout("loadMenuLayout");
    // This point is on the first slot, which is empty, so it must add nothing to `calls`.
    tap(100, 100);
    tap(...FOURTH);
    expect(calls).toEqual(expected);
  });

  it("show the game at their own index if they are not in a list", () => {
    const slots = Array.from({ length: 4 }, () => ({ type: "ui.SaveGameSlot", params: { actions: [] } }));
    const column = createControl({ type: "ui.StackLayout", orientation: "vertical", controls: slots });
    settleLayout();
    // Labels count from 1 while indexes count from 0: the third slot is empty, and "4." shows the
    // game at index 3.
    expect(() => centerOfText("3.\nNew File", column)).not.toThrow();
    expect(() => centerOfText("4.\nChapter 1\nTue Dec 22 2026", column)).not.toThrow();
  });

  it("store the game if the player taps them in the save menu", async () => {
    await openLayout("saveMenuLayout");
    tap(100, 100);
    tap(...FOURTH);
    // Unlike loading, saving accepts an empty slot, so both taps are recorded.
    expect(calls).toEqual(["save 0", "save 3"]);
  });
});

describe("the gallery", () => {
  // The thumbnail and the full picture have different names, so a test can tell which of them was
  // stored.
  const entry = (index: string) => ({ index, thumb: { name: `${index}-small` }, graphic: { name: index } });
  const chapters = ["First", "Second"].map((name) => ({ uid: name, items: { name } }));
  const FIRST_TILE: [number, number] = [350, 120];

  beforeEach(() => {
    addTestPicture("Graphics/Pictures/beach-small", 320, 180, []);
    const cgGalleryByChapter = { First: [entry("attic")], Second: [entry("beach")] };
    Object.assign(dataFields!, { chapters, cgGalleryByChapter });
    // "attic" has no record here and therefore counts as locked.
    GameManager.globalData.cgGallery = { beach: { unlocked: true } };
  });

  // The same point is tapped twice. At first it shows the locked "attic" of the first chapter,
  // which does nothing; after the change of chapter it shows "beach", whose full-size name is
  // stored.
  it("opens only unlocked pictures, and lists those of the tapped chapter", async () => {
    const gallery = await openLayout("cgGalleryLayout");
    tap(...FIRST_TILE);
    expect(calls).toEqual([]);
    tapText(gallery, "Second");
    settleLayout();
    tap(...FIRST_TILE);
    expect([calls, GameManager.tempFields.selectedImage]).toEqual([["cgGalleryImageLayout"], "beach"]);
  });

  it("is empty if no chapter has pictures", async () => {
    // The unlocked "beach" is still in the map, but with no chapter to list it the tap must find
    // no tile.
    Object.assign(dataFields!, { chapters: [], cgGalleryByChapter: { "": [entry("beach")] } });
    await openLayout("cgGalleryLayout");
    tap(...FIRST_TILE);
    expect(calls).toEqual([]);
  });

  it("hides the back button on a tap on a full-size picture, and shows it on the next tap", async () => {
    addTestPicture("Graphics/Pictures/beach", 1280, 720, []);
    GameManager.tempFields.selectedImage = "beach";
    const view = await openLayout("cgGalleryImageLayout");
    const back = SceneManager.objectById("backButton") as Object_UIElement;
    tap(300, 300);
    expect(back.visible).toBe(false);
    // `backButtonFrame` spans 1110 to 1260 across and 655 to 700 down on this screen, so the tap
    // lands on the hidden button. It must only bring the button back, hence the empty `calls`.
    tap(1200, 680);
    expect([back.visible, calls]).toEqual([true, []]);
    settleLayout();
    tapText(view, "Back");
    expect(calls).toEqual(["previousLayout"]);
  });
});
