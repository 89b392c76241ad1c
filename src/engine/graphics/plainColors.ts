import { EffectInfo } from "./EffectInfo";
import { fragmentPieces } from "./shaderPieces";

const FUNCTIONS = `
vec4 plainColor(vec4 color) {
  return color.a > 0.0 ? vec4(color.rgb / color.a, color.a) : vec4(0.0);
}
vec4 plainTexture(sampler2D source, vec2 place) {
  return plainColor(texture2D(source, place));
}
vec4 plainTexture(sampler2D source, vec2 place, float bias) {
  return plainColor(texture2D(source, place, bias));
}
#define texture2D plainTexture`;

const builtIn = new Set<EffectInfo>(Object.values(fragmentPieces));

/**
 * Lets a shader piece that somebody adds read and write plain colours, where the built-in ones have them multiplied by
 * their alpha.
 */
export function withPlainColors(piece: EffectInfo): EffectInfo {
  if (builtIn.has(piece)) return piece;
  return new EffectInfo({
    ...piece,
    functions: [FUNCTIONS, ...piece.functions],
    functionCalls: piece.functionCalls.map(
      (call) => `gl_FragColor = plainColor(gl_FragColor);\n${call}\ngl_FragColor.rgb *= gl_FragColor.a;`,
    ),
  });
}
