/*
 * Fakes Live2D for tests at two levels: as the kit that the engine calls, and as the global
 * library of a host page. Both have models that keep their parameters in a plain record and draw
 * by clearing the render target with red. Drawing leaves WebGL in a disturbed state, so whatever
 * is drawn afterwards shows whether the engine restores it. The page library also exposes its call
 * log and parameters, which tests can read while the model runs.
 */
import { gl } from "../src/engine/graphics/gpu";
import type { L2DPlatformManager } from "../src/engine/graphics/L2DPlatformManager";
import type { KitModel, KitMotion, Live2DKit } from "../src/engine/graphics/live2dKit";
import type { Live2DPage } from "../src/engine/graphics/pageLive2DKit";

/** Returns a fake Live2D library whose models fill their canvas with red. `parts` replaces some of its functions. */
export function createTestKit(parts: Partial<Live2DKit> = {}): Live2DKit {
  const createMotion = (): KitMotion => ({ durationMs: 1000, setFadeIn: () => {} });
  return {
    loadModel: createModel,
    loadMotion: createMotion,
    loadExpression: createMotion,
    loadPose: () => ({ updateParam: () => {} }),
    loadPhysics: () => ({ updateParam: () => {} }),
    createMotionQueue: () => ({ startMotion: () => {}, isFinished: () => true, updateParam: () => {} }),
    createEyeBlink: () => ({ updateParam: () => {} }),
    ...parts,
  };
}

function createModel(): KitModel {
  // Each loaded model has its own record, and a parameter that was never set reads as 0.
  const parameters: Record<string | number, number> = {};
  return {
    getCanvasWidth: () => 1000,
    getCanvasHeight: () => 2000,
    setParamFloat: (id, value) => {
      parameters[id] = value;
    },
    addToParamFloat: () => {},
    getParamFloat: (id) => parameters[id] ?? 0,
    setPartsOpacity: () => {},
    saveParam: () => {},
    loadParam: () => {},
    setTexture: () => {},
    setMatrix: () => {},
    update: () => {},
    draw: () => paintRedAndChangeState(1),
  };
}

/**
 * Fills the render target with a shade of red, and changes many WebGL settings that the engine must restore after
 * foreign code has drawn.
 */
function paintRedAndChangeState(red: number): void {
  gl.clearColor(red, 0, 0, 1);
  // The clear must come before the changes below: once the colour mask is false and the
  // framebuffer unbound, it would no longer paint the target.
  gl.clear(gl.COLOR_BUFFER_BIT);
  const context = gl as WebGL2RenderingContext;
  context.bindVertexArray(context.createVertexArray());
  context.bindSampler(0, context.createSampler());
  context.bindBuffer(gl.ARRAY_BUFFER, null);
  // While a buffer is bound here, WebGL 2 takes texture uploads from it and rejects uploads from
  // arrays or images.
  context.bindBuffer(context.PIXEL_UNPACK_BUFFER, context.createBuffer());
  context.activeTexture(gl.TEXTURE1);
  context.useProgram(null);
  context.disable(gl.BLEND);
  for (const setting of [gl.CULL_FACE, gl.DEPTH_TEST, gl.STENCIL_TEST, context.RASTERIZER_DISCARD])
    context.enable(setting);
  // With face culling enabled above, this drops every triangle until the setting is restored.
  context.cullFace(gl.FRONT_AND_BACK);
  context.blendEquation(gl.FUNC_REVERSE_SUBTRACT);
  context.colorMask(false, false, false, false);
  context.pixelStorei(gl.UNPACK_FLIP_Y_WEBGL, 1);
  context.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, 0);
  context.vertexAttribDivisor(0, 1);
  context.viewport(0, 0, 1, 1);
  context.bindFramebuffer(gl.FRAMEBUFFER, null);
}

/** Fake Live2D library that records some function calls and its model's current parameters. */
interface TestLibrary extends Live2DPage {
  calls: string[];
  parameters: Record<string, number>;
}

/**
 * Returns a fake of the Live2D library that a host page provides as global names. The wider the mouth of the model is
 * open, the redder the model is. Each motion turns the model's head to the left.
 */
export function createTestLibrary(): TestLibrary {
  const calls: string[] = [];
  const parameters: Record<string, number> = {};
  // Loading before the first save clears all parameters, because this is an empty record.
  let saved = "{}";
  const model = {
    setParamFloat: (id: string | number, value: number) => {
      parameters[id] = value;
    },
    addToParamFloat: (id: string, value: number, weight: number) => {
      // Adds the weighted value: 4 with a weight of 0.5 raises an unset parameter to 2, and a
      // second such call raises it to 4.
      parameters[id] = (parameters[id] ?? 0) + value * weight;
    },
    getParamFloat: (id: string | number) => parameters[id] ?? 0,
    setPartsOpacity: (id: string, opacity: number) => calls.push(`${id} ${opacity}`),
    saveParam: () => {
      saved = JSON.stringify(parameters);
    },
    loadParam: () => {
      // Empties the record in place, because the model's methods and the returned library share
      // this object. Deleting first also removes parameters that were set after the save.
      for (const id of Object.keys(parameters)) delete parameters[id];
      Object.assign(parameters, JSON.parse(saved));
    },
    setTexture: (index: number) => calls.push(`texture ${index}`),
    setMatrix: () => {},
    getCanvasWidth: () => 1000,
    getCanvasHeight: () => 2000,
    update: () => {},
    draw: () => paintRedAndChangeState(parameters.PARAM_MOUTH_OPEN_Y ?? 0),
  };
  const updater = { updateParam: () => {} };
  const read = (data: ArrayBuffer) => new TextDecoder().decode(data);
  const loadMotion = (data: ArrayBuffer) => ({ name: read(data), setFadeIn: () => {} });
  let manager: L2DPlatformManager;
  return {
    calls,
    parameters,
    Live2D: { init: () => calls.push("init"), setGL: (context) => calls.push(`GL ${context === gl}`) },
    Live2DFramework: {
      setPlatformManager: (given) => {
        manager = given;
      },
    },
    Live2DModelWebGL: { loadModel: () => model },
    Live2DMotion: { loadMotion },
    L2DExpressionMotion: {
      // `setPlatformManager` must have been called before, since `manager` has no value until
      // then. Fields of the parsed JSON win over `name` and `setFadeIn`.
      loadJson: (data) => ({ ...loadMotion(data), ...(manager.jsonParseFromBytes(data) as object) }),
    },
    L2DPose: { load: () => updater },
    L2DPhysics: { load: () => updater },
    MotionQueueManager: class {
      /**
       * A started motion never ends: `isFinished` stays false, and each `updateParam` sets the
       * angle to -30 again, whatever value it had.
       */
      private isPlaying = false;
      startMotion(): void {
        this.isPlaying = true;
      }
      updateParam(moved: typeof model): void {
        if (this.isPlaying) moved.setParamFloat("PARAM_ANGLE_X", -30);
      }
      isFinished(): boolean {
        return !this.isPlaying;
      }
    },
    L2DEyeBlink: class {
      blinkIntervalMsec = 0;
      updateParam(): void {
        calls.push(`blink ${this.blinkIntervalMsec}`);
      }
    },
  };
}
