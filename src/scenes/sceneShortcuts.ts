import { Application } from "../engine/platform/Application";
import { Platform } from "../engine/platform/Platform";
import { gs } from "../namespaces";
import { GameManager, Input, SceneManager } from "../services";
import { isButtonReleased } from "../ui/behaviours/pointer";
import type { Component_GameSceneBehavior } from "./Component_GameSceneBehavior";

/** What keys and taps do in a running game scene beside its own controls. */
export function updateShortcuts(behavior: Component_GameSceneBehavior): void {
  // In a page the key often leaves full screen, and the end of the game would throw away what is not saved.
  if (Input.trigger(Input.KEY_ESCAPE) && Platform.isDesktopShell) Application.exit();
  if (GameManager.settings.allowSkip) updateSkipKey();
  const { inputNumberBox, inputTextBox } = behavior.object;
  // Who types a name must not open menus with it.
  if (inputNumberBox || inputTextBox) return;
  if (GameManager.tempSettings.menuAccess && Input.trigger(Input.X)) {
    SceneManager.switchTo(new gs.Object_Layout("settingsMenuLayout"), true);
  }
  updateUIVisibility(behavior);
}

/** Space hides and shows the interface; while it is hidden any tap brings it back. */
function updateUIVisibility(behavior: Component_GameSceneBehavior): void {
  const isTouched = Input.trigger(Input.C) || Input.Mouse.buttonDown;
  if (!behavior.uiVisible && isTouched) {
    behavior.changeUIVisibility(true);
    // The same tap must not turn the page as well.
    Input.clear();
  }
  if (Input.trigger(Input.KEY_SPACE)) behavior.changeUIVisibility(!behavior.uiVisible);
}

let wasSkipKeyHeld = false;

/** The key may come up unseen: while the scene changes, or in another window. */
function updateSkipKey(): void {
  const isHeld = Input.press(Input.KEY_CONTROL);
  if (isHeld || wasSkipKeyHeld) GameManager.tempSettings.skip = isHeld;
  wasSkipKeyHeld = isHeld;
}

/** A playing movie takes all input; Enter or a tap ends it when the player may skip movies. */
export function updateVideo(behavior: Component_GameSceneBehavior): void {
  const { video, settings } = behavior.object;
  if (!video) return;
  video.update();
  const isTapped = Input.trigger(Input.C) || isButtonReleased(Input.Mouse.LEFT);
  if (settings.allowVideoSkip && isTapped) video.stop();
  Input.clear();
}
