import { Graphics } from "../../services";
import { Effect } from "./Effect";
import { EffectInfo } from "./EffectInfo";
import { GraphicEffectType } from "./enumerations";
import { GraphicEffect, type GraphicEffectOptions } from "./GraphicEffect";
import type { RenderTask } from "./RenderTask";
import type { Texture2D } from "./Texture2D";

const NAME = "circularDistortion";

const FUNCTION = `
void circular_distortion() {
  vec2 coord = textureCoord;
  coord.x += sin(10.0 * coord.y + CircDistTime) / 10.0;
  coord.y += cos(10.0 * coord.x + CircDistTime) / 10.0;
  gl_FragColor = texture2D(Texture0, max(mod(coord, TextureMax), 0.0));
  gl_FragColor.a *= vColor.a;
}`;

/**
 * Bends the picture in two crossed waves that move over time; an example of an effect that a game adds. It works once
 * it is registered, before the screen starts, and stands in an effect collection.
 */
export class CircularDistortionEffect extends GraphicEffect {
  constructor(options?: GraphicEffectOptions) {
    super(options);
    this.type = GraphicEffectType.BASE;
    this.name = NAME;
  }

  static register(): void {
    Effect.registerEffect(
      new EffectInfo({
        type: GraphicEffectType.BASE,
        name: NAME,
        uniforms: ["uniform sampler2D Texture0;", "uniform float CircDistTime;", "uniform vec2 TextureMax;"],
        varying: ["varying vec2 textureCoord;", "varying vec4 vColor;"],
        functions: [FUNCTION],
        functionCalls: ["circular_distortion();"],
      }),
    );
  }

  override setup(program: Effect, _task: RenderTask, texture: Texture2D | null): void {
    if (!texture) return;
    const { width, height, frameCount } = Graphics;
    program.setVector2Value("TextureMax", width / texture.realWidth, height / texture.realHeight);
    program.setFloatValue("CircDistTime", frameCount / 50);
  }
}
