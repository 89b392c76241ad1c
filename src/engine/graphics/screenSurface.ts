import type { GpuContext } from "./gpu";

/** The canvas that shows the game; the screen sets its place and size. */
export function createCanvas(parent: HTMLElement): HTMLCanvasElement {
  const canvas = document.createElement("canvas");
  Object.assign(canvas.style, { position: "absolute", background: "black", touchAction: "none" });
  parent.append(canvas);
  return canvas;
}

/** The drawing context, of the newest kind that the device has. Throws when it has none. */
export function createContext(canvas: HTMLCanvasElement): GpuContext {
  const options: WebGLContextAttributes = { antialias: false, depth: false, stencil: false };
  const context = canvas.getContext("webgl2", options) ?? canvas.getContext("webgl", options);
  if (!context) throw new Error("No WebGL Support or WebGL is disabled. Check your browser configuration.");
  prepareContext(context as GpuContext);
  return context as GpuContext;
}

/** The settings that hold for all drawing. A context that was lost has forgotten them. */
export function prepareContext(context: GpuContext): void {
  context.clearColor(0, 0, 0, 1);
  context.enable(context.BLEND);
  context.enable(context.SCISSOR_TEST);
  // Without this, light edges would turn dark where a picture is scaled.
  context.pixelStorei(context.UNPACK_PREMULTIPLY_ALPHA_WEBGL, 1);
}
