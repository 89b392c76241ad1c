import type { Points } from "../lib/curves";
import type { HandPosition } from "./hands";
import type { Cloth, HairColour, Skin } from "./materials";

/**
 * Measures of a figure. One unit is 0.9 pixels in the game; the crown of the skull stands at y 0, the chin
 * at y 202, the middle of the neck at x 0. Everybody is drawn turned a little to the right.
 */
export interface Person {
  readonly skin: Skin;
  readonly face: Face;
  readonly hair: Hair;
  /** Degrees by which the head is turned on the neck, and the whole figure on its hips. */
  readonly headTilt?: number;
  readonly lean?: number;
  /** A smaller figure for a child. */
  readonly size?: number;
  /** How much shorter the neck is than usual. */
  readonly shortNeck?: number;
  /** Stands on the right of the stage and looks to the left. */
  readonly mirrored?: boolean;
  readonly build?: Partial<Build>;
  readonly outfit: Outfit;
  readonly nearArm: Arm;
  readonly farArm: Arm;
}

export interface Face {
  /** How much wider the jaw and the cheeks and how much longer the chin are than usual, in units. */
  readonly jaw?: number;
  readonly cheeks?: number;
  readonly chin?: number;
  readonly eyes: Eyes;
  readonly brows?: Brows;
  readonly mouth: "calm" | "soft" | "grin" | "smirk" | "flat" | "sad";
  /** 0 to 0.4 */
  readonly blush?: number;
  readonly tired?: boolean;
  /** Drawn on the skin, below the hair. */
  readonly marks?: string;
  /** Drawn over everything. */
  readonly glasses?: string;
}

export interface Eyes {
  readonly iris: string;
  readonly height?: number;
  /** How far the upper lid stands above the middle, in eye heights. Low lids look tired or cool. */
  readonly lid?: number;
  readonly lashes?: number;
  /** How far the lashes are drawn out beyond the corner. */
  readonly flick?: number;
  /** Raises the outer corners. */
  readonly tilt?: number;
  readonly width?: number;
  /** Shut with joy. */
  readonly closed?: boolean;
}

export interface Brows {
  readonly thickness?: number;
  /** Lowers the inner ends, the outer ends, all of it. */
  readonly inner?: number;
  readonly outer?: number;
  readonly lower?: number;
}

export interface Hair {
  readonly colour: HairColour;
  /** Where the locks spring from. */
  readonly crown?: readonly [x: number, y: number];
  /** Height at which the tips have lightened. */
  readonly tipsAt?: number;
  readonly front: Points;
  readonly back: Points;
  readonly shine?: Points;
  /** Gaps of the fringe; a shadow runs from each toward the crown: how bowed, and how far of the way. */
  readonly gaps: readonly (readonly [x: number, y: number, bow: number, reach: number])[];
  /** Loose strands as lines. */
  readonly strands: readonly Points[];
  /** Drawn before the ear: a tail over the shoulder. */
  readonly behindEar?: string;
  /** Drawn on the hair: clips. */
  readonly ornament?: string;
}

/** Factors of width. */
export interface Build {
  readonly shoulders: number;
  readonly waist: number;
  readonly hips: number;
  readonly arms: number;
}

export interface Outfit {
  /** Shirt or T-shirt; its sleeves are short. */
  readonly top: Cloth;
  /** Worn open over the top, with long sleeves. */
  readonly jacket?: Jacket;
  readonly lower: Cloth;
  readonly skirt?: boolean;
  readonly belt?: boolean;
  readonly chest?: boolean;
  /** What lies on the top: buttons, badge, tie, collar. */
  readonly front: string;
  /** What hangs over everything but the near arm: a strap, a cord. */
  readonly over?: string;
  /** What the near hand holds. */
  readonly held?: string;
}

export interface Jacket extends Cloth {
  /** Half the width of the gap between the panels, beyond the usual. */
  readonly opening: number;
  readonly stripes?: string;
  readonly cuffs?: string;
}

/** An arm by its joints; the shoulder stands fast. */
export interface Arm {
  readonly elbow: readonly [x: number, y: number];
  readonly wrist: readonly [x: number, y: number];
  readonly hand?: Omit<HandPosition, "x" | "y">;
}
