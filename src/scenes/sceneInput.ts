import type { Delivery, EventData } from "../components/Component_EventEmitter";
import type { Press } from "../components/Press";
import { Application } from "../engine/platform/Application";
import { DOWN } from "../engine/platform/Mouse";
import { Platform } from "../engine/platform/Platform";
import { gs } from "../namespaces";
import { GameManager, Input, SceneManager } from "../services";
import type { Component_GameSceneBehavior } from "./Component_GameSceneBehavior";
import { isSceneCovered } from "./interfaceVisibility";

let areKeysBlocked = false;

/**
 * Keeps key events from the scene's objects while a full-screen movie is playing or the interface is hidden. Continues
 * until a key is released: otherwise, the key that ends the movie would also turn the page.
 */
export function interceptKey({ object, uiVisible }: Component_GameSceneBehavior, event: Delivery): void {
  areKeysBlocked ||= object.video !== null || !uiVisible;
  if (areKeysBlocked) event.breakChain = true;
}

/** Handles the keyboard shortcuts of a game scene. They are disabled during a full-screen movie. */
export function updateShortcuts(behavior: Component_GameSceneBehavior): void {
  // Do not wait until all keys are released: the release of a key is not always reported, such as that of Caps Lock.
  areKeysBlocked &&= !Input.keyUp && Input.keys.includes(DOWN);
  if (behavior.object.video) return;
  // In a browser, Escape usually leaves full screen. Ending the game there would lose unsaved progress.
  if (Input.trigger(Input.KEY_ESCAPE) && Platform.isDesktopShell) Application.exit();
  if (GameManager.settings.allowSkip) skipWhileCtrlIsHeld();
  const { inputNumberBox, inputTextBox } = behavior.object;
  // Typing into an input box must not open menus. While the interface is hidden, keys only show it again.
  if (behavior.uiVisible && (inputNumberBox || inputTextBox)) return;
  if (behavior.uiVisible && GameManager.tempSettings.menuAccess && Input.trigger(Input.X)) {
    SceneManager.switchTo(new gs.Object_Layout("settingsMenuLayout"), true);
  }
  toggleInterfaceByKey(behavior);
}

let isShowRequested = false;

/**
 * Hides the interface when Space is pressed, unless a menu or the message log covers the scene. Any key shows the
 * interface again, but only after its release, so that the key press does not also operate the interface.
 */
function toggleInterfaceByKey(behavior: Component_GameSceneBehavior): void {
  if (behavior.uiVisible) {
    isShowRequested = false;
    if (Input.trigger(Input.KEY_SPACE) && !isSceneCovered(behavior.object))
      behavior.changeUIVisibility(false);
  } else {
    isShowRequested ||= Input.triggeredKeys.includes(1);
    if (isShowRequested && Input.keyUp) behavior.changeUIVisibility(true);
  }
}

/**
 * Keeps a press from the scene's objects in three cases: the interface is hidden, and a tap shows it again; a
 * full-screen movie is playing, and a tap may skip it; or a game has just been loaded, and a tap does nothing.
 */
export function interceptPress(
  behavior: Component_GameSceneBehavior,
  event: EventData & { press: Press },
): void {
  const { settings, video } = behavior.object;
  const { hasJustLoaded } = behavior;
  if (!video && behavior.uiVisible && !hasJustLoaded) return;
  const onTap = ({ button }: Press): void => {
    if (hasJustLoaded) return;
    if (!video) behavior.changeUIVisibility(true);
    else if (settings.allowVideoSkip && button === Input.Mouse.LEFT) video.stop();
  };
  event.press.want(behavior.object, { onTap });
  event.breakChain = true;
}

let wasSkipKeyHeld = false;

/**
 * Turns on skip mode while Ctrl is held. Compares the key's state with the previous frame, because a release is not
 * always reported, for example in another window.
 */
function skipWhileCtrlIsHeld(): void {
  const isHeld = Input.press(Input.KEY_CONTROL);
  if (isHeld || wasSkipKeyHeld) GameManager.tempSettings.skip = isHeld;
  wasSkipKeyHeld = isHeld;
}

/** Updates a full-screen movie. Enter ends the movie if the settings allow the player to skip movies. */
export function updateFullScreenMovie({ object }: Component_GameSceneBehavior): void {
  const { video, settings } = object;
  video?.update();
  if (settings.allowVideoSkip && (Input.trigger(Input.C) || Input.trigger(Input.START))) video?.stop();
}
