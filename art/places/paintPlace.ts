import sharp from "sharp";
import { reducePainting } from "../lib/palette";
import { drawGardenBackdrop } from "./model/gardenBackdrop";
import type { Model } from "./model/Model";
import { drawSkyBackdrop } from "./model/skyBackdrop";
import { type Grade, postprocess } from "./postprocess/postprocess";
import { type Time, type TimeName, times } from "./times";
import { Film } from "./trace/Film";
import { PathTracer } from "./trace/PathTracer";
import type { Camera, Picture, Point, Rgb, Scene } from "./trace/scene";

/** Result of a `PlaceBuilder`: a 3D model with its backdrop and its settings for the painting. */
interface Place {
  model: Model;
  /** Whether the place is outdoors, so that it is lit by the sky. */
  open?: boolean;
  /** Direction of the sun in an open place. If omitted, the sun is behind the camera. */
  sunToward?: Point;
  backdrop?: Picture;
  backdropHorizon?: number;
  backdropGain?: number;
  grade?: Partial<Grade>;
}

/**
 * Builds a place for a time of day. `eye` is the position of the camera, which determines from which side people are
 * drawn.
 */
type PlaceBuilder = (time: Time, eye: Point) => Place;

/** Camera, time of day and quality of a painting. More samples reduce the noise and take longer. */
interface Shot {
  camera: Camera;
  time: TimeName;
  samples: number;
}

interface Stage {
  scene: Scene;
  grade: Grade;
}

/**
 * Strength of the dithering, which hides steps in walls and skies. Higher values make the files larger without a
 * visible benefit.
 */
const DITHER = 0.33;

/** Factor for the sunlight in open places. The times of day contain the stronger light that rooms need. */
const OPEN_SUN = 0.085;
/** Factors for the light of the sky in open places. */
const openSky: Record<TimeName, number> = {
  morning: 0.085,
  noon: 0.085,
  sunset: 0.1,
  night: 0.5,
  rain: 0.21,
};

const scaled = (light: Rgb, share: number): Rgb => [light[0] * share, light[1] * share, light[2] * share];

/** Builds a place and returns the scene for the path tracer and the settings for the postprocessing. */
export function buildStage(build: PlaceBuilder, { camera, time: timeName }: Omit<Shot, "samples">): Stage {
  const time = times[timeName];
  const place = build(time, camera.eye);
  return { scene: createScene(place, time, camera), grade: createGrade(place, time) };
}

function createScene(place: Place, time: Time, camera: Camera): Scene {
  const { model, open = false } = place;
  const sun = time.sun && {
    toward: open ? (place.sunToward ?? [-0.55, time.sun.toward[1] * 1.2, -0.45]) : time.sun.toward,
    light: scaled(time.sun.light, open ? OPEN_SUN : 1),
    softness: open ? 0.05 : 0.03,
  };
  const beams = place.grade?.beams || !open ? sun : null;
  const rain = time.name === "rain" ? { toward: [0.12, 1, 0] as const, softness: 0.02 } : null;
  return {
    shapes: model.shapes,
    surfaces: model.surfaces,
    lamps: model.lamps,
    sun,
    sky: scaled(time.sky, open ? openSky[time.name] : 0.8),
    open,
    ambient: scaled(time.ambient, open ? 1 : 4),
    backdrop: place.backdrop ?? (open ? drawSkyBackdrop(time) : drawGardenBackdrop(time)),
    backdropHorizon: place.backdropHorizon ?? (open ? 0.53 : 0.5),
    backdropGain: place.backdropGain ?? (open ? 1.5 : time.outside.gain),
    air: beams ?? rain,
    camera,
  };
}

function createGrade({ open = false, grade }: Place, time: Time): Grade {
  return {
    exposure: time.exposure * (open ? 0.85 : 1),
    // Limit the brightness at night in rooms, because their lamps hang close above faces and plates.
    brightest: time.name === "night" && !open ? 1.3 : Number.POSITIVE_INFINITY,
    ambient: scaled(time.ambient, open ? 0.6 : 1),
    beams: open ? null : time.beams,
    tint: time.tint,
    saturation: open ? 1 : 1.12,
    brush: open ? 2 : 3,
    contours: 0.35,
    haze: [0, 0, 0],
    hazeDistance: 1e9,
    rain: time.name === "rain" ? 1 : 0,
    ...grade,
  };
}

/** Returns the builder of a place together with `paint`, which paints the place as a PNG of 1280 × 720 pixels. */
export function placePainter(build: PlaceBuilder) {
  const paint = async (shot: Shot): Promise<Uint8Array> => {
    const { scene, grade } = buildStage(build, shot);
    const film = new Film(1280, 720);
    const tracer = new PathTracer(scene);
    for (let row = 0; row < film.height; row++) tracer.traceRow(film, row, shot.samples);
    return reducePainting(await filmToPng(film, grade), DITHER);
  };
  return { build, paint };
}

export type PlacePainter = ReturnType<typeof placePainter>;

/** Postprocesses a traced film and returns it as a PNG without reduced colours. */
export async function filmToPng(film: Film, grade: Grade): Promise<Uint8Array> {
  const { width, height } = film;
  return sharp(postprocess(film, grade), { raw: { width, height, channels: 3 } })
    .png()
    .toBuffer();
}
