import { EffectInfo } from "./EffectInfo";
import { GraphicEffectType } from "./enumerations";

const { BASE, ADDON } = GraphicEffectType;
const TEXTURE0 = "uniform sampler2D Texture0;";
const TEXTURE1 = "uniform sampler2D Texture1;";
const COLOR = "uniform vec4 Color;";
const PROJECTION = "uniform mat4 pMatrix;";
const AUTOTILES = "uniform SHARED vec2 autotileSettings;";
const COORDINATE_AND_OPACITY = ["varying vec2 textureCoord;", "varying vec4 vColor;"];
const TILE_COORDINATES = ["varying vec2 dataTextureCoord;", "varying vec2 pixelCoord;"];

function piece(id: number, type: number, define: string, uniforms: string[], call?: string): EffectInfo {
  return new EffectInfo({
    id,
    type,
    uniforms,
    defines: [`#define ${define}`],
    varying: uniforms.includes(TEXTURE0) ? COORDINATE_AND_OPACITY : [],
    functionCalls: call ? [`${call}();`] : [],
  });
}

/** The built-in shader pieces. The last two get their flag when start-up registers them. */
export const fragmentPieces: Record<string, EffectInfo> = {
  texture_color: piece(1, BASE, "USE_TEXTURE_COLOR", [TEXTURE0], "texture_color"),
  texture_color_tiling: piece(2, ADDON, "USE_TEXTURE_TILING", ["uniform vec2 TextureMax;"]),
  tilemap: new EffectInfo({
    id: 4,
    type: BASE,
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
  color_quad: piece(8, BASE, "USE_COLOR_QUAD", [COLOR], "color_quad"),
  tinting: piece(16, ADDON, "USE_TINTING", [TEXTURE0, "uniform vec4 Tone;"], "tinting"),
  color: piece(32, ADDON, "USE_COLOR", [TEXTURE0, COLOR], "color"),
  static_mask: piece(
    64,
    ADDON,
    "USE_STATIC_MASK",
    [TEXTURE0, TEXTURE1, "uniform vec2 MaskOffset;"],
    "static_mask",
  ),
  dynamic_mask: piece(
    128,
    ADDON,
    "USE_DYNAMIC_MASK",
    [TEXTURE0, TEXTURE1, "uniform float Vague;", "uniform float CurrentValue;"],
    "dynamic_mask",
  ),
  lod_blur: piece(0, BASE, "USE_LOD_BLUR", [TEXTURE0, "uniform float LodBlurPower;"], "lod_blur"),
  pixelate: piece(0, BASE, "USE_PIXELATE", [TEXTURE0, "uniform vec2 PixelateSize;"], "pixelate"),
};
fragmentPieces.lod_blur.name = "lod_blur";
fragmentPieces.pixelate.name = "pixelate";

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
