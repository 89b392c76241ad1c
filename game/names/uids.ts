import { createHash } from "node:crypto";

/**
 * The uid of something that has only a name: the same in every build, so saved games find it again. Whoever renames
 * it writes the old uid down beside the new name.
 */
export const uidFromName = (kind: "scene" | "character" | "expression", name: string): string =>
  createHash("sha256").update(`${kind} ${name}`).digest("hex").slice(0, 36).toUpperCase();
