import { Component } from "../components/Component";
import { CallBack } from "../engine/platform/CallBack";
import type { Object_CommonEvent } from "../objects/Object_CommonEvent";
import type { CommonEventRecord, ParameterDeclaration } from "../runtime/records";
import { GameManager, RecordManager } from "../services";
import type { Flag } from "./Command";
import { Component_CommandInterpreter } from "./Component_CommandInterpreter";

/**
 * Runs a common event: by itself for as long as its condition holds, or whenever somebody calls it. Each call has an
 * interpreter of its own, so calls may nest and each end wakes its own caller. The local variables belong to the
 * event when it is a single instance, else to the call.
 */
export class Component_CommonEventBehavior extends Component<Object_CommonEvent> {
  /** The calls that have not ended, the latest last. */
  calls: Component_CommandInterpreter[] = [];
  /** The run of an event that starts by itself. */
  automaticRun: Component_CommandInterpreter | null = null;

  /** The restored event takes the place of the one that was made when the game started. */
  override onDataBundleRestore(): void {
    const { object } = this;
    const record = RecordManager.commonEvents[object.rid ?? ""] ?? null;
    for (const run of [...this.calls, this.automaticRun]) {
      if (run) run.context.owner = record;
    }
    const { commonEvents } = GameManager;
    const place = commonEvents.findIndex(({ rid }) => rid === object.rid);
    if (place >= 0) Object.assign(commonEvents, { [place]: object, [object.rid ?? ""]: object });
  }

  override update(): void {
    const { record } = this.object;
    if (!record || !isAutomatic(record)) return;
    this.automaticRun ??= this.createAutomaticRun(record);
    if (!this.automaticRun.isRunning && isAllowed(record, this.automaticRun)) {
      this.automaticRun.start();
      this.object.events.emit("start", this);
    }
  }

  private createAutomaticRun(record: CommonEventRecord): Component_CommandInterpreter {
    const run = this.createRun(record, record.index);
    if (!record.parallel) run.onFinish = CallBack("onAutomaticRunFinish", this);
    this.object.addComponent(run);
    return run;
  }

  /** The scene's own commands, which rested meanwhile, go on. */
  onAutomaticRunFinish(): void {
    this.object.events.emit("finish", this);
  }

  /**
   * Prepares a call with these values, which are read with the caller's local variables. Returns the interpreter that
   * the caller has to run, or null for an event that runs beside it or that has no commands.
   */
  call(
    values: readonly unknown[],
    caller: Component_CommandInterpreter,
  ): Component_CommandInterpreter | null {
    const { record } = this.object;
    if (!record?.commands) return null;
    const run = this.createRun(record, record.singleInstance ? record.index : this.freeContext(record));
    if (!record.singleInstance) GameManager.variableStore.clearLocalVariables(run.context, 0);
    record.parameters?.forEach((declaration, place) => {
      passParameter(declaration, values[place], caller, run);
    });
    run.onFinish = CallBack("onCallFinish", this);
    this.calls.push(run);
    if (!record.parallel) return run;
    run.settings = caller.settings;
    run.start();
    this.object.addComponent(run);
    const { commonEventContainer } = caller.scene;
    if (!commonEventContainer.subObjects.includes(this.object)) commonEventContainer.addObject(this.object);
    return null;
  }

  private createRun(record: CommonEventRecord, contextId: string): Component_CommandInterpreter {
    const run = new Component_CommandInterpreter();
    run.object = this.object;
    run.context.set(contextId, record);
    this.object.interpreter = run;
    return run;
  }

  /** A set of local variables that no running call works with. */
  private freeContext({ index }: CommonEventRecord): string {
    const isTaken = (id: string): boolean => this.calls.some(({ context }) => context.id === id);
    let number = 0;
    while (isTaken(`${index}_${number}`)) number++;
    return `${index}_${number}`;
  }

  onCallFinish(run: Component_CommandInterpreter): void {
    run.dispose();
    this.calls = this.calls.filter((call) => call !== run);
    this.object.interpreter = this.calls.at(-1) ?? this.automaticRun;
    this.object.events.emit("finish", this);
  }

  /** Ends the latest call; a run beside the scene stands still, and an automatic one then begins anew. */
  stop(): void {
    const run = this.object.interpreter;
    if (run?.caller) run.end();
    else run?.stop();
    if (run === this.automaticRun) this.object.events.emit("finish", this);
  }

  /** Lets a run that was stopped go on. */
  resume(): void {
    this.object.interpreter?.resume();
    this.object.events.emit("start", this);
    this.object.events.emit("resume", this);
  }
}

/** Whether an event starts by itself. */
export function isAutomatic({ startCondition }: CommonEventRecord): boolean {
  return startCondition === 1;
}

function isAllowed(
  { conditionEnabled, conditionSwitch }: CommonEventRecord,
  run: Component_CommandInterpreter,
): boolean {
  return !conditionEnabled || run.booleanValueOf(conditionSwitch);
}

/** Reads a value with the caller's variables and stores it in the event's own; a missing one leaves that as it is. */
function passParameter(
  { type, numberVariable, booleanVariable, stringVariable }: ParameterDeclaration,
  value: unknown,
  caller: Component_CommandInterpreter,
  event: Component_CommandInterpreter,
): void {
  if (value === null || value === undefined) return;
  if (type === 1 && numberVariable)
    event.setNumberValueTo(numberVariable, caller.numberValueOf(value as number));
  if (type === 2 && booleanVariable)
    event.setBooleanValueTo(booleanVariable, caller.booleanValueOf(value as Flag));
  if (type === 3 && stringVariable)
    event.setStringValueTo(stringVariable, caller.stringValueOf(value as string));
}
