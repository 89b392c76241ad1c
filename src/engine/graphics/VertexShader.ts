import type { EffectInfoRecord } from "./EffectInfo";
import { gl } from "./gpu";
import { fillTemplate, Shader } from "./Shader";

/** The vertex stage of a description. */
export class VertexShader extends Shader {
  constructor(info: EffectInfoRecord) {
    super(fillTemplate(Shader.defaultShaders["vertex-shader-template"], info), gl.VERTEX_SHADER);
  }
}
