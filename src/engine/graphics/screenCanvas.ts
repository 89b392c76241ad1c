import { ATTRIBUTES } from "./Effect";
import type { GpuContext } from "./gpu";

/** The canvas that shows the game, the page's own if it has one ready. The screen sets its place and size. */
export function findOrCreateCanvas(parent: HTMLElement): HTMLCanvasElement {
  const prepared = document.getElementById("screen") as HTMLCanvasElement | null;
  const canvas = prepared ?? document.createElement("canvas");
  Object.assign(canvas.style, {
    position: "absolute",
    background: "black",
    touchAction: "none",
    outline: "none",
  });
  // It can have the focus.
  canvas.tabIndex = -1;
  parent.append(canvas);
  return canvas;
}

/** The drawing context, of the newest kind that the device has. Throws when it has none. */
export function createContext(canvas: HTMLCanvasElement): GpuContext {
  const options: WebGLContextAttributes = { antialias: false, depth: false, stencil: false };
  const context = canvas.getContext("webgl2", options) ?? canvas.getContext("webgl", options);
  if (!context) throw new Error("No WebGL Support or WebGL is disabled. Check your browser configuration.");
  resetGpuState(context as GpuContext);
  return context as GpuContext;
}

/** The settings that hold for all drawing. A context that was lost has forgotten them; other code changes them. */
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
  // Without this, light edges would turn dark where a picture is scaled.
  context.pixelStorei(context.UNPACK_PREMULTIPLY_ALPHA_WEBGL, 1);
}

/** The units and vertex attributes are those that the engine's own programs read. */
function resetWebGL2State(context: WebGL2RenderingContext): void {
  context.bindVertexArray(null);
  context.bindBuffer(context.PIXEL_UNPACK_BUFFER, null);
  context.disable(context.RASTERIZER_DISCARD);
  for (let unit = 0; unit < 4; unit++) context.bindSampler(unit, null);
  for (const place of ATTRIBUTES.keys()) context.vertexAttribDivisor(place, 0);
}
