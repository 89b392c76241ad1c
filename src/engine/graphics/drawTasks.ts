import { Graphics } from "../../services";
import { isSameRect, Rect } from "../platform/Rect";
import { Effect } from "./Effect";
import { BlendMode, ShaderFlag } from "./enumerations";
import type { GraphicEffect } from "./GraphicEffect";
import { gl, texturesPerCall } from "./gpu";
import type { QuadQueue } from "./QuadQueue";
import type { RenderTask } from "./RenderTask";
import { Texture2D } from "./Texture2D";
import { textureBatchProgram } from "./textureBatch";

/** Blend type that overwrites the render target, including its alpha. No drawable has this value as its blend mode. */
export const REPLACE = Number.NEGATIVE_INFINITY;

const INDICES_PER_QUAD = 6;
const BYTES_PER_INDEX = 2;

/** Draws the tasks of a queue whose vertices are already on the GPU. */
export function drawTasks(queue: QuadQueue): void {
  let last: RenderTask | null = null;
  for (const task of queue.tasks) {
    setGpuState(task, last);
    gl.drawElements(
      gl.TRIANGLES,
      task.quadCount * INDICES_PER_QUAD,
      gl.UNSIGNED_SHORT,
      task.firstQuad * INDICES_PER_QUAD * BYTES_PER_INDEX,
    );
    last = task;
  }
}

/** Sets the GPU state for a task. Skips parts that the previous task, `last`, has already set. */
export function setGpuState(task: RenderTask, last: RenderTask | null): void {
  if (!last || task.blendType !== last.blendType) setBlending(task.blendType);
  if (!last || !isSameRect(task.clip, last.clip)) setScissor(task.clip);
  const program = programOf(task);
  if (!last || program !== programOf(last)) program.use();
  bindTextures(task);
  setUniforms(program, task);
}

function programOf({ flags, textures, visualEffect }: RenderTask): Effect {
  return visualEffect ?? (textures.length > 1 ? textureBatchProgram() : Effect.get(flags));
}

/** Fills the whole render target with black. */
export function clearTarget(): void {
  const { width, height } = gl.canvas;
  gl.scissor(0, 0, width, height);
  gl.clear(gl.COLOR_BUFFER_BIT);
}

/** Sets the blend function for premultiplied colours. Except with `REPLACE`, an opaque render target stays opaque. */
export function setBlending(blendType: number): void {
  if (blendType === BlendMode.ADDITIVE) gl.blendFuncSeparate(gl.ONE, gl.ONE, gl.ZERO, gl.ONE);
  else if (blendType === BlendMode.SUBTRACTIVE)
    gl.blendFuncSeparate(gl.ZERO, gl.ONE_MINUS_SRC_COLOR, gl.ZERO, gl.ONE);
  else if (blendType === REPLACE) gl.blendFunc(gl.ONE, gl.ZERO);
  else gl.blendFunc(gl.ONE, gl.ONE_MINUS_SRC_ALPHA);
}

/** Converts the clip rectangle to the GPU's scissor box: pixels of the render target, counted from its bottom. */
export function setScissor(clip: Rect): void {
  const { height, targetResolution: resolution } = Graphics;
  const left = Math.round(clip.x * resolution);
  const bottom = Math.round((height - clip.y - clip.height) * resolution);
  const right = Math.round((clip.x + clip.width) * resolution);
  const top = Math.round((height - clip.y) * resolution);
  gl.scissor(left, bottom, Math.max(right - left, 0), Math.max(top - bottom, 0));
}

function bindTextures(task: RenderTask): void {
  const { texture, textures } = task;
  if (!texture) return;
  if (textures.length > 1) {
    // Binds unused units too: WebGL draws nothing if the render target is still bound to one of them.
    for (let unit = 1; unit < texturesPerCall; unit++) bindToUnit(unit, textures[unit] ?? texture);
  }
  texture.bind();
  texture.setRepeating(task.tiling && texture.canRepeat);
  if (task.effects?.list.some(needsMipmaps)) texture.makeMipmaps();
  // Mipmaps would cause visible seams between the copies of a repeated part.
  else if (task.flags & ShaderFlag.WRAP) texture.disableMipmaps();
}

const needsMipmaps = (effect: GraphicEffect): boolean => effect.enabled && effect.mipmap;

function setUniforms(program: Effect, task: RenderTask): void {
  const { flags, texture, tone, color, effects } = task;
  if (flags & ShaderFlag.TONE) program.setVector4Value("Tone", tone.red, tone.green, tone.blue, tone.grey);
  if (flags & (ShaderFlag.COLOR | ShaderFlag.COLOR_QUAD)) {
    program.setVector4Value("Color", color.red, color.green, color.blue, color.alpha);
  }
  if (flags & ShaderFlag.WRAP && texture) setTilingUniforms(program, texture, task);
  if (flags & (ShaderFlag.STATIC_MASK | ShaderFlag.DYNAMIC_MASK)) setMaskUniforms(program, task);
  if (flags & ShaderFlag.TILEMAP) setTilemapUniforms(program, task);
  for (const effect of effects?.list ?? []) {
    if (effect.enabled) effect.setup(program, task, texture);
  }
}

function setTilingUniforms(program: Effect, texture: Texture2D, { tiledPart: part }: RenderTask): void {
  const { realWidth, realHeight, resolution } = texture;
  const { x, y, width, height } = part ?? new Rect(0, 0, texture.width, texture.height);
  program.setVector2Value("TextureStart", x / realWidth, y / realHeight);
  program.setVector2Value("TextureMax", width / realWidth, height / realHeight);
  program.setVector2Value("TextureInset", 0.5 / resolution / realWidth, 0.5 / resolution / realHeight);
}

function setMaskUniforms(program: Effect, { flags, mask, tiling }: RenderTask): void {
  const source = mask.source!;
  const texture = source.updateTexture() ?? emptyMask();
  const isMoved = mask.ox !== 0 || mask.oy !== 0;
  bindToUnit(1, texture, (tiling && texture.canRepeat) || (isMoved && texture.repeatsBeyondEdges));
  if (flags & ShaderFlag.STATIC_MASK) {
    program.setVector2Value("MaskOffset", mask.ox / (source.width || 1), mask.oy / (source.height || 1));
  } else {
    program.setFloatValue("CurrentValue", mask.value / 255);
    program.setFloatValue("Vague", mask.vague / 255);
  }
}

let emptyTexture: Texture2D | undefined;

/** Returns a transparent texture that replaces an unavailable mask image, for instance while the image loads. */
function emptyMask(): Texture2D {
  emptyTexture ??= new Texture2D(new Uint8Array(4), 1, 1);
  return emptyTexture;
}

function setTilemapUniforms(program: Effect, { tilemap }: RenderTask): void {
  const data = tilemap?.dataBitmap?.updateTexture();
  const tileset = tilemap?.tilesetBitmap?.updateTexture();
  if (!tilemap || !data || !tileset) return;
  bindToUnit(2, data);
  bindToUnit(3, tileset);
  program.setVector2Value("viewportSize", Graphics.width, Graphics.height);
  program.setVector2Value("viewportOrigin", tilemap.ox, tilemap.oy);
  program.setVector2Value("autotileSettings", tilemap.autotileAreaStart, tilemap.tileSize);
  program.setFloatValue("autotileOffset", tilemap.autotileOffset);
  program.setVector2Value("invTilesetTextureSize", 1 / tileset.realWidth, 1 / tileset.realHeight);
  program.setVector2Value("invDataTextureSize", 1 / data.realWidth, 1 / data.realHeight);
}

/** Binds an additional texture to a texture unit. Unit 0 is for the task's own texture. */
export function bindToUnit(unit: number, texture: Texture2D, isRepeating = false): void {
  gl.activeTexture(gl.TEXTURE0 + unit);
  texture.bind();
  texture.setRepeating(isRepeating);
  gl.activeTexture(gl.TEXTURE0);
}
