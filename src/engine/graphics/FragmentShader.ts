import type { EffectInfoRecord } from "./EffectInfo";
import { gl } from "./gpu";
import { fillTemplate, Shader } from "./Shader";
import { FRAGMENT_TEMPLATE } from "./shaderTemplates";

/** The fragment stage of a description. */
export class FragmentShader extends Shader {
  constructor(info: EffectInfoRecord) {
    super(fillTemplate(FRAGMENT_TEMPLATE, info), gl.FRAGMENT_SHADER);
  }
}
