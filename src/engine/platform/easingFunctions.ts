/** The value at frame `time` of a change by `change` from `start` that takes `duration` frames. */
export type EasingFunction = (time: number, start: number, change: number, duration: number) => number;

/** A curve from 0 to 1 over the progress from 0 to 1. */
type Curve = (progress: number) => number;

const OVERSHOOT = 1.70158;

const power =
  (exponent: number): Curve =>
  (progress) =>
    progress ** exponent;

/** Mirrors an ease-in curve into the ease-out one. */
const reversed =
  (curve: Curve): Curve =>
  (progress) =>
    1 - curve(1 - progress);

/** Runs an ease-in curve over the first half and its mirror image over the second. */
const toInOut =
  (curve: Curve): Curve =>
  (progress) =>
    progress < 0.5 ? curve(2 * progress) / 2 : 1 - curve(2 - 2 * progress) / 2;

// Neither end is met exactly: the curve starts 1/1024 up, and its mirror ends as much short.
const exponential: Curve = (progress) => 2 ** (10 * (progress - 1));

const circular: Curve = (progress) => 1 - Math.sqrt(1 - progress ** 2);

const sinusoidal: Curve = (progress) => 1 - Math.cos((progress * Math.PI) / 2);

const back =
  (overshoot: number): Curve =>
  (progress) =>
    progress ** 2 * ((overshoot + 1) * progress - overshoot);

const elastic =
  (period: number): Curve =>
  (progress) => {
    if (progress === 0 || progress === 1) return progress;
    const angle = ((progress - 1 - period / 4) * 2 * Math.PI) / period;
    return -(2 ** (10 * (progress - 1))) * Math.sin(angle);
  };

const bounceOut: Curve = (progress) => {
  const steepness = 7.5625;
  if (progress < 1 / 2.75) return steepness * progress ** 2;
  if (progress < 2 / 2.75) return steepness * (progress - 1.5 / 2.75) ** 2 + 0.75;
  if (progress < 2.5 / 2.75) return steepness * (progress - 2.25 / 2.75) ** 2 + 0.9375;
  return steepness * (progress - 2.625 / 2.75) ** 2 + 0.984375;
};

const toEasingFunction =
  (curve: Curve): EasingFunction =>
  (time, start, change, duration) =>
    start + change * curve(time / duration);

/** What there is of each kind of easing: for out, in and in-out. */
export type ByDirection<Value> = readonly [Value, Value, Value];

const createDirections = (easeIn: Curve, inOut = toInOut(easeIn)): ByDirection<EasingFunction> => [
  toEasingFunction(reversed(easeIn)),
  toEasingFunction(easeIn),
  toEasingFunction(inOut),
];

export const linear = toEasingFunction(power(1));

/** By the number of the kind. */
export const easingTable: readonly ByDirection<EasingFunction>[] = [
  [linear, linear, linear],
  createDirections(power(2)),
  createDirections(power(3)),
  createDirections(power(4)),
  createDirections(power(5)),
  createDirections(sinusoidal),
  createDirections(exponential),
  createDirections(circular),
  createDirections(elastic(0.3), toInOut(elastic(0.45))),
  createDirections(reversed(bounceOut)),
  createDirections(back(OVERSHOOT), toInOut(back(OVERSHOOT * 1.525))),
];
