import type { NamedHandler } from "../engine/platform/CallBack";
import type { Object_Scene } from "../objects/Object_Scene";
import type { StoredCommand } from "../runtime/documents";
import { GameManager } from "../services";
import { Component_CommandWaits } from "./Component_CommandWaits";

/**
 * Call stack of interpreters. Only the innermost interpreter runs commands; when it ends, its caller resumes. Ending an
 * interpreter also ends the calls by its commands, but not the calls by event handlers, such as a button's.
 */
export abstract class Component_CommandCalls extends Component_CommandWaits {
  isRunning = false;
  /** Interpreter that this interpreter has called and waits for. */
  subInterpreter: Component_CommandCalls | null = null;
  caller: Component_CommandCalls | null = null;
  onFinish: NamedHandler | null = null;
  /** Whether this interpreter was called by an event handler, such as a button's, instead of a command. */
  isInterruption = false;
  /** The timer or dragged hotspot that has called this interpreter; null for all other calls. */
  source: { disposed?: boolean } | null = null;
  /** Whether this interpreter is still running its first commands, up to the first wait. */
  protected isStarting = false;
  /** Whether the action of the selected answer is running. Calls by this action count as calls by a command. */
  protected isExecutingAnswer = false;
  /** The running command; `null` between commands. */
  abstract command: StoredCommand | null;

  abstract start(): void;

  /** Whether the commands wait, also for a call. Writing starts or ends only the interpreter's own wait. */
  get isWaiting(): boolean {
    return this.isPaused || this.subInterpreter !== null;
  }

  set isWaiting(isWaiting: boolean) {
    this.isPaused = isWaiting;
  }

  /** Whether this interpreter still gets updates, from its object or from its caller. */
  isAlive(): boolean {
    const { caller, disposed } = this;
    return !disposed && (!caller || (caller.subInterpreter === this && caller.isAlive()));
  }

  /** Returns the last interpreter of the call stack, the one that runs commands. */
  innermost(): this {
    let interpreter: Component_CommandCalls = this;
    while (interpreter.subInterpreter) interpreter = interpreter.subInterpreter;
    return interpreter as this;
  }

  /**
   * Returns this interpreter or, after its end, the scene's interpreter, so that remaining buttons can still call
   * common events.
   */
  private selfOrSceneInterpreter(): Component_CommandCalls {
    return this.isAlive() ? this : this.scene.interpreter;
  }

  /** Puts an interpreter on top of the call stack and runs it up to its first wait. */
  protected startSubInterpreter(called: Component_CommandCalls): void {
    const caller = this.selfOrSceneInterpreter().innermost();
    caller.subInterpreter = called;
    called.caller = caller;
    called.isInterruption = !caller.command && !this.isExecutingAnswer;
    called.isStarting = true;
    called.start();
    called.update();
    called.isStarting = false;
  }

  /** Runs `call` for `source`, a timer or a dragged hotspot. First ends the previous call of the same source. */
  protected replaceCall(source: object, call: () => void): void {
    const first = this.selfOrSceneInterpreter();
    let lastCall = first.subInterpreter;
    while (lastCall && lastCall.source !== source) lastCall = lastCall.subInterpreter;
    lastCall?.end();
    const caller = first.innermost();
    call();
    if (caller.subInterpreter) caller.subInterpreter.source = source;
  }

  /**
   * Ends this interpreter and any call by its command. A call by an event handler continues, and later returns to this
   * interpreter's caller.
   */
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

  /** Ends all called interpreters, the innermost first, so that none resumes. */
  private endSubInterpreters(): void {
    this.subInterpreter?.endSubInterpreters();
    this.subInterpreter?.end();
  }

  /** Delays the next command by one frame. A timed wait becomes one frame longer. */
  skipNextUpdate(): void {
    const innermost = this.innermost();
    const isIdle = innermost.isPaused && innermost.waitCounter === 0;
    if (!innermost.isRunning || isIdle) return;
    innermost.isPaused = true;
    innermost.waitCounter++;
  }

  /**
   * Shortens the timed waits of the whole call stack to `skipTime`, except waits that give the player time to decide.
   */
  shortenWaits(): void {
    this.subInterpreter?.shortenWaits();
    const { skipTime } = GameManager.tempSettings;
    if (this.isForPlayer || this.waitCounter <= skipTime) return;
    this.waitCounter = skipTime;
    if (skipTime === 0) this.isPaused = false;
  }

  /**
   * Returns the called interpreter for a saved game, or null if a save button has just called it, since a loaded game
   * must not repeat the call.
   */
  protected subInterpreterToSave(): Component_CommandCalls | null {
    const { subInterpreter: called } = this;
    return called?.isInterruption && called.isStarting ? null : called;
  }

  /**
   * Scene on which the commands act: the scene of the interpreter's object or, if that scene has ended, the current
   * one.
   */
  get scene(): Object_Scene {
    const own = this.ownScene();
    const scene = own && !own.disposed ? own : GameManager.scene;
    if (!scene) throw new Error("there is no scene for these commands to work on");
    return scene;
  }

  /**
   * Whether the interpreter or its scene was disposed. Late callbacks of objects in that scene must not change the next
   * scene.
   */
  hasSceneEnded(): boolean {
    return this.disposed || (this.ownScene() ?? GameManager.scene)?.disposed === true;
  }

  /** Scene of the interpreter's object. A called interpreter uses the scene of its caller. */
  ownScene(): Object_Scene | null {
    return this.caller ? this.caller.ownScene() : (this.object?.scene ?? null);
  }
}
