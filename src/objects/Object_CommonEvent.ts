import { Component_EventEmitter } from "../components/Component_EventEmitter";
import type { Component_CommandInterpreter } from "../interpreter/Component_CommandInterpreter";
import type { Component_CommonEventBehavior } from "../interpreter/Component_CommonEventBehavior";
import { gs } from "../namespaces";
import type { StoredCommand } from "../runtime/documents";
import type { CommonEventRecord } from "../runtime/records";
import { RecordManager } from "../services";
import { Object_Base } from "./Object_Base";

/** An event begins to run, goes on after it was stopped, or has come to its end. */
interface RunEvents {
  start: object;
  resume: object;
  finish: object;
}

/** A common event while the game runs. A saved game names its record and finds it again. */
export class Object_CommonEvent extends Object_Base {
  static override objectCodecBlackList = ["record", "parent"];

  record: CommonEventRecord | null = null;
  /** Id of the record. */
  rid: string | null = null;
  behavior: Component_CommonEventBehavior = new gs.Component_CommonEventBehavior();
  /** It is not a component. */
  events: Component_EventEmitter<RunEvents> = new Component_EventEmitter();

  constructor(bundle?: object) {
    super();
    this.events.object = this;
    this.addComponent(this.behavior);
    if (bundle) this.restore(bundle);
  }

  get commands(): StoredCommand[] | null {
    return this.record?.commands ?? null;
  }

  /** Of its latest call, else of the event that runs by itself. */
  get interpreter(): Component_CommandInterpreter | null {
    const { automaticRun, calls } = this.behavior;
    return calls.at(-1) ?? automaticRun;
  }

  /** Without the runs that somebody waits for: he would be in the bundle, with the scene that he stands in. */
  override toDataBundle(): object {
    const { behavior } = this;
    const { calls } = behavior;
    behavior.calls = calls.filter(({ caller }) => !caller);
    try {
      return super.toDataBundle();
    } finally {
      behavior.calls = calls;
    }
  }

  override onDataBundleRestore(): void {
    if (this.rid) this.record = RecordManager.commonEvents[this.rid] ?? null;
  }
}
