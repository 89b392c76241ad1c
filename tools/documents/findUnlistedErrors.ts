import { readFileSync } from "node:fs";
import { listProjectFiles } from "../projectFiles";

/**
 * Definitions of events and menus. `start` begins the code of a definition, and `advice` ends the error for an unlisted
 * one.
 */
const kinds = [
  {
    folder: "game/events",
    start: ": CommonEvent = {",
    advice: "add its name to game/names/events.ts, and the event to game/events/eventFolders.ts",
  },
  {
    folder: "game/screens",
    start: ": GameScreen = {",
    advice: "add its name to game/names/scenes.ts, and the screen to game/screens/screens.ts",
  },
];

const listSourceFiles = (folder: string): string[] =>
  listProjectFiles(folder).filter((file) => file.endsWith(".ts"));

/** Returns an error for each event or menu that is defined but not listed, because the game would not contain it. */
export const findUnlistedErrors = (listedNames: readonly string[]): string[] =>
  kinds.flatMap(({ folder, start, advice }) =>
    listSourceFiles(folder).flatMap((file) => {
      const parts = readFileSync(`${folder}/${file}`, "utf8").split(start).slice(1);
      const names = parts.flatMap((part) => /^\s*name: "(.+?)"/.exec(part)?.[1] ?? []);
      return names
        .filter((name) => !listedNames.includes(name))
        .map((name) => `${folder}/${file}: "${name}" is not listed; ${advice}`);
    }),
  );
