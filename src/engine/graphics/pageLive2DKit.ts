import { type GpuContext, gl } from "./gpu";
import { L2DPlatformManager } from "./L2DPlatformManager";
import type { KitModel, KitMotion, KitMotionQueue, KitUpdater, Live2DKit } from "./live2dKit";

// The names of a Live2D library that the host page loads beside the engine, as far as the engine uses them.

interface PageModel {
  setParamFloat(id: string | number, value: number): void;
  addToParamFloat(id: string, value: number, weight: number): void;
  getParamFloat(id: string | number): number;
  setPartsOpacity(id: string, opacity: number): void;
  saveParam(): void;
  loadParam(): void;
  setTexture(place: number, texture: WebGLTexture): void;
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

/** Starts the library that the page has loaded and puts it into the engine's form; null when there is none. */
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
      // Its times are fields of its own, and may change at any moment.
      return { update: (model) => Object.assign(eyeBlink, settings).updateParam(pageModel(model)) };
    },
  };
}

/** The members of a container share one block of bytes. */
const copyBytes = (data: Uint8Array): ArrayBuffer => data.slice().buffer;

class WrappedModel implements KitModel {
  /** The library does not tell it: parameters go by their ids. */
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

  setTexture(place: number, texture: WebGLTexture): void {
    this.model.setTexture(place, texture);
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
  /** The library does not tell it: nobody waits for the end of a motion. */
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
