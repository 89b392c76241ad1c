import type { AudioBuffer } from "../engine/audio/AudioBuffer";
import { AudioBufferReference } from "../engine/audio/AudioBufferReference";
import { $PARAMS, GameManager, ResourceManager } from "../services";
import { beginRandomMusic, type FrameBounds, type RandomMusic, updateRandomMusic } from "./randomMusic";
import type { NumberRange, SoundRecord } from "./records";

/** What a layer was told to play. Volume and rate are percentages, before the player's settings. */
export interface AudioLayerInfo {
  name: string;
  volume: number;
  rate: number;
  fadeInTime: number;
  playing: boolean;
  /** Only for music that is heard in random stretches. */
  customData?: RandomMusic;
}

/** The part of the manager that a saved game holds. */
export interface SavedAudio {
  audioBuffers: (AudioBuffer | null)[];
  audioBuffersByLayer: (AudioBuffer | null)[];
  audioLayers: (AudioLayerInfo | null)[];
  soundReferences: Record<string, AudioBufferReference[]>;
}

type MusicSettings = [volume?: number, rate?: number, fadeInTime?: number, layer?: number, loop?: boolean];

const MUSIC_EFFECT_FADE_FRAMES = 40;

/**
 * Plays music on numbered layers, sounds and voices. Volumes and rates are percentages, fades frames. The player's
 * volumes apply at once to whatever plays.
 */
export class AudioManager {
  audioBuffersByLayer: (AudioBuffer | null)[] = [];
  audioLayers: (AudioLayerInfo | null)[] = [];
  /** By name, every playback ever needed at once; idle ones are used again. */
  soundReferences: Record<string, AudioBufferReference[]> = {};
  /** The music that was started last, until some music is stopped. */
  music: AudioLayerInfo | null = null;
  /** Its own volume, before the player's settings. */
  musicVolume = 100;
  // Percentages for all sounds and all voices that begin; a page may set them.
  soundVolume = 100;
  voiceVolume = 100;
  /** The voice that was started last; lips follow it. */
  voice: AudioBufferReference | null = null;
  // The player's volumes as they were applied last.
  generalMusicVolume = 100;
  generalSoundVolume = 100;
  generalVoiceVolume = 100;

  /** The music in use; each buffer once. */
  get audioBuffers(): AudioBuffer[] {
    return [...new Set(this.audioBuffersByLayer)].flatMap((buffer) => buffer ?? []);
  }

  /** Once a frame. */
  update(): void {
    this.updateVolumes();
    this.audioLayers.forEach((info, layer) => {
      const buffer = this.audioBuffersByLayer[layer];
      if (info?.customData && buffer && !buffer.isStopping) updateRandomMusic(buffer, info.customData);
    });
    for (const buffer of this.audioBuffers) buffer.update();
  }

  // Music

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
    ...[volume = 100, rate = 100, fadeInTime = 0, layer = 0, loop = true]: MusicSettings
  ): AudioBuffer | null {
    if (isDisabled("musicDisabled")) return null;
    this.disposeMusic(layer);
    if (!name) return null;
    const buffer = this.startMusic(name, layer, { name, volume, rate, fadeInTime, playing: true });
    buffer.loop = loop;
    if (GameManager.settings.bgmEnabled) buffer.play(fadeInTime);
    return buffer;
  }

  /** Lets a looping music be heard only now and then: `playTime` long, after pauses within `playRange`. */
  playMusicRandom(
    music: SoundRecord,
    fadeTime: number,
    layer = 0,
    playTime: FrameBounds = { min: 0, max: 0 },
    playRange: NumberRange = { start: 0, end: 0 },
  ): AudioLayerInfo | null {
    if (isDisabled("musicDisabled")) return null;
    this.disposeMusic(layer);
    if (!music.name) return null;
    const { name, volume = 100, playbackRate = 100 } = music;
    const customData = beginRandomMusic(playTime, playRange, fadeTime);
    const info = { name, volume, rate: playbackRate, fadeInTime: fadeTime, playing: true, customData };
    const buffer = this.startMusic(name, layer, info);
    buffer.loop = true;
    if (GameManager.settings.bgmEnabled) buffer.play();
    buffer.fadeTo(0, 0);
    return info;
  }

  /** Lets layer 0 play this music; the same one goes on as it is, none stops it. */
  changeMusic(music: SoundRecord | null): void {
    if (!music?.name) {
      this.stopMusic();
    } else if (!this.isMusicOn() || this.audioLayers[0]?.name !== music.name) {
      this.playMusic(music);
    }
  }

  stopMusic(fadeOutTime = 0, layer = 0): void {
    this.music = null;
    this.audioBuffersByLayer[layer]?.stop(fadeOutTime);
    const info = this.audioLayers[layer];
    if (info) info.playing = false;
  }

  stopAllMusic(fadeOutTime = 0): void {
    this.audioLayers.forEach((_, layer) => {
      this.stopMusic(fadeOutTime, layer);
    });
  }

  /** Goes on from where the layer was stopped; music that plays, or still fades out, is left alone. */
  resumeMusic(fadeInTime = 0, layer = 0): void {
    const buffer = this.audioBuffersByLayer[layer];
    if (!buffer || buffer.isPlaying) return;
    buffer.resume(fadeInTime);
    const info = this.audioLayers[layer];
    if (info?.customData) buffer.fadeTo(0, 0);
    if (info) info.playing = true;
  }

  /** Empties a layer; the music stays in the resource cache. */
  disposeMusic(layer = 0): void {
    const buffer = this.audioBuffersByLayer[layer];
    this.audioBuffersByLayer[layer] = null;
    this.audioLayers[layer] = null;
    if (buffer && !this.audioBuffersByLayer.includes(buffer)) buffer.stop();
  }

  /** The resource cache is about to release a buffer: the layers that play it are emptied. */
  disposeBuffer(buffer: AudioBuffer): void {
    this.audioBuffersByLayer.forEach((music, layer) => {
      if (music === buffer) this.disposeMusic(layer);
    });
  }

  // Sounds and voices

  loadSound(sound: SoundRecord | string | null): AudioBuffer | null {
    const name = nameOf(sound);
    return name ? ResourceManager.getAudioBuffer(`Audio/Sounds/${name}`) : null;
  }

  /**
   * Plays a sound that has been loaded; one that is still loading is not heard. A music effect holds layer 0 back
   * until it is over. The values of a record go before the other arguments.
   */
  playSound(
    sound: SoundRecord | string | null | undefined,
    volume?: number | null,
    rate?: number | null,
    musicEffect = false,
    voice = false,
    loop = false,
  ): AudioBufferReference | null {
    const name = nameOf(sound);
    if (!name || isDisabled("soundDisabled") || (!voice && !GameManager.settings.soundEnabled)) return null;
    const reference = this.findIdleReference(name, voice);
    if (!reference) return null;
    const record = typeof sound === "string" ? { volume, playbackRate: rate } : sound;
    reference.voice = voice;
    reference.ownVolume = record?.volume ?? 100;
    reference.volume = this.soundLevel(reference);
    reference.playbackRate = (record?.playbackRate ?? 100) / 100;
    reference.loop = loop;
    reference.holdsMusicBack = musicEffect && this.isMusicOn();
    if (musicEffect) this.stopMusic();
    this.watchEnd(reference);
    if (voice) this.voice = reference;
    reference.play();
    return reference;
  }

  /** Voices have the volume and rate given here, or the game's defaults, not those of their record. */
  playVoice(
    voice: SoundRecord | null,
    volume?: number | null,
    rate?: number | null,
  ): AudioBufferReference | null {
    if (!voice?.name || !GameManager.settings.voiceEnabled || isDisabled("voiceDisabled")) return null;
    const { voiceVolume, voicePlaybackRate } = GameManager.defaults.audio;
    return this.playSound(voice.name, volume || voiceVolume, rate || voicePlaybackRate, false, true);
  }

  stopSound(name: string): void {
    for (const reference of this.soundReferences[name] ?? []) reference.stop();
  }

  stopVoice(name: string): void {
    this.stopSound(name);
  }

  stopAllSounds(): void {
    for (const reference of this.allReferences()) reference.stop();
  }

  stopAllVoices(): void {
    for (const reference of this.allReferences()) if (reference.voice) reference.stop();
  }

  // Saved games

  /** Takes the place of what played before; random music goes on being random. */
  restore(audio: SavedAudio): void {
    for (const buffer of this.audioBuffers) if (!audio.audioBuffers.includes(buffer)) buffer.stop();
    // First: a music effect that ends here must not bring the old music back.
    this.audioBuffersByLayer = [];
    this.stopAllSounds();
    this.audioBuffersByLayer = audio.audioBuffersByLayer;
    this.audioLayers = audio.audioLayers;
    this.soundReferences = audio.soundReferences;
    for (const reference of this.allReferences()) this.watchEnd(reference);
    this.audioLayers.forEach((info, layer) => {
      if (info?.customData) this.audioBuffersByLayer[layer]?.fadeTo(0, 0);
    });
  }

  private startMusic(name: string, layer: number, info: AudioLayerInfo): AudioBuffer {
    const buffer = ResourceManager.getAudioStream(`Audio/Music/${name}`);
    buffer.volume = this.musicLevel(info);
    buffer.playbackRate = info.rate / 100;
    this.audioBuffersByLayer[layer] = buffer;
    this.audioLayers[layer] = info;
    this.music = info;
    this.musicVolume = info.volume;
    return buffer;
  }

  private findIdleReference(name: string, voice: boolean): AudioBufferReference | null {
    this.soundReferences[name] ??= [];
    const references = this.soundReferences[name];
    const idle = references.find((reference) => !reference.isPlaying && reference.useAnalyser === voice);
    if (idle?.duration) return idle;
    const buffer = this.loadSound(name);
    if (!buffer?.decodedBuffer) return null;
    const reference = idle ?? new AudioBufferReference(null, voice);
    reference.audioBuffer = buffer;
    if (!idle) references.push(reference);
    return reference;
  }

  /** Whether layer 0 plays. Music that is fading out counts as stopped. */
  private isMusicOn(): boolean {
    return this.audioLayers[0]?.playing === true && this.audioBuffersByLayer[0]?.isPlaying === true;
  }

  private watchEnd(reference: AudioBufferReference): void {
    reference.onEnd = reference.holdsMusicBack ? () => this.resumeMusic(MUSIC_EFFECT_FADE_FRAMES) : null;
  }

  private allReferences(): AudioBufferReference[] {
    return Object.values(this.soundReferences).flat();
  }

  private updateVolumes(): void {
    const { bgmVolume, seVolume, voiceVolume } = GameManager.settings;
    if (bgmVolume !== this.generalMusicVolume) {
      this.generalMusicVolume = bgmVolume;
      this.audioLayers.forEach((info, layer) => {
        const buffer = this.audioBuffersByLayer[layer];
        if (buffer && info) buffer.volume = this.musicLevel(info);
      });
    }
    if (seVolume === this.generalSoundVolume && voiceVolume === this.generalVoiceVolume) return;
    this.generalSoundVolume = seVolume;
    this.generalVoiceVolume = voiceVolume;
    for (const reference of this.allReferences()) reference.volume = this.soundLevel(reference);
  }

  private musicLevel({ volume }: AudioLayerInfo): number {
    return (volume * this.generalMusicVolume) / 10000;
  }

  private soundLevel({ voice, ownVolume }: AudioBufferReference): number {
    const pageVolume = voice ? this.voiceVolume : this.soundVolume;
    return (ownVolume * pageVolume * (voice ? this.generalVoiceVolume : this.generalSoundVolume)) / 1e6;
  }
}

function nameOf(sound: SoundRecord | string | null | undefined): string | null {
  return (typeof sound === "string" ? sound : sound?.name) || null;
}

/** The authoring editor may silence its preview. */
function isDisabled(kind: "musicDisabled" | "soundDisabled" | "voiceDisabled"): boolean {
  return $PARAMS.preview?.settings?.[kind] === true;
}
