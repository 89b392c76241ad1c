import { Component_EventEmitter } from "../components/Component_EventEmitter";
import type { Component_CommandInterpreter } from "../interpreter/Component_CommandInterpreter";
import type {
  CommonEventState,
  Component_CommonEventBehavior,
} from "../interpreter/Component_CommonEventBehavior";
import { gs } from "../namespaces";
import type { StoredCommand } from "../runtime/documents";
import type { CommonEventRecord } from "../runtime/records";
import { RecordManager } from "../services";
import { Object_Base } from "./Object_Base";

/** Events that a common event emits when it starts automatically, resumes after a stop, and ends. */
interface RunEvents {
  start: object;
  resume: object;
  finish: object;
}

/** Common event as plain data. Contains only the state of its interpreter, not the interpreter itself. */
interface CommonEventBundle {
  /** Id of the common event's record. */
  recordId: string | null;
  behavior: CommonEventState;
  /** State of the interpreter of the latest run. Missing if there is none. */
  interpreter?: object;
}

/** Common event of the game. Saved games contain the id of the event's record instead of the commands. */
export class Object_CommonEvent extends Object_Base {
  static override objectCodecBlackList = ["record", "parent"];

  record: CommonEventRecord | null = null;
  /** Id of the common event's record. */
  rid: string | null = null;
  behavior: Component_CommonEventBehavior = new gs.Component_CommonEventBehavior();
  /** Not in `components`, because the emitter needs no updates. */
  events: Component_EventEmitter<RunEvents> = new Component_EventEmitter();

  constructor(bundle?: CommonEventBundle) {
    super();
    this.events.object = this;
    this.addComponent(this.behavior);
    if (bundle) this.restore(bundle);
  }

  get commands(): StoredCommand[] | null {
    return this.record?.commands ?? null;
  }

  /** Interpreter of the current run or, until its scene ends, of the last one. */
  get interpreter(): Component_CommandInterpreter | null {
    return this.behavior.currentRun ?? this.behavior.endedCall;
  }

  override toDataBundle(): CommonEventBundle {
    const { behavior, interpreter, rid } = this;
    return { recordId: rid, behavior: behavior.toDataBundle(), interpreter: interpreter?.toDataBundle() };
  }

  /** Replaces the common event and ends its automatic run. */
  override restore({ recordId, behavior, interpreter }: CommonEventBundle): void {
    this.disposeComponents();
    this.rid = recordId;
    this.onDataBundleRestore();
    this.behavior = new gs.Component_CommonEventBehavior();
    this.addComponent(this.behavior);
    this.behavior.restore(behavior);
    if (interpreter) this.interpreter?.restore(interpreter);
  }

  override onDataBundleRestore(): void {
    if (this.rid) this.record = RecordManager.commonEvents[this.rid] ?? null;
  }
}
