import type { EffectInfoRecord } from "./EffectInfo";
import { gl } from "./gpu";
import { FRAGMENT_TEMPLATE, VERTEX_TEMPLATE } from "./shaderTemplates";

/** One stage of a GPU program. Compiling goes on beside the game; `error` waits for its end. */
export class Shader {
  /** The sources whose slots descriptions fill; a game may change them before the screen starts. */
  static defaultShaders = {
    "vertex-shader-template": VERTEX_TEMPLATE,
    "fragment-shader-template": FRAGMENT_TEMPLATE,
  };

  /** None while the GPU is lost. */
  id: WebGLShader | null;

  constructor(source: string, stage: number) {
    this.id = gl.createShader(stage);
    if (!this.id) return;
    gl.shaderSource(this.id, source);
    gl.compileShader(this.id);
  }

  /** The compiler's words, when the source does not compile. */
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

/** Fills the five slots of a shader template with the lines of a description, one line each. */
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
