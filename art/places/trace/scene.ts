/** Red, green and blue in linear light. */
export type Rgb = readonly [number, number, number];
/** A point in metres: x to the right, y up, z away from the camera. */
export type Point = readonly [number, number, number];

/** Pixels of a texture or a backdrop: 4 bytes each, with straight alpha. */
export interface Picture {
  width: number;
  height: number;
  data: Uint8Array;
}

/** Faces of a shape. A box has six faces; a tube has `top`, `bottom` and the curved `mantle`. `near` faces -z. */
export const Face = { right: 0, left: 1, top: 2, bottom: 3, far: 4, near: 5, mantle: 6 } as const;
export type Face = (typeof Face)[keyof typeof Face];

/** Material of a shape. `pictureFace`, `glowFace` and `glossFace` limit a property to one face. */
export interface Surface {
  color: Rgb;
  picture?: Picture;
  pictureFace?: Face;
  /** Size in metres of one copy of a repeated picture. If omitted, a single picture fills the face. */
  repeat?: readonly [number, number];
  glow?: Rgb;
  glowFace?: Face;
  /** Strength of mirror-like reflections, from 0 to 1. */
  gloss?: number;
  glossFace?: Face;
  roughness?: number;
  /** Factor that darkens the colour, for example of wet surfaces. */
  shade?: number;
  /** Factor for the light that the surface receives. Corrects the brightness of flat drawings of round objects. */
  lightShare?: number;
  /** Whether the surface stays sharp when the brush strokes are painted, as text and screens need. */
  crisp?: boolean;
  /** Whether to hide the edges of a box, because several boxes form one wall. */
  seamless?: boolean;
  /** Whether the surface is foliage, whose outline is broken up into leaves. */
  leaf?: boolean;
}

/** Kinds of shapes. A taper is a box whose top has another size than its foot; a board is a flat, cut-out picture. */
export const ShapeKind = { box: 0, tube: 1, ball: 2, taper: 3, board: 4 } as const;
export type ShapeKind = (typeof ShapeKind)[keyof typeof ShapeKind];

/**
 * A shape of a place. In its own coordinates, the shape reaches from -1 to 1 on all axes, unless its top is wider.
 * `top` contains the factors for the width and the depth of a taper's upper end; a tube uses only the first factor, for
 * its radius.
 */
export interface Shape {
  kind: ShapeKind;
  /** Matrix of 3 × 4 numbers that converts coordinates of the model to coordinates of the shape. */
  toLocal: Float64Array;
  half: Point;
  top: readonly [number, number];
  surface: number;
  /** Picture of a board. Rays pass through its transparent pixels. */
  cutout?: Picture;
  /** Bounding box: the lowest x, y and z, then the highest. */
  bounds: readonly number[];
}

/** A rectangular lamp: its centre, two half sides and the direction in which it shines. */
export interface Lamp {
  middle: Point;
  across: Point;
  along: Point;
  normal: Point;
  light: Rgb;
  area: number;
}

/** Position and direction from which a place is painted. */
export interface Camera {
  eye: Point;
  /** Rotation to the right, in radians. */
  turn: number;
  /** Focal length in pixels, for a picture that is 1280 pixels wide. */
  focal: number;
  /** Distance of the horizon from the top, for a picture that is 720 pixels high. Walls stay vertical. */
  horizon: number;
}

/** The sun, whose rays are almost parallel. `softness` is the spread of the rays. */
interface Sun {
  toward: Point;
  light: Rgb;
  softness: number;
}

/** All data that the path tracer needs. */
export interface Scene {
  shapes: Shape[];
  surfaces: Surface[];
  lamps: Lamp[];
  sun: Sun | null;
  /** Light of the sky. In open places it falls on everything; in rooms it is only visible in reflections. */
  sky: Rgb;
  open: boolean;
  /** Additional light on everything that reflections show. */
  ambient: Rgb;
  /**
   * Picture behind the place. `backdropHorizon` is the height of its horizon, as a share of the picture's height from
   * the top.
   */
  backdrop: Picture;
  backdropHorizon: number;
  backdropGain: number;
  /**
   * Direction from which visible sunbeams or rain come, or null without them. For each pixel, the film stores how much
   * of the air they reach.
   */
  air: { toward: Point; softness: number } | null;
  camera: Camera;
}
