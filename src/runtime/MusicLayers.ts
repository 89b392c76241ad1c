import type { AudioBuffer } from "../engine/audio/AudioBuffer";
import { $PARAMS, GameManager, ResourceManager } from "../services";
import { beginRandomMusic, type FrameBounds, type RandomMusic, updateRandomMusic } from "./randomMusic";
import type { NumberRange, SoundRecord } from "./records";

/** A layer that has music. Whether it is heard just now, its buffer knows. */
export interface MusicLayer {
  name: string;
  /** A percentage, before the player's settings. */
  volume: number;
  buffer: AudioBuffer;
  /** Only for music that is heard in random stretches. */
  random: RandomMusic | null;
}

type MusicSettings = [volume?: number, rate?: number, fadeInTime?: number, layer?: number, loop?: boolean];

/** Plays music on numbered layers. Volumes and rates are percentages, fades frames. */
export class MusicLayers {
  /** By number; one that was never used, or was emptied, is missing. */
  audioLayers: Record<number, MusicLayer> = {};
  /** The music that was started last, until some music is stopped. */
  music: MusicLayer | null = null;
  /** The player's volume as it was applied last. */
  generalMusicVolume = 100;

  /** The music in use; each buffer once. */
  get audioBuffers(): AudioBuffer[] {
    return [...new Set(this.layers.map(({ buffer }) => buffer))];
  }

  /** The same by the layers' numbers. */
  get audioBuffersByLayer(): Record<number, AudioBuffer> {
    return Object.fromEntries(
      Object.entries(this.audioLayers).map(([number, { buffer }]) => [number, buffer]),
    );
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
      for (const layer of this.layers) this.applyVolume(layer);
    }
    for (const { buffer, random } of this.layers) {
      if (random && !buffer.isStopping) updateRandomMusic(buffer, random);
    }
    for (const buffer of this.audioBuffers) buffer.update();
  }

  loadMusic(music: SoundRecord | string | null): AudioBuffer | null {
    const name = nameOf(music);
    return name ? ResourceManager.getAudioStream(`Audio/Music/${name}`) : null;
  }

  /**
   * Replaces a layer's music, named with its volume and rate or given as a record that holds them. While the player
   * has music off, it waits for `resumeMusic`.
   */
  playMusic(music: SoundRecord, fadeInTime?: number, layer?: number): AudioBuffer | null;
  playMusic(name: string | null | undefined, ...settings: MusicSettings): AudioBuffer | null;
  playMusic(
    music: SoundRecord | string | null | undefined,
    ...settings: MusicSettings | [fadeInTime?: number, layer?: number]
  ): AudioBuffer | null {
    if (!music || typeof music === "string") return this.playOnLayer(music, ...(settings as MusicSettings));
    const [fadeInTime, layer] = settings;
    return this.playOnLayer(music.name, music.volume, music.playbackRate, fadeInTime, layer);
  }

  private playOnLayer(
    name: string | null | undefined,
    ...[volume, rate, fadeInTime = 0, number = 0, loop = true]: MusicSettings
  ): AudioBuffer | null {
    const layer = this.fillLayer(number, { name, volume, playbackRate: rate });
    if (!layer) return null;
    layer.buffer.loop = loop;
    if (GameManager.settings.bgmEnabled) layer.buffer.play(fadeInTime);
    return layer.buffer;
  }

  /** Lets a looping music be heard only now and then: `playTime` long, after pauses within `playRange`. */
  playMusicRandom(
    music: SoundRecord,
    fadeTime: number,
    number = 0,
    playTime: FrameBounds = { min: 0, max: 0 },
    playRange: NumberRange = { start: 0, end: 0 },
  ): MusicLayer | null {
    const layer = this.fillLayer(number, music, beginRandomMusic(playTime, playRange, fadeTime));
    if (!layer) return null;
    layer.buffer.loop = true;
    if (GameManager.settings.bgmEnabled) layer.buffer.play();
    layer.buffer.fadeTo(0, 0);
    return layer;
  }

  /** Lets layer 0 play this music; the same one goes on as it is, none stops it. */
  changeMusic(music: SoundRecord | null): void {
    if (!music?.name) this.stopMusic();
    else if (!this.isMusicOn() || this.audioLayers[0]?.name !== music.name) this.playMusic(music);
  }

  stopMusic(fadeOutTime = 0, number = 0): void {
    this.music = null;
    this.audioLayers[number]?.buffer.stop(fadeOutTime);
  }

  stopAllMusic(fadeOutTime = 0): void {
    this.music = null;
    for (const { buffer } of this.layers) buffer.stop(fadeOutTime);
  }

  /** Goes on from where the layer was stopped; music that plays, or still fades out, is left alone. */
  resumeMusic(fadeInTime = 0, number = 0): void {
    const layer = this.audioLayers[number];
    if (!layer || layer.buffer.isPlaying) return;
    layer.buffer.resume(fadeInTime);
    if (layer.random) layer.buffer.fadeTo(0, 0);
  }

  /** Empties a layer; the music stays in the resource cache. */
  disposeMusic(number = 0): void {
    const buffer = this.audioLayers[number]?.buffer;
    delete this.audioLayers[number];
    if (buffer && !this.audioBuffers.includes(buffer)) buffer.stop();
  }

  /** The resource cache is about to release a buffer: the layers that play it are emptied. */
  disposeBuffer(buffer: AudioBuffer): void {
    for (const [number, layer] of Object.entries(this.audioLayers)) {
      if (layer.buffer === buffer) this.disposeMusic(Number(number));
    }
  }

  /** Takes up the layers of a saved game, as the player wants to hear them today. Random music goes on being random. */
  protected restoreMusic(audioLayers: MusicLayers["audioLayers"]): void {
    this.audioLayers = audioLayers;
    for (const layer of this.layers) {
      this.applyVolume(layer);
      if (layer.random) layer.buffer.fadeTo(0, 0);
      if (!GameManager.settings.bgmEnabled) layer.buffer.halt();
    }
  }

  /** Whether layer 0 plays. Music that is fading out counts as stopped. */
  protected isMusicOn(): boolean {
    const buffer = this.audioLayers[0]?.buffer;
    return buffer?.isPlaying === true && !buffer.isStopping;
  }

  private get layers(): MusicLayer[] {
    return Object.values(this.audioLayers);
  }

  /** Puts music on a layer in place of what was there; without a name the layer stays empty. */
  private fillLayer(
    number: number,
    music: SoundRecord,
    random: RandomMusic | null = null,
  ): MusicLayer | null {
    if (isDisabled("musicDisabled")) return null;
    this.disposeMusic(number);
    const buffer = this.loadMusic(music);
    if (!music.name || !buffer) return null;
    buffer.playbackRate = (music.playbackRate ?? 100) / 100;
    const layer = { name: music.name, volume: music.volume ?? 100, buffer, random };
    this.applyVolume(layer);
    this.audioLayers[number] = layer;
    this.music = layer;
    return layer;
  }

  private applyVolume({ buffer, volume }: MusicLayer): void {
    buffer.volume = (volume * this.generalMusicVolume) / 10000;
  }
}

export function nameOf(sound: SoundRecord | string | null | undefined): string | null {
  return (typeof sound === "string" ? sound : sound?.name) || null;
}

/** The authoring editor may silence its preview. */
export function isDisabled(kind: "musicDisabled" | "soundDisabled" | "voiceDisabled"): boolean {
  return $PARAMS.preview?.settings?.[kind] === true;
}
