import { applyShifts } from "../animation/objectShift";
import type { NamedHandler } from "../engine/platform/CallBack";
import { AudioManager, GameManager } from "../services";
import type { Object_Message } from "../ui/framework/Object_Message";

/** Ends the voice with its message, if the player wants that. */
export function stopVoiceIfSkippable({ voice }: Object_Message): void {
  if (voice?.name && GameManager.settings.skipVoiceOnAction) AudioManager.stopSound(voice.name);
}

/**
 * Lets a message fade out the way messages do now. The callback receives its control.
 * While skipping it is gone at once.
 */
export function fadeOutMessage(
  control: Object_Message,
  callback: NamedHandler,
  durationFrames?: number,
): void {
  const { messageFading, skip } = GameManager.tempSettings;
  const frames = skip ? 0 : (durationFrames ?? messageFading.duration);
  control.animator.disappear(messageFading.animation, messageFading.easing, frames, callback);
}

/** Puts a message back whole to its place, in whatever way the last text has left. */
export function undoFade(control: Object_Message): void {
  applyShifts(control);
  control.opacity = 255;
}

/** The message has faded out: it is empty and nobody speaks. */
export function clearAndHideMessage(control: Object_Message): void {
  if (control.scene) control.scene.currentCharacter = { name: "" };
  control.behavior.clear();
  control.visible = false;
}
