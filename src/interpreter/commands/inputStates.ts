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

// Numbers that stand for all keys, all mouse buttons, or both. Higher numbers are key codes plus `KEY_OFFSET`.
const ANY_KEY = 100;
const ANY_BUTTON = 101;
const ANYTHING = 102;
const KEY_OFFSET = 100;

const isDevice = (number: number): boolean => number >= ANY_KEY && number <= ANYTHING;

/** Whether a key or button of a device was pressed (`DOWN`) or released (`RELEASED`) in this frame. */
function hasDeviceEvent(device: number, state: number): boolean {
  const { keyDown, keyUp, Mouse } = Input;
  const keys = device !== ANY_BUTTON && (state === DOWN ? keyDown : keyUp);
  const buttons = device !== ANY_KEY && (state === DOWN ? Mouse.buttonDown : Mouse.buttonUp);
  return keys || buttons;
}

/** Returns the combined state of a device's keys or buttons. A release takes precedence over a press. */
const anyButtonState = (device: number): number =>
  [RELEASED, DOWN].find((state) => hasDeviceEvent(device, state)) ?? UP;

/** Functions that read an input value, by field number. */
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

/** Stores the current state of a key, a button or the pointer in a variable; 0 for an unknown field. */
function commandGetInputData(this: Command<{ field: number; targetVariable: VariableReference }>): void {
  const { field, targetVariable } = this.params;
  const state = isDevice(field)
    ? anyButtonState(field)
    : (inputValues[field]?.() ?? Input.keys[field - KEY_OFFSET]);
  this.interpreter.setNumberValueTo(targetVariable, state ?? 0);
}

/** Key or button that an interpreter waits for. Saved, so that a loaded game continues to wait. */
export interface AwaitedInput {
  /**
   * 1 to 3: a mouse button. 100: any key. 101: any mouse button. 102: any key or mouse button. Above 102: a key code
   * plus 100. Other numbers: a key code.
   */
  key: number;
  state: number;
  resume: () => void;
  /** Frame in which the wait began. */
  since?: number;
}

interface WaitForInputParams {
  key: Value<number>;
  state: number;
}

/** Pauses the commands until a key or button has the given state. */
function commandWaitForInput(this: Command<WaitForInputParams>): void {
  const { interpreter, params } = this;
  if (interpreter.isSkippingPreview()) return;
  const key = interpreter.numberValueOf(params.key);
  const { frameCount: since } = Graphics;
  interpreter.waitingFor.input = { key, state: params.state, resume: interpreter.waitForCallback(), since };
  resumeOnInput(interpreter);
}

/**
 * Listens for the input that an interpreter waits for, and then resumes the interpreter. Ignores presses to which an
 * object reacts, presses on screens that have opened since the wait began, and all input while a menu covers the scene.
 */
export function resumeOnInput(interpreter: Component_CommandInterpreter): void {
  const { listeners, object } = interpreter;
  const { input } = interpreter.waitingFor;
  if (!input) return;
  const onInput = ({ press }: { press?: Press | null }): void => {
    // A jump may have ended the wait without removing the listeners.
    const isOver = interpreter.waitingFor.input !== input;
    // Read the scene now, because a parallel common event continues in the menu that covers its scene.
    const isForOther = !interpreter.scene.visible || press?.isFreeFor(input.since ?? 0) === false;
    if (!isOver && (isForOther || !isInputInState(input))) return;
    listeners.stop();
    if (isOver) return;
    input.resume();
  };
  listeners.replaceHandlers(object, { keyDown: onInput, keyUp: onInput });
  // With priority 1, panels and buttons cannot stop the events. `isFreeFor` decides which presses count.
  listeners.addHandlers(object, { mouseDown: onInput, mouseUp: onInput }, 1);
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
