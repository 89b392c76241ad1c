/** Colours of a material: the main colour, its shadow and its contour, which is never plain black. */
export interface Cloth {
  readonly base: string;
  readonly shade: string;
  readonly line: string;
}

export interface Skin extends Cloth {
  /** Colour where light shines through the skin: ears, cheeks and the edges of shadows. */
  readonly glow: string;
  /** Colour of fine lines, such as the eyelids. */
  readonly detail: string;
}

export interface HairColour extends Cloth {
  readonly shine: string;
  readonly tips: string;
}

export const skins = {
  light: { base: "#F3C9A4", shade: "#E0A07E", glow: "#EE9A78", detail: "#BE775A", line: "#84493A" },
  tan: { base: "#E9B68C", shade: "#D18E69", glow: "#E0855F", detail: "#B06B4C", line: "#743F31" },
  deep: { base: "#D9A074", shade: "#BB7854", glow: "#CF7350", detail: "#9A5A3E", line: "#633428" },
} satisfies Record<string, Skin>;

export const hairColours = {
  ink: { base: "#48404F", shade: "#312B39", line: "#231D2B", shine: "#978CB0", tips: "#B07A72" },
  brown: { base: "#5E4238", shade: "#412C28", line: "#2D1D1C", shine: "#B98A6A", tips: "#C98A5A" },
  black: { base: "#393A48", shade: "#272836", line: "#191A26", shine: "#8490B4", tips: "#8A7F8E" },
  auburn: { base: "#7A4A38", shade: "#54302A", line: "#361E1C", shine: "#D39A6C", tips: "#D89A5A" },
  grey: { base: "#5A5560", shade: "#3E3A46", line: "#2A2631", shine: "#A9A4B4", tips: "#9A8A86" },
} satisfies Record<string, HairColour>;

export const cloths = {
  shirt: { base: "#FDFBF7", shade: "#CFD0E6", line: "#6B6987" },
  grey: { base: "#8D92A6", shade: "#6C7189", line: "#3F4258" },
  tie: { base: "#6E7590", shade: "#565C78", line: "#3F4258" },
  navy: { base: "#3E4E78", shade: "#2C385C", line: "#1D2440" },
  leather: { base: "#9A6A48", shade: "#7C5036", line: "#5A3826" },
} satisfies Record<string, Cloth>;
