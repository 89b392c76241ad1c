/*
 * Carries out the commands that show, move and animate characters as Live2D models. Joining builds
 * a figure from the character's record and places it, and leaving reuses the general character
 * command with the Live2D defaults. Most other commands go through `objectCommand`, which combines
 * `findModel` with a handler that changes the figure found. The motion and expression handlers
 * just set fields of the figure, so the length of a pause is calculated here from the durations of
 * the motions. A locked field of a command is skipped or replaced by a default or fixed value.
 */
import { Object_Live2DCharacter } from "../../objects/Object_Live2DCharacter";
import { GameManager, RecordManager } from "../../services";
import { type Command, type FieldFlags, type Flag, isLocked } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import type { AnimationParams } from "./changeParams";
import {
  commandCharacterExitScene,
  FIGURE_Z_INDEX,
  type FigureEntranceParams,
  type FigureParams,
  findFigure,
  isCharacterOnStage,
  moveFigure,
  showFigure,
} from "./characters";
import { defaultsCommand } from "./defaultsCommand";
import { objectCommand } from "./objectCommand";
import { arrangeObject, type PositionParams } from "./placing";

interface Live2DJoinParams extends FigureEntranceParams {
  /** Name of a file in the folder "Live2D". */
  model?: { name?: string } | null;
  position?: PositionParams & { zoom?: { d?: number } };
}

/** Origin for commands whose field `origin` is locked, since the Live2D defaults contain none. */
const NO_ORIGIN = { origin: 0 };

/** Adds a character to the stage as a Live2D model, unless the character is already there. */
function commandL2DJoinScene(this: Command<Live2DJoinParams>): void {
  const { interpreter, params } = this;
  const record = RecordManager.characters[interpreter.stringValueOf(params.characterId)];
  // Without a record there is nothing to build the figure from.
  if (!record || isCharacterOnStage(interpreter, params)) return;
  const defaults = GameManager.defaults.live2d;
  const figure = new Object_Live2DCharacter(record, { modelName: params.model?.name });
  // A zoom of 0 also becomes 1, as does a missing one.
  const zoom = params.position?.zoom?.d || 1;
  figure.zoom.set(zoom, zoom);
  arrangeObject(interpreter, figure, params, { ...defaults, ...NO_ORIGIN }, FIGURE_Z_INDEX);
  figure.model?.reset();
  figure.setup();
  const { l2dObject } = figure.visual;
  // `??` keeps an intensity of 0 from the record, which turns the effect off. `||` would replace
  // it with 1.
  if (l2dObject) {
    l2dObject.idleIntensity = record.idleIntensity ?? 1;
    l2dObject.breathIntensity = record.breathIntensity ?? 1;
    l2dObject.lipSyncSensitivity = record.lipSyncSensitivity ?? 1;
  }
  // Runs after the intensities are set, so that this first update already uses them.
  figure.update();
  // The update has set the size, on which a named position depends.
  Object.assign(figure.dstRect, interpreter.positionOf(figure, figure.dstRect, params));
  // The explicit `undefined` replaces the command's own motion blur in the parameters passed on,
  // because the later property wins in the spread.
  const motionBlur = isLocked(params, "motionBlur.enabled") ? undefined : params.motionBlur;
  showFigure(interpreter, figure, { ...params, motionBlur }, defaults);
}

/**
 * Passes on its own `this`, so the general command sees the same interpreter and parameters and
 * differs just in the defaults.
 */
function commandL2DExitScene(this: ThisParameterType<typeof commandCharacterExitScene>): void {
  commandCharacterExitScene.call(this, GameManager.defaults.live2d);
}

/**
 * Returns null also for a character that is on the stage as another kind of figure, since the
 * handlers need the fields of a Live2D figure.
 */
function findModel(
  interpreter: Component_CommandInterpreter,
  params: FigureParams,
): Object_Live2DCharacter | null {
  const figure = findFigure(interpreter, params);
  return figure instanceof Object_Live2DCharacter ? figure : null;
}

interface MotionGroupParams {
  data: { motionGroup: string };
  loop?: Flag;
  playType: number;
  waitForCompletion?: Flag;
}

/**
 * Starts a motion group and pauses for the total duration of its motions, whatever the `playType`.
 * For motions of 50 and 30 frames, that is 80. An unknown group causes no pause.
 */
function playMotionGroup(
  interpreter: Component_CommandInterpreter,
  figure: Object_Live2DCharacter,
  params: MotionGroupParams,
): void {
  const name = params.data.motionGroup;
  figure.motionGroup = { name, loop: Boolean(params.loop), playType: params.playType };
  waitForMotions(interpreter, params, figure.model?.motionsByGroup[name]);
}

interface MotionParams {
  data: { motion: string };
  /** In milliseconds. */
  fadeInTime?: number;
  loop?: Flag;
  waitForCompletion?: Flag;
  fieldFlags?: FieldFlags;
}

function playMotion(
  interpreter: Component_CommandInterpreter,
  figure: Object_Live2DCharacter,
  params: MotionParams,
): void {
  const name = params.data.motion;
  const { motionFadeInTime } = GameManager.defaults.live2d;
  // A locked fade time comes from the defaults, which "vn.L2DDefaults" can change.
  const fadeInTime = isLocked(params, "fadeInTime") ? motionFadeInTime : params.fadeInTime;
  figure.motion = { name, fadeInTime, loop: Boolean(params.loop) };
  // A group set earlier would otherwise remain on the figure next to the single motion.
  figure.motionGroup = null;
  const motion = figure.model?.motions[name];
  // For an unknown name this passes `undefined`, which becomes an empty list and thus no pause.
  waitForMotions(interpreter, params, motion && [motion]);
}

/**
 * Duration assumed for one frame when converting milliseconds to the frames that `wait` expects.
 */
const FRAME_MS = 16.6;

/**
 * Pauses the interpreter until the motions should be over. A looping motion has no end to wait
 * for, so `loop` overrides `waitForCompletion`.
 */
function waitForMotions(
  interpreter: Component_CommandInterpreter,
  { loop, waitForCompletion }: { loop?: Flag; waitForCompletion?: Flag },
  motions: { durationMs?: number }[] = [],
): void {
  // Adds up before rounding: 830 ms + 498 ms = 1328 ms, which is 80 frames. A motion without a
  // duration counts as 0.
  const frames = Math.round(motions.reduce((sum, { durationMs = 0 }) => sum + durationMs, 0) / FRAME_MS);
  if (waitForCompletion && !loop && frames > 0) interpreter.wait(frames);
}

interface ExpressionParams {
  data: { expression: string };
  /** In milliseconds. */
  fadeInTime?: number;
  fieldFlags?: FieldFlags;
}

function changeExpression(
  _interpreter: Component_CommandInterpreter,
  figure: Object_Live2DCharacter,
  params: ExpressionParams,
): void {
  // Unlike for motions, a locked fade time means 0 here, not a value from the defaults.
  const fadeInTime = isLocked(params, "fadeInTime") ? 0 : params.fadeInTime;
  figure.expression = { name: params.data.expression, fadeInTime };
}

interface SettingsParams {
  lipSyncSensitivity?: Value<number>;
  idleIntensity?: Value<number>;
  breathIntensity?: Value<number>;
  /** Times in milliseconds. */
  eyeBlink?: { enabled?: Flag } & Partial<Record<keyof typeof blinkTimes, Value<number>>>;
  fieldFlags?: FieldFlags;
}

/**
 * These names are the same in the command and in the model, so one name serves for reading,
 * writing and the lock.
 */
const intensities = ["lipSyncSensitivity", "idleIntensity", "breathIntensity"] as const;
/**
 * Maps the command's fields to the model's properties. The keys also form the lock names, such as
 * "eyeBlink.interval".
 */
const blinkTimes = {
  interval: "blinkIntervalMsec",
  closedMotionTime: "closedMotionMsec",
  closingMotionTime: "closingMotionMsec",
  openingMotionTime: "openingMotionMsec",
} as const;

/** Changes a model's breathing, idle movement, lip sync and blinking. Ignores the command's locked fields. */
function changeModelSettings(
  interpreter: Component_CommandInterpreter,
  { visual }: Object_Live2DCharacter,
  params: SettingsParams,
): void {
  const { l2dObject } = visual;
  // A figure can lack its model object, and then there is nothing to change.
  if (!l2dObject) return;
  for (const name of intensities) {
    if (!isLocked(params, name)) l2dObject[name] = interpreter.numberValueOf(params[name]);
  }
  const { eyeBlink = {} } = params;
  // If the command has no `eyeBlink` and the field is not locked, this turns blinking off.
  if (!isLocked(params, "eyeBlink.enabled")) l2dObject.eyeBlink.enabled = Boolean(eyeBlink.enabled);
  for (const name of Object.keys(blinkTimes) as (keyof typeof blinkTimes)[]) {
    if (isLocked(params, `eyeBlink.${name}`)) continue;
    l2dObject.eyeBlink[blinkTimes[name]] = interpreter.numberValueOf(eyeBlink[name]);
  }
}

function animateModelParameter(
  interpreter: Component_CommandInterpreter,
  figure: Object_Live2DCharacter,
  params: AnimationParams & { param: { name: string; value: Value<number> } },
): void {
  const { name } = params.param;
  // Evaluated once, before the animation starts, so a variable that changes later does not move
  // the target.
  const value = interpreter.numberValueOf(params.param.value);
  interpreter.animate(figure, params, (animator, ...timing) =>
    animator.l2dParameterTo(name, value, ...timing),
  );
}

/**
 * Joining is not wrapped in `objectCommand` because it has no figure to find yet.
 */
export const live2DCommands = {
  "vn.L2DJoinScene": commandL2DJoinScene,
  "vn.L2DExitScene": commandL2DExitScene,
  "vn.L2DMove": objectCommand(findModel, moveFigure),
  "vn.L2DMotionGroup": objectCommand(findModel, playMotionGroup),
  "vn.L2DMotion": objectCommand(findModel, playMotion),
  "vn.L2DExpression": objectCommand(findModel, changeExpression),
  "vn.L2DSettings": objectCommand(findModel, changeModelSettings),
  "vn.L2DParameter": objectCommand(findModel, animateModelParameter),
  "vn.L2DDefaults": defaultsCommand("live2d", { notifies: true }),
};
