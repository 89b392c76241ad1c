import { type ByDirection, type EasingFunction, easingTable, linear } from "./easingFunctions";

/** Names a curve by its kind (0 linear to 10 back) and its direction (0 out, 1 in, 2 in-out). */
export type EasingDescriptor = readonly [kind: number, direction: number];

/** The same pair as commands and defaults hold it. */
export interface EasingRecord {
  type: number;
  inOut: number;
}

/** The easing of whoever asks for none. */
export const LINEAR: EasingDescriptor = [0, 0];

const directionsOf = (kind: number): ByDirection<EasingDescriptor> => [
  [kind, 0],
  [kind, 1],
  [kind, 2],
];

/** In the order of their numbers. */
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

/** Finds the pair of an easing from whatever form the data has. */
export const Easings = {
  /** The equations by kind and direction. */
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

  /** One that does not exist is linear. */
  fromValues(kind: number, direction: number): EasingDescriptor {
    return rows[kind]?.[direction] ?? LINEAR;
  },

  fromObject({ type, inOut }: EasingRecord): EasingDescriptor {
    return Easings.fromValues(type, inOut);
  },

  /** A page's own settings may hold either form. */
  functionOf(easing: EasingDescriptor | EasingRecord): EasingFunction {
    const [kind, direction] = "type" in easing ? Easings.fromObject(easing) : easing;
    return easingTable[kind]?.[direction] ?? linear;
  },

  /** Takes names such as "cubic_in". No name means linear; an unknown one gives nothing. */
  fromString(name?: string | null): EasingDescriptor | undefined {
    return Easings.BY_STRING[name || "linear_inout"];
  },
};
