import { describe, expect, it } from "vitest";
import { command, createStage, note, runFrames } from "../../tests/testInterpreter";
import { Component_EventEmitter } from "../components/Component_EventEmitter";
import type { GlobalEvents } from "../components/globalEvents";
import type { StoredCommand } from "../runtime/documents";
import type { RuntimeParameters } from "../runtime/parameters";
import { provide } from "../services";

const condition = (indent: string, isMet: boolean): StoredCommand =>
  command(`${indent}gs.Condition`, { valueType: 0, variable: 1, numberValue: isMet ? 1 : 2, operation: 0 });
const count = command("  gs.ChangeNumberVariables", {
  target: 0,
  targetVariable: { index: 0 },
  source: 0,
  sourceValue: 1,
  operation: 1,
});
/** Leaves the loop around it in its n-th round. */
const leaveInRound = (round: number, indent: string): StoredCommand[] => [
  command(`${indent}gs.Condition`, {
    valueType: 0,
    variable: { index: 0 },
    numberValue: round,
    operation: 3,
  }),
  command(`${indent}  gs.BreakLoopCommand`),
];

/** What the commands of one frame note. */
function notesOf(commands: StoredCommand[]): unknown[] {
  const stage = createStage();
  stage.startCommands(commands).update();
  return stage.notes;
}

describe("blocks", () => {
  it("runs one block of a chain of conditions", () => {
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

  it("goes on behind a block that ends with a command nobody knows", () => {
    expect(notesOf([condition("", true), command("  gs.Unknown"), note("behind")])).toEqual(["behind"]);
  });

  it("repeats a loop that ends with the list or with the loop around it", () => {
    const inner = [
      command("  gs.LoopCommand"),
      { ...count, indent: 2 },
      note("round", "    "),
      ...leaveInRound(3, "    "),
    ];
    expect(notesOf([...inner.map((line) => ({ ...line, indent: line.indent - 1 }))])).toEqual([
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
    const tight = [
      command("gs.LoopCommand"),
      count,
      ...leaveInRound(4, "  "),
      command("  gs.LoopCommand"),
      { ...count, indent: 2 },
      note("inner", "    "),
      ...leaveInRound(4, "    "),
      note("end"),
    ];
    expect(notesOf(tight)).toEqual(["inner", "inner", "inner", "end"]);
  });

  it("forgets a loop that a jump leaves, and keeps one that a jump stays in", () => {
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
      ...leaveInRound(3, "  "),
      command("  gs.JumpToLabel", { name: "on" }),
      note("passed over", "  "),
      command("  gs.Label", { name: "on" }),
      note("round", "  "),
      note("end"),
    ];
    expect(notesOf(staying)).toEqual(["round", "round", "end"]);
  });
});

describe("waits", () => {
  it("lets the next command run in the frame after the last one counted", () => {
    const stage = createStage();
    const interpreter = stage.startCommands([command("gs.WaitCommand", { time: 3 }), note("next")]);
    runFrames(4, interpreter);
    expect(stage.notes).toEqual([]);
    interpreter.update();
    expect(stage.notes).toEqual(["next"]);
    expect(interpreter.isRunning).toBe(false);
  });

  it("is ended by its own callback only", () => {
    const interpreter = createStage().startCommands([command("gs.Idle")]);
    const early = interpreter.waitForCallback();
    const late = interpreter.waitForCallback();
    early();
    expect(interpreter.isWaiting).toBe(true);
    late();
    expect(interpreter.isWaiting).toBe(false);
  });

  it("is cut down by skipping, unless it gives the player time to decide", () => {
    const stage = createStage();
    const interpreter = stage.startCommands([
      command("gs.WaitCommand", { time: 20 }),
      command("gs.WaitCommand", { time: 20, isForPlayer: 1 }),
      command("page.Wait"),
    ]);
    const waits: number[] = [];
    for (const _ of [1, 2, 3]) {
      runFrames(1, interpreter);
      // The page's command sets the fields alone.
      if (waits.length === 2) Object.assign(interpreter, { isWaiting: true, waitCounter: 20 });
      interpreter.shortenWaits();
      waits.push(interpreter.waitCounter);
      runFrames(interpreter.waitCounter, interpreter);
    }
    expect(waits).toEqual([5, 20, 5]);
  });

  it("is over at once when skipping takes no time, unless it is for the player to end it", () => {
    const stage = createStage();
    Object.assign(stage.GameManager.tempSettings, { skip: true, skipTime: 0 });
    const interpreter = stage.startCommands([
      command("gs.WaitCommand", { time: 20 }),
      note("menu"),
      command("gs.Idle"),
      note("answer"),
    ]);
    for (let frame = 0; frame < 5; frame++) {
      runFrames(1, interpreter);
      interpreter.shortenWaits();
    }
    expect(stage.notes).toEqual(["menu"]);
  });

  it("comes to a frame's end even when a loop never waits", () => {
    const stage = createStage();
    const interpreter = stage.startCommands([command("gs.LoopCommand"), command("  gs.Label", { name: "" })]);
    interpreter.update();
    expect(interpreter.isRunning).toBe(true);
  });
});

describe("the live preview", () => {
  it.each([
    ["the command in question", "", ["before", "shown"]],
    ["one in a block that is not entered", "  ", ["before"]],
  ])("runs up to %s at once and rests there until a click", (_, indent, notes) => {
    const stage = createStage();
    const shown = note("shown", indent);
    const interpreter = stage.startCommands([command("gs.Idle"), note("before"), shown, note("after")]);
    const GlobalEventManager = new Component_EventEmitter<GlobalEvents>();
    const $PARAMS = { preview: { pointer: 2 } } as unknown as RuntimeParameters;
    provide({ $PARAMS, GlobalEventManager });
    stage.GameManager.inLivePreview = true;
    Object.assign(stage.scene, { interpreter });
    runFrames(5, interpreter);
    expect(stage.notes).toEqual(notes);
    GlobalEventManager.emit("mouseDown");
    interpreter.update();
    expect(stage.notes).toEqual([...notes, "after"]);
    expect(stage.GameManager.tempSettings.skip).toBe(false);
  });
});
