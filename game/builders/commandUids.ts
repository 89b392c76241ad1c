import { createHash } from "node:crypto";
import type { Command } from "./command";

const length = 6;

/**
 * Gives each command a uid made from the texts in it, by which saved games find their place again: it stays the same
 * when lines are added around the command, or when numbers such as places and times change. Of a line only its words
 * count, whoever says them. Equal commands of a list are told apart by a count behind a dash.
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
  const texts: string[] = [];
  const spoken: string[] = [];
  JSON.stringify(params, (name, value) => {
    if (typeof value === "string") (name === "defaultText" ? spoken : texts).push(value);
    return value;
  });
  const words = spoken.length > 0 ? spoken : texts;
  return createHash("sha256")
    .update([id, ...words].join("\n"))
    .digest("hex")
    .slice(0, length);
}
