import { Effect } from "./Effect";
import { EffectInfo } from "./EffectInfo";

const FUNCTION = `
void blur() {
  gl_FragColor = 0.25 * texture2D(Texture0, textureCoord);
  for (int i = 1; i < 4; i++) {
    vec2 shift = float(i) * BlurStep;
    float share = 0.25 - 0.0625 * float(i);
    gl_FragColor += share * (texture2D(Texture0, textureCoord - shift) + texture2D(Texture0, textureCoord + shift));
  }
}`;

const info = new EffectInfo({
  uniforms: ["uniform sampler2D Texture0;", "uniform vec2 BlurStep;"],
  varying: ["varying vec2 textureCoord;", "varying vec4 vColor;"],
  functions: [FUNCTION],
  functionCalls: ["blur();"],
});

let program: Effect | null = null;

/**
 * Activates and returns the shader program that blurs along one direction. `stepX` and `stepY` are the distance to the
 * next pixel in texture coordinates.
 */
export function prepareBlurProgram(stepX: number, stepY: number): Effect {
  if (!program || program.isFromLostContext) program = Effect.create(Effect.vertexShaderInfos.position, info);
  program.use();
  program.setVector2Value("BlurStep", stepX, stepY);
  return program;
}
