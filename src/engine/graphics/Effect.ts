import { Graphics } from "../../services";
import { EffectInfo } from "./EffectInfo";
import { ShaderFlag } from "./enumerations";
import { FragmentShader } from "./FragmentShader";
import { gl, gpuGeneration } from "./gpu";
import type { Shader } from "./Shader";
import { fragmentPieces, vertexPieces } from "./shaderPieces";
import { withStraightAlpha } from "./straightAlpha";
import { VertexShader } from "./VertexShader";

/** Flags stand for shader pieces, one bit each; a program has at most this many kinds of pieces to choose from. */
const FLAG_BITS = 11;
/** The attributes stand at the same places in every program, so the renderer describes its vertices only once. */
export const ATTRIBUTES = ["vertexPosition", "vertexTexture", "vertexColor"] as const;

/** A linked GPU program, and the registry of the shader pieces that programs are made of. */
export class Effect {
  /** The bit that the next registered piece gets. */
  static nextEffectId = Math.log2(ShaderFlag.EFFECT);
  static fragmentShaderInfos: Record<string, EffectInfo> & typeof fragmentPieces = fragmentPieces;
  static fragmentShaderInfosByID: Record<number, EffectInfo | undefined> = {};
  static vertexShaderInfos = vertexPieces;
  /** Those of flags that need another piece than the plain one. */
  static vertexShaderInfosByID: Record<number, EffectInfo | undefined> = {
    [ShaderFlag.TILEMAP]: vertexPieces.tilemap,
  };
  /** The programs built so far, by their flags. */
  static effects: Record<number, Effect | undefined> = {};

  /** None while the GPU is lost; once it is back, another effect takes the place of this one. */
  program: WebGLProgram | null;
  vertexShader: Shader | null = null;
  fragmentShader: Shader | null = null;
  private readonly generation = gpuGeneration;
  private isPrepared = false;
  private readonly uniforms = new Map<string, WebGLUniformLocation | null>();

  constructor() {
    this.program = gl.createProgram();
  }

  /**
   * Gives a shader piece the next free flag and returns its bit number. Pieces are registered before the screen
   * starts, since effect collections copy the flags when they are made. Only one that takes the place of another, be it
   * a built-in one, may come at any time: it has the flag of that.
   */
  static registerEffect(info: EffectInfo): number {
    info.id = Effect.fragmentShaderInfos[info.name]?.id || 1 << Effect.nextEffectId++;
    Effect.fragmentShaderInfos[info.name] = info;
    Effect.fragmentShaderInfosByID[info.id] = info;
    for (const flags of Object.keys(Effect.effects).map(Number))
      if (flags & info.id) delete Effect.effects[flags];
    return Math.log2(info.id);
  }

  /** Files the built-in pieces under their flags. */
  static initialize(): void {
    for (const info of Object.values(Effect.fragmentShaderInfos)) {
      if (info.id !== 0) Effect.fragmentShaderInfosByID[info.id] = info;
    }
  }

  /** Merges the pieces of the flags: BASE pieces first, each line once. The first bit without a piece ends it. */
  static createFragmentInfo(flags: number): EffectInfo {
    const pieces: EffectInfo[] = [];
    for (let bit = 0; bit < FLAG_BITS; bit++) {
      if (!(flags & (1 << bit))) continue;
      const piece = Effect.fragmentShaderInfosByID[1 << bit];
      if (!piece) break;
      pieces.push(withStraightAlpha(piece));
    }
    pieces.sort((a, b) => a.type - b.type);
    const merge = (lines: (piece: EffectInfo) => string[]) => [...new Set(pieces.flatMap(lines))];
    return new EffectInfo({
      defines: merge((piece) => piece.defines),
      uniforms: merge((piece) => piece.uniforms),
      varying: merge((piece) => piece.varying),
      functions: merge((piece) => piece.functions),
      functionCalls: merge((piece) => piece.functionCalls),
    });
  }

  static createVertexInfo(flags: number): EffectInfo {
    const piece = Effect.vertexShaderInfosByID[flags & ShaderFlag.TILEMAP];
    return new EffectInfo(piece ?? Effect.vertexShaderInfos.position);
  }

  /** The program of the flags, built when it is first needed. */
  static get(flags: number): Effect {
    const cached = Effect.effects[flags];
    if (cached && !cached.isFromLostContext) return cached;
    const effect = Effect.create(Effect.createVertexInfo(flags), Effect.createFragmentInfo(flags));
    Effect.effects[flags] = effect;
    return effect;
  }

  /** A program of two descriptions. The GPU builds it beside the game, which waits for it when it is first used. */
  static create(vertex: EffectInfo, fragment: EffectInfo): Effect {
    const effect = new Effect();
    effect.setVertexShader(new VertexShader(vertex));
    effect.setFragmentShader(new FragmentShader(fragment));
    effect.build();
    return effect;
  }

  /** Whether the GPU has lost the program since it was made. */
  get isFromLostContext(): boolean {
    return this.generation !== gpuGeneration;
  }

  setVertexShader(shader: Shader | null): void {
    this.replaceShader(this.vertexShader, shader);
    this.vertexShader = shader;
  }

  setFragmentShader(shader: Shader | null): void {
    this.replaceShader(this.fragmentShader, shader);
    this.fragmentShader = shader;
  }

  private replaceShader(old: Shader | null, shader: Shader | null): void {
    const { program } = this;
    if (program && old?.id) gl.detachShader(program, old.id);
    if (program && shader?.id) gl.attachShader(program, shader.id);
  }

  /** Links the program. */
  build(): void {
    const { program } = this;
    if (!program) return;
    for (const [place, name] of ATTRIBUTES.entries()) gl.bindAttribLocation(program, place, name);
    gl.linkProgram(program);
    // Else the GPU would hear of it with the next picture only.
    gl.flush();
    this.isPrepared = false;
  }

  private throwIfNotLinked(): void {
    const { program } = this;
    if (!program || gl.getProgramParameter(program, gl.LINK_STATUS) || gl.isContextLost()) return;
    const error = this.vertexShader?.error ?? this.fragmentShader?.error ?? gl.getProgramInfoLog(program);
    throw new Error(`Error while building a GPU program: ${error}`);
  }

  /** Sets what never changes: the texture units and the projection. */
  prepare(): void {
    this.isPrepared = true;
    this.use();
    for (const unit of [1, 2, 3]) this.setIntegerValue(`Texture${unit}`, unit);
    this.setIntegerValue("DataTexture", 2);
    this.setIntegerValue("TilesetTexture", 3);
    this.setMatrixValue("pMatrix", Graphics.renderer.projectionMatrix);
  }

  /** Makes the program current; the setters below act on the current program. Throws when it could not be built. */
  use(): void {
    if (!this.isPrepared) {
      this.throwIfNotLinked();
      this.prepare();
    }
    gl.useProgram(this.program);
  }

  dispose(): void {
    gl.deleteProgram(this.program);
  }

  /** The place of a uniform; null, which every upload ignores, when the program has none of that name. */
  private uniformLocation(name: string): WebGLUniformLocation | null {
    let location = this.uniforms.get(name);
    if (location === undefined) {
      location = this.program && gl.getUniformLocation(this.program, name);
      this.uniforms.set(name, location);
    }
    return location;
  }

  /** Also sets samplers: the value is the texture unit. */
  setIntegerValue(name: string, value: number): void {
    gl.uniform1i(this.uniformLocation(name), value);
  }

  setIntegerValues(name: string, values: number[]): void {
    gl.uniform1iv(this.uniformLocation(name), values);
  }

  setFloatValue(name: string, value: number): void {
    gl.uniform1f(this.uniformLocation(name), value);
  }

  setFloatValues(name: string, values: number[]): void {
    gl.uniform1fv(this.uniformLocation(name), values);
  }

  setVector2Value(name: string, x: number, y: number): void {
    gl.uniform2f(this.uniformLocation(name), x, y);
  }

  setVector2Values(name: string, values: number[]): void {
    gl.uniform2fv(this.uniformLocation(name), values);
  }

  setVector3Value(name: string, x: number, y: number, z: number): void {
    gl.uniform3f(this.uniformLocation(name), x, y, z);
  }

  setVector3Values(name: string, values: number[]): void {
    gl.uniform3fv(this.uniformLocation(name), values);
  }

  setVector4Value(name: string, x: number, y: number, z: number, w: number): void {
    gl.uniform4f(this.uniformLocation(name), x, y, z, w);
  }

  setVector4Values(name: string, values: number[]): void {
    gl.uniform4fv(this.uniformLocation(name), values);
  }

  /** A 4 x 4 matrix, column by column. */
  setMatrixValue(name: string, values: Float32Array | number[]): void {
    gl.uniformMatrix4fv(this.uniformLocation(name), false, values);
  }
}
