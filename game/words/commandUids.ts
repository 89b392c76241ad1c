import { createHash } from "node:crypto";
import type { Command } from "./command";

const length = 6;

/**
 * Gives each command a uid made from the texts in it, by which saved games find their place again: it stays the same
 * when lines are added around the command, or when numbers such as places and times change. Equal commands of a list
 * are told apart by a count behind a dash.
 */
export function withUids(commands: readonly Command[]): Command[] {
  const counts = new Map<string, number>();
  return commands.map((command) => {
    const words = hashTexts(command);
    const count = counts.get(words) ?? 0;
    counts.set(words, count + 1);
    return { ...command, uid: count === 0 ? words : `${words}-${count}` };
  });
}

export function hashTexts({ id, params }: Pick<Command, "id" | "params">): string {
  const hash = createHash("sha256").update(id);
  JSON.stringify(params, (_name, value) => {
    if (typeof value === "string") hash.update(`\n${value}`);
    return value;
  });
  return hash.digest("hex").slice(0, length);
}
