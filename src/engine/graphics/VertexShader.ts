import type { EffectInfoRecord } from "./EffectInfo";
import { gl } from "./gpu";
import { fillTemplate, Shader } from "./Shader";

/** Vertex shader. Its source is the template for all vertex shaders, filled with the lines of `info`. */
export class VertexShader extends Shader {
  constructor(info: EffectInfoRecord) {
    super(fillTemplate(Shader.defaultShaders["vertex-shader-template"], info), gl.VERTEX_SHADER);
  }
}
