import { type GpuContext, gl } from "./gpu";
import { L2DPlatformManager } from "./L2DPlatformManager";
import type { KitModel, KitMotion, KitMotionQueue, KitUpdater, Live2DKit } from "./live2dKit";

// Types of a Live2D library that the host page loads: only the members that the engine uses.

interface PageModel {
  setParamFloat(id: string | number, value: number): void;
  addToParamFloat(id: string, value: number, weight: number): void;
  getParamFloat(id: string | number): number;
  setPartsOpacity(id: string, opacity: number): void;
  saveParam(): void;
  loadParam(): void;
  setTexture(index: number, texture: WebGLTexture): void;
  setMatrix(matrix: number[]): void;
  getCanvasWidth(): number;
  getCanvasHeight(): number;
  update(): void;
  draw(): void;
}

interface PageMotion {
  setFadeIn(milliseconds: number): void;
}

interface PageUpdater {
  updateParam(model: PageModel): void;
}

interface PageMotionQueue extends PageUpdater {
  startMotion(motion: PageMotion, replacesOthers: boolean): void;
  isFinished(): boolean;
}

interface Loader<Part> {
  load(data: ArrayBuffer): Part;
}

export interface Live2DPage {
  Live2D: { init(): void; setGL(context: GpuContext): void };
  Live2DFramework: { setPlatformManager(manager: L2DPlatformManager): void };
  Live2DModelWebGL: { loadModel(data: ArrayBuffer, contextIndex: number): PageModel };
  Live2DMotion: { loadMotion(data: ArrayBuffer): PageMotion };
  L2DExpressionMotion: { loadJson(data: ArrayBuffer): PageMotion };
  L2DPose: Loader<PageUpdater>;
  L2DPhysics: Loader<PageUpdater>;
  MotionQueueManager: new () => PageMotionQueue;
  L2DEyeBlink: new () => PageUpdater;
}

/** Starts the host page's Live2D library and wraps it as a `Live2DKit`. Returns null if the page has none. */
export function startPageKit(page: Partial<Live2DPage>): Live2DKit | null {
  if (!page.Live2D || !page.Live2DModelWebGL) return null;
  const kit = page as Live2DPage;
  kit.Live2D.init();
  kit.Live2D.setGL(gl);
  kit.Live2DFramework.setPlatformManager(new L2DPlatformManager());
  return {
    loadModel: (data) => new WrappedModel(kit.Live2DModelWebGL.loadModel(copyBytes(data), 0)),
    loadMotion: (data) => new WrappedMotion(kit.Live2DMotion.loadMotion(copyBytes(data))),
    loadExpression: (data) => new WrappedMotion(kit.L2DExpressionMotion.loadJson(copyBytes(data))),
    loadPose: (data) => wrapUpdater(kit.L2DPose.load(copyBytes(data))),
    loadPhysics: (data) => wrapUpdater(kit.L2DPhysics.load(copyBytes(data))),
    createMotionQueue: () => wrapQueue(new kit.MotionQueueManager()),
    createEyeBlink(settings) {
      const eyeBlink = new kit.L2DEyeBlink();
      // Copies the blink settings into the library's object in every frame, because `settings` may change at any time.
      return { update: (model) => Object.assign(eyeBlink, settings).updateParam(pageModel(model)) };
    },
  };
}

/** Copies the bytes into a separate buffer, because files of the same ZIP file may share one. */
const copyBytes = (data: Uint8Array): ArrayBuffer => data.slice().buffer;

class WrappedModel implements KitModel {
  /** Always 0, because the library does not report the number of parameters. The engine uses parameter ids instead. */
  readonly parameterCount = 0;

  constructor(readonly model: PageModel) {}

  get canvasWidth(): number {
    return this.model.getCanvasWidth();
  }

  get canvasHeight(): number {
    return this.model.getCanvasHeight();
  }

  setParameter(id: string | number, value: number): void {
    this.model.setParamFloat(id, value);
  }

  addToParameter(id: string, value: number, weight: number): void {
    this.model.addToParamFloat(id, value, weight);
  }

  getParameter(id: string | number): number {
    return this.model.getParamFloat(id);
  }

  setPartOpacity(id: string, opacity: number): void {
    this.model.setPartsOpacity(id, opacity);
  }

  saveParameters(): void {
    this.model.saveParam();
  }

  loadParameters(): void {
    this.model.loadParam();
  }

  setTexture(index: number, texture: WebGLTexture): void {
    this.model.setTexture(index, texture);
  }

  setMatrix(matrix: number[]): void {
    this.model.setMatrix(matrix);
  }

  draw(): void {
    this.model.update();
    this.model.draw();
  }
}

const pageModel = (model: KitModel): PageModel => (model as WrappedModel).model;

class WrappedMotion implements KitMotion {
  /**
   * Always 0, because the library does not report how long a motion lasts. Story commands therefore do not wait for the
   * end of these motions.
   */
  readonly durationMs = 0;

  constructor(readonly motion: PageMotion) {}

  setFadeIn(milliseconds: number): void {
    this.motion.setFadeIn(milliseconds);
  }
}

function wrapUpdater(part: PageUpdater): KitUpdater {
  return { update: (model) => part.updateParam(pageModel(model)) };
}

function wrapQueue(queue: PageMotionQueue): KitMotionQueue {
  return {
    ...wrapUpdater(queue),
    start: (motion) => queue.startMotion((motion as WrappedMotion).motion, false),
    isFinished: () => queue.isFinished(),
  };
}
