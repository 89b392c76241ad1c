import type { NamedHandler } from "../engine/platform/CallBack";
import type { Object_Scene } from "../objects/Object_Scene";
import type { StoredCommand } from "../runtime/documents";
import { GameManager } from "../services";
import { Component_CommandWaits } from "./Component_CommandWaits";

/**
 * Who waits for whom. Calls lie on each other as deep as they go: only the topmost runs commands, and each end lets the
 * one beneath go on. What its commands have called ends with an interpreter. What came between them, such as the event
 * of a button, does not: it goes on upon whoever is beneath. What a timer or a drag calls makes room for its next call.
 */
export abstract class Component_CommandCalls extends Component_CommandWaits {
  isRunning = false;
  /** Runs in place of this one until it ends. */
  subInterpreter: Component_CommandCalls | null = null;
  caller: Component_CommandCalls | null = null;
  onFinish: NamedHandler | null = null;
  /** Whether no command of its caller has called it. */
  isInterruption = false;
  /** The timer, or the hotspot that is dragged, that has made this call. */
  source: { disposed?: boolean } | null = null;
  /** Whether it has not come to its first wait. */
  protected isStarting = false;
  /** Whether it carries out what the player has answered to a command: that is no interruption. */
  protected isExecutingAnswer = false;
  /** The one that is being carried out. */
  abstract command: StoredCommand | null;

  abstract start(): void;

  /** Whether it gets its turns: from its object, or in place of its caller. */
  isAlive(): boolean {
    const { caller, disposed } = this;
    return !disposed && (!caller || (caller.subInterpreter === this && caller.isAlive()));
  }

  /** What runs in place of this one, however deep the calls go. */
  innermost(): this {
    let interpreter: Component_CommandCalls = this;
    while (interpreter.subInterpreter) interpreter = interpreter.subInterpreter;
    return interpreter as this;
  }

  /** For whom it calls: what an ended interpreter has left on the stage, such as a button, calls for the scene. */
  private selfOrSceneInterpreter(): Component_CommandCalls {
    return this.isAlive() ? this : this.scene.interpreter;
  }

  /** Starts another interpreter upon whatever runs here already; it runs up to its first wait at once. */
  protected startSubInterpreter(run: Component_CommandCalls): void {
    const caller = this.selfOrSceneInterpreter().innermost();
    caller.subInterpreter = run;
    run.caller = caller;
    run.isInterruption = !caller.command && !this.isExecutingAnswer;
    run.isStarting = true;
    run.start();
    run.update();
    run.isStarting = false;
  }

  /**
   * Lets a timer or a dragged hotspot call, which may do so once more before that has ended: then the later call takes
   * the place of the earlier one.
   */
  protected replaceCall(source: object, call: () => void): void {
    const first = this.selfOrSceneInterpreter();
    let run = first.subInterpreter;
    while (run && run.source !== source) run = run.subInterpreter;
    run?.end();
    const caller = first.innermost();
    call();
    if (caller.subInterpreter) caller.subInterpreter.source = source;
  }

  /** Ends the run wherever it stands. */
  end(): void {
    if (!this.subInterpreter?.isInterruption) this.subInterpreter?.end();
    this.isRunning = false;
    this.endWaits();
    const { caller, subInterpreter: interruption } = this;
    if (caller?.subInterpreter === this) {
      caller.subInterpreter = interruption;
      if (interruption) interruption.caller = caller;
      this.subInterpreter = null;
    }
    this.onFinish?.(this);
  }

  override dispose(): void {
    super.dispose();
    this.endSubInterpreters();
  }

  /** From the top, so that none is left to go on. */
  private endSubInterpreters(): void {
    this.subInterpreter?.endSubInterpreters();
    this.subInterpreter?.end();
  }

  /** Lets the next turn go by, and counts it in no wait. */
  skipNextUpdate(): void {
    const run = this.innermost();
    const hasTurn = run.isRunning && !(run.isWaiting && run.waitCounter === 0);
    if (!hasTurn) return;
    run.isWaiting = true;
    run.waitCounter++;
  }

  /** Cuts counted waits down to the skip time, also those of everything called. */
  shortenWaits(): void {
    this.subInterpreter?.shortenWaits();
    const { skipTime } = GameManager.tempSettings;
    if (this.isForPlayer || this.waitCounter <= skipTime) return;
    this.waitCounter = skipTime;
    if (skipTime === 0) this.isWaiting = false;
  }

  /** A game that a button saves is the game before the tap: loaded, it must not open the save menu. */
  protected subInterpreterToSave(): Component_CommandCalls | null {
    const { subInterpreter: called } = this;
    return called?.isInterruption && called.isStarting ? null : called;
  }

  // The stage

  /**
   * The stage that the commands work on. What an interpreter leaves there, such as a menu of pictures, may be carried
   * into the next scene: then that is its stage. So it is for an event, which stands in no scene between two of them.
   */
  get scene(): Object_Scene {
    const own = this.ownScene();
    const scene = own && !own.disposed ? own : GameManager.scene;
    if (!scene) throw new Error("there is no scene for these commands to work on");
    return scene;
  }

  /** Whether its scene has ended: callbacks of what stood there come late, and must not touch any other scene. */
  hasSceneEnded(): boolean {
    return this.disposed || (this.ownScene() ?? GameManager.scene)?.disposed === true;
  }

  /** Whoever was called works for its caller. */
  private ownScene(): Object_Scene | null {
    return this.caller ? this.caller.ownScene() : (this.object?.scene ?? null);
  }
}
