/*
 * Checks the painted pictures in two ways. The first test compares the file names in the game's
 * picture lists with the names that the painting jobs promise, without opening a picture. The
 * second reads finished PNG files from the public folder, so they must exist before it runs. There
 * readPixels turns a file into one number per pixel, and countDifferences compares the idle
 * picture with each other state of the same menu.
 */
import { readFileSync } from "node:fs";
import sharp from "sharp";
import { describe, expect, test } from "vitest";
import * as geometry from "../game/geometry";
import { pictures, unlistedPictures } from "../game/names/pictures";
import { optionAreas } from "../game/screens/settingsOptions";
import { pictureJobs } from "./pictures";

test("every picture that the documents can use has a painting job", () => {
  const painted = new Set(pictureJobs.flatMap(({ files }) => files));
  // The folder and the name must join to exactly the string that a job has in its files, including
  // the ".png".
  const named = [pictures, unlistedPictures].flatMap((folders) =>
    Object.entries(folders).flatMap(([folder, names]: [string, readonly string[]]) =>
      names.map((name) => `${folder}/${name}.png`),
    ),
  );
  // Comparing the leftover names with an empty list makes a failure print the missing files.
  expect(named.filter((file) => !painted.has(file))).toEqual([]);
});

/**
 * The engine cuts a touched button out of another picture. If pixels around the button differed, they would flicker.
 */
describe("the states of a menu differ only inside its buttons", () => {
  const menus: [ground: string, states: string[], buttons: Record<string, geometry.Rect>][] = [
    ["titlescreen_idle", ["titlescreen_hover"], geometry.titleScreen.buttons],
    ["languagescreen_idle", ["languagescreen_hover"], geometry.languageMenu.buttons],
    ["SaveGame_Idle", ["SaveGame_Hover", "SaveGame_Selected"], geometry.saveMenu.buttons],
    ["LoadGame_Idle", ["LoadGame_Hover", "LoadGame_Selected"], geometry.loadMenu.buttons],
    ["CGGallery_Idle", ["CGGallery_Hover", "CGGallery_Selected"], geometry.galleryMenu.buttons],
    [
      "Settings_Idle",
      ["Settings_Hover", "Settings_Selected"],
      { ...geometry.settingsMenu.buttons, ...optionAreas },
    ],
    ["msgbox_ground", ["msgbox_hover", "msgbox_selected"], geometry.messageBox.buttons],
  ];

  test.each(menus)("%s", async (ground, states, buttons) => {
    const idle = await readPixels(ground);
    for (const state of states) {
      const other = await readPixels(state);
      // countDifferences walks over the idle picture only, so extra pixels in the other one would
      // go unnoticed without this check.
      expect(other.length).toBe(idle.length);
      // The second zero demands that each button shows some change, so a state painted without one
      // of its highlights fails too.
      expect(countDifferences(idle, other, Object.values(buttons))).toEqual({
        outside: 0,
        untouchedButtons: 0,
      });
    }
  });
});

type Pixels = Uint32Array & { rowLength?: number };

async function readPixels(name: string): Promise<Pixels> {
  const file = readFileSync(`public/resources/Graphics/Pictures/${name}.png`);
  // The added alpha channel guarantees four bytes per pixel, which the 32-bit view below relies
  // on.
  const { data, info } = await sharp(file).ensureAlpha().raw().toBuffer({ resolveWithObject: true });
  // Copying the bytes gives them a buffer of their own that starts at offset 0. A Node buffer can
  // be a slice of a larger one, and its `buffer` would then include foreign bytes.
  return Object.assign(new Uint32Array(new Uint8Array(data).buffer), { rowLength: info.width });
}

/** Counts the pixels that differ outside all buttons, and the buttons in which no pixel differs. */
function countDifferences(idle: Pixels, other: Pixels, buttons: readonly geometry.Rect[]) {
  const changed = buttons.map(() => false);
  let outside = 0;
  idle.forEach((pixel, i) => {
    if (pixel === other[i]) return;
    // With rows of 800 pixels, index 1605 becomes x 5 and y 2.
    const [x, y] = [i % idle.rowLength!, Math.floor(i / idle.rowLength!)];
    // The right and bottom edges do not belong to a button. Where buttons overlap, only the first
    // one is marked as changed.
    const button = buttons.findIndex(
      (rect) => x >= rect.x && x < rect.x + rect.width && y >= rect.y && y < rect.y + rect.height,
    );
    if (button < 0) outside += 1;
    else changed[button] = true;
  });
  return { outside, untouchedButtons: changed.filter((isChanged) => !isChanged).length };
}
