import { expect, it } from "vitest";
import { command, createStage, note } from "../../tests/testInterpreter";
import { saveObject } from "../../tests/testSaving";
import type { StoredCommand } from "../runtime/documents";
import { provide, type Services } from "../services";
import { restorePositions } from "./commandPosition";

/** Letters are lines that note themselves, "*" clears the screen, "/" waits; "(" opens a loop and ")" leaves it. */
function script(letters: string): StoredCommand[] {
  let indent = "";
  const words: Record<string, () => StoredCommand> = {
    "*": () => command(`${indent}gs.Label`, { name: "clear" }),
    "/": () => command(`${indent}gs.WaitCommand`, { time: 1 }),
    "(": () => command(`${indent}gs.LoopCommand`),
    ")": () => command(`${indent}gs.BreakLoopCommand`),
  };
  const counts: Record<string, number> = {};
  return [...letters].map((letter) => {
    const line = words[letter]?.() ?? note(letter, indent);
    if (letter === "(") indent = "  ";
    if (letter === ")") indent = "";
    counts[letter] = (counts[letter] ?? -1) + 1;
    return { ...line, uid: counts[letter] === 0 ? letter : `${letter}-${counts[letter]}` };
  });
}

/** Plays up to the first wait, saves, and goes on in a list that has become another. */
function goOnIn(before: string, after: string, firstCommands?: Record<string, string>): string {
  const stage = createStage();
  const interpreter = stage.startCommands(script(before));
  interpreter.update();
  const load = saveObject({ interpreter }, [interpreter.object]);
  const page = createStage();
  provide({ RecordManager: { system: { firstCommands } } } as unknown as Partial<Services>);
  const { object } = page.startCommands(script(after));
  const restored = load([object]).interpreter;
  // The first build did not tell them.
  if (firstCommands) restored.places = null;
  restorePositions(restored);
  for (let frame = 0; frame < 8; frame++) restored.update();
  return page.notes.join("");
}

it.each([
  ["nothing has changed", "ab/cd", "ab/cd", "cd"],
  ["lines came before", "ab/cd", "xxab/cd", "cd"],
  ["lines went", "abb/cd", "b/cd", "cd"],
  ["a line came at the place itself", "ab/cd", "xab/ycd", "ycd"],
  ["the next line has other words", "ab/cd", "xab/Cd", "Cd"],
  ["the same command came before", "a*b/*c*d", "a*x*b/*c*d", "cd"],
  ["the scene has become longer behind its end", "ab/", "xab/cd", "cd"],
  ["nothing is left of the place, so its number counts", "ab/cd", "vwxyz", "yz"],
  ["lines came before and into an open loop", "a(b/c)d", "xa(yb/c)d", "cd"],
])("a saved game goes on in its line when %s", (_change, before, after, read) => {
  expect(goOnIn(before, after)).toBe(read);
});

it("finds the place of a game that knows only its number by what stood there then", () => {
  expect(goOnIn("ab/cd", "xxab/cd", { scene: "a b / c d" })).toBe("cd");
});
