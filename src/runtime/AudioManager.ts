import type { AudioBuffer } from "../engine/audio/AudioBuffer";
import { AudioBufferReference } from "../engine/audio/AudioBufferReference";
import { GameManager, ResourceManager } from "../services";
import { isDisabledInPreview, MusicLayers, soundNameOf } from "./MusicLayers";
import type { SoundRecord } from "./records";
import { migrateMusicLayers, type OldSavedAudio, type SavedAudio } from "./savedAudio";

const MUSIC_EFFECT_FADE_FRAMES = 40;

/**
 * Plays music, sounds and voices. Volumes and playback rates are percentages, fade times are frames. Changes of the
 * player's volume settings apply immediately.
 */
export class AudioManager extends MusicLayers {
  /** Playbacks by sound name, one for each simultaneous use. Idle playbacks are reused. */
  soundReferences: Record<string, AudioBufferReference[]> = {};
  // Volumes in percent, set by host pages and multiplied by the player's volume settings.
  soundVolume = 100;
  voiceVolume = 100;
  /** Most recently started voice. Moves the mouths of Live2D characters. */
  voice: AudioBufferReference | null = null;
  // Last known volume settings of the player, to detect changes.
  generalSoundVolume = 100;
  generalVoiceVolume = 100;

  override update(): void {
    super.update();
    const { seVolume, voiceVolume } = GameManager.settings;
    if (seVolume === this.generalSoundVolume && voiceVolume === this.generalVoiceVolume) return;
    this.generalSoundVolume = seVolume;
    this.generalVoiceVolume = voiceVolume;
    this.applySoundVolumes();
  }

  loadSound(sound: SoundRecord | string | null): AudioBuffer | null {
    const name = soundNameOf(sound);
    return name ? ResourceManager.getAudioBuffer(`Audio/Sounds/${name}`) : null;
  }

  /**
   * Plays a sound. Returns null if nothing is played, for example because the sound has not loaded yet. With
   * `musicEffect`, the music of layer 0 pauses until the sound ends. `volume` and `rate` only apply if `sound` is a
   * name, since a `SoundRecord` contains its own values.
   */
  playSound(
    sound: SoundRecord | string | null | undefined,
    volume?: number | null,
    rate?: number | null,
    musicEffect = false,
    voice = false,
    loop = false,
  ): AudioBufferReference | null {
    const name = soundNameOf(sound);
    if (!name || isDisabledInPreview("soundDisabled") || (!voice && !GameManager.settings.soundEnabled))
      return null;
    const reference = this.findOrCreateReference(name, voice);
    if (!reference) return null;
    const record = typeof sound === "string" ? { volume, playbackRate: rate } : sound;
    reference.voice = voice;
    reference.ownVolume = record?.volume ?? 100;
    reference.volume = this.effectiveVolume(reference);
    reference.playbackRate = (record?.playbackRate ?? 100) / 100;
    reference.loop = loop;
    reference.holdsMusicBack = musicEffect && this.isMusicPlaying();
    if (musicEffect) this.stopMusic();
    this.setEndHandler(reference);
    if (voice) this.voice = reference;
    reference.play();
    return reference;
  }

  /**
   * Plays a voice at the given volume and playback rate, or else at the game's defaults. The volume and rate in `voice`
   * are ignored.
   */
  playVoice(
    voice: SoundRecord | null,
    volume?: number | null,
    rate?: number | null,
  ): AudioBufferReference | null {
    if (!voice?.name || !GameManager.settings.voiceEnabled || isDisabledInPreview("voiceDisabled"))
      return null;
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
    for (const reference of this.allSoundReferences()) reference.stop();
    this.removeReleasedSounds();
  }

  stopAllVoices(): void {
    for (const reference of this.allSoundReferences()) if (reference.voice) reference.stop();
  }

  /**
   * Replaces all music and sounds by those of a saved game. Music continues at its position, and sounds start from their
   * beginning.
   */
  resumeFrom(audio: SavedAudio | OldSavedAudio): void {
    const audioLayers = migrateMusicLayers(audio);
    const kept = audioLayers.map(({ buffer }) => buffer);
    for (const buffer of this.audioBuffers) if (!kept.includes(buffer) && !buffer.isStopping) buffer.stop();
    // Clear the layers first: stopping a sound with `musicEffect` would resume the old music.
    this.audioLayers = [];
    this.stopAllSounds();
    this.soundReferences = audio.soundReferences;
    for (const reference of this.allSoundReferences()) this.setEndHandler(reference);
    this.applySoundVolumes();
    this.restoreMusicLayers(audioLayers);
  }

  /** Returns an idle playback of the sound, or else a new one. Returns null if the sound is not decoded. */
  private findOrCreateReference(name: string, voice: boolean): AudioBufferReference | null {
    this.removeReleasedSounds();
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

  /** Removes ended playbacks whose sound was released with its scene, so that they do not pile up. */
  removeReleasedSounds(): void {
    for (const [name, references] of Object.entries(this.soundReferences)) {
      const kept = references.filter(({ isPlaying, audioBuffer }) => isPlaying || !audioBuffer?.disposed);
      if (kept.length > 0) this.soundReferences[name] = kept;
      else if (references.length > 0) delete this.soundReferences[name];
    }
  }

  private setEndHandler(reference: AudioBufferReference): void {
    reference.onEnd = reference.holdsMusicBack ? () => this.resumeMusic(MUSIC_EFFECT_FADE_FRAMES) : undefined;
  }

  private allSoundReferences(): AudioBufferReference[] {
    return Object.values(this.soundReferences).flat();
  }

  private applySoundVolumes(): void {
    for (const reference of this.allSoundReferences()) reference.volume = this.effectiveVolume(reference);
  }

  private effectiveVolume({ voice, ownVolume }: AudioBufferReference): number {
    const hostVolume = voice ? this.voiceVolume : this.soundVolume;
    return (ownVolume * hostVolume * (voice ? this.generalVoiceVolume : this.generalSoundVolume)) / 1e6;
  }
}
