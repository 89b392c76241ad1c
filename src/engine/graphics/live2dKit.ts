// Interface to a Live2D library. The game ships without one, but a host page may provide a `Live2DKit` or load a
// library that `pageLive2DKit.ts` can wrap. Without a library, models count as loaded and are not drawn.

/** A loaded model. Parameters are identified by id or index, parts by id. */
export interface KitModel {
  readonly canvasWidth: number;
  readonly canvasHeight: number;
  readonly parameterCount: number;
  setParameter(id: string | number, value: number): void;
  addToParameter(id: string, value: number, weight: number): void;
  getParameter(id: string | number): number;
  setPartOpacity(id: string, opacity: number): void;
  /** Saves all parameters until `loadParameters` restores them. */
  saveParameters(): void;
  loadParameters(): void;
  setTexture(index: number, texture: WebGLTexture): void;
  /** Sets the 4 x 4 matrix, column by column, that maps the model's canvas to clip space. */
  setMatrix(matrix: number[]): void;
  draw(): void;
}

/** Changes a model's parameters in every frame, for a pose, physics or blinking. */
export interface KitUpdater {
  update(model: KitModel): void;
}

/** A motion or an expression. */
export interface KitMotion {
  durationMs: number;
  setFadeIn(milliseconds: number): void;
}

/** Plays motions one after another and fades between them. */
export interface KitMotionQueue extends KitUpdater {
  start(motion: KitMotion): void;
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
  loadModel(data: Uint8Array): KitModel;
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
