import { Object_Base } from "../src/objects/Object_Base";
import { setDataFields } from "../src/runtime/dataFields";
import { Fonts } from "../src/runtime/Fonts";
import { ObjectManager } from "../src/runtime/ObjectManager";
import { Graphics, Input, ResourceManager, SceneManager, UIManager } from "../src/services";
import { Component_InputHandler } from "../src/ui/behaviours/Component_InputHandler";
import { registerDefinitions } from "../src/ui/definitions/registerDefinitions";
import type { UIDescriptor } from "../src/ui/framework/descriptors";
import type { Object_UIElement } from "../src/ui/framework/Object_UIElement";
import { openTestScreen } from "./testScreen";

/** The scene that controls of a test stand in; its behaviour is what their actions call. */
export let testScene: Object_Base & { preparing: boolean; behavior: object };

/** Opens an empty screen with all managers, the built-in definitions and a scene, but without a game. */
export function openTestInterface(behavior: object = {}): void {
  openTestScreen();
  // Tests move the pointer themselves.
  Input.Mouse.initialized = true;
  Fonts.initialize();
  registerDefinitions(UIManager, { width: 1280, height: 720 });
  UIManager.setup();
  testScene = Object.assign(new Object_Base(), { preparing: false, behavior });
  testScene.addComponent(new Component_InputHandler());
  testScene.setup();
  SceneManager.scene = testScene as never;
  ObjectManager.current = SceneManager;
  setDataFields(UIManager.createDataFields());
}

/** Builds a control under the scene and lays it out. */
export function build(descriptor: UIDescriptor): Object_UIElement {
  const control = UIManager.createFromDescriptor(descriptor, testScene);
  control.ui.prepare();
  return control;
}

/** Runs a frame as the game does: input, controls, drawing. */
export function runFrame(): void {
  testScene.update();
  for (const object of [...testScene.subObjects]) object?.update();
  Graphics.update();
  Input.update();
}

/** Presses and releases the left button, or a finger, at a point of the screen. */
export function tap(x: number, y: number): void {
  const { Mouse } = Input;
  Object.assign(Mouse, { x, y, moved: true, buttonDown: true });
  Mouse.buttons[Mouse.LEFT] = 1;
  runFrame();
  Mouse.buttons[Mouse.LEFT] = 2;
  Mouse.buttonUp = true;
  runFrame();
}

/** Waits for every picture that was asked for. */
export async function loadPictures(): Promise<void> {
  while (!ResourceManager.resourcesLoaded) {
    await new Promise((resolve) => requestAnimationFrame(resolve));
    ResourceManager.update();
  }
}
