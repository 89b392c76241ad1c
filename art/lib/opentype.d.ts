/** Types of the members that `lettering.ts` uses. */
declare module "opentype.js" {
  export interface PathCommand {
    readonly type: "M" | "L" | "C" | "Q" | "Z";
    /**
     * Coordinates are optional because each command type has its own set: "L" has only `x` and
     * `y`, "C" has all six, and "Z" has none. `textPath` therefore drops undefined values.
     */
    readonly x1?: number;
    readonly y1?: number;
    readonly x2?: number;
    readonly y2?: number;
    readonly x?: number;
    readonly y?: number;
  }
  export interface Glyph {
    readonly advanceWidth: number;
    getPath(x: number, y: number, size: number): { readonly commands: readonly PathCommand[] };
  }
  export interface Font {
    readonly unitsPerEm: number;
    charToGlyph(character: string): Glyph;
    hasChar(character: string): boolean;
    /**
     * The result is in font units, so `placeLetters` multiplies it by `size / unitsPerEm`.
     */
    getKerningValue(left: Glyph, right: Glyph): number;
  }
  const opentype: { parse(file: ArrayBuffer): Font };
  export default opentype;
}
