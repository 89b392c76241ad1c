import { easingTable } from "./easingFunctions";

/** Names a curve by its kind (0 linear to 10 back) and its direction (0 out, 1 in, 2 in-out). */
export type EasingDescriptor = readonly [kind: number, direction: number];

/** The same pair as commands and defaults hold it. */
export interface EasingRecord {
  type: number;
  inOut: number;
}

const kindNames = [
  "linear",
  "quad",
  "cubic",
  "quart",
  "quint",
  "sine",
  "expo",
  "circ",
  "elastic",
  "bounce",
  "back",
];
const directionNames = ["out", "in", "inout"];
/** The easing of whoever asks for none. */
export const LINEAR: EasingDescriptor = [0, 0];

const pairs: readonly (readonly EasingDescriptor[])[] = easingTable.map((_, kind) =>
  directionNames.map((_, direction) => (kind === 0 ? LINEAR : [kind, direction])),
);

/** Finds the pair of an easing from whatever form the data has. */
export const Easings = {
  /** The equations by kind and direction. */
  EASE_FUNCTIONS: easingTable.map((row) => row.map(([, equation]) => equation)),
  BY_INDEX: pairs,
  BY_STRING: Object.fromEntries(
    kindNames.flatMap((kind, row) =>
      directionNames.map((direction, column) => [`${kind}_${direction}`, pairs[row][column]]),
    ),
  ) as Record<string, EasingDescriptor | undefined>,
  EASE_LINEAR: pairs[0],
  EASE_QUADRATIC: pairs[1],
  EASE_CUBIC: pairs[2],
  EASE_QUARTIC: pairs[3],
  EASE_QUINTIC: pairs[4],
  EASE_SINUSOIDAL: pairs[5],
  EASE_EXPONENTIAL: pairs[6],
  EASE_CIRCULAR: pairs[7],
  EASE_ELASTIC: pairs[8],
  EASE_BOUNCE: pairs[9],
  EASE_BACK: pairs[10],

  fromValues(kind: number, direction: number): EasingDescriptor {
    return pairs[kind][direction];
  },

  fromObject({ type, inOut }: EasingRecord): EasingDescriptor {
    return pairs[type][inOut];
  },

  /** Takes names such as "cubic_in". No name means linear; an unknown one gives nothing. */
  fromString(name?: string | null): EasingDescriptor | undefined {
    return Easings.BY_STRING[name || "linear_inout"];
  },
};
