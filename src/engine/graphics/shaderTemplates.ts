// Shaders use high precision if the device supports it, since 16-bit texture coordinates would be a pixel off in wide
// pictures. Uniforms in both the vertex and the fragment shader need the same precision, SHARED.
const PRECISION = `
#ifdef GL_FRAGMENT_PRECISION_HIGH
#define SHARED highp
#else
#define SHARED mediump
#endif
`;

/**
 * Source of all vertex shaders; placeholders such as {UNIFORMS} are replaced. `tilemap` is for tile maps,
 * `default_position` for the rest.
 */
export const VERTEX_TEMPLATE = `${PRECISION}
precision highp float;
attribute vec3 vertexPosition;
attribute vec2 vertexTexture;
attribute vec4 vertexColor;
{DEFINES}
{UNIFORMS}
{VARYING}

#ifdef USE_POSITION
void default_position() {
  vColor = vertexColor;
  textureCoord = vertexTexture;
  gl_Position = pMatrix * vec4(vertexPosition, 1.0);
}
#endif

#ifdef USE_TILEMAP
void tilemap() {
  pixelCoord = vertexTexture * viewportSize + viewportOrigin;
  dataTextureCoord = pixelCoord * invDataTextureSize / autotileSettings.y;
  textureCoord = vertexTexture;
  vColor = vec4(vertexColor.rgb, 1.0);
  gl_Position = pMatrix * vec4(vertexPosition, 1.0);
}
#endif

{FUNCTIONS}
void main() {
{FUNCTION_CALLS}
}
`;

/**
 * Source of all fragment shaders; placeholders such as {UNIFORMS} are replaced. The first shader piece writes
 * gl_FragColor, the others change it. Colours have premultiplied alpha. Each piece multiplies by the opacity,
 * `vColor.a`, except `color_quad` and `tilemap`.
 */
export const FRAGMENT_TEMPLATE = `${PRECISION}
precision SHARED float;
{DEFINES}
{UNIFORMS}
{VARYING}

#ifdef USE_TEXTURE_TILING
uniform vec2 TextureStart;
// Half a pixel, so that filtering reads no pixels outside the repeated part of the texture.
uniform vec2 TextureInset;
vec2 tile(vec2 coord) {
  return TextureStart + clamp(mod(coord - TextureStart, TextureMax), TextureInset, TextureMax - TextureInset);
}
#define COORD(coord) tile(coord)
#else
#define COORD(coord) (coord)
#endif

float level(vec4 mask) {
  return mask.a > 0.0 ? mask.r / mask.a : 0.0;
}

#ifdef USE_TEXTURE_COLOR
void texture_color() {
  gl_FragColor = texture2D(Texture0, COORD(textureCoord)) * vColor.a;
}
#endif

#ifdef USE_TINTING
void tinting() {
  vec4 color = gl_FragColor;
  float brightness = (color.r + color.g + color.b) / 3.0;
  color.rgb = mix(color.rgb, vec3(brightness), Tone.a / 255.0) + Tone.rgb / 255.0 * color.a;
  gl_FragColor = color * vColor.a;
}
#endif

#ifdef USE_COLOR
void color() {
  vec4 color = gl_FragColor;
  color.rgb = mix(color.rgb, Color.rgb / 255.0 * color.a, Color.a / 255.0);
  gl_FragColor = color * vColor.a;
}
#endif

#ifdef USE_STATIC_MASK
void static_mask() {
  gl_FragColor *= level(texture2D(Texture1, COORD(textureCoord) + MaskOffset)) * vColor.a;
}
#endif

#ifdef USE_DYNAMIC_MASK
void dynamic_mask() {
  float above = level(texture2D(Texture1, COORD(textureCoord))) - CurrentValue;
  gl_FragColor *= above < 0.0 ? 0.0 : (above < Vague ? above / Vague : 1.0) * vColor.a;
}
#endif

#ifdef USE_COLOR_QUAD
void color_quad() {
  gl_FragColor = vec4(Color.rgb * Color.a / 255.0, Color.a) / 255.0;
}
#endif

#ifdef USE_TILEMAP
void tilemap() {
  vec4 cell = texture2D(DataTexture, dataTextureCoord);
  if (cell.r == 1.0 && cell.g == 1.0) discard;
  float tileSize = autotileSettings.y;
  vec2 origin = floor(cell.rg * 256.0) * tileSize;
  if (origin.x >= autotileSettings.x) origin.x += autotileOffset;
  gl_FragColor = texture2D(TilesetTexture, (origin + mod(pixelCoord, tileSize)) * invTilesetTextureSize);
}
#endif

#ifdef USE_LOD_BLUR
// High-resolution screens need higher mipmap levels for the same blur.
uniform float FinerLevels;
void lod_blur() {
  float level = 5.0 + 5.0 * sin(LodBlurPower);
  // Level 0 stays 0, since it is sharp at every resolution.
  gl_FragColor = texture2D(Texture0, COORD(textureCoord), level + min(level, FinerLevels)) * vColor.a;
}
#endif

#ifdef USE_PIXELATE
void pixelate() {
  vec2 corner = floor(textureCoord / PixelateSize) * PixelateSize;
  gl_FragColor = texture2D(Texture0, COORD(corner)) * vColor.a;
}
#endif

{FUNCTIONS}
void main() {
{FUNCTION_CALLS}
#ifdef USE_TINTING
  // A tone can make colours brighter than white.
  gl_FragColor.rgb = min(gl_FragColor.rgb, gl_FragColor.a);
#endif
}
`;
