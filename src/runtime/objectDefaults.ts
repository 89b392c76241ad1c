import type { EasingRecord } from "../engine/platform/Easings";
import type { GraphicReference } from "./records";

/** How something comes in or leaves: `type` 0 moves, 1 blends, 2 masks. */
interface DefaultAnimation {
  type: number;
  movement: number;
  mask: { graphic: GraphicReference | null; vague: number };
  fading?: number;
}

const animation = (type: number, movement: number): DefaultAnimation => ({
  type,
  movement,
  mask: { graphic: null, vague: 30 },
});
const blending = (): DefaultAnimation => animation(1, 0);
const easing = (type: number, inOut: number): EasingRecord => ({ type, inOut });
const motionBlur = () => ({ enabled: 0, delay: 2, opacity: 100, dissolveSpeed: 3 });

const appearance = () => ({
  appearDuration: 30,
  disappearDuration: 30,
  zOrder: 0,
  appearEasing: easing(0, 1),
  disappearEasing: easing(0, 1),
  appearAnimation: blending(),
  disappearAnimation: blending(),
});
const picture = () => ({ ...appearance(), origin: 0, motionBlur: motionBlur() });

/**
 * The values that commands take for their locked fields, by kind of object. They change with the game and are saved
 * with it. Durations are in frames, but for `motionFadeInTime` in milliseconds; volumes and rates are percentages.
 */
export function createObjectDefaults() {
  return {
    background: {
      duration: 30,
      origin: 0,
      zOrder: 0,
      loopVertical: 0,
      loopHorizontal: 0,
      easing: easing(0, 1),
      animation: blending(),
      motionBlur: motionBlur(),
    },
    picture: picture(),
    character: {
      ...picture(),
      expressionDuration: 0,
      appearDuration: 40,
      disappearDuration: 40,
      appearEasing: easing(2, 2),
      disappearEasing: easing(1, 1),
      changeAnimation: { ...blending(), fading: 0 },
      changeEasing: easing(2, 2),
    },
    text: { ...picture(), positionOrigin: 0 },
    video: picture(),
    live2d: { ...appearance(), motionFadeInTime: 1000 },
    messageBox: { ...appearance(), appearAnimation: animation(0, 3), disappearAnimation: animation(0, 3) },
    audio: {
      musicFadeInDuration: 0,
      musicFadeOutDuration: 0,
      musicVolume: 100,
      musicPlaybackRate: 100,
      soundVolume: 100,
      soundPlaybackRate: 100,
      voiceVolume: 100,
      voicePlaybackRate: 100,
    },
  };
}

export type ObjectDefaults = ReturnType<typeof createObjectDefaults>;
