/*
 * Checks that a saved game goes on at the right command after its command list was edited. A case
 * writes the list as a string of characters, runs it up to a wait, saves, loads the save against
 * an edited string, and compares the letters recorded after loading. The expected text therefore
 * shows only what the restored interpreter still executes.
 */
import { expect, it } from "vitest";
import { command, createStage, note } from "../../tests/testInterpreter";
import { saveObject } from "../../tests/testSaving";
import type { StoredCommand } from "../runtime/documents";
import { provide, type Services } from "../services";
import { restorePositions } from "./commandPosition";

/**
 * Creates a command per character: a letter records itself in `stage.notes`, "*" is a label, "/" waits, "(" and ")"
 * enclose a loop.
 */
function createCommands(characters: string): StoredCommand[] {
  let indent = "";
  const specialCommands: Record<string, () => StoredCommand> = {
    "*": () => command(`${indent}gs.Label`, { name: "clear" }),
    "/": () => command(`${indent}gs.WaitCommand`, { time: 1 }),
    "(": () => command(`${indent}gs.LoopCommand`),
    ")": () => command(`${indent}gs.BreakLoopCommand`),
  };
  const counts: Record<string, number> = {};
  return [...characters].map((character) => {
    const created = specialCommands[character]?.() ?? note(character, indent);
    // The indent changes only after the command is created, so "(" stays at the outer level while
    // ")" still belongs to the indented body.
    if (character === "(") indent = "  ";
    if (character === ")") indent = "";
    counts[character] = (counts[character] ?? -1) + 1;
    return { ...created, uid: counts[character] === 0 ? character : `${character}-${counts[character]}` };
  });
}

/**
 * Saves a game at the first wait, loads it with changed commands, and returns the letters that these commands record.
 */
function resumeWithChanges(before: string, after: string, firstCommands?: Record<string, string>): string {
  const stage = createStage();
  const interpreter = stage.startCommands(createCommands(before));
  interpreter.update();
  const load = saveObject({ interpreter }, [interpreter.object]);
  const reloaded = createStage();
  provide({ RecordManager: { system: { firstCommands } } } as unknown as Partial<Services>);
  const { object } = reloaded.startCommands(createCommands(after));
  const restored = load([object]).interpreter;
  // Saved games of the first build contain only indexes, no `places`.
  if (firstCommands) restored.places = null;
  // Must run before the first update, which would otherwise execute from the old index.
  restorePositions(restored);
  // The number of frames is fixed because the case with the endless loop would never finish.
  for (let frame = 0; frame < 8; frame++) restored.update();
  return reloaded.notes.join("");
}

it.each([
  ["nothing has changed", "ab/cd", "ab/cd", "cd"],
  ["commands were inserted before it", "ab/cd", "xxab/cd", "cd"],
  ["commands before it were removed", "abb/cd", "b/cd", "cd"],
  ["a command was inserted at its position", "ab/cd", "xab/ycd", "ycd"],
  ["the text of the next command has changed", "ab/cd", "xab/Cd", "Cd"],
  ["equal commands were inserted before it", "a*b/*c*d", "a*x*b/*c*d", "cd"],
  ["commands were added after the end of the scene", "ab/", "xab/cd", "cd"],
  ["all commands have changed, so that the old index counts", "ab/cd", "vwxyz", "yz"],
  ["commands were inserted before and inside an open loop", "a(b/c)d", "xa(yb/c)d", "cd"],
  ["commands were inserted before an endless loop", "a(b/c", "xyza(b/c", "cbcbcbcb"],
])("a saved game resumes at its command when %s", (_change, before, after, read) => {
  expect(resumeWithChanges(before, after)).toBe(read);
});

it("a save of the first build, which has only an index, resumes at its command", () => {
  // The saved index 3 lies between "/" and "c" in the first build's list. That pair now meets at
  // index 5.
  expect(resumeWithChanges("ab/cd", "xxab/cd", { scene: "a b / c d" })).toBe("cd");
});
