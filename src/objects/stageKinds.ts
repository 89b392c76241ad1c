import type { Object_Character } from "./Object_Character";
import type { Object_Layout } from "./Object_Layout";
import type { Object_Live2DCharacter } from "./Object_Live2DCharacter";
import type { Object_Scene } from "./Object_Scene";

/** A scene of the game, or a menu that fills the screen. */
export type SceneObject = Object_Layout | Object_Scene;

/** A character on the stage. */
export type CharacterObject = Object_Character | Object_Live2DCharacter;

export const numberedKinds = ["picture", "text", "video", "hotspot", "messageArea"] as const;

/** Objects that commands find by a number within a domain. */
export type NumberedKind = (typeof numberedKinds)[number];

/** The domain of each kind that commands named last. */
export type CurrentDomains = Record<NumberedKind | "object", string>;
