// Interface to a Live2D library. The game ships without one, but a host page may provide a `Live2DKit` or load a
// library that `pageLive2DKit.ts` can wrap. Without a library, models count as loaded and are not drawn.

/** A loaded model. Parameters are identified by id or index, parts by id. */
export interface KitModel {
  /** Number of parameters, if the library reports it. Otherwise, the engine only uses parameter ids. */
  readonly parameterCount?: number;
  getCanvasWidth(): number;
  getCanvasHeight(): number;
  setParamFloat(id: string | number, value: number): void;
  addToParamFloat(id: string, value: number, weight: number): void;
  getParamFloat(id: string | number): number;
  setPartsOpacity(id: string, opacity: number): void;
  /** Saves all parameters until `loadParam` restores them. */
  saveParam(): void;
  loadParam(): void;
  setTexture(index: number, texture: WebGLTexture): void;
  /** Sets the 4 x 4 matrix, column by column, that maps the model's canvas to clip space. */
  setMatrix(matrix: number[]): void;
  /** Applies the parameters to the model's shape. Called before `draw`. */
  update(): void;
  draw(): void;
}

/** Changes a model's parameters in every frame, for a pose, physics or blinking. */
export interface KitUpdater {
  updateParam(model: KitModel): void;
}

/** A motion or an expression. */
export interface KitMotion {
  /** Duration, if the library reports it. Otherwise, story commands do not wait for the end of the motion. */
  readonly durationMs?: number;
  setFadeIn(milliseconds: number): void;
}

/** Plays motions one after another and fades between them. */
export interface KitMotionQueue extends KitUpdater {
  /** Starts a motion while the current one fades out or, with `replacesOthers`, ends it first. */
  startMotion(motion: KitMotion, replacesOthers: boolean): void;
  isFinished(): boolean;
}

export interface EyeBlinkSettings {
  enabled: boolean;
  blinkIntervalMsec: number;
  closingMotionMsec: number;
  closedMotionMsec: number;
  openingMotionMsec: number;
}

export interface Live2DKit {
  /** `contextIndex` is the library's number for the WebGL context, usually 0. */
  loadModel(data: Uint8Array, contextIndex: number): KitModel;
  loadMotion(data: Uint8Array): KitMotion;
  loadExpression(data: Uint8Array): KitMotion;
  loadPose(data: Uint8Array): KitUpdater;
  loadPhysics(data: Uint8Array): KitUpdater;
  createMotionQueue(): KitMotionQueue;
  createEyeBlink(settings: EyeBlinkSettings): KitUpdater;
}

export let live2DKit: Live2DKit | null = null;

/** Sets the Live2D library. Call it before the game starts. */
export function installLive2DKit(kit: Live2DKit | null): void {
  live2DKit = kit;
}
