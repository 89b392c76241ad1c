import { type ByDirection, type EasingFunction, easingTable, linear } from "./easingFunctions";

/** Easing curve as two numbers: its kind (such as 0 for linear) and its direction (0 out, 1 in, 2 in-out). */
export type EasingDescriptor = readonly [kind: number, direction: number];

/** Easing curve as commands and defaults store it: `type` is its kind and `inOut` its direction. */
export interface EasingRecord {
  type: number;
  inOut: number;
}

/** Easing curve that is used if none is given. */
export const LINEAR: EasingDescriptor = [0, 0];

const directionsOf = (kind: number): ByDirection<EasingDescriptor> => [
  [kind, 0],
  [kind, 1],
  [kind, 2],
];

/** Kinds of easing in the order of their numbers, each with its three directions. */
const kinds = {
  linear: [LINEAR, LINEAR, LINEAR] as ByDirection<EasingDescriptor>,
  quad: directionsOf(1),
  cubic: directionsOf(2),
  quart: directionsOf(3),
  quint: directionsOf(4),
  sine: directionsOf(5),
  expo: directionsOf(6),
  circ: directionsOf(7),
  elastic: directionsOf(8),
  bounce: directionsOf(9),
  back: directionsOf(10),
};
const rows = Object.values(kinds);

/** Finds easing curves by their numbers, names or stored records. */
export const Easings = {
  /** Easing functions by kind and direction. */
  EASE_FUNCTIONS: easingTable,
  BY_INDEX: rows,
  BY_STRING: Object.fromEntries(
    Object.entries(kinds).flatMap(([kind, [out, easeIn, inOut]]) => [
      [`${kind}_out`, out],
      [`${kind}_in`, easeIn],
      [`${kind}_inout`, inOut],
    ]),
  ) as Record<string, EasingDescriptor | undefined>,
  EASE_LINEAR: kinds.linear,
  EASE_QUADRATIC: kinds.quad,
  EASE_CUBIC: kinds.cubic,
  EASE_QUARTIC: kinds.quart,
  EASE_QUINTIC: kinds.quint,
  EASE_SINUSOIDAL: kinds.sine,
  EASE_EXPONENTIAL: kinds.expo,
  EASE_CIRCULAR: kinds.circ,
  EASE_ELASTIC: kinds.elastic,
  EASE_BOUNCE: kinds.bounce,
  EASE_BACK: kinds.back,

  /** Returns the easing with these numbers, or the linear easing if they are unknown. */
  fromValues(kind: number, direction: number): EasingDescriptor {
    return rows[kind]?.[direction] ?? LINEAR;
  },

  fromObject({ type, inOut }: EasingRecord): EasingDescriptor {
    return Easings.fromValues(type, inOut);
  },

  /**
   * Returns the function of an easing. The easing may be a descriptor or a record, because a host page's settings may
   * contain either.
   */
  functionOf(easing: EasingDescriptor | EasingRecord): EasingFunction {
    const [kind, direction] = "type" in easing ? Easings.fromObject(easing) : easing;
    return easingTable[kind]?.[direction] ?? linear;
  },

  /** Returns the easing for a name such as "cubic_in", linear without a name, and undefined for an unknown name. */
  fromString(name?: string | null): EasingDescriptor | undefined {
    return Easings.BY_STRING[name || "linear_inout"];
  },
};
