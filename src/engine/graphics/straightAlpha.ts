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

const TO_STRAIGHT = "gl_FragColor = plainColor(gl_FragColor);";
const TO_PREMULTIPLIED = "gl_FragColor.rgb *= gl_FragColor.a;";

const builtIn = new Set<EffectInfo>(Object.values(fragmentPieces));
const builtInCalls = new Set([...builtIn].flatMap(({ functionCalls }) => functionCalls));

export const isBuiltInPiece = (piece: EffectInfo): boolean => builtIn.has(piece);

/**
 * Lets a shader piece that somebody adds read and write plain colours, where the built-in ones have them multiplied by
 * their alpha. It may call the functions of these, or have some of its own by their names.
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
