/*
 * Taps the keys of two on-screen pads in the running game and checks which values reach the story.
 * The scene asks for a number three times and for a name twice, and after each answer a message
 * prints the global variable that the pad has filled. The expected message text therefore covers
 * the whole path from key to variable. Repeating each question shows that an earlier answer does
 * not leak into the next one.
 */
import { afterAll, beforeAll, expect, it } from "vitest";
import { callEvent } from "../../game/builders/flow";
import { showMessage } from "../../game/builders/messages";
import { letterPad, numberPad, type Rect, titleScreen } from "../../game/geometry";
import { globalNumber, globalText, oneBasedIndex } from "../../game/names/variables";
import { Game, startServerAndBrowser, stopServerAndBrowser } from "./Game";
import { openWithDocuments, readUntilMessage } from "./testScenes";

beforeAll(startServerAndBrowser);
afterAll(stopServerAndBrowser);

const domain = "com.halvane.qzr.default";
const typedNumber = showMessage(
  0,
  `Nomor {GN:${domain}.${oneBasedIndex(globalNumber("Input Number Result"))}}.`,
);
const typedText = showMessage(0, `Nama {GT:${domain}.${oneBasedIndex(globalText("Input Text Result"))}}.`);

/**
 * Runs five frames after each key, so that the game handles one tap before the next one begins,
 * even if the same key follows.
 */
async function tapKeys(game: Game, keys: readonly Rect[]): Promise<void> {
  for (const key of keys) {
    await game.tapButton(key);
    await game.runFrames(5);
  }
}

it("a scene receives the number and the name that the player types, and earlier input is cleared", async () => {
  const game = await Game.prepare();
  const askNumber = [callEvent("Input Number", 3), typedNumber];
  const askName = [callEvent("Input Text", 4), typedText];
  await openWithDocuments(game, {
    scenes: { Prologue: [callEvent("Show Message Box"), askNumber, askNumber, askNumber, askName, askName] },
  });
  await game.tapButton(titleScreen.buttons.start);
  await game.waitForScene("Prologue");
  await game.runFrames(60);

  const { picture, digits, clear, confirm } = numberPad;
  // The key areas of the number pad are relative to its picture, so the picture's position is
  // added. The keys of the letter pad are tapped without such a shift.
  const onScreen = (key: Rect): Rect => ({ ...key, x: picture.x + key.x, y: picture.y + key.y });
  const typeNumber = (keys: string) =>
    tapKeys(
      game,
      [...[...keys].map((key) => (key === "C" ? clear : digits[Number(key)]!)), confirm].map(onScreen),
    );
  // The pad takes at most three digits. In the first row, C discards 58, then 987 fills the pad
  // and the 6 is ignored. Confirming without any digit stores 0, not the previous 4.
  for (const [keys, number] of [
    ["58C9876", "987"],
    ["4", "4"],
    ["", "0"],
  ] as const) {
    await typeNumber(keys);
    await readUntilMessage(game, `Nomor ${number}.`);
    await game.tap(640, 650);
    await game.runFrames(60);
  }

  const { characters, commands } = letterPad;
  // Keys are positions in the alphabet counted from 1, so 1 is A and reads `characters[0]`.
  const typeName = (keys: readonly number[]) =>
    tapKeys(game, [...keys.map((key) => characters[key - 1]!), commands.finish]);
  // These keys spell "Alice", but the pad is opened for four characters, so the last letter is
  // dropped.
  await typeName([1, 12, 9, 3, 5]);
  await readUntilMessage(game, "Nama Alic.");
  await game.tap(640, 650);
  await game.runFrames(60);
  await typeName([2, 15]);
  await readUntilMessage(game, "Nama Bo.");
  expect(game.errors).toEqual([]);
});
