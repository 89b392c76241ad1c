export type GpuContext = WebGL2RenderingContext | WebGLRenderingContext;

/** The drawing context of the screen, `$gl` to the host page. The screen publishes it when it starts. */
export let gl: GpuContext;

/**
 * Counts the contexts that were lost. Whatever lives on the GPU remembers the number it was made under and is
 * made again when it is next used under another one.
 */
export let gpuGeneration = 0;

/** So many textures can be shown in one draw call. */
export let texturesPerCall = 1;
const MAX_TEXTURES = 4;

/** The most pixels that a texture can have across or down. */
export let maxTextureSize = Number.POSITIVE_INFINITY;

/** Makes a context the one that everything draws with, also when it has come back empty. */
export function publishContext(context: GpuContext): void {
  gl = context;
  const units = context.getParameter(context.MAX_TEXTURE_IMAGE_UNITS) as number;
  texturesPerCall = units >= MAX_TEXTURES ? MAX_TEXTURES : 1;
  // A context that is lost already tells nothing.
  maxTextureSize = context.getParameter(context.MAX_TEXTURE_SIZE) ?? maxTextureSize;
  gpuGeneration++;
}
