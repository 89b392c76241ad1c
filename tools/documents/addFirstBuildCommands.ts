import { hashTexts } from "../../game/builders/commandUids";
import type { GameDocument } from "../../game/builders/document";
import { systemDocument } from "../../game/database/system";
import { commandsOf } from "./findFaults";
import firstBuild from "./firstBuildCommands.json";

/**
 * Saved games of the first build know their place only by its number. Of each list of commands in which something has
 * moved since, the system record tells what stood there then, by the uids that this build would have given.
 */
export function addFirstBuildCommands(documents: readonly GameDocument[]): GameDocument[] {
  const first: Readonly<Record<string, string | undefined>> = firstBuild;
  const moved = documents.flatMap((document): [string, string][] => {
    const now = commandsOf(document).map(hashTexts);
    const before = first[document.uid] ?? "";
    const hasMoved = before.split(" ").some((uid, index) => now[index] !== uid && now.includes(uid));
    return hasMoved ? [[document.uid, before]] : [];
  });
  return documents.map((document) => {
    if (document.uid !== systemDocument.uid) return document;
    const data = { ...(document.items.data as object), firstCommands: Object.fromEntries(moved) };
    return { ...document, items: { ...document.items, data } };
  });
}
