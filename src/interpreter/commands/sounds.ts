import { GameNotifier } from "../../engine/platform/GameNotifier";
import type { SoundRecord } from "../../runtime/records";
import { AudioManager, GameManager, Graphics } from "../../services";
import { type Command, type FieldFlags, type Flag, isLocked } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import { defaultsCommand } from "./defaultsCommand";

interface Range {
  min: number;
  max: number;
}

interface PlayMusicParams {
  music?: SoundRecord | null;
  /** Frames. */
  fadeInDuration?: number;
  layer?: number;
  /** Missing means yes. */
  loop?: Flag;
  /** 1 lets the music be heard only now and then. */
  playType?: number;
  /** Seconds: how long it is heard, and how long it pauses before. */
  playTime?: Range;
  playRange?: { start: number; end: number };
  waitForCompletion?: Flag;
  fieldFlags?: FieldFlags;
}

const INTERMITTENT = 1;

/** Plays music on a layer, in place of what the layer played; with music switched off nothing changes. */
function commandPlayMusic(this: Command<PlayMusicParams>): void {
  const { interpreter, params } = this;
  if (!params.music) return;
  if (GameManager.settings.bgmEnabled) playMusic(interpreter, params.music, params);
  GameNotifier.postMinorChange();
}

function playMusic(
  interpreter: Component_CommandInterpreter,
  music: SoundRecord,
  params: PlayMusicParams,
): void {
  const { musicFadeInDuration, musicVolume, musicPlaybackRate } = GameManager.defaults.audio;
  const { fadeInDuration = 0, layer = 0, loop = true, playTime, playRange } = params;
  const fadeFrames = isLocked(params, "fadeInDuration") ? musicFadeInDuration : fadeInDuration;
  const volume = isLocked(params, "music.volume") ? musicVolume : music.volume;
  const playbackRate = isLocked(params, "music.playbackRate") ? musicPlaybackRate : music.playbackRate;
  if (params.playType === INTERMITTENT) {
    AudioManager.playMusicRandom(
      { name: music.name, volume, playbackRate },
      fadeFrames,
      layer,
      { min: framesOf(playTime?.min), max: framesOf(playTime?.max) },
      { start: framesOf(playRange?.start), end: framesOf(playRange?.end) },
    );
    return;
  }
  const playing = AudioManager.playMusic(music.name, volume, playbackRate, fadeFrames, layer, Boolean(loop));
  if (!loop) waitForSound(interpreter, params, playing);
}

/** One that has no length, because it cannot be heard, is not waited for. */
function waitForSound(
  interpreter: Component_CommandInterpreter,
  { waitForCompletion }: { waitForCompletion?: Flag },
  sound: { duration: number } | null,
): void {
  const frames = Math.round(framesOf(sound?.duration));
  if (waitForCompletion && frames > 0) interpreter.wait(frames);
}

const framesOf = (seconds = 0): number => seconds * Graphics.frameRate;

interface StopMusicParams {
  /** Frames. */
  fadeOutDuration?: number;
  layer?: Value<number>;
  fieldFlags?: FieldFlags;
}

/** The layer can go on later from where it was stopped. */
function commandPauseMusic(this: Command<StopMusicParams>): void {
  const { interpreter, params } = this;
  const fadeFrames = isLocked(params, "fadeOutDuration")
    ? GameManager.defaults.audio.musicFadeOutDuration
    : params.fadeOutDuration;
  AudioManager.stopMusic(fadeFrames, interpreter.numberValueOf(params.layer));
}

function commandStopMusic(this: Command<StopMusicParams>): void {
  commandPauseMusic.call(this);
  GameNotifier.postMinorChange();
}

interface ResumeMusicParams {
  /** Frames. */
  fadeInDuration?: number;
  layer?: Value<number>;
  fieldFlags?: FieldFlags;
}

function commandResumeMusic(this: Command<ResumeMusicParams>): void {
  const { interpreter, params } = this;
  const fadeFrames = isLocked(params, "fadeInDuration")
    ? GameManager.defaults.audio.musicFadeInDuration
    : params.fadeInDuration;
  AudioManager.resumeMusic(fadeFrames, interpreter.numberValueOf(params.layer));
  GameNotifier.postMinorChange();
}

interface PlaySoundParams {
  sound?: SoundRecord | null;
  /** Holds the music of layer 0 back until the sound is over. */
  musicEffect?: Flag;
  loop?: Flag;
  waitForCompletion?: Flag;
  fieldFlags?: FieldFlags;
}

/** Nothing is heard while the player skips. */
function commandPlaySound(this: Command<PlaySoundParams>): void {
  const { interpreter, params } = this;
  const { sound, musicEffect, loop } = params;
  GameNotifier.postMinorChange();
  if (!GameManager.settings.soundEnabled || GameManager.tempSettings.skip) return;
  const { soundVolume, soundPlaybackRate } = GameManager.defaults.audio;
  const playing = AudioManager.playSound(
    sound?.name,
    isLocked(params, "sound.volume") ? soundVolume : sound?.volume,
    isLocked(params, "sound.playbackRate") ? soundPlaybackRate : sound?.playbackRate,
    Boolean(musicEffect),
    false,
    Boolean(loop),
  );
  if (!loop) waitForSound(interpreter, params, playing);
}

function commandStopSound(this: Command<{ sound?: SoundRecord | null }>): void {
  AudioManager.stopSound(this.params.sound?.name ?? "");
  GameNotifier.postMinorChange();
}

export const soundCommands = {
  "gs.AudioDefaults": defaultsCommand("audio"),
  "gs.PlayMusic": commandPlayMusic,
  "gs.StopMusic": commandStopMusic,
  "gs.PauseMusic": commandPauseMusic,
  "gs.ResumeMusic": commandResumeMusic,
  "gs.PlaySound": commandPlaySound,
  "gs.StopSound": commandStopSound,
};
