import { Graphics } from "../../services";
import { GraphicObject } from "./GraphicObject";
import type { Live2DModel } from "./Live2DModel";
import { Live2DMotionManager } from "./Live2DMotionManager";
import { animateLive2D } from "./live2dAnimation";
import {
  type EyeBlinkSettings,
  type KitModel,
  type KitMotion,
  type KitMotionQueue,
  type KitUpdater,
  live2DKit,
} from "./live2dKit";
import { PictureObject } from "./PictureObject";
import { scale } from "./transform";

/**
 * Shows a Live2D model, as high as the screen at zoom 1. The model moves, breathes, blinks and moves its lips
 * automatically. Without a model or a Live2D library, nothing is shown.
 */
export class Live2DObject extends PictureObject {
  static override objectCodecBlackList = [
    ...GraphicObject.objectCodecBlackList,
    "motionManager",
    "expressionManager",
    "eyeBlinker",
  ];

  /** Always true: the model is drawn into a texture first. */
  readonly useRenderTexture = true;
  motionManager: Live2DMotionManager = new Live2DMotionManager();
  expressionManager: KitMotionQueue | null = live2DKit?.createMotionQueue() ?? null;
  eyeBlink: EyeBlinkSettings = {
    enabled: true,
    blinkIntervalMsec: 4000,
    closingMotionMsec: 100,
    closedMotionMsec: 50,
    openingMotionMsec: 150,
  };
  model: Live2DModel | null = null;
  loopMotion = true;
  talking_ = false;
  /** How wide the mouth opens while the model talks, 0-1. */
  talkingVolume = 0;
  lipSyncSensitivity = 1;
  /** Strength of the automatic breathing; 0 switches it off. `idleIntensity` is the strength of the idle movement. */
  breathIntensity = 1;
  idleIntensity = 1;
  private eyeBlinker: KitUpdater | null = null;

  get talking(): boolean {
    return this.talking_;
  }

  /** Starts or stops the lip movement. The mouth is closed first in both cases. */
  set talking(talking: boolean) {
    if (talking === this.talking_) return;
    this.talking_ = talking;
    this.setParameter("PARAM_MOUTH_OPEN_Y", 0);
  }

  /** Width on the screen in pixels; 1 without a loaded Live2D model. */
  get width(): number {
    const kitModel = this.model?.live2DModel;
    return kitModel ? aspectRatio(kitModel) * Graphics.height * this.zoomX : 1;
  }

  get height(): number {
    return this.model?.live2DModel ? Graphics.height * this.zoomY : 1;
  }

  setParameter(id: string, value: number): void {
    this.model?.setParameter(id, value);
  }

  getParameter(id: string): number {
    return this.model?.live2DModel?.getParamFloat(id) ?? 0;
  }

  /** Plays the motions of a group one after another; `playType` is one of `Live2DMotionPlayTypes`. */
  playMotionGroup(name: string, playType = 0): void {
    const group = this.model?.motionsByGroup[name];
    if (group) this.motionManager.startMotionGroup(group, playType);
  }

  /** Plays the motion `name`, or the model's first motion if `name` does not exist. `fadeInTime` is in milliseconds. */
  playMotion(name: string, fadeInTime = 0): void {
    const motion = findMotionOrFirst(this.model?.motions, name);
    motion?.setFadeIn(fadeInTime);
    if (motion) this.motionManager.startMotionGroup([motion]);
  }

  /**
   * Shows the facial expression `name`, or the model's first expression if `name` does not exist. `fadeInTime` is in
   * milliseconds.
   */
  setExpression(name: string, fadeInTime = 0): void {
    const expression = findMotionOrFirst(this.model?.expressions, name);
    expression?.setFadeIn(fadeInTime);
    if (expression) this.expressionManager?.startMotion(expression, false);
  }

  override draw(): void {
    if (this.model) Graphics.renderer.drawLive2D(this);
  }

  /** Draws the model into a texture first, so that tone, mask and effects work as for any picture. */
  draw_(): void {
    const { model } = this;
    const kitModel = model?.live2DModel;
    if (!model?.initialized || !kitModel) return;
    this.eyeBlinker ??= live2DKit?.createEyeBlink(this.eyeBlink) ?? null;
    animateLive2D(this, model, kitModel, this.eyeBlinker);
    model.bindTextures();
    kitModel.setMatrix(this.modelToClipMatrix(kitModel));
    const { renderer } = Graphics;
    renderer.drawOffscreen(() => {
      kitModel.update();
      kitModel.draw();
    });
    kitModel.loadParam();
    renderer.setAppearance(this);
    renderer.drawCapture(Graphics.offscreenTexture);
    renderer.render();
    renderer.reset();
  }

  /** Returns the 4 x 4 matrix from the model's canvas to WebGL clip coordinates. */
  private modelToClipMatrix(kitModel: KitModel): number[] {
    const { width, height } = Graphics;
    this.updateTransform(this.x, this.y, aspectRatio(kitModel) * height, height);
    scale(this.transform, 1 / kitModel.getCanvasWidth(), 1 / kitModel.getCanvasHeight());
    const [a, b, c, d, x, y] = this.transform;
    const across = [(2 * a) / width, (-2 * b) / height, 0, 0];
    const down = [(2 * c) / width, (-2 * d) / height, 0, 0];
    return [...across, ...down, 0, 0, 1, 0, (2 * x) / width - 1, 1 - (2 * y) / height, 0, 1];
  }
}

const aspectRatio = (model: KitModel): number => model.getCanvasWidth() / model.getCanvasHeight();

function findMotionOrFirst(movements: Record<string, KitMotion> = {}, name: string): KitMotion | undefined {
  return movements[name] ?? Object.values(movements)[0];
}
