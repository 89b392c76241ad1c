import { Object_Base } from "../src/objects/Object_Base";
import { setDataFields } from "../src/runtime/dataFields";
import type { Formula } from "../src/runtime/Formula";
import { Graphics, Input, ResourceManager, SceneManager, UIManager } from "../src/services";
import { Component_InputHandler } from "../src/ui/behaviours/Component_InputHandler";
import { registerDefinitions } from "../src/ui/definitions/registerDefinitions";
import type { UIDescriptor } from "../src/ui/framework/descriptors";
import type { Object_Text } from "../src/ui/framework/Object_Text";
import type { Object_UIElement } from "../src/ui/framework/Object_UIElement";
import { openTestScreen } from "./testScreen";

/** The scene that controls of a test stand in; its behaviour is what their actions call. */
export let testScene: Object_Base & { preparing: boolean; behavior: object };

/** The scene runs formulas by itself, as every scene does. */
const defaultBehavior = {
  executeFormulas: (sender: object, formulas: Formula[]) => {
    for (const formula of formulas) formula.exec(sender);
  },
};

/** Opens an empty screen with all managers, the built-in definitions and a scene, but without a game. */
export function openTestInterface(behavior: object = {}): void {
  openTestScreen();
  // Tests move the pointer themselves.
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

/** Builds a control under the scene and lays it out. */
export function createControl(descriptor: UIDescriptor): Object_UIElement {
  const control = UIManager.createFromDescriptor(descriptor, testScene);
  control.ui.prepare();
  return control;
}

/** Runs a frame as the game does: input, controls, drawing. */
export function runFrame(): void {
  testScene.update();
  for (const object of [...testScene.subObjects]) object?.update();
  Graphics.update();
  Graphics.frameCount++;
  Input.update();
}

/** Runs frames until texts and layouts have settled. */
export function settleLayout(): void {
  for (let frame = 0; frame < 4; frame++) runFrame();
}

/** The visible control that shows a text; the last one of several. */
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

/** The centre of the control that shows a text; the last one when there are several. */
export function centerOfText(text: string, root: Object_UIElement): [number, number] {
  const { dstRect, origin } = findControlByText(text, root);
  return [origin.x + dstRect.x + dstRect.width / 2, origin.y + dstRect.y + dstRect.height / 2];
}

/** Runs a frame with the left button, or a finger, held down at a point of the screen. */
export function holdPointer(x: number, y: number): void {
  const { Mouse } = Input;
  Object.assign(Mouse, { x, y, moved: true, buttonDown: true });
  Mouse.buttons[Mouse.LEFT] = 1;
  runFrame();
}

/** Runs the frame in which the button, or the finger, is let go. */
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

/** Pulls a finger from one point of the screen to another, and lets it rest there. */
export function drag(from: [number, number], to: [number, number]): void {
  moveHeldPointer(from, to);
  for (let frame = 0; frame < 5; frame++) holdPointer(...to);
  releasePointer();
  runFrame();
}

/** Pulls a finger and lifts it while it moves. */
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

/** Waits for every picture that was asked for. */
export async function waitForResources(): Promise<void> {
  while (!ResourceManager.resourcesLoaded) {
    await new Promise((resolve) => requestAnimationFrame(resolve));
    ResourceManager.update();
  }
}
