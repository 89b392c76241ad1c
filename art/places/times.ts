import type { Point, Rgb } from "./trace/scene";

/** Times of day at which places are painted. "rain" is a rainy day. */
export type TimeName = "morning" | "noon" | "sunset" | "night" | "rain";

/** Light at a time of day, as strong as rooms need it. `paintPlace.ts` reduces the light for open places. */
export interface Time {
  name: TimeName;
  sun: { toward: Point; light: Rgb } | null;
  /** Light of the sky that falls through the windows. */
  sky: Rgb;
  ambient: Rgb;
  exposure: number;
  /** Colour of visible sunbeams, or null for none. */
  beams: Rgb | null;
  tint: Rgb;
  /** Brightness of the ceiling lamps, from 0 (off) to 1. */
  lamps: number;
  /**
   * Colours of the view outside: upper sky, horizon, clouds and four colours of plants. `gain` is the brightness of the
   * view.
   */
  outside: { high: string; low: string; cloud: string; trees: readonly string[]; gain: number };
}

export const times: Record<TimeName, Time> = {
  morning: {
    name: "morning",
    sun: { toward: [-0.8, 0.44, 0.13], light: [30, 21, 11] },
    sky: [6.4, 7.4, 8.6],
    ambient: [0.12, 0.125, 0.14],
    exposure: 1.12,
    beams: [3.4, 2.7, 1.7],
    tint: [1.03, 1, 0.97],
    lamps: 0,
    outside: {
      high: "#7EC4EE",
      low: "#EAF6EC",
      cloud: "#FFFFFF",
      trees: ["#9AD18F", "#78BC80", "#B6DB98", "#62A874"],
      gain: 1.7,
    },
  },
  noon: {
    name: "noon",
    sun: { toward: [-0.5, 0.95, 0.1], light: [20, 18, 15] },
    sky: [7, 7.8, 8.6],
    ambient: [0.11, 0.11, 0.11],
    exposure: 1,
    beams: [0.6, 0.6, 0.5],
    tint: [1, 1, 1],
    lamps: 0,
    outside: {
      high: "#5AB0E8",
      low: "#D9F0F6",
      cloud: "#FFFFFF",
      trees: ["#86C883", "#66B074", "#A3D287", "#559C68"],
      gain: 1.9,
    },
  },
  sunset: {
    name: "sunset",
    sun: { toward: [-0.86, 0.27, 0.14], light: [34, 15, 5] },
    sky: [4.6, 3, 3.4],
    ambient: [0.08, 0.055, 0.085],
    exposure: 1.05,
    beams: [3.2, 1.5, 0.7],
    tint: [1.06, 0.97, 0.96],
    lamps: 0,
    outside: {
      high: "#8C8CCB",
      low: "#FFCB98",
      cloud: "#FFE0CC",
      trees: ["#B5655A", "#94525C", "#C97C5E", "#7C4458"],
      gain: 1.7,
    },
  },
  night: {
    name: "night",
    sun: null,
    sky: [0.16, 0.26, 0.6],
    ambient: [0.03, 0.032, 0.05],
    exposure: 1.15,
    beams: null,
    tint: [1, 1, 1.04],
    lamps: 1,
    outside: {
      high: "#141C40",
      low: "#38457A",
      cloud: "#4A5688",
      trees: ["#1D2B4A", "#17233E", "#263658", "#121B33"],
      gain: 0.7,
    },
  },
  rain: {
    name: "rain",
    sun: null,
    sky: [3, 3.6, 4.2],
    ambient: [0.06, 0.068, 0.08],
    exposure: 1.1,
    beams: null,
    tint: [0.97, 1, 1.05],
    lamps: 0.45,
    outside: {
      high: "#8797A4",
      low: "#C3CED2",
      cloud: "#AEBBC2",
      trees: ["#6F9280", "#5D8274", "#829F88", "#4E7268"],
      gain: 1.1,
    },
  },
};
