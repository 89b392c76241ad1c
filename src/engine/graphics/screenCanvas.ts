import { ATTRIBUTES } from "./Effect";
import type { GpuContext } from "./gpu";

/** Adds the game's canvas to `parent`. The canvas is the host page's element with the id "screen", or a new one. */
export function findOrCreateCanvas(parent: HTMLElement): HTMLCanvasElement {
  const prepared = document.getElementById("screen") as HTMLCanvasElement | null;
  const canvas = prepared ?? document.createElement("canvas");
  Object.assign(canvas.style, {
    position: "absolute",
    background: "black",
    touchAction: "none",
    outline: "none",
  });
  // Makes the canvas focusable, which keyboard input needs.
  canvas.tabIndex = -1;
  parent.append(canvas);
  return canvas;
}

/**
 * Creates a WebGL 2 context, or WebGL 1 on older devices. Throws if the device has neither. `options` has no effect on
 * the WebGL 2 context of the game's own page, because `index.html` has already created this context with its own options.
 */
export function createContext(canvas: HTMLCanvasElement): GpuContext {
  const options: WebGLContextAttributes = { antialias: false, depth: false, stencil: false };
  const context = canvas.getContext("webgl2", options) ?? canvas.getContext("webgl", options);
  if (!context) throw new Error("No WebGL Support or WebGL is disabled. Check your browser configuration.");
  resetGpuState(context as GpuContext);
  return context as GpuContext;
}

/**
 * Sets the GPU state that all drawing relies on. Call it when a lost context is restored and after code outside the
 * engine has drawn.
 */
export function resetGpuState(context: GpuContext): void {
  if ("bindVertexArray" in context) resetWebGL2State(context);
  for (const setting of [
    context.CULL_FACE,
    context.DEPTH_TEST,
    context.STENCIL_TEST,
    context.POLYGON_OFFSET_FILL,
    context.SAMPLE_ALPHA_TO_COVERAGE,
    context.SAMPLE_COVERAGE,
  ]) {
    context.disable(setting);
  }
  context.activeTexture(context.TEXTURE0);
  context.blendEquation(context.FUNC_ADD);
  context.colorMask(true, true, true, true);
  context.pixelStorei(context.UNPACK_FLIP_Y_WEBGL, 0);
  context.pixelStorei(context.UNPACK_ALIGNMENT, 4);
  context.clearColor(0, 0, 0, 1);
  context.enable(context.BLEND);
  context.enable(context.SCISSOR_TEST);
  // Premultiplied alpha prevents dark edges around light pictures that are scaled.
  context.pixelStorei(context.UNPACK_PREMULTIPLY_ALPHA_WEBGL, 1);
}

/** Resets WebGL 2 state that code outside the engine may have changed. */
function resetWebGL2State(context: WebGL2RenderingContext): void {
  context.bindVertexArray(null);
  context.bindBuffer(context.PIXEL_UNPACK_BUFFER, null);
  context.disable(context.RASTERIZER_DISCARD);
  for (let unit = 0; unit < 4; unit++) context.bindSampler(unit, null);
  for (const index of ATTRIBUTES.keys()) context.vertexAttribDivisor(index, 0);
}
