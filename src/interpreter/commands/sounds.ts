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
  /** In frames. */
  fadeInDuration?: number;
  layer?: number;
  /** Defaults to true. */
  loop?: Flag;
  /** 1: the music plays for a while, pauses and plays again. Any other value: it plays without pauses. */
  playType?: number;
  /** Shortest and longest time in seconds until the music pauses, for `playType` 1. */
  playTime?: Range;
  /** Shortest and longest pause in seconds, for `playType` 1. An `end` of 0 means the length of the music. */
  playRange?: { start: number; end: number };
  waitForCompletion?: Flag;
  fieldFlags?: FieldFlags;
}

const INTERMITTENT = 1;

/** Plays music on a layer and replaces the layer's current music. Does nothing while music is disabled. */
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

/**
 * Waits for the end of a sound if the command asks for it. A sound that cannot play has no duration, so the commands
 * continue.
 */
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
  /** In frames. */
  fadeOutDuration?: number;
  layer?: Value<number>;
  fieldFlags?: FieldFlags;
}

/** Pauses the music of a layer. "gs.ResumeMusic" continues it from the same position. */
function commandPauseMusic(this: Command<StopMusicParams>): void {
  const { interpreter, params } = this;
  const fadeFrames = isLocked(params, "fadeOutDuration")
    ? GameManager.defaults.audio.musicFadeOutDuration
    : params.fadeOutDuration;
  AudioManager.stopMusic(fadeFrames, interpreter.numberValueOf(params.layer));
}

/** Works like "gs.PauseMusic": "gs.ResumeMusic" can also continue stopped music. */
function commandStopMusic(this: Command<StopMusicParams>): void {
  commandPauseMusic.call(this);
  GameNotifier.postMinorChange();
}

interface ResumeMusicParams {
  /** In frames. */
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
  /** Pauses the music of layer 0 until the sound ends. */
  musicEffect?: Flag;
  loop?: Flag;
  waitForCompletion?: Flag;
  fieldFlags?: FieldFlags;
}

/** Plays a sound, but not while the player skips messages. */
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
