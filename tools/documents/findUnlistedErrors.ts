import { readFileSync } from "node:fs";
import { listProjectFiles } from "../projectFiles";

/** Where events and screens stand, how a file begins one, and the lists that have all of them. */
const kinds = [
  {
    folder: "game/events",
    start: ": CommonEvent = {",
    lists: "game/names/events.ts gives it a uid, game/events/eventFolders.ts its place",
  },
  {
    folder: "game/screens",
    start: ": GameScreen = {",
    lists: "game/names/scenes.ts gives it a uid, game/screens/screens.ts its place",
  },
];

/** Also of folders in it. */
const listSourceFiles = (folder: string): string[] =>
  listProjectFiles(folder).filter((file) => file.endsWith(".ts"));

/** Events and screens that no list names: nothing else would tell that the game has none of them. */
export const findUnlistedErrors = (listed: readonly string[]): string[] =>
  kinds.flatMap(({ folder, start, lists }) =>
    listSourceFiles(folder).flatMap((file) => {
      const parts = readFileSync(`${folder}/${file}`, "utf8").split(start).slice(1);
      const names = parts.flatMap((part) => /^\s*name: "(.+?)"/.exec(part)?.[1] ?? []);
      return names
        .filter((name) => !listed.includes(name))
        .map((name) => `${folder}/${file}: "${name}" is in no list; ${lists}`);
    }),
  );
