import { expect, it } from "vitest";
import { command, createStage, note } from "../../tests/testInterpreter";
import { saveObject } from "../../tests/testSaving";
import type { StoredCommand } from "../runtime/documents";
import { provide, type Services } from "../services";
import type { Component_CommandInterpreter } from "./Component_CommandInterpreter";
import { restorePositions } from "./commandPosition";

const EVENTS = 4;
/** What the button that saves calls; no script does. */
const SAVE_EVENT = EVENTS;
const MAX_FRAMES = 300;

/** Scenes and events with blocks, loops, jumps, waits and calls in any order; the seed says which. */
class Writer {
  private notes = 0;
  private names = 0;

  constructor(private state: number) {}

  private random(limit: number): number {
    this.state = (Math.imul(this.state, 1103515245) + 12345) & 0x7fffffff;
    return (this.state >> 8) % limit;
  }

  /** An event calls only those that come after it, so that each comes to its end. */
  write(firstEvent: number, indent = "", length = 5): StoredCommand[] {
    return Array.from({ length: 1 + this.random(length) }, () => this.writeStep(firstEvent, indent)).flat();
  }

  private writeStep(firstEvent: number, indent: string): StoredCommand[] {
    const block = () => this.write(firstEvent, `${indent}  `, 3);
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
    switch (indent.length > 4 ? this.random(4) : this.random(10)) {
      case 0:
        return [command(`${indent}gs.PrepareSaveGame`)];
      case 1:
        return [command(`${indent}gs.WaitCommand`, { time: 1 + this.random(2) })];
      case 2:
        if (firstEvent === EVENTS) return [];
        return [
          command(`${indent}gs.CallCommonEvent`, {
            commonEventId: firstEvent + this.random(EVENTS - firstEvent),
          }),
        ];
      case 4:
        return [isMet(this.random(2)), ...block(), command(`${indent}gs.ConditionElse`), ...block()];
      case 5: {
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

const withUids = (commands: StoredCommand[]): StoredCommand[] =>
  commands.map((stored) => ({ ...stored, uid: JSON.stringify([stored.id, stored.params]) }));

/** A page with the scripts of a seed. Whatever they save is noted. */
function open(seed: number) {
  const writer = new Writer(seed);
  const events = Array.from({ length: EVENTS }, (_, event) => ({
    commands: withUids(writer.write(event + 1)),
    // One stands in the place of its calls.
    inline: event === 1,
  }));
  const saving = { commands: [command("gs.PrepareSaveGame"), note("save menu")] };
  const stage = createStage({ events: [...events, saving] });
  const scene = stage.startCommands(withUids(writer.write(0, "", 12)));
  const capture = () => saveObject({ scene, variables: stage.GameManager.variableStore }, [scene.object]);
  const captured: ReturnType<typeof capture>[] = [];
  Object.assign(stage.GameManager, { prepareSaveGame: () => captured.push(capture()) });
  const tap = () => {
    scene.callCommonEvent(SAVE_EVENT);
    return captured.at(-1)!;
  };
  return { stage, scene, capture, captured, tap };
}

function playOn(scene: Component_CommandInterpreter, frames = MAX_FRAMES): void {
  for (let frame = 0; frame < frames && scene.isRunning; frame++) scene.update();
}

/** What has been noted at the end, once a saved game was loaded in a new page and played on. */
function finish(seed: number, load: ReturnType<ReturnType<typeof open>["capture"]>): unknown[] {
  const { stage, scene: fresh } = open(seed);
  const { scene, variables } = load([fresh.object]);
  Object.assign(stage.GameManager, { variableStore: variables });
  provide({ GameManager: stage.GameManager } as unknown as Partial<Services>);
  for (let run: Component_CommandInterpreter | null = scene; run; run = run.subInterpreter)
    restorePositions(run);
  playOn(scene);
  return stage.notes;
}

it("any script goes on alike from wherever it is saved: between two frames, by a tap, or by one of its commands", () => {
  let saves = 0;
  for (let seed = 1; seed <= Number(process.env.SCRIPTS ?? 60); seed++) {
    const whole = open(seed);
    playOn(whole.scene);
    expect(whole.scene.isRunning, `script ${seed}`).toBe(false);
    const { notes } = whole.stage;
    for (const [place, load] of whole.captured.entries())
      expect(finish(seed, load), `script ${seed}, saved by command ${place}`).toEqual(notes);
    for (let frame = 0; ; frame++) {
      const { scene, capture, tap } = open(seed);
      playOn(scene, frame);
      if (!scene.isRunning) break;
      for (const [way, load] of Object.entries({ between: capture(), tap: tap() })) {
        expect(finish(seed, load), `script ${seed}, frame ${frame}, ${way}`).toEqual(notes);
        saves++;
      }
    }
    saves += whole.captured.length;
  }
  expect(saves).toBeGreaterThan(500);
});
