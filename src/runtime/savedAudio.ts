import type { AudioBuffer } from "../engine/audio/AudioBuffer";
import type { AudioBufferReference } from "../engine/audio/AudioBufferReference";
import type { MusicLayer, MusicLayers } from "./MusicLayers";
import type { RandomMusic } from "./randomMusic";

/** What a saved game holds of all that is heard. */
export interface SavedAudio extends Pick<MusicLayers, "audioLayers"> {
  soundReferences: Record<string, AudioBufferReference[]>;
}

/** The first builds kept the layers in two lists, of what each was told to play and of the buffers that did. */
interface EarlierAudio extends Pick<SavedAudio, "soundReferences"> {
  audioLayers: ({ name: string; volume: number; customData?: RandomMusic } | null)[];
  audioBuffersByLayer: (AudioBuffer | null)[];
}

/** The layers of a saved game, whichever build has saved it. */
export function savedLayers(audio: SavedAudio | EarlierAudio): SavedAudio["audioLayers"] {
  if (!("audioBuffersByLayer" in audio)) return audio.audioLayers;
  const layers: Record<number, MusicLayer> = {};
  audio.audioLayers.forEach((music, number) => {
    const buffer = audio.audioBuffersByLayer[number];
    if (!music || !buffer) return;
    const { name, volume, customData = null } = music;
    layers[number] = { name, volume, buffer, random: customData };
  });
  return layers;
}
