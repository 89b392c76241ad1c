import { Graphics } from "../../services";
import { EffectInfo, type EffectInfoRecord } from "./EffectInfo";
import { ShaderFlag } from "./enumerations";
import { FragmentShader } from "./FragmentShader";
import { gl, gpuGeneration } from "./gpu";
import type { Shader } from "./Shader";
import { fragmentPieces, vertexPieces } from "./shaderPieces";
import { withStraightAlpha } from "./straightAlpha";
import { VertexShader } from "./VertexShader";

/** Maximum number of shader flags. Each flag is one bit that selects a shader piece. */
const FLAG_BITS = 11;
/**
 * Vertex attributes in the order of their locations. All programs share these locations, so a change of the program
 * keeps the vertex format.
 */
export const ATTRIBUTES = ["vertexPosition", "vertexTexture", "vertexColor"] as const;

/** A linked GPU program. Static members manage the shader pieces that programs are built from. */
export class Effect {
  /** Bit number for the next registered shader piece. */
  static nextEffectId = Math.log2(ShaderFlag.EFFECT);
  static fragmentShaderInfos: Record<string, EffectInfo> & typeof fragmentPieces = fragmentPieces;
  static fragmentShaderInfosByID: Record<number, EffectInfo | undefined> = {};
  static vertexShaderInfos = vertexPieces;
  /** Vertex shader pieces by shader flag. Programs with none of these flags use the piece `position`. */
  static vertexShaderInfosByID: Record<number, EffectInfo | undefined> = {
    [ShaderFlag.TILEMAP]: vertexPieces.tilemap,
  };
  /** Cache of built programs, by their flags. */
  static effects: Record<number, Effect | undefined> = {};

  /**
   * May be null if the GPU context was lost when this `Effect` was created. After the context is restored, a new
   * `Effect` replaces this one.
   */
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
   * Registers a shader piece, or replaces the piece of the same name, and returns its bit number. Sets missing fields of
   * `record` to their defaults. Register a new piece before creating effect collections that use it, because they copy
   * its flag.
   */
  static registerEffect(record: EffectInfoRecord): number {
    const info = Object.assign(record, new EffectInfo(record));
    info.id = Effect.fragmentShaderInfos[info.name]?.id || 1 << Effect.nextEffectId++;
    Effect.fragmentShaderInfos[info.name] = info;
    Effect.fragmentShaderInfosByID[info.id] = info;
    for (const flags of Object.keys(Effect.effects).map(Number))
      if (flags & info.id) delete Effect.effects[flags];
    return Math.log2(info.id);
  }

  /** Indexes the built-in shader pieces by their flags. */
  static initialize(): void {
    for (const info of Object.values(Effect.fragmentShaderInfos)) {
      if (info.id !== 0) Effect.fragmentShaderInfosByID[info.id] = info;
    }
  }

  /**
   * Merges the shader pieces that `flags` selects. Pieces of type BASE come first, and equal lines appear only once.
   * Ignores the first flag without a registered piece and all higher flags.
   */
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

  /** Returns the program for the flags, and builds it on first use. */
  static get(flags: number): Effect {
    const cached = Effect.effects[flags];
    if (cached && !cached.isFromLostContext) return cached;
    const effect = Effect.create(Effect.createVertexInfo(flags), Effect.createFragmentInfo(flags));
    Effect.effects[flags] = effect;
    return effect;
  }

  /** Starts building a program. The GPU works in parallel; the first `use` waits for the result. */
  static create(vertex: EffectInfo, fragment: EffectInfo): Effect {
    const effect = new Effect();
    effect.setVertexShader(new VertexShader(vertex));
    effect.setFragmentShader(new FragmentShader(fragment));
    effect.build();
    return effect;
  }

  /** Whether the program belongs to an earlier GPU context and is unusable. */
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

  /** Links the program. Does not check for errors, because that would wait for the GPU; `prepare` does. */
  build(): void {
    const { program } = this;
    if (!program) return;
    for (const [location, name] of ATTRIBUTES.entries()) gl.bindAttribLocation(program, location, name);
    gl.linkProgram(program);
    // Starts compiling and linking now instead of at the end of the frame.
    gl.flush();
    this.isPrepared = false;
  }

  private throwIfNotLinked(): void {
    const { program } = this;
    if (!program || gl.getProgramParameter(program, gl.LINK_STATUS) || gl.isContextLost()) return;
    const error = this.vertexShader?.error ?? this.fragmentShader?.error ?? gl.getProgramInfoLog(program);
    throw new Error(`the GPU program cannot be built: ${error}`);
  }

  /**
   * Sets the uniforms that never change: the texture units and the projection. Throws if the program could not be built.
   */
  prepare(): void {
    this.throwIfNotLinked();
    this.isPrepared = true;
    this.use();
    for (const unit of [1, 2, 3]) this.setIntegerValue(`Texture${unit}`, unit);
    this.setIntegerValue("DataTexture", 2);
    this.setIntegerValue("TilesetTexture", 3);
    this.setMatrixValue("pMatrix", Graphics.renderer.projectionMatrix);
  }

  /** Makes this the current program, on which the `set…Value` methods act. Throws if the program could not be built. */
  use(): void {
    if (!this.isPrepared) this.prepare();
    gl.useProgram(this.program);
  }

  dispose(): void {
    gl.deleteProgram(this.program);
  }

  /** Returns the location of a uniform, or null if the program does not have it. WebGL ignores null locations. */
  private uniformLocation(name: string): WebGLUniformLocation | null {
    let location = this.uniforms.get(name);
    if (location === undefined) {
      location = this.program && gl.getUniformLocation(this.program, name);
      this.uniforms.set(name, location);
    }
    return location;
  }

  /** Sets an integer uniform. For a sampler, `value` is the texture unit. */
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

  /** Sets a 4 x 4 matrix, given in column-major order. */
  setMatrixValue(name: string, values: Float32Array | number[]): void {
    gl.uniformMatrix4fv(this.uniformLocation(name), false, values);
  }
}
