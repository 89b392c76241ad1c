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

/** Part of the image that a picture object shows. */
export const ImageHandling = {
  IMAGE_SIZE: 0,
  HALF_IMAGE_HEIGHT: 1,
  /** Shows the area in the object's `srcRect`. */
  CUSTOM_SIZE: 2,
} as const;

/** Easing directions (the first three values) and easing kinds (the remaining values). */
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

/** Animations that show or hide an object. */
export const AnimationTypes = {
  /** Moves the object in from an edge of the screen, or out to one. */
  MOVEMENT: 0,
  BLENDING: 1,
  /** Uncovers or covers the object by the grey levels of a mask image. */
  MASKING: 2,
} as const;

export const ImageMapAction = { JUMP: 1, CALL_COMMON_EVENT: 2, RUN_ACTIONS: 3 } as const;

/** Ways in which a container removes the entry of a disposed object. */
export const ContainerDisposeBehavior = {
  REMOVE: 0,
  /** Leaves the entry empty to keep the indices of other entries. */
  NULL: 1,
} as const;

/**
 * Flags of a command's fields. Commands store them in `fieldFlags`, by the path of the field, such as "duration" or
 * "easing.type".
 */
export const CommandFieldFlags = {
  LOCKED: 1,

  /**
   * Returns 1 if the field is locked, otherwise 0. Instead of a locked field, the command uses a default or the object's
   * current value.
   */
  isLocked(flags?: number): number {
    return (flags ?? 0) & CommandFieldFlags.LOCKED;
  },
};

/** Folders in which a desktop shell can store the player's files. */
export const GameStorageLocations = {
  WORKING_DIRECTORY: 0,
  APP_DATA_DIRECTORY: 1,
  INTERNAL_STORAGE: 2,
} as const;
