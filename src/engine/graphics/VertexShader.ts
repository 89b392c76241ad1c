import type { EffectInfoRecord } from "./EffectInfo";
import { gl } from "./gpu";
import { fillTemplate, Shader } from "./Shader";
import { VERTEX_TEMPLATE } from "./shaderTemplates";

/** The vertex stage of a description. */
export class VertexShader extends Shader {
  constructor(info: EffectInfoRecord) {
    super(fillTemplate(VERTEX_TEMPLATE, info), gl.VERTEX_SHADER);
  }
}
