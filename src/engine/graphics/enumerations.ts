/** How a drawable's colours join what is already on the screen. Any other value counts as NORMAL. */
export const BlendMode = { NORMAL: 0, ADDITIVE: 1, SUBTRACTIVE: 2 } as const;

/** How a texture is sampled between its pixels. */
export const TextureFilter = { NEAREST: 0, LINEAR: 1 } as const;

/** STATIC cuts the alpha by the mask's red channel, DYNAMIC hides what lies below a threshold. */
export const MaskingType = { STATIC: 0, DYNAMIC: 1 } as const;

/**
 * BASE effects sample the texture themselves, ADDON effects change the colour that was sampled, INTERNAL
 * effects have no shader piece.
 */
export const GraphicEffectType = { BASE: 0, ADDON: 1, INTERNAL: 2 } as const;

/** The built-in shader pieces, a bit each. Registered ones follow from EFFECT on. */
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

/** Alignment of text in its box: left, centre, right across; top, middle, bottom down. */
export const TextAlignment = { LEFT: 0, TOP: 0, CENTER: 1, RIGHT: 2, BOTTOM: 2 } as const;

/** The same for everything else that is aligned. */
export const Alignment = TextAlignment;
