/*
 * Checks with random scripts that saving and loading do not change what a script does. Each seed's
 * script first runs without interruption, which yields the expected notes and the saves made by
 * its own commands. It is then replayed up to every frame before its end and saved there in two
 * ways. Each save is loaded on a stage rebuilt from the same seed, so the generator must stay
 * deterministic.
 */
import { expect, it } from "vitest";
import { command, createStage, note } from "../../tests/testInterpreter";
import { saveObject } from "../../tests/testSaving";
import type { StoredCommand } from "../runtime/documents";
import { provide, type Services } from "../services";
import type { Component_CommandInterpreter } from "./Component_CommandInterpreter";
import { restorePositions } from "./commandPosition";

const EVENTS = 4;
/** Index of the common event that a save button calls. The random scripts never call this event. */
const SAVE_EVENT = EVENTS;
const MAX_FRAMES = 300;

/** Generates random scenes and events with blocks, loops, jumps, waits and calls. Equal seeds give equal scripts. */
class ScriptGenerator {
  private notes = 0;
  private names = 0;

  constructor(private state: number) {}

  private random(limit: number): number {
    // `Math.imul` keeps the product exact in 32 bits, and the mask keeps the state from being
    // negative. The low 8 bits are dropped below because they repeat after short periods.
    this.state = (Math.imul(this.state, 1103515245) + 12345) & 0x7fffffff;
    return (this.state >> 8) % limit;
  }

  /** Returns random commands that call only events from index `firstEvent` on, so that no event calls itself. */
  createCommands(firstEvent: number, indent = "", length = 5): StoredCommand[] {
    return Array.from({ length: 1 + this.random(length) }, () => this.createStep(firstEvent, indent)).flat();
  }

  private createStep(firstEvent: number, indent: string): StoredCommand[] {
    const block = () => this.createCommands(firstEvent, `${indent}  `, 3);
    const number = (operation: number, sourceValue: number, name: number) =>
      command(`${indent}gs.ChangeNumberVariables`, {
        target: 0,
        targetVariable: { index: name },
        source: 0,
        sourceValue,
        operation,
      });
    const isMet = (numberValue: number, variable: unknown = 1, operation = 0) =>
      command(`${indent}gs.Condition`, { valueType: 0, variable, numberValue, operation });
    const name = this.names++;
    // Only the first four cases are possible from six spaces of indent on. They contain no blocks,
    // so the recursion ends.
    switch (indent.length > 4 ? this.random(4) : this.random(10)) {
      case 0:
        return [command(`${indent}gs.PrepareSaveGame`)];
      case 1:
        return [command(`${indent}gs.WaitCommand`, { time: 1 + this.random(2) })];
      case 2:
        // The last random event has no later event to call, and `random(0)` would return NaN.
        if (firstEvent === EVENTS) return [];
        return [
          command(`${indent}gs.CallCommonEvent`, {
            commonEventId: firstEvent + this.random(EVENTS - firstEvent),
          }),
        ];
      case 4:
        return [isMet(this.random(2)), ...block(), command(`${indent}gs.ConditionElse`), ...block()];
      case 5: {
        // The counter starts at 0 and grows by 1 at the start of each round. The loop is left once
        // it reaches 1 or 2, so it ends whatever the blocks contain. Both commands belong to the
        // loop body, hence the indent one level deeper than this step.
        const round = { ...number(1, 1, name), indent: indent.length / 2 + 1 };
        const leave = { ...isMet(1 + this.random(2), { index: name }, 3), indent: indent.length / 2 + 1 };
        return [
          number(0, 0, name),
          command(`${indent}gs.LoopCommand`),
          round,
          ...block(),
          leave,
          command(`${indent}    gs.BreakLoopCommand`),
          ...(this.random(2) ? block() : []),
        ];
      }
      // The label follows the jump and its name is unique to this step, so jumps lead forward and
      // cannot form an endless loop.
      case 6:
        return [
          command(`${indent}gs.JumpToLabel`, { name: `${name}` }),
          ...block(),
          command(`${indent}gs.Label`, { name: `${name}` }),
        ];
      default:
        return [note(`${this.notes++}`, indent)];
    }
  }
}

/**
 * The uid depends only on id and parameters, so a script rebuilt from its seed gets the same uids,
 * and identical commands share one.
 */
const withUids = (commands: StoredCommand[]): StoredCommand[] =>
  commands.map((stored) => ({ ...stored, uid: JSON.stringify([stored.id, stored.params]) }));

/** Creates a stage with random scripts, and collects the games that they save. */
function createRandomStage(seed: number) {
  const generator = new ScriptGenerator(seed);
  const events = Array.from({ length: EVENTS }, (_, event) => ({
    commands: withUids(generator.createCommands(event + 1)),
    inline: event === 1,
  }));
  const saving = { commands: [command("gs.PrepareSaveGame"), note("save menu")] };
  const stage = createStage({ events: [...events, saving] });
  const scene = stage.startCommands(withUids(generator.createCommands(0, "", 12)));
  const capture = () => saveObject({ scene, variables: stage.GameManager.variableStore }, [scene.object]);
  const captured: ReturnType<typeof capture>[] = [];
  Object.assign(stage.GameManager, { prepareSaveGame: () => captured.push(capture()) });
  // Returns the newest capture, so it relies on the event's save command running before
  // `callCommonEvent` returns.
  const tap = () => {
    scene.callCommonEvent(SAVE_EVENT);
    return captured.at(-1)!;
  };
  return { stage, scene, capture, captured, tap };
}

function runToEnd(scene: Component_CommandInterpreter, maxFrames = MAX_FRAMES): void {
  for (let frame = 0; frame < maxFrames && scene.isRunning; frame++) scene.update();
}

/** Loads a saved game on a new stage, runs it to its end, and returns all values that `note` commands have recorded. */
function loadAndFinish(
  seed: number,
  load: ReturnType<ReturnType<typeof createRandomStage>["capture"]>,
): unknown[] {
  const { stage, scene: fresh } = createRandomStage(seed);
  const { scene, variables } = load([fresh.object]);
  Object.assign(stage.GameManager, { variableStore: variables });
  provide({ GameManager: stage.GameManager } as unknown as Partial<Services>);
  // Called events run in nested interpreters, so the position of each one in the chain is restored
  // before the first update.
  for (let run: Component_CommandInterpreter | null = scene; run; run = run.subInterpreter)
    restorePositions(run);
  runToEnd(scene);
  return stage.notes;
}

it("a random script runs the same commands when it is saved and loaded at any frame, by a tap or by one of its commands", () => {
  let saves = 0;
  for (let seed = 1; seed <= Number(process.env.SCRIPTS ?? 60); seed++) {
    const whole = createRandomStage(seed);
    runToEnd(whole.scene);
    expect(whole.scene.isRunning, `script ${seed}`).toBe(false);
    const { notes } = whole.stage;
    for (const [index, load] of whole.captured.entries())
      expect(loadAndFinish(seed, load), `script ${seed}, save ${index} by a command`).toEqual(notes);
    // Needs no frame limit, since the check above has shown that the script ends.
    for (let frame = 0; ; frame++) {
      const { scene, capture, tap } = createRandomStage(seed);
      runToEnd(scene, frame);
      if (!scene.isRunning) break;
      // `capture()` has to come first, because `tap()` calls an event on the same scene and
      // thereby changes it.
      for (const [savedBy, load] of Object.entries({ between: capture(), tap: tap() })) {
        expect(loadAndFinish(seed, load), `script ${seed}, frame ${frame}, ${savedBy}`).toEqual(notes);
        saves++;
      }
    }
    saves += whole.captured.length;
  }
  // Keeps the test from passing when scripts end too early to be saved often. A small `SCRIPTS`
  // value can fall short of this.
  expect(saves).toBeGreaterThan(500);
});
