import { vi } from "vitest";
import { Audio } from "../src/engine/audio/Audio";
import { until } from "./until";

/** Records silence and then a tone as an MP4 file with loop tags. All durations are in seconds. */
export async function recordTone(
  silence: number,
  tone: number,
  loop: { start: number; length: number },
): Promise<ArrayBuffer> {
  const context = Audio.context as AudioContext;
  const target = context.createMediaStreamDestination();
  const source = new OscillatorNode(context, { frequency: 500 });
  source.connect(target);
  const recorder = new MediaRecorder(target.stream, { mimeType: "audio/mp4" });
  const recorded = new Promise<Blob>((resolve) => {
    recorder.ondataavailable = ({ data }) => resolve(data);
  });
  recorder.start();
  await new Promise((resolve) => recorder.addEventListener("start", resolve, { once: true }));
  const start = context.currentTime + silence;
  source.start(start);
  await until(() => context.currentTime > start + tone);
  recorder.stop();
  source.stop();
  const file = await recorded;
  const firstBox = new DataView(await file.arrayBuffer()).getUint32(0);
  return new Blob([
    file.slice(0, firstBox),
    await createLoopTags(file, loop),
    file.slice(firstBox),
  ]).arrayBuffer();
}

/** Returns an MP4 box with loop tags. Converts the seconds to the time units of the file. */
async function createLoopTags(
  file: Blob,
  { start, length }: { start: number; length: number },
): Promise<Blob> {
  const bytes = await file.arrayBuffer();
  const header = new TextDecoder("latin1").decode(bytes).indexOf("mvhd");
  const unitsPerSecond = new DataView(bytes).getUint32(header + 24);
  const createTag = (name: string, seconds: number): string =>
    `${name}${"\0".repeat(16)}${Math.round(seconds * unitsPerSecond)}\0`;
  const tags = createTag("LOOPSTART", start) + createTag("LOOPLENGTH", length) + "\0".repeat(12);
  return new Blob([new Uint8Array([0, 0, 0, tags.length + 8]), "udta", tags]);
}

/**
 * Returns a function that measures the current volume, from 0 to 1. Ignores sounds that were connected to the speakers
 * before this call.
 */
export function startVolumeMeter(): () => number {
  const context = Audio.context as AudioContext;
  const analyser = context.createAnalyser();
  analyser.fftSize = 1024;
  const samples = new Float32Array(analyser.fftSize);
  const connect = AudioNode.prototype.connect as (this: AudioNode, target: AudioNode) => AudioNode;
  vi.spyOn(AudioNode.prototype, "connect").mockImplementation(function (this: AudioNode, target: unknown) {
    if (target === context.destination) connect.call(this, analyser);
    return connect.call(this, target as AudioNode);
  } as never);
  return () => {
    analyser.getFloatTimeDomainData(samples);
    return Math.max(...samples.map(Math.abs));
  };
}

export const wait = (milliseconds: number): Promise<void> =>
  new Promise((resolve) => setTimeout(resolve, milliseconds));
