import { mergeWithDefaults } from "../engine/platform/records";
import { GameManager, Graphics, RecordManager } from "../services";

/** Stored records of another version are replaced by fresh ones. */
export const STORAGE_VERSION = 342;

interface AutoMessageSettings {
  enabled: boolean;
  /** Seconds that a finished message stays. */
  time: number;
  waitForVoice: boolean;
  /** The player's next action ends it. */
  stopOnAction: boolean;
}

/** The player's options. Volumes are percentages. */
export interface Settings {
  version: number;
  renderer: number;
  filter: number;
  confirmation: boolean;
  /** Stretches the picture over the whole window. */
  adjustAspectRatio: boolean;
  allowSkip: boolean;
  allowSkipUnreadMessages: boolean;
  allowVideoSkip: boolean;
  /** A message that ends takes its voice with it. */
  skipVoiceOnAction: boolean;
  allowChoiceSkip: boolean;
  /** By character id. */
  voicesByCharacter: Record<string, number | undefined>;
  timeMessageToVoice: boolean;
  autoMessage: AutoMessageSettings;
  voiceEnabled: boolean;
  bgmEnabled: boolean;
  soundEnabled: boolean;
  voiceVolume: number;
  bgmVolume: number;
  seVolume: number;
  /** 0 slowest to 5 at once. */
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
    // Without a pause nobody could read along.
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

/** Fits the picture into the window as the player wants it. */
export function applyAspectRatio(): void {
  Graphics.keepRatio = !GameManager.settings.adjustAspectRatio;
  Graphics.onResize();
}

const FULL_VOLUME = 100;

/** Settings that were stored, with a default for whatever they lack. */
export function completeSettings(stored?: Partial<Settings> | null): Settings {
  const settings = mergeWithDefaults(createSettings(), stored);
  for (const { index } of RecordManager.charactersArray) settings.voicesByCharacter[index] ??= FULL_VOLUME;
  return settings;
}
