/*
 * Describes the GLSL lines that switch on and call the functions of the shader templates. A
 * piece's define opens the matching #ifdef block, its uniforms and varyings declare what that
 * block reads, and its call goes into main(). A BASE piece writes gl_FragColor and ADDON pieces
 * change it, so a BASE piece has to run first. The varyings that a fragment piece reads must also
 * be declared and written by the vertex piece it is combined with.
 */
import { EffectInfo } from "./EffectInfo";
import { GraphicEffectType, ShaderFlag } from "./enumerations";

const { BASE, ADDON } = GraphicEffectType;
const TEXTURE0 = "uniform sampler2D Texture0;";
const TEXTURE1 = "uniform sampler2D Texture1;";
/**
 * Components range from 0 to 255. In color_quad, (255, 0, 0, 51) becomes the premultiplied colour
 * (0.2, 0, 0, 0.2).
 */
const COLOR = "uniform vec4 Color;";
const PROJECTION = "uniform mat4 pMatrix;";
/**
 * Both tilemap pieces declare this, hence SHARED. y is the tile size; autotileOffset is added to
 * tileset positions from x onwards.
 */
const AUTOTILES = "uniform SHARED vec2 autotileSettings;";
const COORDINATE_AND_OPACITY = ["varying vec2 textureCoord;", "varying vec4 vColor;"];
const TILE_COORDINATES = ["varying vec2 dataTextureCoord;", "varying vec2 pixelCoord;"];

/** Creates a shader piece that calls the function `name` of `FRAGMENT_TEMPLATE` and declares its uniforms. */
function createPiece(name: string, id: number, type: number, uniforms: string[]): EffectInfo {
  // The name must match the template: "color_quad" gives USE_COLOR_QUAD and the call
  // color_quad();. That piece has no Texture0 and reads no varying, so it declares none.
  return new EffectInfo({
    id,
    type,
    name,
    uniforms,
    defines: [`#define USE_${name.toUpperCase()}`],
    varying: uniforms.includes(TEXTURE0) ? COORDINATE_AND_OPACITY : [],
    functionCalls: [`${name}();`],
  });
}

/** Built-in fragment shader pieces. `lod_blur` and `pixelate` get their id when they are registered at start-up. */
export const fragmentPieces = {
  texture_color: createPiece("texture_color", ShaderFlag.TEXTURE, BASE, [TEXTURE0]),
  texture_color_tiling: new EffectInfo({
    id: ShaderFlag.WRAP,
    name: "texture_color_tiling",
    defines: ["#define USE_TEXTURE_TILING"],
    uniforms: ["uniform vec2 TextureMax;"],
  }),
  tilemap: new EffectInfo({
    id: ShaderFlag.TILEMAP,
    type: BASE,
    name: "tilemap",
    defines: ["#define USE_TILEMAP"],
    uniforms: [
      "uniform sampler2D DataTexture;",
      "uniform sampler2D TilesetTexture;",
      "uniform vec2 invTilesetTextureSize;",
      "uniform float autotileOffset;",
      AUTOTILES,
    ],
    varying: TILE_COORDINATES,
    functionCalls: ["tilemap();"],
  }),
  color_quad: createPiece("color_quad", ShaderFlag.COLOR_QUAD, BASE, [COLOR]),
  tinting: createPiece("tinting", ShaderFlag.TONE, ADDON, [TEXTURE0, "uniform vec4 Tone;"]),
  color: createPiece("color", ShaderFlag.COLOR, ADDON, [TEXTURE0, COLOR]),
  static_mask: createPiece("static_mask", ShaderFlag.STATIC_MASK, ADDON, [
    TEXTURE0,
    TEXTURE1,
    "uniform vec2 MaskOffset;",
  ]),
  dynamic_mask: createPiece("dynamic_mask", ShaderFlag.DYNAMIC_MASK, ADDON, [
    TEXTURE0,
    TEXTURE1,
    "uniform float Vague;",
    "uniform float CurrentValue;",
  ]),
  lod_blur: createPiece("lod_blur", 0, BASE, [TEXTURE0, "uniform float LodBlurPower;"]),
  pixelate: createPiece("pixelate", 0, BASE, [TEXTURE0, "uniform vec2 PixelateSize;"]),
};

/**
 * The tilemap piece also passes on textureCoord and vColor, which ADDON pieces read. Its vColor.a
 * is 1, so they leave the opacity unchanged.
 */
export const vertexPieces = {
  position: new EffectInfo({
    defines: ["#define USE_POSITION"],
    uniforms: [PROJECTION],
    varying: COORDINATE_AND_OPACITY,
    functionCalls: ["default_position();"],
  }),
  tilemap: new EffectInfo({
    defines: ["#define USE_TILEMAP"],
    uniforms: [
      PROJECTION,
      "uniform vec2 viewportSize;",
      "uniform vec2 viewportOrigin;",
      "uniform vec2 invDataTextureSize;",
      AUTOTILES,
    ],
    varying: [...TILE_COORDINATES, ...COORDINATE_AND_OPACITY],
    functionCalls: ["tilemap();"],
  }),
};
