/*
 * Checks how command lists are rewritten before they run. Each test builds a small list, passes it
 * to one shared optimizer, and compares the resulting order, indentation and label indexes. The
 * optimizer reads common events and the preview state from the services, so each test creates its
 * stage before it optimizes. Lists are changed in place, which is why later checks can use the
 * list that the call returned.
 */
import { expect, it } from "vitest";
import { command, createStage, note } from "../../tests/testInterpreter";
import type { StoredCommand } from "../runtime/documents";
import type { LanguageManager } from "../runtime/LanguageManager";
import { lcs } from "../runtime/texts";
import { provide } from "../services";
import { DataOptimizer } from "./DataOptimizer";

const optimize = new DataOptimizer();
const jump = (name: string, indent = "") => command(`${indent}gs.JumpToLabel`, { name });
const label = (name: string, indent = "") => command(`${indent}gs.Label`, { name });

it("a command list that is already optimized stays unchanged, and commands without parameters can run", () => {
  const stage = createStage();
  // The flag makes the optimizer return at once, so the comment command, which it would otherwise
  // drop, still counts.
  const ready = Object.assign([command("gs.Comment"), note(1)], { optimized: true });
  expect(optimize.optimizeEventCommands(ready)).toHaveLength(2);
  // Without params, expansion has to supply an empty object before a label name or event id is
  // read. The call stays in the list because undefined is not a usable event id.
  const bare = ["gs.Label", "gs.CallCommonEvent", "gs.EmptyCommand"].map((id) => ({ id }));
  stage.startCommands([...(bare as StoredCommand[]), note("end")]).update();
  expect(stage.notes).toEqual(["end"]);
});

it("comments are removed, and jumps and choices get the indexes of their labels", () => {
  createStage();
  const choice = command("vn.Choice", { action: { type: 0, label: "X" } });
  const commands = [command("gs.Comment"), jump("X"), label("X"), note(1), label("X"), jump("Y"), choice];
  const list = optimize.optimizeEventCommands(commands);
  expect(list).toBe(commands);
  expect(list.map(({ id }) => id)).toEqual([
    "gs.JumpToLabel",
    "gs.Label",
    "gs.ListAdd",
    "gs.Label",
    "gs.JumpToLabel",
    "vn.Choice",
  ]);
  // Without the comment the list is jump 0, label 1, note 2, label 3, jump 4, choice 5. Jumps and
  // choices take the last label named X, hence 3, and Y has no label at all.
  expect(list[0].params.labelIndex).toBe(3);
  expect(list[4].params.labelIndex).toBeUndefined();
  expect(list[5].params.action).toMatchObject({ labelIndex: 3 });
  expect(optimize.optimizeEventCommands(list)).toHaveLength(6);
});

it("a message is split at its text codes for a new page", () => {
  createStage();
  const list = optimize.optimizeEventCommands([
    command("  gs.ShowMessage", { message: "Hi{CP}There{P}\nAgain", characterId: 0 }),
  ]);
  // Only {CP} puts a clear command before its part. The two leading spaces of the command become
  // indent 1, which the parts and the clear command inherit.
  expect(list.map(({ id, indent, params }) => [id, indent, params.message])).toEqual([
    ["gs.ShowMessage", 1, "Hi"],
    ["gs.ClearMessage", 1, undefined],
    ["gs.ShowMessage", 1, "There"],
    ["gs.ShowMessage", 1, "Again"],
  ]);
});

it("the commands of inline events replace their calls, with the call's indentation and separate labels for each call", () => {
  const inlined = { inline: true, commands: [jump("own"), note("never"), label("own")] };
  const endless = { inline: true, commands: [command("gs.CallCommonEvent", { commonEventId: 1 })] };
  createStage({ events: [inlined, endless] });
  const call = (id: number) => command("  gs.CallCommonEvent", { commonEventId: id });
  const list = optimize.optimizeEventCommands([call(0), call(0), label("own"), call(1)]);
  // Each inlined call fills three places, 0 to 2 and 3 to 5. The outer label lands at 6, and the
  // event that calls itself remains a call at 7.
  expect(list.map(({ indent }) => indent)).toEqual([1, 1, 1, 1, 1, 1, 0, 1]);
  expect([list[0], list[3]].map(({ params }) => params.labelIndex)).toEqual([2, 5]);
  expect(list[7].id).toBe("gs.CallCommonEvent");
  const find = (name: string, from: number) => optimize.findLabel(list, name, from);
  // From 0 and 3 the search finds the label of the same copy. From 7 it starts in the outer scope,
  // which only knows the label at 6.
  expect([find("own", 0), find("own", 3), find("own", 7), find("unknown", 0)]).toEqual([2, 5, 6, -1]);
});

it("both parts of a split message change with the language", () => {
  createStage();
  const texts: Record<string, string> = { greeting: "Hai{P}\nlagi" };
  provide({
    LanguageManager: {
      string: (id: string) => texts[id],
      stringFromDefault: () => "Hai{P}\nlagi",
    } as unknown as LanguageManager,
  });
  const list = optimize.optimizeEventCommands([
    command("gs.ShowMessage", { message: { lcId: "greeting" }, characterId: 0 }),
  ]);
  const shown = () => list.map(({ params }) => lcs(params.message));
  expect(shown()).toEqual(["Hai", "lagi"]);
  // The list is not optimized again. Each command holds the whole message and its part number, so
  // the new text is split when it is read.
  texts.greeting = "Hello{P}\nagain";
  expect(shown()).toEqual(["Hello", "again"]);
});
