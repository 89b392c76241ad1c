import { type GpuContext, gl } from "./gpu";
import { L2DPlatformManager } from "./L2DPlatformManager";
import type { KitModel, KitMotion, KitMotionQueue, KitUpdater, Live2DKit } from "./live2dKit";

interface Loader<Part> {
  load(data: ArrayBuffer): Part;
}

export interface Live2DPage {
  Live2D: { init(): void; setGL(context: GpuContext): void };
  Live2DFramework: { setPlatformManager(manager: L2DPlatformManager): void };
  Live2DModelWebGL: { loadModel(data: ArrayBuffer, contextIndex: number): KitModel };
  Live2DMotion: { loadMotion(data: ArrayBuffer): KitMotion };
  L2DExpressionMotion: { loadJson(data: ArrayBuffer): KitMotion };
  L2DPose: Loader<KitUpdater>;
  L2DPhysics: Loader<KitUpdater>;
  MotionQueueManager: new () => KitMotionQueue;
  L2DEyeBlink: new () => KitUpdater;
}

/** Starts the host page's Live2D library and wraps it as a `Live2DKit`. Returns null if the page has none. */
export function startPageKit(page: Partial<Live2DPage>): Live2DKit | null {
  if (!page.Live2D || !page.Live2DModelWebGL) return null;
  const kit = page as Live2DPage;
  kit.Live2D.init();
  kit.Live2D.setGL(gl);
  kit.Live2DFramework.setPlatformManager(new L2DPlatformManager());
  return {
    loadModel: (data, index) => kit.Live2DModelWebGL.loadModel(copyBytes(data), index),
    loadMotion: (data) => kit.Live2DMotion.loadMotion(copyBytes(data)),
    loadExpression: (data) => kit.L2DExpressionMotion.loadJson(copyBytes(data)),
    loadPose: (data) => kit.L2DPose.load(copyBytes(data)),
    loadPhysics: (data) => kit.L2DPhysics.load(copyBytes(data)),
    createMotionQueue: () => new kit.MotionQueueManager(),
    createEyeBlink(settings) {
      const eyeBlink = new kit.L2DEyeBlink();
      // Copies the blink settings into the library's object in every frame, because `settings` may change at any time.
      return { updateParam: (model) => Object.assign(eyeBlink, settings).updateParam(model) };
    },
  };
}

/** Copies the bytes into a separate buffer, because files of the same ZIP file may share one. */
const copyBytes = (data: Uint8Array): ArrayBuffer => data.slice().buffer;
