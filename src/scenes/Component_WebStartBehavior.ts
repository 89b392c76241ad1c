import type { AudioBuffer } from "../engine/audio/AudioBuffer";
import { audioPath } from "../engine/platform/filePaths";
import { gs } from "../namespaces";
import { ResourceManager, SceneManager } from "../services";
import { Component_LayoutSceneBehavior } from "./Component_LayoutSceneBehavior";

const TAP_SOUND = "Audio/Sounds/choice_confirm_01";
const SOUND_MS = 450;

/**
 * The screen that waits for a tap, because a mobile browser lets nothing sound before one. The tap unlocks both
 * ways of playing sound and leads to the language menu.
 */
export class Component_WebStartBehavior extends Component_LayoutSceneBehavior {
  sound: AudioBuffer | null = null;
  /** Covers the window until the first tap. */
  button: HTMLElement | null = null;
  private element: HTMLAudioElement | null = null;
  private leaving: ReturnType<typeof setTimeout> | undefined;

  override initialize(): void {
    super.initialize();
    this.element = new Audio(audioPath(TAP_SOUND) ?? undefined);
    this.sound = ResourceManager.getAudioBuffer(TAP_SOUND);
    this.button = document.createElement("div");
    this.button.style.cssText = "position:fixed;inset:0;z-index:1000";
    // A finger unlocks sound only when it is lifted.
    this.button.addEventListener("click", () => this.openLanguageMenu(), { once: true });
    document.body.append(this.button);
  }

  override dispose(): void {
    clearTimeout(this.leaving);
    this.removeButton();
    super.dispose();
  }

  /** The switch waits for the sound, since leaving the last scene ends all sound. */
  private openLanguageMenu(): void {
    this.removeButton();
    this.sound?.play();
    // Without a file, or where playing is refused, the language menu comes all the same.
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
