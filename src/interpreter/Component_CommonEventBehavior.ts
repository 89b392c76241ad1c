import { Component } from "../components/Component";
import { CallBack } from "../engine/platform/CallBack";
import { ObjectCodec } from "../engine/platform/ObjectCodec";
import type { ObjectCodecContext } from "../engine/platform/ObjectCodecContext";
import { gs } from "../namespaces";
import type { Object_CommonEvent } from "../objects/Object_CommonEvent";
import { isAutomatic } from "../runtime/commonEvents";
import type { CommonEventRecord } from "../runtime/records";
import type { VariableContext } from "../runtime/VariableStore";
import { GameManager, RecordManager } from "../services";
import type { Component_CommandInterpreter } from "./Component_CommandInterpreter";
import type { InterpreterSettings } from "./Component_CommandMessages";
import { closeQuestions, openQuestions } from "./commands/questions";

/** Plain values and variables, in the order in which the event declares its parameters. */
export interface CallParameters {
  values?: readonly unknown[];
}

/** So many calls later, a set of local variables is used again: all of them stay in the saved games. */
const CONTEXT_COUNT = 50;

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

  /** All scenes share the event, and a saved game holds one of them: the calls of all others stay behind. */
  static toDataBundle(
    behavior: Component_CommonEventBehavior,
    context: ObjectCodecContext,
  ): Record<string, unknown> {
    const calls = behavior.calls.filter(({ scene }) => context.indexOf(scene) !== undefined);
    return ObjectCodec.encodeProperties({ ...behavior, calls }, context);
  }

  /** All of them, whoever has begun them. */
  get interpreters(): Component_CommandInterpreter[] {
    return this.automaticRun ? [...this.calls, this.automaticRun] : this.calls;
  }

  /** The restored event takes the place of the one that was made when the game started. */
  override onDataBundleRestore(): void {
    const { object } = this;
    const record = RecordManager.commonEvents[object.rid ?? ""] ?? null;
    // Without one that saved the game while it began: the game was saved as it was before.
    this.calls = this.calls.filter((run) => run.isAlive());
    for (const run of this.interpreters) run.context.owner = record;
    const { commonEvents } = GameManager;
    const place = commonEvents.findIndex(({ rid }) => rid === object.rid);
    if (place >= 0) Object.assign(commonEvents, { [place]: object, [object.rid ?? ""]: object });
  }

  override update(): void {
    if (!this.automaticRun?.isRunning) this.restart();
  }

  /** Lets an event that starts by itself begin, with these values. One that is running just goes on. */
  start(parameters?: CallParameters | null): void {
    const run = this.ensureAutomaticRun();
    if (!run || run.isRunning) return;
    passParameters(this.object, run, parameters);
    run.start();
    this.object.events.emit("start", this);
  }

  /** The same only while its condition holds. */
  restart(): void {
    const run = this.ensureAutomaticRun();
    const { conditionEnabled, conditionSwitch } = this.object.record ?? {};
    if (run && (!conditionEnabled || run.booleanValueOf(conditionSwitch))) this.start();
  }

  /** Made when it is first needed; an event that has to be called has none. */
  private ensureAutomaticRun(): Component_CommandInterpreter | null {
    const { object } = this;
    const { record } = object;
    if (this.automaticRun || !record || !isAutomatic(record)) return this.automaticRun;
    const run = this.createInterpreter(record, record.index);
    if (!record.parallel) run.onFinish = CallBack("onAutomaticRunFinish", this);
    object.addComponent(run);
    this.automaticRun = run;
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
    parameters?: CallParameters | null,
    settings?: InterpreterSettings | null,
    callerContext?: VariableContext | null,
  ): Component_CommandInterpreter | null {
    const { record } = this.object;
    if (!record?.commands) return null;
    // What runs beside its callers, and only once, begins anew.
    const running = record.parallel && record.singleInstance ? this.object.interpreter : null;
    const run = running ?? this.createCallInterpreter(record);
    passParameters(this.object, run, parameters, callerContext);
    if (settings) run.settings = settings;
    if (!record.parallel) return run;
    run.start();
    this.object.addComponent(run);
    return null;
  }

  private createCallInterpreter(record: CommonEventRecord): Component_CommandInterpreter {
    const run = this.createInterpreter(
      record,
      record.singleInstance ? record.index : this.reserveContextId(record),
    );
    if (!record.singleInstance) GameManager.variableStore.clearLocalVariables(run.context, 0);
    run.onFinish = CallBack("onCallFinish", this);
    this.calls.push(run);
    this.disposeStoppedRuns();
    return run;
  }

  /** Of the runs beside the scene that were stopped, only the latest can go on again. What one has called still runs. */
  private disposeStoppedRuns(): void {
    if (!this.object.record?.parallel) return;
    for (const run of this.calls.slice(0, -1)) {
      if (run.innermost().isRunning) continue;
      // That it is over was told when it was stopped.
      run.onFinish = null;
      run.end();
      this.disposeRun(run);
    }
  }

  private disposeRun(run: Component_CommandInterpreter): void {
    run.dispose();
    this.calls = this.calls.filter((call) => call !== run);
  }

  private createInterpreter(record: CommonEventRecord, contextId: string): Component_CommandInterpreter {
    const run = new gs.Component_CommandInterpreter();
    run.object = this.object;
    run.context.set(contextId, record);
    return run;
  }

  /** A set of local variables that no running call works with, nor what one of the last calls has left on the stage. */
  private reserveContextId({ index }: CommonEventRecord): string {
    const { nextContexts } = GameManager.variableStore;
    const isTaken = (id: string): boolean => this.calls.some(({ context }) => context.id === id);
    let number = nextContexts[index] ?? 0;
    while (isTaken(`${index}_${number}`)) number++;
    nextContexts[index] = (number + 1) % CONTEXT_COUNT;
    return `${index}_${number}`;
  }

  onCallFinish(run: Component_CommandInterpreter): void {
    this.disposeRun(run);
    this.object.events.emit("finish", this);
  }

  /** Ends the latest call; a run beside the scene stands still, and an automatic one then begins anew. */
  stop(): void {
    const run = this.object.interpreter;
    if (run?.caller) run.end();
    else if (run) {
      run.stop();
      closeQuestions(run);
      this.object.events.emit("finish", this);
    }
  }

  /** Lets a run that was stopped go on. */
  resume(): void {
    const { interpreter } = this.object;
    if (!interpreter) return;
    if (!interpreter.isRunning) {
      interpreter.resume();
      openQuestions(interpreter);
    }
    this.object.events.emit("start", this);
    this.object.events.emit("resume", this);
  }
}

/** Reads each value with the caller's variables and stores it in the event's own; a missing one leaves that as it is. */
function passParameters(
  { record }: Object_CommonEvent,
  event: Component_CommandInterpreter,
  parameters?: CallParameters | null,
  callerContext?: VariableContext | null,
): void {
  const { variableStore } = GameManager;
  record?.parameters?.forEach(({ type, numberVariable, booleanVariable, stringVariable }, place) => {
    const value = parameters?.values?.[place];
    if (value === null || value === undefined) return;
    if (type === 1 && numberVariable)
      event.setNumberValueTo(numberVariable, variableStore.numberValueOf(value as number, callerContext));
    if (type === 2 && booleanVariable)
      event.setBooleanValueTo(booleanVariable, variableStore.booleanValueOf(value, callerContext));
    if (type === 3 && stringVariable)
      event.setStringValueTo(stringVariable, variableStore.stringValueOf(value as string, callerContext));
  });
}
