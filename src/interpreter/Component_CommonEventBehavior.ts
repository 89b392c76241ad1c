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

/**
 * Arguments of a call, in the order of the common event's declared parameters. Each is a value or the variable that
 * holds it.
 */
export interface CallParameters {
  values?: readonly unknown[];
}

/** State of a common event's behaviour as plain data. */
export interface CommonEventState {
  initialized: boolean;
  readyToStart: boolean;
}

/** Number of local variable sets per common event. Its calls reuse them in turn, to keep saved games small. */
const CONTEXT_COUNT = 50;

/**
 * Runs a common event, either automatically while its condition holds or when it is called. Each call usually has its
 * own interpreter, so an event may call itself. Each call also has its own local variables, unless the event is marked
 * as a single instance.
 */
export class Component_CommonEventBehavior extends Component<Object_CommonEvent> {
  /** Interpreters of unfinished calls, oldest first. */
  calls: Component_CommandInterpreter[] = [];
  /** Interpreter of a common event that starts automatically. */
  automaticRun: Component_CommandInterpreter | null = null;
  /** Interpreter of the call that has ended last. Listeners to "finish" can read its variables. */
  endedCall: Component_CommandInterpreter | null = null;
  /** Parameters of the latest automatic run. */
  startParameters: CallParameters | null = null;
  /** Unused, because automatic runs start immediately. */
  readyToStart = false;

  /** Saves only the calls that were made in the saved scene, since all scenes share the common event. */
  static toDataBundle(
    behavior: Component_CommonEventBehavior,
    context: ObjectCodecContext,
  ): Record<string, unknown> {
    const calls = behavior.calls.filter(({ scene }) => context.indexOf(scene) !== undefined);
    return ObjectCodec.encodeProperties({ ...behavior, calls }, context, ["endedCall"]);
  }

  /** All interpreters of the event, called and automatic. */
  get interpreters(): Component_CommandInterpreter[] {
    return this.automaticRun ? [...this.calls, this.automaticRun] : this.calls;
  }

  /** Whether the event has been updated or called. */
  get initialized(): boolean {
    return this.isSetup;
  }

  /** Number of the set of local variables that the next call uses, unless another call still uses this set. */
  get callDepth(): number {
    return GameManager.variableStore.nextContexts[this.object.rid ?? ""] ?? 0;
  }

  /** Creates the interpreter of an automatic common event. */
  override setup(): void {
    super.setup();
    this.ensureAutomaticRun();
  }

  override toDataBundle(): CommonEventState {
    const { initialized, readyToStart } = this;
    return { initialized, readyToStart };
  }

  override restore({ initialized, readyToStart }: CommonEventState): void {
    this.setup();
    this.isSetup = initialized;
    this.readyToStart = readyToStart;
  }

  /** Does nothing; extensions can replace this method. */
  erase(): void {}

  /** Interpreter of the latest unfinished call or, without calls, of the automatic run. */
  get currentRun(): Component_CommandInterpreter | null {
    return this.calls.at(-1) ?? this.automaticRun;
  }

  /** Replaces the common event's object in `GameManager` with the object from the saved game. */
  override onDataBundleRestore(): void {
    const { object } = this;
    const record = RecordManager.commonEvents[object.rid ?? ""] ?? null;
    // Remove calls that no saved interpreter continues, such as the call by the button that saved the game.
    this.calls = this.calls.filter((run) => run.isAlive());
    for (const run of this.interpreters) run.context.owner = record;
    const { commonEvents } = GameManager;
    const index = commonEvents.findIndex(({ rid }) => rid === object.rid);
    if (index >= 0) Object.assign(commonEvents, { [index]: object, [object.rid ?? ""]: object });
  }

  override update(): void {
    if (!this.isSetup) this.setup();
    if (!this.automaticRun?.isRunning) this.restart();
  }

  /** Starts an automatic common event with these parameters, unless it is already running. */
  start(parameters?: CallParameters | null): void {
    const run = this.ensureAutomaticRun();
    if (!run || run.isRunning) return;
    this.startParameters = parameters ?? null;
    passParameters(this.object, run, parameters);
    run.start();
    this.object.events.emit("start", this);
  }

  /** Starts an automatic common event if its condition holds and the event is not running. */
  restart(): void {
    const run = this.ensureAutomaticRun();
    const { conditionEnabled, conditionSwitch } = this.object.record ?? {};
    if (run && (!conditionEnabled || run.booleanValueOf(conditionSwitch))) this.start();
  }

  /** Returns the interpreter of an automatic common event and creates it if necessary; `null` for other events. */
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

  /** Notifies the scene that the event has ended, so that the scene's own commands resume. */
  onAutomaticRunFinish(): void {
    this.object.events.emit("finish", this);
  }

  /**
   * Prepares a call and returns its interpreter for the caller to run. Returns `null` if the event has no commands or
   * is parallel; a parallel event starts immediately.
   */
  call(
    parameters?: CallParameters | null,
    settings?: InterpreterSettings | null,
    callerContext?: VariableContext | null,
  ): Component_CommandInterpreter | null {
    const { record } = this.object;
    if (!record?.commands) return null;
    if (!this.isSetup) this.setup();
    // A parallel event with a single instance restarts its interpreter instead of creating another one.
    const running = record.parallel && record.singleInstance ? this.currentRun : null;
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

  /** Disposes stopped earlier calls of a parallel common event, since `resume` only continues the latest call. */
  private disposeStoppedRuns(): void {
    if (!this.object.record?.parallel) return;
    for (const run of this.calls.slice(0, -1)) {
      if (run.innermost().isRunning) continue;
      // Avoid a second "finish" event: `stop` has already emitted one.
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

  /**
   * Returns the id of the next free set of local variables. Sets of recently ended calls are not reused yet, since
   * buttons may still refer to them.
   */
  private reserveContextId({ index }: CommonEventRecord): string {
    const { nextContexts } = GameManager.variableStore;
    const isTaken = (id: string): boolean => this.calls.some(({ context }) => context.id === id);
    let number = this.callDepth;
    while (isTaken(`${index}_${number}`)) number++;
    nextContexts[index] = (number + 1) % CONTEXT_COUNT;
    return `${index}_${number}`;
  }

  onCallFinish(run: Component_CommandInterpreter): void {
    this.endedCall = run.hasSceneEnded() ? null : run;
    this.disposeRun(run);
    this.object.events.emit("finish", this);
  }

  /** Ends the latest call. A parallel common event is only paused, and an automatic event restarts. */
  stop(): void {
    const run = this.currentRun;
    if (run?.caller) run.end();
    else if (run) {
      run.stop();
      closeQuestions(run);
      this.object.events.emit("finish", this);
    }
  }

  /** Resumes a parallel common event that `stop` has paused. */
  resume(): void {
    const run = this.currentRun;
    if (!run) return;
    if (!run.isRunning) {
      run.resume();
      openQuestions(run);
    }
    this.object.events.emit("start", this);
    this.object.events.emit("resume", this);
  }
}

/** Copies the caller's values to the common event's local variables. A missing value leaves its variable unchanged. */
function passParameters(
  { record }: Object_CommonEvent,
  event: Component_CommandInterpreter,
  parameters?: CallParameters | null,
  callerContext?: VariableContext | null,
): void {
  const { variableStore } = GameManager;
  record?.parameters?.forEach(({ type, numberVariable, booleanVariable, stringVariable }, index) => {
    const value = parameters?.values?.[index];
    if (value === null || value === undefined) return;
    if (type === 1 && numberVariable)
      event.setNumberValueTo(numberVariable, variableStore.numberValueOf(value as number, callerContext));
    if (type === 2 && booleanVariable)
      event.setBooleanValueTo(booleanVariable, variableStore.booleanValueOf(value, callerContext));
    if (type === 3 && stringVariable)
      event.setStringValueTo(stringVariable, variableStore.stringValueOf(value as string, callerContext));
  });
}
