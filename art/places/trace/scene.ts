/** Red, green and blue, linear light. */
export type Rgb = readonly [number, number, number];
/** Metres: x to the right, y up, z away from the camera. */
export type Point = readonly [number, number, number];

/** Pixels that lie on a surface or stand behind the place; 4 bytes each, alpha not multiplied in. */
export interface Picture {
  width: number;
  height: number;
  data: Uint8Array;
}

/**
 * The six faces of a box; a tube has a top, a bottom and the mantle around it. The camera looks along +z, so it
 * mostly sees `near` faces.
 */
export const Face = { right: 0, left: 1, top: 2, bottom: 3, far: 4, near: 5, mantle: 6 } as const;
export type Face = (typeof Face)[keyof typeof Face];

/** What a thing is made of. A face limits the picture, the glow or the gloss to one side. */
export interface Surface {
  color: Rgb;
  picture?: Picture;
  pictureFace?: Face;
  /** Metres covered by one copy of the picture; without it the picture fills the face. */
  repeat?: readonly [number, number];
  glow?: Rgb;
  glowFace?: Face;
  /** 0 to 1: share of the light that is mirrored. */
  gloss?: number;
  glossFace?: Face;
  roughness?: number;
  /** Share of the colour that is left, for what is wet or dirty. */
  shade?: number;
  /** Share of the light that falls on it, for a drawing that is flatter than what it shows. */
  lightShare?: number;
  /** Writing and screens: the paint filter leaves them alone. */
  crisp?: boolean;
  /** One wall made of several boxes: their edges do not show. */
  seamless?: boolean;
  /** Foliage: its outline is frayed into leaves. */
  leaf?: boolean;
}

/** The unit shapes of which everything is made; a board is flat and cut out along its picture. */
export const ShapeKind = { box: 0, tube: 1, ball: 2, taper: 3, board: 4 } as const;
export type ShapeKind = (typeof ShapeKind)[keyof typeof ShapeKind];

/**
 * One thing of a place: a unit shape (from -1 to 1 on all axes) and the way from the world into its space.
 * A tube narrows upward to `top[0]` of its radius, a taper to `top[0]` of its width and `top[1]` of its depth.
 */
export interface Shape {
  kind: ShapeKind;
  /** Three rows of x, y, z and shift. */
  toLocal: Float64Array;
  half: Point;
  top: readonly [number, number];
  surface: number;
  /** Where this picture is clear, a board has a hole. */
  cutout?: Picture;
  /** Lowest, then highest corner in the world. */
  bounds: readonly number[];
}

/** A lit rectangle: its middle, two half sides and the side it shines to. */
export interface Lamp {
  middle: Point;
  across: Point;
  along: Point;
  normal: Point;
  light: Rgb;
  area: number;
}

/** From where, and which way, a place is seen. */
export interface Camera {
  eye: Point;
  /** Radians to the right. */
  turn: number;
  /** Focal length in pixels of a 1280 wide picture. */
  focal: number;
  /** Height of the horizon in a 720 high picture; the camera never tilts, so walls stay upright. */
  horizon: number;
}

/** A far light whose rays are all but parallel. */
interface Sun {
  toward: Point;
  light: Rgb;
  softness: number;
}

/** Everything that the tracer needs to know of a place. */
export interface Scene {
  shapes: Shape[];
  surfaces: Surface[];
  lamps: Lamp[];
  sun: Sun | null;
  /** Light of the sky: what mirrored rays see, and in open places what lights everything. */
  sky: Rgb;
  open: boolean;
  /** Light that is everywhere in mirrored things. */
  ambient: Rgb;
  /** Stands behind the place, its horizon at `backdropHorizon` of its height. */
  backdrop: Picture;
  backdropHorizon: number;
  backdropGain: number;
  /** Where sunbeams or rain come from: the film notes how much of the air before each pixel they reach. */
  air: { toward: Point; softness: number } | null;
  camera: Camera;
}
