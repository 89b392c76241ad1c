import type { AudioBuffer } from "../engine/audio/AudioBuffer";
import { AudioBufferReference } from "../engine/audio/AudioBufferReference";
import { GameManager, ResourceManager } from "../services";
import { isDisabledInPreview, MusicLayers, soundNameOf } from "./MusicLayers";
import type { SoundRecord } from "./records";
import { migrateMusicLayers, type OldSavedAudio, type SavedAudio } from "./savedAudio";

const MUSIC_EFFECT_FADE_FRAMES = 40;

/**
 * Plays music, sounds and voices. Volumes and rates are percentages, fades frames. The player's volumes apply at once
 * to whatever plays.
 */
export class AudioManager extends MusicLayers {
  /** By name, as many playbacks as were needed at once; idle ones are used again. */
  soundReferences: Record<string, AudioBufferReference[]> = {};
  // Percentages for all sounds and all voices that begin; a page may set them.
  soundVolume = 100;
  voiceVolume = 100;
  /** The voice that was started last; lips follow it. */
  voice: AudioBufferReference | null = null;
  // The player's volumes as they were applied last.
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

  /** Voices have the volume and rate given here, or the game's defaults, not those of their record. */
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
    for (const reference of this.allReferences()) reference.stop();
    this.removeReleasedSounds();
  }

  stopAllVoices(): void {
    for (const reference of this.allReferences()) if (reference.voice) reference.stop();
  }

  /** Goes on with what a saved game holds, in place of what played before. */
  resumeFrom(audio: SavedAudio | OldSavedAudio): void {
    const audioLayers = migrateMusicLayers(audio);
    const kept = audioLayers.map(({ buffer }) => buffer);
    for (const buffer of this.audioBuffers) if (!kept.includes(buffer)) buffer.stop();
    // First: a music effect that ends here must not bring the old music back.
    this.audioLayers = [];
    this.stopAllSounds();
    this.soundReferences = audio.soundReferences;
    for (const reference of this.allReferences()) this.setEndHandler(reference);
    this.applySoundVolumes();
    this.restoreMusicLayers(audioLayers);
  }

  /** One that is not heard just now, or a new one; none while the sound is loading. */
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

  /** What is over goes once its sound has gone with its scene: a game with voices would keep all that were heard. */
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

  private allReferences(): AudioBufferReference[] {
    return Object.values(this.soundReferences).flat();
  }

  private applySoundVolumes(): void {
    for (const reference of this.allReferences()) reference.volume = this.effectiveVolume(reference);
  }

  private effectiveVolume({ voice, ownVolume }: AudioBufferReference): number {
    const pageVolume = voice ? this.voiceVolume : this.soundVolume;
    return (ownVolume * pageVolume * (voice ? this.generalVoiceVolume : this.generalSoundVolume)) / 1e6;
  }
}
