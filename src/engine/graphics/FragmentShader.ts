import type { EffectInfoRecord } from "./EffectInfo";
import { gl } from "./gpu";
import { fillTemplate, Shader } from "./Shader";

/** Fragment shader. Its source is the template for all fragment shaders, filled with the lines of `info`. */
export class FragmentShader extends Shader {
  constructor(info: EffectInfoRecord) {
    super(fillTemplate(Shader.defaultShaders["fragment-shader-template"], info), gl.FRAGMENT_SHADER);
  }
}
