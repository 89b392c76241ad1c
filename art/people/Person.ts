import type { Points } from "../lib/curves";
import type { HandPosition } from "./hands";
import type { Cloth, HairColour, Skin } from "./materials";

/**
 * Description of a person to draw. One unit is usually 0.9 pixels in the game. The top of the skull is at y 0, the chin
 * at y 202, and the centre of the neck at x 0. The person is turned slightly to the right, unless `mirrored` is set.
 */
export interface Person {
  readonly skin: Skin;
  readonly face: Face;
  readonly hair: Hair;
  /** Tilt of the head about the neck, in degrees. */
  readonly headTilt?: number;
  /** Tilt of the whole figure about the hips, in degrees. */
  readonly lean?: number;
  /** Scale of the figure, below 1 for a child. */
  readonly size?: number;
  /** How many units the neck is shorter than normal. */
  readonly shortNeck?: number;
  /** Whether the person looks to the left instead of the right. */
  readonly mirrored?: boolean;
  readonly build?: Partial<Build>;
  readonly outfit: Outfit;
  readonly nearArm: Arm;
  readonly farArm: Arm;
}

export interface Face {
  /** Additional size of the face, in units: width of the jaw, width of the cheeks and length of the chin. */
  readonly jaw?: number;
  readonly cheeks?: number;
  readonly chin?: number;
  readonly eyes: Eyes;
  readonly brows?: Brows;
  readonly mouth: "calm" | "soft" | "grin" | "smirk" | "flat" | "sad";
  /** Strength of the red on the cheeks, up to 0.4. */
  readonly blush?: number;
  readonly tired?: boolean;
  /** SVG of details on the skin, under the hair. */
  readonly marks?: string;
  /** SVG of glasses, which cover everything else. */
  readonly glasses?: string;
}

export interface Eyes {
  readonly iris: string;
  readonly height?: number;
  /**
   * Height of the upper lid above the centre of the eye, as a share of the eye's height. Low lids look tired or cool.
   */
  readonly lid?: number;
  readonly lashes?: number;
  /** How far the lashes reach beyond the outer corner of the eye. */
  readonly flick?: number;
  /** How far the outer corners of the eyes are raised. */
  readonly tilt?: number;
  readonly width?: number;
  /** Whether the person laughs with closed eyes. */
  readonly closed?: boolean;
}

export interface Brows {
  readonly thickness?: number;
  /** How far the inner ends, the outer ends and the whole brows are lowered. */
  readonly inner?: number;
  readonly outer?: number;
  readonly lower?: number;
}

export interface Hair {
  readonly colour: HairColour;
  /** Point from which the locks start. */
  readonly crown?: readonly [x: number, y: number];
  /** Height (y) at which the hair has the lighter colour of its tips. */
  readonly tipsAt?: number;
  readonly front: Points;
  readonly back: Points;
  readonly shine?: Points;
  /**
   * Partings between the locks of the fringe. Each is a dark line from `x`, `y` toward the crown, bent by `bow`;
   * `reach` is its length as a share of the distance to the crown.
   */
  readonly gaps: readonly (readonly [x: number, y: number, bow: number, reach: number])[];
  /** Loose strands, each drawn as a line. */
  readonly strands: readonly Points[];
  /** SVG of hair behind the ear, such as a ponytail over the shoulder. */
  readonly behindEar?: string;
  /** SVG of ornaments on the hair, such as clips. */
  readonly ornament?: string;
}

/** Widths of parts of the body, as factors of the normal width. */
export interface Build {
  readonly shoulders: number;
  readonly waist: number;
  readonly hips: number;
  readonly arms: number;
}

export interface Outfit {
  /** Colours of the shirt or T-shirt, which has short sleeves. */
  readonly top: Cloth;
  /** An open jacket with long sleeves over the top. */
  readonly jacket?: Jacket;
  readonly lower: Cloth;
  readonly skirt?: boolean;
  readonly belt?: boolean;
  readonly chest?: boolean;
  /** SVG of details on the top, such as buttons, a badge, a tie or a collar. */
  readonly front: string;
  /** SVG of things that cover the clothes but not the near arm, such as a strap or a cord. */
  readonly over?: string;
  /** SVG of things that the near arm covers, such as a book in the hand. */
  readonly held?: string;
}

export interface Jacket extends Cloth {
  /** How many units each side of the jacket is further open than normal. */
  readonly opening: number;
  readonly stripes?: string;
  readonly cuffs?: string;
}

/** Positions of an arm's joints. The position of the shoulder depends on the body. */
export interface Arm {
  readonly elbow: readonly [x: number, y: number];
  readonly wrist: readonly [x: number, y: number];
  readonly hand?: Omit<HandPosition, "x" | "y">;
}
