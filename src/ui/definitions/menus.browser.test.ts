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

const read = (sender: object, value: unknown): unknown => (value as Formula).exec(sender);

/** What the screens ask of their scene, as texts: the operation and what matters of its parameters. */
let asked: string[] = [];

const scene = {
  newGame: () => asked.push("newGame"),
  quitGame: () => asked.push("quitGame"),
  previousLayout: () => asked.push("previousLayout"),
  switchLayout: (_sender: object, { name }: { name: string }) => asked.push(name),
  createControl: (_sender: object, { descriptor }: { descriptor: { id: string } }) =>
    asked.push(descriptor.id),
  loadGame: (sender: object, { slot }: { slot: unknown }) => asked.push(`load ${read(sender, slot)}`),
  saveGame: (sender: object, { slot }: { slot: unknown }) => asked.push(`save ${read(sender, slot)}`),
  fullRefreshObject: vi.fn(),
  selectLanguage: (sender: object, index: unknown) => asked.push(`language ${read(sender, index)}`),
};

beforeEach(() => {
  asked = [];
  openTestInterface(scene);
});

async function open(layout: string): Promise<Object_UIElement> {
  const screen = createControl(UIManager.layouts[layout]);
  await waitForResources();
  settleLayout();
  return screen;
}

function tapText(root: Object_UIElement, text: string): void {
  tap(...centerOfText(text, root));
}

it("the title leads everywhere, by a staircase of texts around their points", async () => {
  const title = await open("titleLayout");
  expect(["New Game", "Quit"].map((text) => centerOfText(text, title))).toEqual([
    [896, 360],
    [856, 560],
  ]);
  for (const entry of ["New Game", "Load Game", "Gallery", "Settings", "Quit"]) tapText(title, entry);
  expect(asked).toEqual(["newGame", "loadMenuLayout", "cgGalleryLayout", "settingsMenuLayout", "quitGame"]);
});

it("the language menu selects before it leaves", async () => {
  const languages = ["English", "日本語"].map((name) => ({ name, icon: { name: "" } }));
  Object.assign(dataFields!, { languages });
  tapText(await open("languageMenuLayout"), "日本語");
  expect(asked).toEqual(["language 1", "titleLayout"]);
});

it("only a running game can be left for the title", async () => {
  const menu = await open("settingsMenuLayout");
  expect(() => centerOfText("Back to Title", menu)).toThrow();
  tapText(menu, "Audio");
  GameManager.tempFields.inGame = true;
  tapText(await open("settingsMenuLayout"), "Back to Title");
  expect(asked).toEqual(["settingsAudio", "confirmationDialog"]);
});

describe("saved games", () => {
  const SLOT = { date: "Tue Dec 22 2026", chapter: "Chapter 1", scene: "", image: null };
  const EMPTY = { date: "", chapter: "", scene: "", image: null };
  /** The edge of the fourth card: second row, second column. */
  const FOURTH: [number, number] = [391, 200];

  beforeEach(() => {
    Object.assign(GameManager, { saveGameSlots: [EMPTY, EMPTY, EMPTY, SLOT, ...Array(96).fill(EMPTY)] });
  });

  it.each([
    ["after a question", true, true, ["confirmationDialog"]],
    ["at once when the player wants no questions", false, true, ["load 3"]],
    ["at once when the game has turned its load menu off", true, false, ["load 3"]],
  ])("load %s", async (_, confirmation, loadMenuAccess, expected) => {
    GameManager.settings.confirmation = confirmation;
    GameManager.tempSettings.loadMenuAccess = loadMenuAccess;
    await open("loadMenuLayout");
    tap(100, 100);
    tap(...FOURTH);
    expect(asked).toEqual(expected);
  });

  it("stand at their places also in a column of a page's own", () => {
    const slots = Array.from({ length: 4 }, () => ({ type: "ui.SaveGameSlot", params: { actions: [] } }));
    const column = createControl({ type: "ui.StackLayout", orientation: "vertical", controls: slots });
    settleLayout();
    expect(() => centerOfText("3.\nNew File", column)).not.toThrow();
    expect(() => centerOfText("4.\nChapter 1\nTue Dec 22 2026", column)).not.toThrow();
  });

  it("are written where the player taps", async () => {
    await open("saveMenuLayout");
    tap(100, 100);
    tap(...FOURTH);
    expect(asked).toEqual(["save 0", "save 3"]);
  });
});

describe("the gallery", () => {
  const entry = (index: string) => ({ index, thumb: { name: `${index}-small` }, graphic: { name: index } });
  const chapters = ["First", "Second"].map((name) => ({ uid: name, items: { name } }));
  const FIRST_TILE: [number, number] = [350, 120];

  beforeEach(() => {
    addTestPicture("Graphics/Pictures/beach-small", 320, 180, []);
    const cgGalleryByChapter = { First: [entry("attic")], Second: [entry("beach")] };
    Object.assign(dataFields!, { chapters, cgGalleryByChapter });
    GameManager.globalData.cgGallery = { beach: { unlocked: true } };
  });

  it("opens what is unlocked, chapter by chapter", async () => {
    const gallery = await open("cgGalleryLayout");
    tap(...FIRST_TILE);
    expect(asked).toEqual([]);
    tapText(gallery, "Second");
    settleLayout();
    tap(...FIRST_TILE);
    expect([asked, GameManager.tempFields.selectedImage]).toEqual([["cgGalleryImageLayout"], "beach"]);
  });

  it("is empty without a chapter", async () => {
    Object.assign(dataFields!, { chapters: [], cgGalleryByChapter: { "": [entry("beach")] } });
    await open("cgGalleryLayout");
    tap(...FIRST_TILE);
    expect(asked).toEqual([]);
  });

  it("shows a picture alone after a tap on it", async () => {
    addTestPicture("Graphics/Pictures/beach", 1280, 720, []);
    GameManager.tempFields.selectedImage = "beach";
    const view = await open("cgGalleryImageLayout");
    const back = SceneManager.objectById("backButton") as Object_UIElement;
    tap(300, 300);
    expect(back.visible).toBe(false);
    tap(1200, 680);
    expect([back.visible, asked]).toEqual([true, []]);
    settleLayout();
    tapText(view, "Back");
    expect(asked).toEqual(["previousLayout"]);
  });
});
