import { EffectInfo } from "./EffectInfo";
import { fragmentPieces } from "./shaderPieces";

const FUNCTIONS = `
vec4 straightColor(vec4 color) {
  return color.a > 0.0 ? vec4(color.rgb / color.a, color.a) : vec4(0.0);
}
vec4 straightTexture(sampler2D source, vec2 coord) {
  return straightColor(texture2D(source, coord));
}
vec4 straightTexture(sampler2D source, vec2 coord, float bias) {
  return straightColor(texture2D(source, coord, bias));
}
#define texture2D straightTexture`;

const TO_STRAIGHT = "gl_FragColor = straightColor(gl_FragColor);";
const TO_PREMULTIPLIED = "gl_FragColor.rgb *= gl_FragColor.a;";

const builtIn = new Set<EffectInfo>(Object.values(fragmentPieces));
const builtInCalls = new Set([...builtIn].flatMap(({ functionCalls }) => functionCalls));

export const isBuiltInPiece = (piece: EffectInfo): boolean => builtIn.has(piece);

/**
 * Lets a custom shader piece use straight alpha, although the built-in pieces use premultiplied alpha. The piece may
 * call the functions of built-in pieces, or define its own functions with the same names.
 */
export function withStraightAlpha(piece: EffectInfo): EffectInfo {
  if (isBuiltInPiece(piece)) return piece;
  const own = piece.functions.join("\n");
  const convertCalls = (line: string): string =>
    line.replace(/\b\w+\(\);/g, (call) =>
      builtInCalls.has(call) && !own.includes(`void ${call.slice(0, -1)}`)
        ? `{ ${TO_PREMULTIPLIED} ${call} ${TO_STRAIGHT} }`
        : call,
    );
  return new EffectInfo({
    ...piece,
    functions: [FUNCTIONS, ...piece.functions.map(convertCalls)],
    functionCalls: piece.functionCalls.map(
      (call) => `${TO_STRAIGHT}\n${convertCalls(call)}\n${TO_PREMULTIPLIED}`,
    ),
  });
}
