import { mergeWithDefaults } from "../engine/platform/records";
import { GameManager, Graphics, RecordManager } from "../services";

/**
 * Version of the stored settings and progress. Data of another version is backed up and reset, except for the
 * persistent variables.
 */
export const STORAGE_VERSION = 342;

interface AutoMessageSettings {
  enabled: boolean;
  /** Minimum seconds that a finished message stays on screen in the automatic mode. */
  time: number;
  waitForVoice: boolean;
  /** A tap or key press that advances messages switches the automatic mode off. */
  stopOnAction: boolean;
}

/** The player's options. Volumes are percentages. */
export interface Settings {
  version: number;
  renderer: number;
  filter: number;
  confirmation: boolean;
  /** Stretches the canvas to the whole window instead of keeping its aspect ratio. */
  adjustAspectRatio: boolean;
  allowSkip: boolean;
  allowSkipUnreadMessages: boolean;
  allowVideoSkip: boolean;
  /** Stops the voice of a message when the message ends. */
  skipVoiceOnAction: boolean;
  allowChoiceSkip: boolean;
  /** Voice volume of each character, by character id. 0 mutes the voice; other values have no effect. */
  voicesByCharacter: Record<string, number | undefined>;
  timeMessageToVoice: boolean;
  autoMessage: AutoMessageSettings;
  voiceEnabled: boolean;
  bgmEnabled: boolean;
  soundEnabled: boolean;
  voiceVolume: number;
  bgmVolume: number;
  seVolume: number;
  /** Text speed of messages, from 0 (slowest) to 5 (immediately). */
  messageSpeed: number;
  fullScreen: boolean;
  aspectRatio: number;
}

export function createSettings(): Settings {
  return {
    version: STORAGE_VERSION,
    renderer: 1,
    filter: 1,
    confirmation: true,
    adjustAspectRatio: false,
    allowSkip: true,
    allowSkipUnreadMessages: true,
    allowVideoSkip: true,
    skipVoiceOnAction: true,
    allowChoiceSkip: false,
    voicesByCharacter: {},
    timeMessageToVoice: true,
    // With a `time` of 0, messages would disappear before the player has read them.
    autoMessage: { enabled: false, time: 2, waitForVoice: true, stopOnAction: false },
    voiceEnabled: true,
    bgmEnabled: true,
    soundEnabled: true,
    voiceVolume: 100,
    bgmVolume: 100,
    seVolume: 100,
    messageSpeed: 4,
    fullScreen: false,
    aspectRatio: 0,
  };
}

/** Applies the player's setting `adjustAspectRatio` to the canvas. */
export function applyAspectRatio(): void {
  Graphics.keepRatio = !GameManager.settings.adjustAspectRatio;
  Graphics.onResize();
}

const FULL_VOLUME = 100;

/** Returns the stored settings, with defaults for missing fields. */
export function completeSettings(stored?: Partial<Settings> | null): Settings {
  const settings = mergeWithDefaults(createSettings(), stored);
  for (const { index } of RecordManager.charactersArray) settings.voicesByCharacter[index] ??= FULL_VOLUME;
  return settings;
}
