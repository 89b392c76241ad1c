import type { Press } from "../../components/Press";
import type { VariableReference } from "../../runtime/VariableStore";
import { Graphics, Input } from "../../services";
import type { Command } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";

// States of a key or a button.
const UP = 0;
const DOWN = 1;
const RELEASED = 2;

// Numbers that stand for a whole device. Those above them are keys by their code, raised by `KEY_OFFSET`.
const ANY_KEY = 100;
const ANY_BUTTON = 101;
const ANYTHING = 102;
const KEY_OFFSET = 100;

const isDevice = (number: number): boolean => number >= ANY_KEY && number <= ANYTHING;

/** Whether anything on a device went down, or up, in this frame. */
function hasDeviceEvent(device: number, state: number): boolean {
  const { keyDown, keyUp, Mouse } = Input;
  const keys = device !== ANY_BUTTON && (state === DOWN ? keyDown : keyUp);
  const buttons = device !== ANY_KEY && (state === DOWN ? Mouse.buttonDown : Mouse.buttonUp);
  return keys || buttons;
}

/** Of a whole device; going up counts for more than going down. */
const anyButtonState = (device: number): number =>
  [RELEASED, DOWN].find((state) => hasDeviceEvent(device, state)) ?? UP;

/** By the number that a command stores for them. */
const inputValues: Record<number, () => number | undefined> = {
  0: () => Input.keys[Input.A],
  1: () => Input.keys[Input.B],
  2: () => Input.keys[Input.X],
  3: () => Input.keys[Input.Y],
  4: () => Input.keys[Input.L],
  5: () => Input.keys[Input.R],
  6: () => Input.keys[Input.START],
  7: () => Input.keys[Input.SELECT],
  8: () => Input.Mouse.x,
  9: () => Input.Mouse.y,
  10: () => Input.Mouse.wheel,
  11: () => Input.Mouse.buttons[Input.Mouse.LEFT],
  12: () => Input.Mouse.buttons[Input.Mouse.RIGHT],
  13: () => Input.Mouse.buttons[Input.Mouse.MIDDLE],
};

/** Stores what a key, a button or the pointer does just now; 0 for an unknown field. */
function commandGetInputData(this: Command<{ field: number; targetVariable: VariableReference }>): void {
  const { field, targetVariable } = this.params;
  const state = isDevice(field)
    ? anyButtonState(field)
    : (inputValues[field]?.() ?? Input.keys[field - KEY_OFFSET]);
  this.interpreter.setNumberValueTo(targetVariable, state ?? 0);
}

/** What an interpreter waits for. A saved game keeps it, and listens again once it is loaded. */
export interface AwaitedInput {
  /** 1 to 3 is a button of the mouse, 100 to 102 a device, anything else a key by its code, raised or not. */
  key: number;
  state: number;
  resume: () => void;
  /** The frame in which the waiting began. */
  since?: number;
}

interface WaitForInputParams {
  key: Value<number>;
  state: number;
}

/** Waits until a key or a button gets into a state. */
function commandWaitForInput(this: Command<WaitForInputParams>): void {
  const { interpreter, params } = this;
  if (interpreter.isSkippingPreview()) return;
  const key = interpreter.numberValueOf(params.key);
  const { frameCount: since } = Graphics;
  interpreter.waitingFor.input = { key, state: params.state, resume: interpreter.waitForCallback(), since };
  resumeOnInput(interpreter);
}

/**
 * Lets an interpreter go on as soon as the input comes that it waits for. A press that is meant for something on the
 * screen, or for whatever has come over the scene since, is not.
 */
export function resumeOnInput(interpreter: Component_CommandInterpreter): void {
  const { listeners, object } = interpreter;
  const { input } = interpreter.waitingFor;
  if (!input) return;
  const onInput = ({ press }: { press?: Press | null }): void => {
    // A jump may have ended the wait.
    const isOver = interpreter.waitingFor.input !== input;
    if (!isOver && (press?.isFreeFor(input.since ?? 0) === false || !isInputInState(input))) return;
    listeners.stop();
    if (isOver) return;
    input.resume();
  };
  listeners.listen(object, { mouseDown: onInput, mouseUp: onInput, keyDown: onInput, keyUp: onInput });
}

function isInputInState({ key, state }: AwaitedInput): boolean {
  if (isDevice(key)) return state !== UP && hasDeviceEvent(key, state);
  if (Input.Mouse.isButton(key)) return Input.Mouse.buttons[key] === state;
  return Input.keys[key > KEY_OFFSET ? key - KEY_OFFSET : key] === state;
}

export const inputStateCommands = {
  "gs.GetInputData": commandGetInputData,
  "gs.WaitForInput": commandWaitForInput,
};
