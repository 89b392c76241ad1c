import { Object_Base } from "../src/objects/Object_Base";
import { setDataFields } from "../src/runtime/dataFields";
import type { Formula } from "../src/runtime/Formula";
import { Graphics, Input, ResourceManager, SceneManager, UIManager } from "../src/services";
import { Component_InputHandler } from "../src/ui/behaviours/Component_InputHandler";
import { registerDefinitions } from "../src/ui/definitions/registerDefinitions";
import type { UIDescriptor } from "../src/ui/framework/descriptors";
import type { Object_Text } from "../src/ui/framework/Object_Text";
import type { Object_UIElement } from "../src/ui/framework/Object_UIElement";
import { UpdateBehavior } from "../src/ui/values/enumerations";
import { openTestScreen } from "./testScreen";
import { until } from "./until";

/** Scene that contains the controls of a test. By default, their actions call methods of the scene's `behavior`. */
export let testScene: Object_Base & { preparing: boolean; behavior: object };

/** Methods that the `behavior` of every scene has. */
const defaultBehavior = {
  executeFormulas: (sender: object, formulas: Formula[]) => {
    for (const formula of formulas) formula.exec(sender);
  },
};

/**
 * Opens an empty screen with all managers, the built-in UI definitions and an empty scene. `behavior` adds methods that
 * actions of controls can call.
 */
export function openTestInterface(behavior: object = {}): void {
  openTestScreen();
  // Enable the mouse without its event listeners, because tests set the fields of `Input.Mouse` themselves.
  Input.Mouse.initialized = true;
  registerDefinitions(UIManager, { width: 1280, height: 720 });
  UIManager.setup();
  testScene = Object.assign(new Object_Base(), {
    preparing: false,
    behavior: { ...defaultBehavior, ...behavior },
  });
  testScene.addComponent(new Component_InputHandler());
  testScene.setup();
  SceneManager.scene = testScene as never;
  setDataFields(UIManager.createDataFields());
}

/** Creates a control in `testScene` and computes its layout. */
export function createControl(descriptor: UIDescriptor): Object_UIElement {
  const control = UIManager.createFromDescriptor(descriptor, testScene);
  control.ui.prepare();
  return control;
}

/** Runs one frame in the order of the game: input, controls, drawing. */
export function runFrame(): void {
  testScene.update();
  for (const object of [...testScene.subObjects] as (Object_UIElement | null)[]) {
    // Like a layout, update a control only after a change. Otherwise, a missing `needsUpdate` would stay unnoticed.
    if (!object || (object.updateBehavior === UpdateBehavior.NORMAL && !object.needsUpdate)) continue;
    object.needsUpdate = false;
    object.update();
  }
  Graphics.update();
  Graphics.frameCount++;
  Input.update();
}

/** Runs four frames, so that changed texts and layouts reach their final size and position. */
export function settleLayout(): void {
  for (let frame = 0; frame < 4; frame++) runFrame();
}

/** Returns the visible control that shows `text`, or the last one if there are several. */
export function findControlByText(text: string, root: Object_UIElement): Object_UIElement {
  const found: Object_UIElement[] = [];
  const collectMatches = (control: Object_UIElement): void => {
    if (!control.visible) return;
    if ((control as unknown as Object_Text).text === text) found.push(control);
    for (const child of control.subObjects) collectMatches(child as Object_UIElement);
  };
  collectMatches(root);
  const last = found.at(-1);
  if (!last) throw new Error(`no control shows "${text}"`);
  return last;
}

/** Returns the centre of the control that shows `text`, in screen coordinates. */
export function centerOfText(text: string, root: Object_UIElement): [number, number] {
  const { dstRect, origin } = findControlByText(text, root);
  return [origin.x + dstRect.x + dstRect.width / 2, origin.y + dstRect.y + dstRect.height / 2];
}

/** Runs a frame with the left mouse button, or a finger, held down at a point of the screen. */
export function holdPointer(x: number, y: number): void {
  const { Mouse } = Input;
  Object.assign(Mouse, { x, y, moved: true, buttonDown: true });
  Mouse.buttons[Mouse.LEFT] = 1;
  runFrame();
}

/** Runs the frame in which the left mouse button, or the finger, is released. */
export function releasePointer(): void {
  const { Mouse } = Input;
  Mouse.buttonUp = true;
  Mouse.buttons[Mouse.LEFT] = 2;
  runFrame();
}

export function tap(x: number, y: number): void {
  holdPointer(x, y);
  releasePointer();
}

/** Drags from one point to another, and pauses before the release, so that a list does not keep gliding. */
export function drag(from: [number, number], to: [number, number]): void {
  moveHeldPointer(from, to);
  for (let frame = 0; frame < 5; frame++) holdPointer(...to);
  releasePointer();
  runFrame();
}

/** Drags from one point to another, and releases while still moving, so that a list keeps gliding. */
export function flick(from: [number, number], to: [number, number]): void {
  moveHeldPointer(from, to);
  releasePointer();
}

function moveHeldPointer(from: [number, number], to: [number, number]): void {
  const steps = 4;
  for (let step = 0; step <= steps; step++) {
    const [x, y] = from.map((start, axis) => start + ((to[axis] - start) * step) / steps);
    holdPointer(x, y);
  }
}

/** Waits until all requested pictures and other resources have loaded or failed. */
export async function waitForResources(): Promise<void> {
  await until(() => {
    ResourceManager.update();
    return ResourceManager.resourcesLoaded;
  });
}
