// What the engine asks of a library that brings drawn characters to life. None ships with the game, but the host page
// may bring one along, in the form below or under the names in `pageLive2DKit.ts`. Without one a model counts as
// loaded, and nothing of it is drawn.

/** A model built from its data; parameters and parts have the library's own ids. */
export interface KitModel {
  readonly canvasWidth: number;
  readonly canvasHeight: number;
  readonly parameterCount: number;
  setParameter(id: string | number, value: number): void;
  addToParameter(id: string, value: number, weight: number): void;
  getParameter(id: string | number): number;
  setPartOpacity(id: string, opacity: number): void;
  /** Remembers the parameters, and returns to them. */
  saveParameters(): void;
  loadParameters(): void;
  setTexture(place: number, texture: WebGLTexture): void;
  /** 4 x 4, column by column: from the model's canvas to the GPU's coordinates. */
  setMatrix(matrix: number[]): void;
  draw(): void;
}

/** Whatever changes the parameters of a model a little each frame: a pose, physics, blinking. */
export interface KitUpdater {
  update(model: KitModel): void;
}

/** A motion or an expression. */
export interface KitMotion {
  durationMs: number;
  setFadeIn(milliseconds: number): void;
}

/** Plays motions, one fading into the next. */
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

/** Brings the library in, before the game starts. */
export function installLive2DKit(kit: Live2DKit | null): void {
  live2DKit = kit;
}
