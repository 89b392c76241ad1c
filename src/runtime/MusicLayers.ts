import { Audio } from "../engine/audio/Audio";
import { AudioBuffer } from "../engine/audio/AudioBuffer";
import { GameManager, ResourceManager } from "../services";
import { activePreview } from "./parameters";
import { createRandomMusic, type FrameBounds, fadeRandomly, type RandomMusic } from "./randomMusic";
import type { NumberRange, SoundRecord } from "./records";

interface LayerMusic {
  name?: string | null;
  /** Volume in percent, without the player's volume setting. */
  volume?: number;
  rate?: number;
  fadeInTime?: number;
  /** False after `stopMusic`, until the layer resumes. */
  playing?: boolean;
  /** State of music that is only audible at random times; null for other music. */
  customData?: RandomMusic | null;
}

/** Layer that contains music, with all settings filled in. */
export interface MusicLayer extends Required<LayerMusic> {
  name: string;
  buffer: AudioBuffer;
}

/** Number of a layer; null means layer 0. */
type LayerNumber = number | null;
type MusicSettings = [
  volume?: number,
  rate?: number,
  fadeInTime?: number,
  layer?: LayerNumber,
  loop?: boolean,
];

/** Plays music on numbered layers. Volumes and playback rates are percentages, fade times are frames. */
export class MusicLayers {
  /** Layers by number. The list has gaps for layers without music. */
  audioLayers: MusicLayer[] = [];
  /** Music that `playMusic` has started last. Null after any music has been stopped or `playMusicRandom` has run. */
  music: MusicLayer | null = null;
  /** Most recently started music, even if it has stopped. */
  private latestMusic: LayerMusic = {};
  /** Last known volume setting of the player, to detect changes. */
  generalMusicVolume = 100;

  /** Music of all layers, without duplicates. */
  get audioBuffers(): AudioBuffer[] {
    return [...new Set(this.layers.map(({ buffer }) => buffer))];
  }

  get audioBuffersByLayer(): AudioBuffer[] {
    return this.audioLayers.map(({ buffer }) => buffer);
  }

  /** Volume of the most recently started music in percent, without the player's volume setting. */
  get musicVolume(): number {
    return this.latestMusic.volume ?? 100;
  }

  set musicVolume(volume: number) {
    this.latestMusic.volume = volume;
    this.applyMusicVolumes();
  }

  /**
   * Applies changes of the player's volume setting, and advances fades and the silences of `playMusicRandom`. Called
   * once a frame.
   */
  update(): void {
    const { bgmVolume } = GameManager.settings;
    if (bgmVolume !== this.generalMusicVolume) {
      this.generalMusicVolume = bgmVolume;
      this.applyMusicVolumes();
    }
    for (const { buffer, customData } of this.layers) {
      if (customData && !buffer.isStopping) fadeRandomly(buffer, customData);
    }
    for (const playback of [...Audio.playbacks]) if (playback instanceof AudioBuffer) playback.update();
  }

  loadMusic(music: SoundRecord | string | null): AudioBuffer | null {
    const name = soundNameOf(music);
    return name ? ResourceManager.getAudioStream(`Audio/Music/${name}`) : null;
  }

  /** Plays a music file without adding it to a layer. If the player has turned music off, the file is only loaded. */
  play(path: string, volume?: number | null, rate?: number | null, fadeInTime?: number): AudioBuffer {
    const buffer = setVolumeAndRate(ResourceManager.getAudioStream(path), volume, rate);
    if (GameManager.settings.bgmEnabled) buffer.play(fadeInTime);
    return buffer;
  }

  /** Loads a sound file and sets its volume and playback rate, without playing it. */
  prepare(path: string, volume?: number | null, rate?: number | null): AudioBuffer {
    return setVolumeAndRate(ResourceManager.getAudioBuffer(path), volume, rate);
  }

  /**
   * Replaces the music of a layer. `music` is a file name, followed by volume and playback rate, or a `SoundRecord`,
   * followed by the fade-in time. The layer number is the fifth argument; after a `SoundRecord`, it may also be the
   * third. If the player has turned music off, the layer is silent until `resumeMusic` is called.
   */
  playMusic(music: SoundRecord, fadeInTime?: number, layer?: LayerNumber): AudioBuffer | null;
  playMusic(music: SoundRecord | string | null | undefined, ...settings: MusicSettings): AudioBuffer | null;
  playMusic(music: SoundRecord | string | null | undefined, ...settings: MusicSettings): AudioBuffer | null {
    if (!music || typeof music === "string") return this.playOnLayer(music, ...settings);
    const [fadeInTime, nextLayer, , layer, loop] = settings;
    const { name, volume, playbackRate } = music;
    return this.playOnLayer(name, volume, playbackRate, fadeInTime, layer ?? nextLayer, loop);
  }

  private playOnLayer(
    name: string | null | undefined,
    ...[volume, rate, fadeInTime, layerNumber, loop = true]: MusicSettings
  ): AudioBuffer | null {
    const layer = this.startLayer(layerNumber, { name, volume, rate, fadeInTime });
    if (!layer) return null;
    this.music = layer;
    layer.buffer.loop = loop;
    return layer.buffer;
  }

  /**
   * Loops music that is only audible at random times. `playTime` limits the duration of each audible part, and
   * `playRange` the duration of the silence before each part. All times are frames.
   */
  playMusicRandom(
    { name, volume, playbackRate: rate }: SoundRecord,
    fadeTime: number,
    layerNumber?: LayerNumber,
    playTime: FrameBounds = { min: 0, max: 0 },
    playRange: NumberRange = { start: 0, end: 0 },
  ): MusicLayer | null {
    const customData = createRandomMusic(playTime, playRange, fadeTime);
    const layer = this.startLayer(layerNumber, { name, volume, rate, fadeInTime: fadeTime, customData });
    if (!layer) return null;
    layer.buffer.loop = true;
    layer.buffer.fadeTo(0, 0);
    return layer;
  }

  /** Plays music on layer 0 unless the same music is already playing there. Null stops the layer. */
  changeMusic(music: SoundRecord | null): void {
    if (!music?.name) this.stopMusic();
    else if (!this.isMusicPlaying() || this.audioLayers[0]?.name !== music.name) this.playMusic(music);
  }

  /** Stops the music of a layer. `resumeMusic` continues the music, but without the silences of `playMusicRandom`. */
  stopMusic(fadeOutTime = 0, layerNumber?: LayerNumber): void {
    this.music = null;
    const layer = this.audioLayers[layerNumber ?? 0];
    if (!layer) return;
    layer.playing = false;
    stopLayer(layer, fadeOutTime);
  }

  stopAllMusic(fadeOutTime = 0): void {
    this.music = null;
    for (const layer of this.layers) stopLayer(layer, fadeOutTime);
  }

  /**
   * Continues a stopped layer from the position where it was stopped. Does nothing while the layer is playing or fading
   * out.
   */
  resumeMusic(fadeInTime = 0, layerNumber?: LayerNumber): void {
    const layer = this.audioLayers[layerNumber ?? 0];
    if (!layer || layer.buffer.isPlaying) return;
    layer.playing = true;
    layer.buffer.resume(fadeInTime);
    if (layer.customData) layer.buffer.fadeTo(0, 0);
  }

  /** Restarts the music of `layers`, an earlier copy of `audioLayers`. Skips layers whose field `playing` is false. */
  restore(layers: Record<number, LayerMusic | null>): void {
    for (const [number, layer] of Object.entries(layers)) {
      if (!layer?.playing) continue;
      const { name, volume, rate, fadeInTime, customData: random } = layer;
      if (!random) {
        this.playMusic(name, volume, rate, fadeInTime, Number(number));
        continue;
      }
      const music = { name, volume, playbackRate: rate };
      this.playMusicRandom(music, random.fadeTime, Number(number), random.playTime, random.playRange);
    }
  }

  /** Empties a layer. The music stops, unless another layer plays the same file. The file stays loaded. */
  disposeMusic(layerNumber?: LayerNumber): void {
    this.music = null;
    const buffer = this.audioLayers[layerNumber ?? 0]?.buffer;
    delete this.audioLayers[layerNumber ?? 0];
    if (buffer && !this.audioBuffers.includes(buffer)) buffer.stop();
  }

  /** Empties the layers that play `buffer`, which is about to be released. */
  disposeBuffer(buffer: AudioBuffer): void {
    this.audioLayers.forEach((layer, number) => {
      if (layer.buffer === buffer) delete this.audioLayers[number];
    });
  }

  /**
   * Replaces all layers by those of a saved game, at the player's current volume. Music from `playMusicRandom` is
   * silent at first.
   */
  protected restoreMusicLayers(audioLayers: MusicLayers["audioLayers"]): void {
    this.audioLayers = audioLayers;
    this.latestMusic = audioLayers[0] ?? this.layers.at(-1) ?? this.latestMusic;
    this.applyMusicVolumes();
    for (const layer of this.layers) {
      if (layer.customData) layer.buffer.fadeTo(0, 0);
      if (!GameManager.settings.bgmEnabled) layer.buffer.halt();
    }
  }

  /** Whether layer 0 is playing. Music that is fading out counts as stopped. */
  protected isMusicPlaying(): boolean {
    const buffer = this.audioLayers[0]?.buffer;
    return buffer?.isPlaying === true && !buffer.isStopping;
  }

  private get layers(): MusicLayer[] {
    return Object.values(this.audioLayers);
  }

  /** Replaces the music of a layer. If `music` has no name, the layer stays empty. */
  private startLayer(layerNumber: LayerNumber | undefined, music: LayerMusic): MusicLayer | null {
    if (isDisabledInPreview("musicDisabled")) return null;
    this.disposeMusic(layerNumber);
    const { name, fadeInTime = 0, customData = null } = music;
    if (!name) return null;
    const volume = music.volume ?? 100;
    const rate = music.rate ?? 100;
    const level = (volume * this.generalMusicVolume) / 100;
    const buffer = this.play(`Audio/Music/${name}`, level, rate, fadeInTime);
    const layer = { name, volume, rate, fadeInTime, playing: true, customData, buffer };
    this.audioLayers[layerNumber ?? 0] = layer;
    this.latestMusic = layer;
    return layer;
  }

  private applyMusicVolumes(): void {
    for (const { buffer, volume } of this.layers) buffer.volume = (volume * this.generalMusicVolume) / 10000;
  }
}

function stopLayer(layer: MusicLayer, fadeOutTime: number): void {
  layer.customData = null;
  layer.buffer.stop(fadeOutTime);
}

/** Sets the volume and the playback rate in percent; the default is 100. */
function setVolumeAndRate(buffer: AudioBuffer, volume?: number | null, rate?: number | null): AudioBuffer {
  buffer.volume = (volume ?? 100) / 100;
  buffer.playbackRate = (rate ?? 100) / 100;
  return buffer;
}

export function soundNameOf(sound: SoundRecord | string | null | undefined): string | null {
  return (typeof sound === "string" ? sound : sound?.name) || null;
}

/** Whether the authoring editor has muted this type of sound in its preview. */
export function isDisabledInPreview(kind: "musicDisabled" | "soundDisabled" | "voiceDisabled"): boolean {
  return activePreview()?.settings?.[kind] === true;
}
