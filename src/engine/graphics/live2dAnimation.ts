import type { Live2DModel } from "./Live2DModel";
import type { Live2DObject } from "./Live2DObject";
import type { KitModel, KitUpdater } from "./live2dKit";

/** Idle movement of a model: parameter, amplitude before `SWAY_WEIGHT` is applied, and period in seconds. */
const SWAY: [id: string, amount: number, periodSeconds: number][] = [
  ["PARAM_ANGLE_X", 15, 6.5345],
  ["PARAM_ANGLE_Y", 8, 3.5345],
  ["PARAM_ANGLE_Z", 10, 5.5345],
  ["PARAM_BODY_ANGLE_X", 4, 15.5345],
];
const SWAY_WEIGHT = 0.5;
const BREATH_SECONDS = 3.2345;

/**
 * Animates a model for one frame. Saves the model's parameters after the motions, so that the caller can undo the later
 * changes (sway, breath, mouth, pose, blinking and physics) after drawing.
 */
export function animateLive2D(
  object: Live2DObject,
  { pose, physics }: Live2DModel,
  kitModel: KitModel,
  eyeBlinker: KitUpdater | null,
): void {
  const { motionManager, expressionManager, idleIntensity, breathIntensity } = object;
  motionManager.loop = object.loopMotion;
  motionManager.updateParam(kitModel);
  if (expressionManager && !expressionManager.isFinished()) expressionManager.updateParam(kitModel);
  kitModel.saveParam();
  const seconds = Date.now() / 1000;
  for (const [id, amount, period] of SWAY) {
    kitModel.addToParamFloat(id, amount * sineWave(seconds, period) * idleIntensity, SWAY_WEIGHT);
  }
  if (breathIntensity > 0) {
    kitModel.setParamFloat("PARAM_BREATH", (0.5 + 0.5 * sineWave(seconds, BREATH_SECONDS)) * breathIntensity);
  }
  if (object.talking) {
    kitModel.setParamFloat("PARAM_MOUTH_OPEN_Y", object.talkingVolume * object.lipSyncSensitivity);
  }
  pose?.updateParam(kitModel);
  if (object.eyeBlink.enabled) eyeBlinker?.updateParam(kitModel);
  physics?.updateParam(kitModel);
}

function sineWave(seconds: number, period: number): number {
  return Math.sin((2 * Math.PI * seconds) / period);
}
