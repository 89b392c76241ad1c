import { Audio } from "../engine/audio/Audio";
import { AudioBuffer } from "../engine/audio/AudioBuffer";
import { $PARAMS, GameManager, ResourceManager } from "../services";
import { createRandomMusic, type FrameBounds, fadeRandomly, type RandomMusic } from "./randomMusic";
import type { NumberRange, SoundRecord } from "./records";

/** What a layer is told to play. */
interface LayerMusic {
  name?: string | null;
  /** A percentage, before the player's settings. */
  volume?: number;
  rate?: number;
  fadeInTime?: number;
  /** Until the layer is stopped. Whether it is heard just now, its buffer knows. */
  playing?: boolean;
  /** Only for music that is heard in random stretches. */
  customData?: RandomMusic | null;
}

/** A layer that has music. */
export interface MusicLayer extends Required<LayerMusic> {
  name: string;
  buffer: AudioBuffer;
}

/** Null stands for layer 0 as well. */
type LayerNumber = number | null;
type MusicSettings = [
  volume?: number,
  rate?: number,
  fadeInTime?: number,
  layer?: LayerNumber,
  loop?: boolean,
];

/** Plays music on numbered layers. Volumes and rates are percentages, fades frames. */
export class MusicLayers {
  /** By number, with a gap for each that was never used or was emptied. */
  audioLayers: MusicLayer[] = [];
  /** The music that was started last, until some music is stopped. */
  music: MusicLayer | null = null;
  /** The player's volume as it was applied last. */
  generalMusicVolume = 100;

  /** The music in use; each buffer once. */
  get audioBuffers(): AudioBuffer[] {
    return [...new Set(this.layers.map(({ buffer }) => buffer))];
  }

  /** The same by the layers' numbers. */
  get audioBuffersByLayer(): AudioBuffer[] {
    return this.audioLayers.map(({ buffer }) => buffer);
  }

  /** The volume of the music that was started last, before the player's settings. */
  get musicVolume(): number {
    return this.music?.volume ?? 100;
  }

  /** Once a frame. */
  update(): void {
    const { bgmVolume } = GameManager.settings;
    if (bgmVolume !== this.generalMusicVolume) {
      this.generalMusicVolume = bgmVolume;
      for (const layer of this.layers) this.applyMusicVolume(layer);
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

  /** Plays a file by its resource path, on no layer. While the player has music off, it only gets ready. */
  play(path: string, volume?: number | null, rate?: number | null, fadeInTime?: number): AudioBuffer {
    const buffer = setVolumeAndRate(ResourceManager.getAudioStream(path), volume, rate);
    if (GameManager.settings.bgmEnabled) buffer.play(fadeInTime);
    return buffer;
  }

  /** Loads a file by its resource path, for whoever plays it later. */
  prepare(path: string, volume?: number | null, rate?: number | null): AudioBuffer {
    return setVolumeAndRate(ResourceManager.getAudioBuffer(path), volume, rate);
  }

  /**
   * Replaces a layer's music, named with its volume and rate or given as a record that holds them; behind a record the
   * layer may also stand where it does behind a name. While the player has music off, it waits for `resumeMusic`.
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
    ...[volume, rate, fadeInTime, number, loop = true]: MusicSettings
  ): AudioBuffer | null {
    const layer = this.startLayer(number, { name, volume, rate, fadeInTime });
    if (!layer) return null;
    layer.buffer.loop = loop;
    return layer.buffer;
  }

  /** Lets a looping music be heard only now and then: `playTime` long, after pauses within `playRange`. */
  playMusicRandom(
    { name, volume, playbackRate: rate }: SoundRecord,
    fadeTime: number,
    number?: LayerNumber,
    playTime: FrameBounds = { min: 0, max: 0 },
    playRange: NumberRange = { start: 0, end: 0 },
  ): MusicLayer | null {
    const customData = createRandomMusic(playTime, playRange, fadeTime);
    const layer = this.startLayer(number, { name, volume, rate, customData });
    if (!layer) return null;
    layer.buffer.loop = true;
    layer.buffer.fadeTo(0, 0);
    return layer;
  }

  /** Lets layer 0 play this music; the same one goes on as it is, none stops it. */
  changeMusic(music: SoundRecord | null): void {
    if (!music?.name) this.stopMusic();
    else if (!this.isMusicPlaying() || this.audioLayers[0]?.name !== music.name) this.playMusic(music);
  }

  /** Random music is over with that: it goes on like any other. */
  stopMusic(fadeOutTime = 0, number?: LayerNumber): void {
    this.music = null;
    const layer = this.audioLayers[number ?? 0];
    if (!layer) return;
    layer.playing = false;
    stopLayer(layer, fadeOutTime);
  }

  stopAllMusic(fadeOutTime = 0): void {
    this.music = null;
    for (const layer of this.layers) stopLayer(layer, fadeOutTime);
  }

  /** Goes on from where the layer was stopped; music that plays, or still fades out, is left alone. */
  resumeMusic(fadeInTime = 0, number?: LayerNumber): void {
    const layer = this.audioLayers[number ?? 0];
    if (!layer || layer.buffer.isPlaying) return;
    layer.playing = true;
    layer.buffer.resume(fadeInTime);
    if (layer.customData) layer.buffer.fadeTo(0, 0);
  }

  /** Plays anew what layers were told to play, as `audioLayers` holds it; one that was stopped is left alone. */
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

  /** Empties a layer; the music stays in the resource cache. */
  disposeMusic(number?: LayerNumber): void {
    const buffer = this.audioLayers[number ?? 0]?.buffer;
    delete this.audioLayers[number ?? 0];
    if (buffer && !this.audioBuffers.includes(buffer)) buffer.stop();
  }

  /** The resource cache is about to release a buffer: the layers that play it are emptied. */
  disposeBuffer(buffer: AudioBuffer): void {
    this.audioLayers.forEach((layer, number) => {
      if (layer.buffer === buffer) delete this.audioLayers[number];
    });
  }

  /** Takes up the layers of a saved game, as the player wants to hear them today. Random music goes on being random. */
  protected restoreMusicLayers(audioLayers: MusicLayers["audioLayers"]): void {
    this.audioLayers = audioLayers;
    for (const layer of this.layers) {
      this.applyMusicVolume(layer);
      if (layer.customData) layer.buffer.fadeTo(0, 0);
      if (!GameManager.settings.bgmEnabled) layer.buffer.halt();
    }
  }

  /** Whether layer 0 plays. Music that is fading out counts as stopped. */
  protected isMusicPlaying(): boolean {
    const buffer = this.audioLayers[0]?.buffer;
    return buffer?.isPlaying === true && !buffer.isStopping;
  }

  private get layers(): MusicLayer[] {
    return Object.values(this.audioLayers);
  }

  /** Puts music on a layer in place of what was there; without a name the layer stays empty. */
  private startLayer(number: LayerNumber | undefined, music: LayerMusic): MusicLayer | null {
    if (isDisabledInPreview("musicDisabled")) return null;
    this.disposeMusic(number);
    const { name, fadeInTime = 0, customData = null } = music;
    if (!name) return null;
    const volume = music.volume ?? 100;
    const rate = music.rate ?? 100;
    const level = (volume * this.generalMusicVolume) / 100;
    const buffer = this.play(`Audio/Music/${name}`, level, rate, fadeInTime);
    const layer = { name, volume, rate, fadeInTime, playing: true, customData, buffer };
    this.audioLayers[number ?? 0] = layer;
    this.music = layer;
    return layer;
  }

  private applyMusicVolume({ buffer, volume }: MusicLayer): void {
    buffer.volume = (volume * this.generalMusicVolume) / 10000;
  }
}

function stopLayer(layer: MusicLayer, fadeOutTime: number): void {
  layer.customData = null;
  layer.buffer.stop(fadeOutTime);
}

/** Takes percentages; what is missing counts as 100. */
function setVolumeAndRate(buffer: AudioBuffer, volume?: number | null, rate?: number | null): AudioBuffer {
  buffer.volume = (volume ?? 100) / 100;
  buffer.playbackRate = (rate ?? 100) / 100;
  return buffer;
}

export function soundNameOf(sound: SoundRecord | string | null | undefined): string | null {
  return (typeof sound === "string" ? sound : sound?.name) || null;
}

/** The authoring editor may silence its preview. */
export function isDisabledInPreview(kind: "musicDisabled" | "soundDisabled" | "voiceDisabled"): boolean {
  return $PARAMS.preview?.settings?.[kind] === true;
}
