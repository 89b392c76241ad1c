import { Color } from "./Color";

const PARTICLE = new Color(245, 245, 255, 255);

export const Colors = {
  TRANSPARENT: Color.TRANSPARENT,
  WHITE: Color.WHITE,
  BLACK: Color.BLACK,
  RAIN_PARTICLE: PARTICLE,
  STORM_PARTICLE: PARTICLE,
  SNOW_PARTICLE_FACE: new Color(255, 255, 255, 255),
  SNOW_PARTICLE_EDGE: new Color(255, 255, 255, 0.5),
} as const;

/** How much of its image a picture-like object shows. */
export const ImageHandling = {
  IMAGE_SIZE: 0,
  HALF_IMAGE_HEIGHT: 1,
  /** A source rectangle that the object sets itself. */
  CUSTOM_SIZE: 2,
} as const;

/** The two coordinates of an easing: its direction (the first three) and its kind. */
export const EasingTypes = {
  EASE_OUT: 0,
  EASE_IN: 1,
  EASE_IN_OUT: 2,
  EASE_LINEAR: 0,
  EASE_QUADRATIC: 1,
  EASE_CUBIC: 2,
  EASE_QUARTIC: 3,
  EASE_QUINTIC: 4,
  EASE_SINUSOIDAL: 5,
  EASE_EXPONENTIAL: 6,
  EASE_CIRCULAR: 7,
  EASE_ELASTIC: 8,
  EASE_BOUNCE: 9,
  EASE_BACK: 10,
} as const;

/** The ways in which an object comes into view or leaves it. */
export const AnimationTypes = {
  /** From or to a side of the screen. */
  MOVEMENT: 0,
  BLENDING: 1,
  /** Through the grey levels of a mask image. */
  MASKING: 2,
} as const;

/** What a button of an image map does when it is released. */
export const ImageMapAction = { JUMP: 1, CALL_COMMON_EVENT: 2, RUN_ACTIONS: 3 } as const;

/** What a container does with the entry of a disposed object. */
export const ContainerDisposeBehavior = {
  REMOVE: 0,
  /** The entry stays empty, so the others keep their numbers. */
  NULL: 1,
} as const;

/** Flags that a command's `fieldFlags` hold for a field's path, such as "duration" or "easing.type". */
export const CommandFieldFlags = {
  LOCKED: 1,

  /** Whether the command takes the game's default for the field instead of its own value. */
  isLocked(flags?: number): boolean {
    return ((flags ?? 0) & CommandFieldFlags.LOCKED) !== 0;
  },
};

/** Where a desktop shell keeps the player's files. */
export const GameStorageLocations = {
  WORKING_DIRECTORY: 0,
  APP_DATA_DIRECTORY: 1,
  INTERNAL_STORAGE: 2,
} as const;
