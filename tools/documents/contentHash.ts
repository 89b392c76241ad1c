import { createHash } from "node:crypto";

/** The same content has the same mark. Asked for under it, no cache gives an older one. */
export const contentHash = (content: string | Buffer): string =>
  createHash("sha256").update(content).digest("hex").slice(0, 8);
