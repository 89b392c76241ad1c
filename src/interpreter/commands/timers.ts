/*
 * Controls the interval timers of a scene, which commands address by number. Starting creates a
 * missing timer, swaps its action and sets the interval before the timer runs. Stopping and
 * pausing share one function.
 */
import { DEFAULT_DOMAIN } from "../../components/Component_DomainContainer";
import { CallBack } from "../../engine/platform/CallBack";
import { gs } from "../../namespaces";
import type { Object_IntervalTimer } from "../../objects/Object_IntervalTimer";
import type { CommandAction } from "../../runtime/commandAction";
import type { Command } from "../Command";
import type { Value } from "../Component_CommandValues";

interface TimerParams {
  number: Value<number>;
}

interface StartTimerParams extends TimerParams {
  interval: Value<number>;
  action: { type: number; data: Omit<CommandAction, "type"> };
}

/** Starts a timer that repeatedly jumps to a label or calls a common event. A new action replaces the previous one. */
function commandStartTimer(this: Command<StartTimerParams>): void {
  const { interpreter, params } = this;
  const { scene } = interpreter;
  const number = interpreter.numberValueOf(params.number);
  if (!scene.timers[number]) scene.timerContainer.put(DEFAULT_DOMAIN, number, new gs.Object_IntervalTimer());
  const { events, behavior } = scene.timers[number]!;
  // `type` comes last, so it wins over a `type` inside the data.
  const action: CommandAction = { ...params.action.data, type: params.action.type };
  // Without this removal, a restarted timer would also perform its earlier action. A type above 1
  // adds no new handler, so the timer then runs without an action.
  events.offByMethod("elapsed", "onTimerElapsed");
  if (action.type <= 1) events.on("elapsed", CallBack("onTimerElapsed", scene.interpreter, action));
  behavior.interval = interpreter.durationValueOf(params.interval);
  behavior.start();
}

/**
 * Without a timer of that number the result is empty, and pausing or resuming does nothing.
 */
function findTimer({ interpreter, params }: Command<TimerParams>): Object_IntervalTimer | null | undefined {
  return interpreter.scene.timers[interpreter.numberValueOf(params.number)];
}

function commandPauseTimer(this: Command<TimerParams>): void {
  findTimer(this)?.behavior.pause();
}

function commandResumeTimer(this: Command<TimerParams>): void {
  findTimer(this)?.behavior.resume();
}

export const timerCommands = {
  "gs.StartTimer": commandStartTimer,
  "gs.PauseTimer": commandPauseTimer,
  "gs.StopTimer": commandPauseTimer,
  "gs.ResumeTimer": commandResumeTimer,
};
