import type { EasingRecord } from "../engine/platform/Easings";
import type { GraphicReference } from "./records";

/** Animation that shows, hides or changes an object. `type` is 0 for a movement, 1 for a fade and 2 for a mask. */
interface DefaultAnimation {
  type: number;
  movement: number;
  mask: { graphic: GraphicReference | null; vague: number };
  fading?: number;
}

const createAnimation = (type: number, movement: number): DefaultAnimation => ({
  type,
  movement,
  mask: { graphic: null, vague: 30 },
});
const createFade = (): DefaultAnimation => createAnimation(1, 0);
const createEasing = (type: number, inOut: number): EasingRecord => ({ type, inOut });
const createMotionBlur = () => ({ enabled: 0, delay: 2, opacity: 100, dissolveSpeed: 3 });

const createAppearanceDefaults = () => ({
  appearDuration: 30,
  disappearDuration: 30,
  zOrder: 0,
  appearEasing: createEasing(0, 1),
  disappearEasing: createEasing(0, 1),
  appearAnimation: createFade(),
  disappearAnimation: createFade(),
});
const createPictureDefaults = () => ({
  ...createAppearanceDefaults(),
  origin: 0,
  motionBlur: createMotionBlur(),
});

/**
 * Creates the default parameters of commands, by type of object. Commands can change most of these defaults, and saved
 * games contain them. Durations are frames, except `motionFadeInTime` (milliseconds). Volumes and rates are
 * percentages.
 */
export function createObjectDefaults() {
  return {
    background: {
      duration: 30,
      origin: 0,
      zOrder: 0,
      loopVertical: 0,
      loopHorizontal: 0,
      easing: createEasing(0, 1),
      animation: createFade(),
      motionBlur: createMotionBlur(),
    },
    picture: createPictureDefaults(),
    character: {
      ...createPictureDefaults(),
      expressionDuration: 0,
      appearDuration: 40,
      disappearDuration: 40,
      appearEasing: createEasing(2, 2),
      disappearEasing: createEasing(1, 1),
      changeAnimation: { ...createFade(), fading: 0 },
      changeEasing: createEasing(2, 2),
    },
    text: { ...createPictureDefaults(), positionOrigin: 0 },
    video: createPictureDefaults(),
    live2d: { ...createAppearanceDefaults(), motionFadeInTime: 1000 },
    messageBox: {
      ...createAppearanceDefaults(),
      appearAnimation: createAnimation(0, 3),
      disappearAnimation: createAnimation(0, 3),
    },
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
