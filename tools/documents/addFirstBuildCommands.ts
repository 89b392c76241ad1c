import { hashTexts } from "../../game/builders/commandUids";
import type { GameDocument } from "../../game/builders/document";
import { systemDocument } from "../../game/database/system";
import { commandsOf } from "./findFaults";
import firstBuildCommands from "./firstBuildCommands.json";

/**
 * Adds the command lists of the first published build to `systemDocument`. Saved games of that build contain only the
 * index of their current command. The engine finds the command's new index by comparing the old list with the new one.
 * Each command is stored as the hash that `hashTexts` returns. Lists in which no command has moved are omitted.
 */
export function addFirstBuildCommands(documents: readonly GameDocument[]): GameDocument[] {
  const firstBuild: Readonly<Record<string, string | undefined>> = firstBuildCommands;
  const moved = documents.flatMap((document): [string, string][] => {
    const now = commandsOf(document).map(hashTexts);
    const before = firstBuild[document.uid] ?? "";
    const hasMoved = before.split(" ").some((hash, index) => now[index] !== hash && now.includes(hash));
    return hasMoved ? [[document.uid, before]] : [];
  });
  return documents.map((document) => {
    if (document.uid !== systemDocument.uid) return document;
    const data = { ...(document.items.data as object), firstCommands: Object.fromEntries(moved) };
    return { ...document, items: { ...document.items, data } };
  });
}
