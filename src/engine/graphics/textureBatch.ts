import { Effect } from "./Effect";
import { EffectInfo } from "./EffectInfo";

const FUNCTION = `
void several_textures() {
  float place = vColor.r * 255.0;
  if (place < 0.5) gl_FragColor = texture2D(Texture0, textureCoord);
  else if (place < 1.5) gl_FragColor = texture2D(Texture1, textureCoord);
  else if (place < 2.5) gl_FragColor = texture2D(Texture2, textureCoord);
  else gl_FragColor = texture2D(Texture3, textureCoord);
  gl_FragColor *= vColor.a;
}`;

const info = new EffectInfo({
  uniforms: [0, 1, 2, 3].map((unit) => `uniform sampler2D Texture${unit};`),
  varying: ["varying vec2 textureCoord;", "varying vec4 vColor;"],
  functions: [FUNCTION],
  functionCalls: ["several_textures();"],
});

let program: Effect | null = null;

/** The program for quads that differ in nothing but their texture. Their colour's first byte says which one it is. */
export function textureBatchProgram(): Effect {
  if (!program || program.isFromLostContext) program = Effect.create(Effect.vertexShaderInfos.position, info);
  return program;
}
