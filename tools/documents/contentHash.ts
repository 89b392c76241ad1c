import { createHash } from "node:crypto";

/** Returns a short hash. The game adds it to the URLs of files, so that caches do not return old versions. */
export const contentHash = (content: string | Buffer): string =>
  createHash("sha256").update(content).digest("hex").slice(0, 8);
