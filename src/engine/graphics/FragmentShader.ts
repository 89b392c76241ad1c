import type { EffectInfoRecord } from "./EffectInfo";
import { gl } from "./gpu";
import { fillTemplate, Shader } from "./Shader";

/** The fragment stage of a description. */
export class FragmentShader extends Shader {
  constructor(info: EffectInfoRecord) {
    super(fillTemplate(Shader.defaultShaders["fragment-shader-template"], info), gl.FRAGMENT_SHADER);
  }
}
