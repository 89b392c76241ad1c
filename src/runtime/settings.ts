import { mergeWithDefaults } from "../engine/platform/records";
import { GameManager, Graphics, RecordManager } from "../services";
import { initialValuesOf, type ValuesOf } from "./gameDataFields";

/**
 * Version of the stored settings and progress. Data of another version is backed up and reset, except for the
 * persistent variables.
 */
export const STORAGE_VERSION = 342;

/** The player's options. `gameDataFields` declares most of them, with their initial values. */
export interface Settings extends ValuesOf<"settings"> {
  version: number;
  renderer: number;
  filter: number;
  aspectRatio: number;
  /** Voice volume of each character, by character id. 0 mutes the voice; other values have no effect. */
  voicesByCharacter: Record<string, number | undefined>;
  autoMessage: ValuesOf<"autoMessage">;
}

export const createSettings = (): Settings => ({
  version: STORAGE_VERSION,
  renderer: 1,
  filter: 1,
  aspectRatio: 0,
  voicesByCharacter: {},
  ...initialValuesOf("settings"),
  autoMessage: initialValuesOf("autoMessage"),
});

/** Applies the player's setting `adjustAspectRatio` to the canvas. */
export function applyAspectRatio(): void {
  Graphics.keepRatio = !GameManager.settings.adjustAspectRatio;
  Graphics.onResize();
}

const FULL_VOLUME = 100;

/** Returns the stored settings, with defaults for missing fields. */
export function completeSettings(stored?: Partial<Settings> | null): Settings {
  const settings = mergeWithDefaults(createSettings(), stored);
  // The built-in settings page shows `aspectRatio`. Earlier builds stored 0 there, even for a stretched screen.
  settings.aspectRatio = Number(settings.adjustAspectRatio);
  for (const { index } of RecordManager.charactersArray) settings.voicesByCharacter[index] ??= FULL_VOLUME;
  return settings;
}
