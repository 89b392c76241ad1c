import type { EffectInfoRecord } from "./EffectInfo";
import { gl } from "./gpu";
import { FRAGMENT_TEMPLATE, VERTEX_TEMPLATE } from "./shaderTemplates";

/** One stage of a GPU program. The GPU compiles it in parallel; reading `error` waits for the result. */
export class Shader {
  /**
   * Source templates with slots for the shader pieces. A game may change them before `Graphics.initialize`, which
   * compiles the first shaders.
   */
  static defaultShaders = {
    "vertex-shader-template": VERTEX_TEMPLATE,
    "fragment-shader-template": FRAGMENT_TEMPLATE,
  };

  /** The shader on the GPU. May be null if the GPU context was lost. */
  id: WebGLShader | null;

  constructor(source: string, stage: number) {
    this.id = gl.createShader(stage);
    if (!this.id) return;
    gl.shaderSource(this.id, source);
    gl.compileShader(this.id);
  }

  /** Message of the shader compiler, or null if the source compiles. */
  get error(): string | null {
    return this.id && !gl.getShaderParameter(this.id, gl.COMPILE_STATUS)
      ? gl.getShaderInfoLog(this.id)
      : null;
  }

  dispose(): void {
    gl.deleteShader(this.id);
    this.id = null;
  }
}

/** Inserts the lines of `info` into the five slots of a template. */
export function fillTemplate(template: string, info: EffectInfoRecord): string {
  const slots: [RegExp, string[] | undefined][] = [
    [/\{DEFINES\}/gi, info.defines],
    [/\{UNIFORMS\}/gi, info.uniforms],
    [/\{VARYING\}/gi, info.varying],
    [/\{FUNCTIONS\}/gi, info.functions],
    [/\{FUNCTION_CALLS\}/gi, info.functionCalls],
  ];
  return slots.reduce((text, [slot, lines]) => text.replace(slot, () => (lines ?? []).join("\n")), template);
}
