/*
 * Runs small command lists on a test stage and compares what their `note` commands record, which
 * shows the order in which the interpreter executes commands. The lists are flat, and indentation
 * alone forms blocks, so many cases are about where a block or loop ends. Other cases advance the
 * interpreter frame by frame to check how waits begin, are shortened and end. The last group
 * requests a command in the live preview, where execution pauses until a click.
 */
import { describe, expect, it } from "vitest";
import { command, createStage, note, runFrames } from "../../tests/testInterpreter";
import { Component_EventEmitter } from "../components/Component_EventEmitter";
import type { GlobalEvents } from "../components/globalEvents";
import type { StoredCommand } from "../runtime/documents";
import type { RuntimeParameters } from "../runtime/parameters";
import { provide } from "../services";

/**
 * Compares the constant 1 with 1 or with 2 for equality, so the outcome does not depend on any
 * variable of the stage.
 */
const condition = (indent: string, isMet: boolean): StoredCommand =>
  command(`${indent}gs.Condition`, { valueType: 0, variable: 1, numberValue: isMet ? 1 : 2, operation: 0 });
/**
 * Adds 1 to number variable 0, the round counter that `breakInRound` reads. Loops in the same list
 * share it, and it is not reset between them.
 */
const count = command("  gs.ChangeNumberVariables", {
  target: 0,
  targetVariable: { index: 0 },
  source: 0,
  sourceValue: 1,
  operation: 1,
});
/** Commands that break the enclosing loop in a given round. */
const breakInRound = (round: number, indent: string): StoredCommand[] => [
  command(`${indent}gs.Condition`, {
    valueType: 0,
    variable: { index: 0 },
    numberValue: round,
    operation: 3,
  }),
  command(`${indent}  gs.BreakLoopCommand`),
];

/** Runs commands for one frame and returns the values that `note` commands have recorded. */
function notesOf(commands: StoredCommand[]): unknown[] {
  // A new stage for each call, so the counter starts at 0 and no earlier notes remain.
  const stage = createStage();
  // A single update has to run the whole list, so these lists must not contain a command that
  // waits.
  stage.startCommands(commands).update();
  return stage.notes;
}

describe("blocks", () => {
  it("an if-else chain runs only one of its blocks", () => {
    const chain = (first: boolean, second: boolean) =>
      notesOf([
        condition("", first),
        note("if", "  "),
        { ...condition("", second), id: "gs.ConditionElseIf" },
        note("else if", "  "),
        command("gs.ConditionElse"),
        note("else", "  "),
        note("end"),
      ]);
    expect(chain(true, true)).toEqual(["if", "end"]);
    expect(chain(false, true)).toEqual(["else if", "end"]);
    expect(chain(false, false)).toEqual(["else", "end"]);
  });

  it("commands continue after a block that ends with an unknown command", () => {
    // The unknown command is the last one of its block, so skipping it must still close the block
    // and go on to the next command.
    expect(notesOf([condition("", true), command("  gs.Unknown"), note("after")])).toEqual(["after"]);
  });

  it("a loop repeats even if it ends together with the list or with the outer loop", () => {
    const inner = [
      command("  gs.LoopCommand"),
      { ...count, indent: 2 },
      note("round", "    "),
      ...breakInRound(3, "    "),
    ];
    // Moves the commands one level out, so that the loop is at the top level and its body ends
    // with the list. The note precedes the break, so round 3 is still recorded.
    expect(notesOf([...inner.map((stored) => ({ ...stored, indent: stored.indent - 1 }))])).toEqual([
      "round",
      "round",
      "round",
    ]);
    const outer = [
      command("gs.LoopCommand"),
      ...inner,
      note("outer", "  "),
      command("  gs.BreakLoopCommand"),
      note("end"),
    ];
    expect(notesOf(outer)).toEqual(["round", "round", "round", "outer", "end"]);
    // Both loops end at the same place, before `end`. The outer round raises the counter to 1, and
    // the inner rounds record 2, 3 and 4 before the break. The next outer round raises it to 5,
    // which must also satisfy the comparison with 4 for the outer loop to end.
    const tight = [
      command("gs.LoopCommand"),
      count,
      ...breakInRound(4, "  "),
      command("  gs.LoopCommand"),
      { ...count, indent: 2 },
      note("inner", "    "),
      ...breakInRound(4, "    "),
      note("end"),
    ];
    expect(notesOf(tight)).toEqual(["inner", "inner", "inner", "end"]);
  });

  it("a jump out of a loop ends the loop, and a jump inside the loop does not", () => {
    // The condition after the label opens another block at the level of the loop that was left. If
    // that loop were still active, the end of this block could lead back to it and record "loop"
    // again.
    const leaving = [
      command("gs.LoopCommand"),
      note("loop", "  "),
      command("  gs.JumpToLabel", { name: "out" }),
      command("gs.Label", { name: "out" }),
      condition("", true),
      note("block", "  "),
      note("end"),
    ];
    expect(notesOf(leaving)).toEqual(["loop", "block", "end"]);
    const staying = [
      command("gs.LoopCommand"),
      count,
      ...breakInRound(3, "  "),
      command("  gs.JumpToLabel", { name: "on" }),
      note("skipped", "  "),
      command("  gs.Label", { name: "on" }),
      note("round", "  "),
      note("end"),
    ];
    // The break precedes the note here, so round 3 leaves without recording, and two rounds
    // remain.
    expect(notesOf(staying)).toEqual(["round", "round", "end"]);
  });
});

it.each([
  ["equal", "Ya", 0, "Ya", true],
  ["equal", "Ya", 0, "No", false],
  ["different", "Ya", 1, "No", true],
  ["longer", "Aku", 2, "Ya", true],
])("a jump compares two texts: %s", (_name, text, operation, value, isMet) => {
  const name = { index: 0 };
  const jump = command("gs.CheckTextVariable", { targetVariable: name, operation, value, label: "on" });
  const set = command("gs.ChangeStringVariables", {
    target: 0,
    targetVariable: name,
    source: 0,
    textValue: text,
    operation: 0,
  });
  // A jump that is taken skips "passed". Operation 2 compares lengths: "Aku" has 3 characters and
  // "Ya" has 2, so that jump is taken.
  const notes = notesOf([set, jump, note("passed"), command("gs.Label", { name: "on" }), note("end")]);
  expect(notes).toEqual(isMet ? ["end"] : ["passed", "end"]);
});

describe("waits", () => {
  it("the command after a wait of 3 frames runs in the frame after them", () => {
    const stage = createStage();
    const interpreter = stage.startCommands([command("gs.WaitCommand", { time: 3 }), note("next")]);
    // The first frame starts the wait and the next three count it down. The fifth, below, runs the
    // note and also ends the list.
    runFrames(4, interpreter);
    expect(stage.notes).toEqual([]);
    interpreter.update();
    expect(stage.notes).toEqual(["next"]);
    expect(interpreter.isRunning).toBe(false);
  });

  it("a wait ends only by its own callback", () => {
    const interpreter = createStage().startCommands([command("gs.Idle")]);
    const early = interpreter.waitForCallback();
    const late = interpreter.waitForCallback();
    // The second `waitForCallback` has replaced the first wait, so the outdated callback must have
    // no effect.
    early();
    expect(interpreter.isWaiting).toBe(true);
    late();
    expect(interpreter.isWaiting).toBe(false);
  });

  it("skipping shortens a wait, unless it gives the player time to decide", () => {
    const stage = createStage();
    const interpreter = stage.startCommands([
      command("gs.WaitCommand", { time: 20 }),
      command("gs.WaitCommand", { time: 20, isForPlayer: 1 }),
      command("page.Wait"),
    ]);
    const waits: number[] = [];
    for (const _ of [1, 2, 3]) {
      // Runs the next command, which starts its wait with the full time before `shortenWaits` sees
      // it.
      runFrames(1, interpreter);
      // Start a wait like a host page's command: set the fields without calling `wait`.
      if (waits.length === 2) Object.assign(interpreter, { isWaiting: true, waitCounter: 20 });
      interpreter.shortenWaits();
      waits.push(interpreter.waitCounter);
      runFrames(interpreter.waitCounter, interpreter);
    }
    // The stage's `skipTime` is 5, so 20 becomes 5. The last value also shows that `isForPlayer`
    // of the second wait does not carry over: otherwise the third would stay at 20.
    expect(waits).toEqual([5, 20, 5]);
  });

  it("an instant skip ends a timed wait, but not a wait for the player", () => {
    const stage = createStage();
    // With a `skipTime` of 0, `shortenWaits` clears the pause of a timed wait as well as its
    // counter. A pause whose counter is already 0 returns early there and continues.
    Object.assign(stage.GameManager.tempSettings, { skip: true, skipTime: 0 });
    const interpreter = stage.startCommands([
      command("gs.WaitCommand", { time: 20 }),
      note("menu"),
      command("gs.Idle"),
      note("answer"),
    ]);
    // Two frames are enough to reach `gs.Idle`; the others show that repeated skipping does not
    // get past it.
    for (let frame = 0; frame < 5; frame++) {
      runFrames(1, interpreter);
      interpreter.shortenWaits();
    }
    expect(stage.notes).toEqual(["menu"]);
  });

  it("a loop that never waits does not block the frame", () => {
    const stage = createStage();
    const interpreter = stage.startCommands([command("gs.LoopCommand"), command("  gs.Label", { name: "" })]);
    // If the interpreter did not interrupt such a loop by itself, this call would never return.
    interpreter.update();
    expect(interpreter.isRunning).toBe(true);
  });
});

describe("the live preview", () => {
  it.each([
    ["the requested command", "", ["before", "shown"]],
    ["a requested command in a closed block", "  ", ["before"]],
  ])("skips all waits up to %s and pauses there until a click", (_, indent, notes) => {
    const stage = createStage();
    const shown = note("shown", indent);
    // `pointer` 2 below is the index of `shown` in this list. With an indent, `shown` lies in a
    // block that no command opens, so it is skipped, yet the preview must still pause at its
    // position.
    const interpreter = stage.startCommands([command("gs.Idle"), note("before"), shown, note("after")]);
    const GlobalEventManager = new Component_EventEmitter<GlobalEvents>();
    const $PARAMS = { preview: { pointer: 2 } } as unknown as RuntimeParameters;
    provide({ $PARAMS, GlobalEventManager });
    stage.GameManager.inLivePreview = true;
    Object.assign(stage.scene, { interpreter });
    runFrames(5, interpreter);
    // Five frames have passed and "after" is missing, so the preview is pausing. The skipped
    // `gs.Idle` would otherwise have held up even "before".
    expect(stage.notes).toEqual(notes);
    GlobalEventManager.emit("mouseDown");
    interpreter.update();
    expect(stage.notes).toEqual([...notes, "after"]);
    // The click must also end the skipping, or later waits would be cut short as well.
    expect(stage.GameManager.tempSettings.skip).toBe(false);
  });
});
