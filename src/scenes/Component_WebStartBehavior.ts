import type { AudioBuffer } from "../engine/audio/AudioBuffer";
import { audioPath } from "../engine/platform/filePaths";
import { gs } from "../namespaces";
import { ResourceManager, SceneManager } from "../services";
import { Component_LayoutSceneBehavior } from "./Component_LayoutSceneBehavior";

const TAP_SOUND = "Audio/Sounds/choice_confirm_01";
const SOUND_MS = 450;

/**
 * First screen on the web. It waits for a tap, because mobile browsers block all sound before the first tap. The tap
 * unlocks Web Audio and audio elements, and opens the language menu.
 */
export class Component_WebStartBehavior extends Component_LayoutSceneBehavior {
  sound: AudioBuffer | null = null;
  /** Transparent element that covers the window until the first tap. */
  button: HTMLElement | null = null;
  private element: HTMLAudioElement | null = null;
  private leaving: ReturnType<typeof setTimeout> | undefined;

  override initialize(): void {
    super.initialize();
    this.element = new Audio(audioPath(TAP_SOUND) ?? undefined);
    this.sound = ResourceManager.getAudioBuffer(TAP_SOUND);
    this.button = document.createElement("div");
    this.button.style.cssText = "position:fixed;inset:0;z-index:1000";
    // Wait for "click", because browsers only unlock sound when the finger is lifted.
    this.button.addEventListener("click", () => this.openLanguageMenu(), { once: true });
    document.body.append(this.button);
  }

  override dispose(): void {
    clearTimeout(this.leaving);
    this.removeButton();
    super.dispose();
  }

  /** Plays the tap sound for `SOUND_MS` and then changes the scene, which stops all sounds. */
  private openLanguageMenu(): void {
    this.removeButton();
    this.sound?.play();
    // The language menu opens even if the sound is missing or blocked.
    this.element?.play().catch(() => undefined);
    this.leaving = setTimeout(() => {
      this.element?.pause();
      SceneManager.switchTo(new gs.Object_Layout("languageMenuLayout"));
    }, SOUND_MS);
  }

  private removeButton(): void {
    this.button?.remove();
    this.button = null;
  }
}
