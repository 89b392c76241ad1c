import { createHash } from "node:crypto";

/**
 * Returns the default uid of a scene, character or expression: a hash of its name. Saved games contain the uids, so if
 * you rename an item, write the old uid next to the new name.
 */
export const uidFromName = (kind: "scene" | "character" | "expression", name: string): string =>
  createHash("sha256").update(`${kind} ${name}`).digest("hex").slice(0, 36).toUpperCase();
