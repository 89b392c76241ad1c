import { applyShifts } from "../animation/objectShift";
import type { NamedHandler } from "../engine/platform/CallBack";
import { AudioManager, GameManager } from "../services";
import type { Object_Message } from "../ui/framework/Object_Message";

/** Stops the voice of a message if the player's settings ask for that. */
export function stopVoiceIfSkippable({ voice }: Object_Message): void {
  if (voice?.name && GameManager.settings.skipVoiceOnAction) AudioManager.stopSound(voice.name);
}

/**
 * Fades out a message with the current fade settings, or hides it immediately while skipping. The callback receives the
 * control.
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

/** Resets the offset and opacity of a control after a message has faded or slid out. */
export function undoFade(control: Object_Message): void {
  applyShifts(control);
  control.opacity = 255;
}

/** Clears and hides a message control, and clears the scene's speaking character. */
export function clearAndHideMessage(control: Object_Message): void {
  if (control.scene) control.scene.currentCharacter = { name: "" };
  control.behavior.clear();
  control.visible = false;
}
