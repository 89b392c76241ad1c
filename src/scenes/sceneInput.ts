import type { EventData } from "../components/Component_EventEmitter";
import type { Press } from "../components/Press";
import { Application } from "../engine/platform/Application";
import { Platform } from "../engine/platform/Platform";
import { gs } from "../namespaces";
import { GameManager, Input, SceneManager } from "../services";
import type { Component_GameSceneBehavior } from "./Component_GameSceneBehavior";
import { isSceneCovered } from "./interfaceVisibility";

/** What keys do in a running game scene beside its own controls. A playing movie keeps them from everything else. */
export function runKeyboardShortcuts(behavior: Component_GameSceneBehavior): void {
  if (behavior.object.video) return;
  // In a page the key often leaves full screen, and the end of the game would throw away what is not saved.
  if (Input.trigger(Input.KEY_ESCAPE) && Platform.isDesktopShell) Application.exit();
  if (GameManager.settings.allowSkip) skipWhileCtrlIsHeld();
  const { inputNumberBox, inputTextBox } = behavior.object;
  // Who types a name must not open menus with it.
  if (inputNumberBox || inputTextBox) return;
  if (behavior.uiVisible && GameManager.tempSettings.menuAccess && Input.trigger(Input.X)) {
    SceneManager.switchTo(new gs.Object_Layout("settingsMenuLayout"), true);
  }
  toggleInterfaceByKey(behavior);
}

let isReturnRequested = false;

/**
 * Space hides the interface, unless that covers all of the scene. The next key brings it back as it goes up, or the
 * interface would hear it as well.
 */
function toggleInterfaceByKey(behavior: Component_GameSceneBehavior): void {
  if (behavior.uiVisible) {
    isReturnRequested = false;
    if (Input.trigger(Input.KEY_SPACE) && !isSceneCovered(behavior.object))
      behavior.changeUIVisibility(false);
  } else {
    isReturnRequested ||= Input.triggeredKeys.includes(1);
    if (isReturnRequested && Input.keyUp) behavior.changeUIVisibility(true);
  }
}

/**
 * A tap brings the hidden interface back, or ends a movie that may be skipped, and does nothing else. Right after loading
 * it was meant for the menu: it answers nothing that the player has not read again.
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

/** The key may come up unseen: while the scene changes, or in another window. */
function skipWhileCtrlIsHeld(): void {
  const isHeld = Input.press(Input.KEY_CONTROL);
  if (isHeld || wasSkipKeyHeld) GameManager.tempSettings.skip = isHeld;
  wasSkipKeyHeld = isHeld;
}

/** Enter ends a movie when the player may skip movies. */
export function updateFullScreenMovie({ object }: Component_GameSceneBehavior): void {
  const { video, settings } = object;
  video?.update();
  if (settings.allowVideoSkip && (Input.trigger(Input.C) || Input.trigger(Input.START))) video?.stop();
}
