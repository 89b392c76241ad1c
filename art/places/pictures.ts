/*
 * Lists the background pictures and turns them into jobs for painting. A view combines a module, a
 * painter and a camera; `atTimes` expands it into one picture for each time of day, and the
 * results are spread into the flat list `placePictures`. `placeJobs` then maps each picture to an
 * output path, a source path, settings and a function that paints it. The constants for views and
 * cameras hold what several pictures share, so changing one of them changes every picture built
 * from it.
 */
import type { PictureJob } from "../PictureJob";
import { alvinsRoom, stevensRoom, studyRoom } from "./bedroom";
import { busStop } from "./busStop";
import { canteen, canteenWithAliyah, canteenWithArvan, canteenWithJulius } from "./canteen";
import { classroom, firstLesson } from "./classroom";
import { coffeeShop } from "./coffeeShop";
import { hallway } from "./hallway";
import { home, homeAtBreakfast } from "./home";
import {
  homeWithGuests,
  motherAtBreakfast,
  motherAtDinner,
  motherCovered,
  motherDozing,
  motherWithPhone,
} from "./homeEvenings";
import { bossLeaving, internetCafe } from "./internetCafe";
import { library } from "./library";
import type { PlacePainter } from "./paintPlace";
import { park } from "./park";
import { rooftops } from "./rooftops";
import { schoolYard } from "./schoolYard";
import { street } from "./street";
import type { TimeName } from "./times";
import type { Camera, Point } from "./trace/scene";

/** A background picture: a place, seen by a camera at a time of day. */
interface PlacePicture {
  /**
   * Name without folder or extension, both of which `placeJobs` adds. Two pictures with the same
   * name would get the same output path. The name does not decide what is painted:
   * `Classroom1_Morning2` is painted at noon, and `warnet` at night.
   */
  file: string;
  /**
   * Name of the source file in `art/places`, without extension. It is not derived from `place`, so
   * the two have to be kept in step by hand: `motherDozing` needs "homeEvenings", not "home".
   */
  module: string;
  /**
   * Paints the picture when its job runs. It receives the camera, the time and the samples, but
   * neither the file name nor the module.
   */
  place: PlacePainter;
  camera: Camera;
  time: TimeName;
  /**
   * The same for the whole list, because `atTimes` fills in `SAMPLES`.
   */
  samples: number;
}

/**
 * The defaults apply to views that give just a position and a turn. The arguments are positional,
 * so a view with its own `focal` has to state `horizon` too, as in `camera([1.35, 1.36, 1], 0,
 * 205, 800)`.
 */
const camera = (eye: Point, turn: number, horizon = 300, focal = 900): Camera => ({
  eye,
  turn,
  horizon,
  focal,
});

/** Rays per pixel. `smoothLight` removes the noise that remains. */
const SAMPLES = 16;

/**
 * The part that all times of day of a view have in common. `atTimes` adds the rest: the files `{
 * morning: "bedroom", night: "bedroom_night" }` turn one view into two pictures that differ only
 * in `file` and `time`.
 */
type View = Pick<PlacePicture, "module" | "place" | "camera">;

/** Returns one picture of a view for each time of day in `files`, which contains the file names. */
const atTimes = (view: View, files: Partial<Record<TimeName, string>>): PlacePicture[] =>
  Object.entries(files).map(([time, file]) => ({ ...view, samples: SAMPLES, file, time: time as TimeName }));

/**
 * Fixes the camera and leaves the place open, because two rooms are seen from the same spot.
 * `studyRoom` is in the same module but has a camera of its own.
 */
const bedroomView = { module: "bedroom", camera: camera([0.45, 1.4, -0.9], -0.08, 280) };
/**
 * This view and those down to `yardView` fix the place and leave the camera open. An entry can
 * replace the painter by naming `place` after the spread, as `canteenWithArvan` does. Before the
 * spread, the value from the view would win.
 */
const canteenView = { module: "canteen", place: canteen };
const classroomView = { module: "classroom", place: classroom };
const hallwayView = { module: "hallway", place: hallway };
const cafeView = { module: "internetCafe", place: internetCafe };
const homeView = { module: "home", place: home };
const rooftopsView = { module: "rooftops", place: rooftops };
const streetView = { module: "street", place: street };
const yardView = { module: "schoolYard", place: schoolYard };

/**
 * Dinner and breakfast use the same camera, so both are framed alike. Moving it affects both
 * pictures.
 */
const atTable = camera([0.5, 1.3, 1.3], -0.02, 212);
/**
 * Shared by `motherWithPhone` and `motherCovered`, which therefore match in framing.
 * `motherDozing` has a separate camera and does not follow changes here.
 */
const atSofa = camera([-0.5, 1.15, 1.75], -1.38, 190);

/** All backgrounds of the game. */
export const placePictures: PlacePicture[] = [
  ...atTimes(
    { ...classroomView, camera: camera([2.1, 1.5, -1.9], -0.3) },
    {
      sunset: "Classroom1_sunset",
      night: "Classroom1_night",
      rain: "Classroom1_rain",
    },
  ),
  ...atTimes(
    { ...classroomView, place: firstLesson, camera: camera([2.1, 1.5, -1.9], -0.3) },
    { morning: "Classroom1_Morning1" },
  ),
  ...atTimes({ ...classroomView, camera: camera([-2.6, 1.5, -2.4], 0.3) }, { noon: "Classroom1_Morning2" }),
  ...atTimes({ ...classroomView, camera: camera([2.55, 1.55, 5.9], -2.75) }, { morning: "class" }),
  ...atTimes(
    { ...yardView, camera: camera([3.2, 1.6, -1.6], -0.2, 366) },
    {
      morning: "SchoolOutside2_Morning",
      noon: "SchoolOutside2_noon",
      sunset: "SchoolOutside2_sunset",
      night: "SchoolOutside_Night2",
      rain: "SchoolOutside2_rain",
    },
  ),
  ...atTimes({ ...yardView, camera: camera([-7.2, 1.6, 1.8], 0.24, 420) }, { noon: "halaman sekolah" }),
  ...atTimes(
    { ...canteenView, camera: camera([1.4, 1.5, -1.6], -0.16) },
    { sunset: "Restaurant_sunset", rain: "Restaurant_rain" },
  ),
  ...atTimes(
    { ...canteenView, place: canteenWithArvan, camera: camera([1.35, 1.36, 1], 0, 205, 800) },
    { morning: "Restaurant_Morning1" },
  ),
  ...atTimes(
    { ...canteenView, place: canteenWithAliyah, camera: camera([1.15, 1.22, -1.1], -0.05, 235) },
    { morning: "Restaurant_Morning2" },
  ),
  ...atTimes(
    { ...canteenView, place: canteenWithJulius, camera: camera([-3.15, 1.36, -0.1], -0.03, 190, 1000) },
    { morning: "Restaurant_Morning3" },
  ),
  ...atTimes(
    { ...hallwayView, camera: camera([0.35, 1.5, -1.3], -0.13) },
    {
      morning: "School_Hallway1_morning",
      noon: "School_Hallway1_noon",
      sunset: "School_Hallway1_sunset",
      night: "School_Hallway1_night",
      rain: "School_Hallway1_rain",
    },
  ),
  ...atTimes(
    { ...cafeView, camera: camera([-1, 1.5, -0.75], 0.2) },
    { morning: "warnet_morning", sunset: "warnet_sunset", night: "warnet", rain: "warnet_rain" },
  ),
  ...atTimes(
    { ...cafeView, place: bossLeaving, camera: camera([4.05, 1.62, 1.5], -0.965, 335) },
    { night: "LibraryStudyArea_Night2" },
  ),
  ...atTimes(
    { ...homeView, camera: camera([0.4, 1.5, -0.3], -0.06, 185) },
    { sunset: "rumah2_sunset", night: "rumah2", rain: "rumah2_rain" },
  ),
  ...atTimes(
    { ...homeView, place: homeAtBreakfast, camera: camera([0.4, 1.5, -0.3], -0.06, 185) },
    { morning: "rumah2_morning" },
  ),
  ...atTimes({ ...homeView, camera: camera([1.5, 1.45, -0.6], -0.78, 245) }, { night: "home_sofa" }),
  ...atTimes(
    { module: "homeEvenings", place: motherDozing, camera: camera([-1.08, 1.15, 1.95], -1.4, 134) },
    { night: "home_mother_dozing" },
  ),
  ...atTimes(
    { module: "homeEvenings", place: motherWithPhone, camera: atSofa },
    { night: "home_mother_asleep" },
  ),
  ...atTimes(
    { module: "homeEvenings", place: motherCovered, camera: atSofa },
    { night: "home_mother_covered" },
  ),
  ...atTimes(
    { module: "homeEvenings", place: motherAtDinner, camera: atTable },
    { night: "home_mother_dinner" },
  ),
  ...atTimes(
    { module: "homeEvenings", place: motherAtBreakfast, camera: atTable },
    { morning: "home_mother_breakfast" },
  ),
  ...atTimes(
    { module: "homeEvenings", place: homeWithGuests, camera: camera([0.3, 1.3, 1.05], -0.09, 208) },
    { night: "ApartmentInside_Night" },
  ),
  ...atTimes(
    { ...rooftopsView, camera: camera([0, 9.2, -2], 0, 500) },
    {
      morning: "Roofs_Morning",
      sunset: "Roofs_Sunset",
      night: "Roofs_Night",
      rain: "Roofs_rain",
    },
  ),
  ...atTimes(
    { ...streetView, camera: camera([-0.9, 1.6, -1.6], 0.08, 360) },
    {
      morning: "City2_Morning",
      noon: "City2_Noon",
      sunset: "City2_Sunset",
      night: "City2_Night",
      rain: "City2_rain",
    },
  ),
  ...atTimes({ ...streetView, camera: camera([2.08, 1.22, 6], 0.12, 362) }, { morning: "street_alvin" }),
  ...atTimes(
    { module: "coffeeShop", place: coffeeShop, camera: camera([1.5, 1.5, -1.9], -0.14) },
    {
      morning: "CafeNoFood_Morning",
      noon: "CafeNoFood_Noon",
      sunset: "CafeNoFood_Sunset",
      night: "CafeNoFood_Night",
      rain: "CafeNoFood_rain",
    },
  ),
  ...atTimes(
    { module: "library", place: library, camera: camera([1.1, 1.5, -1.9], -0.1) },
    { morning: "Library_Morning", sunset: "Library_Sunset", night: "Library_Night", rain: "Library_rain" },
  ),
  ...atTimes(
    { module: "park", place: park, camera: camera([0.4, 1.6, -1.4], 0, 370) },
    { morning: "Park_Morning", sunset: "Park_Sunset", night: "Park_Night", rain: "Park_rain" },
  ),
  ...atTimes(
    { module: "busStop", place: busStop, camera: camera([0.3, 1.6, -1.4], 0.02, 390) },
    { morning: "BusStop_Morning", sunset: "BusStop_Sunset", night: "BusStop_Night", rain: "BusStop_rain" },
  ),
  ...atTimes({ ...bedroomView, place: stevensRoom }, { morning: "bedroom", night: "bedroom_night" }),
  ...atTimes({ ...bedroomView, place: alvinsRoom }, { night: "bedroom_alvin" }),
  ...atTimes(
    { module: "bedroom", place: studyRoom, camera: camera([0.1, 1.3, 0.75], -0.07, 208) },
    { morning: "StudentdormitoryInside_Morning" },
  ),
];

/**
 * Destructuring takes out `file`, `module` and `place`, so `shot` holds the camera, the time and
 * the samples. The same object serves as the settings of the job and as the argument of the
 * painter, so the two cannot differ, and a new field in `PlacePicture` reaches both without a
 * change here. For `home_sofa`, the paths are `Backgrounds/home_sofa.png` and
 * `art/places/home.ts`.
 */
export const placeJobs: PictureJob[] = placePictures.map(({ file, module, place, ...shot }) => ({
  files: [`Backgrounds/${file}.png`],
  painter: `art/places/${module}.ts`,
  settings: shot,
  // Building the list paints nothing; the work starts when `paint` is called. The result is
  // wrapped in an array with one entry, like the single path in `files`.
  paint: async () => [await place.paint(shot)],
}));
