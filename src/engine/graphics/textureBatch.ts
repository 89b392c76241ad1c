/*
 * Lets one shader program draw quads from four textures, chosen by the red vertex colour, with
 * alpha as opacity. All corners of a quad need the same red value, because it is interpolated.
 */
import { Effect } from "./Effect";
import { EffectInfo } from "./EffectInfo";

/**
 * Compares with halves because index 2 arrives as 2 / 255 and may not multiply back to exactly 2.
 */
const FUNCTION = `
void texture_batch() {
  float index = vColor.r * 255.0;
  if (index < 0.5) gl_FragColor = texture2D(Texture0, textureCoord);
  else if (index < 1.5) gl_FragColor = texture2D(Texture1, textureCoord);
  else if (index < 2.5) gl_FragColor = texture2D(Texture2, textureCoord);
  else gl_FragColor = texture2D(Texture3, textureCoord);
  gl_FragColor *= vColor.a;
}`;

const info = new EffectInfo({
  uniforms: [0, 1, 2, 3].map((unit) => `uniform sampler2D Texture${unit};`),
  varying: ["varying vec2 textureCoord;", "varying vec4 vColor;"],
  functions: [FUNCTION],
  functionCalls: ["texture_batch();"],
});

let program: Effect | null = null;

/** Returns the shader program for quads with different textures. `vColor.r` is the texture's index divided by 255. */
export function textureBatchProgram(): Effect {
  // Created on first use and again after a lost context, which invalidates the old program.
  if (!program || program.isFromLostContext) program = Effect.create(Effect.vertexShaderInfos.position, info);
  return program;
}
