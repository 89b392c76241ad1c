import { createHash } from "node:crypto";
import type { Command } from "./command";

const hashLength = 6;

/**
 * Adds a uid to each command, so that a saved game finds its current command in a changed list. The uid is a hash of
 * the command's texts. It usually stays the same when other commands are added, and when a number or the speaker of the
 * command changes. Repeated commands get a suffix, as in "a1b2c3-1".
 */
export function withUids(commands: readonly Command[]): Command[] {
  const counts = new Map<string, number>();
  return commands.map((command) => {
    const hash = hashTexts(command);
    const count = counts.get(hash) ?? 0;
    counts.set(hash, count + 1);
    return { ...command, uid: count === 0 ? hash : `${hash}-${count}` };
  });
}

/** Hashes the command's translatable texts or, if there are none, all strings in its parameters. */
export function hashTexts({ id, params }: Pick<Command, "id" | "params">): string {
  const strings: string[] = [];
  const visibleTexts: string[] = [];
  JSON.stringify(params, (name, value) => {
    if (typeof value === "string") (name === "defaultText" ? visibleTexts : strings).push(value);
    return value;
  });
  const hashed = visibleTexts.length > 0 ? visibleTexts : strings;
  return createHash("sha256")
    .update([id, ...hashed].join("\n"))
    .digest("hex")
    .slice(0, hashLength);
}
