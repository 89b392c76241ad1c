import type { EffectInfoRecord } from "./EffectInfo";
import { gl } from "./gpu";
import { fillTemplate, Shader } from "./Shader";

/** Vertex shader. Inserts the lines of `info` into the template for all vertex shaders. */
export class VertexShader extends Shader {
  constructor(info: EffectInfoRecord) {
    super(fillTemplate(Shader.defaultShaders["vertex-shader-template"], info), gl.VERTEX_SHADER);
  }
}
