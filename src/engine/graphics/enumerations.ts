/** How a drawable is blended with the screen behind it. Unknown values count as NORMAL. */
export const BlendMode = { NORMAL: 0, ADDITIVE: 1, SUBTRACTIVE: 2 } as const;

/** How a texture is sampled between its pixels: NEAREST takes the closest pixel, LINEAR interpolates. */
export const TextureFilter = { NEAREST: 0, LINEAR: 1 } as const;

/**
 * STATIC multiplies the picture's alpha by the red channel of the mask image. DYNAMIC hides the picture where the red
 * channel of the mask image is below a threshold.
 */
export const MaskingType = { STATIC: 0, DYNAMIC: 1 } as const;

/** BASE effects sample the texture, ADDON effects change the sampled colour, INTERNAL effects have no shader code. */
export const GraphicEffectType = { BASE: 0, ADDON: 1, INTERNAL: 2 } as const;

/** Bits that select pieces of shader source. Each newly registered piece gets the next free bit, first EFFECT. */
export const ShaderFlag = {
  TEXTURE: 1,
  WRAP: 2,
  TILEMAP: 4,
  COLOR_QUAD: 8,
  TONE: 16,
  COLOR: 32,
  STATIC_MASK: 64,
  DYNAMIC_MASK: 128,
  EFFECT: 256,
} as const;

/** Alignment of a text in its box, horizontally (LEFT, CENTER, RIGHT) or vertically (TOP, CENTER, BOTTOM). */
export const TextAlignment = { LEFT: 0, TOP: 0, CENTER: 1, RIGHT: 2, BOTTOM: 2 } as const;

/** Alignment of objects other than texts. */
export const Alignment = TextAlignment;
