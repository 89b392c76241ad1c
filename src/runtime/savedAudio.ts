import type { AudioBuffer } from "../engine/audio/AudioBuffer";
import type { AudioBufferReference } from "../engine/audio/AudioBufferReference";
import type { MusicLayer, MusicLayers } from "./MusicLayers";
import type { RandomMusic } from "./randomMusic";

export interface SavedAudio extends Pick<MusicLayers, "audioLayers"> {
  soundReferences: Record<string, AudioBufferReference[]>;
}

/**
 * Music and sounds in games of earlier builds: `random` is now `customData`, and `audioBuffersByLayer` is now `buffer`.
 */
export interface OldSavedAudio extends Pick<SavedAudio, "soundReferences"> {
  audioLayers: Record<number, (Partial<MusicLayer> & { random?: RandomMusic | null }) | null>;
  audioBuffersByLayer?: Record<number, AudioBuffer | null>;
}

/** Converts the music layers of a saved game to the current format. */
export function migrateMusicLayers(audio: SavedAudio | OldSavedAudio): SavedAudio["audioLayers"] {
  const { audioLayers, audioBuffersByLayer }: OldSavedAudio = audio;
  const layers: MusicLayer[] = [];
  for (const [number, layer] of Object.entries(audioLayers)) {
    if (!layer) continue;
    const { random = null, ...music } = layer;
    const buffer = music.buffer ?? audioBuffersByLayer?.[Number(number)];
    if (buffer) layers[Number(number)] = { customData: random, ...music, buffer } as MusicLayer;
  }
  return layers;
}
