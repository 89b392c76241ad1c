/*
 * Supplies a fragment shader piece that bends texture coordinates, and the values it needs while
 * drawing. `register` stores the GLSL with `Effect` under the same name that the constructor gives
 * each instance; `EffectCollection.initialize` finds the piece by that name and throws if it is
 * absent. `setup` passes the screen size and the frame counter to the shader as uniforms.
 */
import { Graphics } from "../../services";
import { Effect } from "./Effect";
import { EffectInfo } from "./EffectInfo";
import { GraphicEffectType } from "./enumerations";
import { GraphicEffect, type GraphicEffectOptions } from "./GraphicEffect";
import type { RenderTask } from "./RenderTask";
import type { Texture2D } from "./Texture2D";

const NAME = "circularDistortion";

/**
 * The y wave reads the x that the line before has already shifted, so swapping the two lines
 * changes the picture. `mod` wraps around at `TextureMax`: with a limit of 0.75, 0.8 becomes 0.05.
 */
const FUNCTION = `
void circular_distortion() {
  vec2 coord = textureCoord;
  coord.x += sin(10.0 * coord.y + CircDistTime) / 10.0;
  coord.y += cos(10.0 * coord.x + CircDistTime) / 10.0;
  gl_FragColor = texture2D(Texture0, max(mod(coord, TextureMax), 0.0));
  gl_FragColor.a *= vColor.a;
}`;

/**
 * Distorts the picture along two moving waves, one horizontal and one vertical. Serves as an example of a custom
 * effect: call `register` before creating an effect collection that contains the effect.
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
    // Time grows by 0.02 per frame, so the waves repeat after about 314 frames (2π × 50).
    program.setFloatValue("CircDistTime", frameCount / 50);
  }
}
