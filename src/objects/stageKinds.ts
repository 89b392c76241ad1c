import type { Object_Character } from "./Object_Character";
import type { Object_Layout } from "./Object_Layout";
import type { Object_Live2DCharacter } from "./Object_Live2DCharacter";
import type { Object_Scene } from "./Object_Scene";

/** Game scene, or a menu that fills the screen. */
export type SceneObject = Object_Layout | Object_Scene;

export type CharacterObject = Object_Character | Object_Live2DCharacter;

export const numberedKinds = ["picture", "text", "video", "hotspot", "messageArea"] as const;

/** Kind of an object that commands find by its number within a group, the object domain. */
export type NumberedKind = (typeof numberedKinds)[number];

/** Object domain that commands currently use, for each kind of object. */
export type CurrentDomains = Record<NumberedKind | "object", string>;
