import { gl } from "../src/engine/graphics/gpu";
import type { KitModel, KitMotion, Live2DKit } from "../src/engine/graphics/live2dKit";

/** Stands in for the Live2D library. A model paints its whole canvas red; a test may bring parts of its own. */
export function createTestKit(parts: Partial<Live2DKit> = {}): Live2DKit {
  const createMotion = (): KitMotion => ({ durationMs: 1000, setFadeIn: () => {} });
  return {
    loadModel: createModel,
    loadMotion: createMotion,
    loadExpression: createMotion,
    loadPose: () => ({ update: () => {} }),
    loadPhysics: () => ({ update: () => {} }),
    createMotionQueue: () => ({ start: () => {}, isFinished: () => true, update: () => {} }),
    createEyeBlink: () => ({ update: () => {} }),
    ...parts,
  };
}

/** It leaves the GPU's settings in disorder, as libraries do. */
function createModel(): KitModel {
  const parameters: Record<string | number, number> = {};
  return {
    canvasWidth: 1000,
    canvasHeight: 2000,
    parameterCount: 0,
    setParameter: (id, value) => {
      parameters[id] = value;
    },
    addToParameter: () => {},
    getParameter: (id) => parameters[id] ?? 0,
    setPartOpacity: () => {},
    saveParameters: () => {},
    loadParameters: () => {},
    setTexture: () => {},
    setMatrix: () => {},
    draw: () => {
      gl.disable(gl.BLEND);
      gl.bindBuffer(gl.ARRAY_BUFFER, null);
      gl.clearColor(1, 0, 0, 1);
      gl.clear(gl.COLOR_BUFFER_BIT);
    },
  };
}
