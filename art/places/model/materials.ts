import { Face, type Picture, type Rgb, type Surface } from "../trace/scene";
import { hexToLinear } from "../trace/srgb";

/** Common colours of places and furniture. */
export const paints = {
  cream: "#F3E7D0",
  white: "#F7F3EA",
  green: "#86B7A2",
  wood: "#C88F5C",
  lightWood: "#DDAE78",
  darkWood: "#A26C42",
  iron: "#4A4658",
  dark: "#3A3547",
  steel: "#B9C1C8",
  red: "#D8433A",
  brass: "#D9B26A",
} as const;

/** Creates a surface from a colour and other properties, such as gloss. */
export function surface(color: string, more: Omit<Surface, "color"> = {}): Surface {
  return { color: hexToLinear(color), ...more };
}

/** Creates a surface that emits light. Light with the value 1 is as bright as white paper in daylight. */
export function glowing(color: string, light: Rgb | number): Surface {
  const own = hexToLinear(color);
  const glow: Rgb = typeof light === "number" ? [own[0] * light, own[1] * light, own[2] * light] : light;
  return surface(color, { glow });
}

/**
 * Creates a surface with a drawing on one face, such as a sign. The drawing stays sharp and readable when the brush
 * strokes are painted.
 */
export function sheet(picture: Picture, face: Face = Face.near, more: Partial<Surface> = {}): Surface {
  return surface("#F7F3EA", { picture, pictureFace: face, crisp: true, ...more });
}

/** Returns the surface as it looks in the rain: darker and reflecting. */
export function wet(dry: Surface, gloss = 1): Surface {
  return { ...dry, shade: 0.4, gloss, glossFace: Face.top, roughness: 0.035 };
}
