import type { EffectInfoRecord } from "./EffectInfo";
import { gl } from "./gpu";
import { FRAGMENT_TEMPLATE, VERTEX_TEMPLATE } from "./shaderTemplates";

/** One compiled stage of a GPU program. Throws with the compiler's words when the source does not compile. */
export class Shader {
  /** The sources whose slots descriptions fill; a game may change them before the screen starts. */
  static defaultShaders = {
    "vertex-shader-template": VERTEX_TEMPLATE,
    "fragment-shader-template": FRAGMENT_TEMPLATE,
  };

  id: WebGLShader | null;

  constructor(source: string, stage: number) {
    const shader = gl.createShader(stage)!;
    gl.shaderSource(shader, source);
    gl.compileShader(shader);
    if (!gl.getShaderParameter(shader, gl.COMPILE_STATUS) && !gl.isContextLost()) {
      throw new Error(`Error while compiling shader: ${gl.getShaderInfoLog(shader)}`);
    }
    this.id = shader;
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
