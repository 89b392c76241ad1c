export type GpuContext = WebGL2RenderingContext | WebGLRenderingContext;

/** WebGL context of the screen, set when the screen starts. Host pages know it as `$gl`. */
export let gl: GpuContext;

/**
 * Serial number of the current WebGL context, which changes when a lost context is restored. Textures, programs and
 * buffers store it and are created again when it differs.
 */
export let gpuGeneration = 0;

/** Number of textures that one draw call can use. */
export let texturesPerCall = 1;
const MAX_TEXTURES = 4;

/** Largest width and height of a texture, in pixels. */
export let maxTextureSize = Number.POSITIVE_INFINITY;

/**
 * Sets the WebGL context that all code draws with, and reads its limits. Also called when a lost context is restored.
 */
export function publishContext(context: GpuContext): void {
  gl = context;
  const units = context.getParameter(context.MAX_TEXTURE_IMAGE_UNITS) as number;
  texturesPerCall = units >= MAX_TEXTURES ? MAX_TEXTURES : 1;
  // A lost context returns null for every parameter.
  maxTextureSize = context.getParameter(context.MAX_TEXTURE_SIZE) ?? maxTextureSize;
  gpuGeneration++;
}
