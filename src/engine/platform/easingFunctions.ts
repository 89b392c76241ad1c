/**
 * Returns the value of an animation at frame `time`. The animation begins at `start` and changes the value by `change`
 * within `duration` frames.
 */
export type EasingFunction = (time: number, start: number, change: number, duration: number) => number;

/** Easing curve: maps the elapsed part of the duration (0 to 1) to the completed part of the change. */
type Curve = (progress: number) => number;

const OVERSHOOT = 1.70158;

const power =
  (exponent: number): Curve =>
  (progress) =>
    progress ** exponent;

/** Converts an ease-in curve to ease-out, or the other way round. */
const reversed =
  (curve: Curve): Curve =>
  (progress) =>
    1 - curve(1 - progress);

/** Uses an ease-in curve for the first half and its mirror image for the second. */
const toInOut =
  (curve: Curve): Curve =>
  (progress) =>
    progress < 0.5 ? curve(2 * progress) / 2 : 1 - curve(2 - 2 * progress) / 2;

// Starts at 1/1024 instead of 0, so the reversed curve ends at 1023/1024.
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

/** Values for the directions out, in and in-out, in this order. */
export type ByDirection<Value> = readonly [Value, Value, Value];

const createDirections = (easeIn: Curve, inOut = toInOut(easeIn)): ByDirection<EasingFunction> => [
  toEasingFunction(reversed(easeIn)),
  toEasingFunction(easeIn),
  toEasingFunction(inOut),
];

export const linear = toEasingFunction(power(1));

/** Easing functions by the number of their kind, then by direction. */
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
