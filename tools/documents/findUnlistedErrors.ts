import { readFileSync } from "node:fs";
import { listProjectFiles } from "../projectFiles";

/** Kinds of definitions. `start` begins the code of a definition, and `advice` names the files that must list it. */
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

/**
 * Returns an error for each event or menu that is missing from `eventFolders.ts` or `screens.ts`, and so from the game.
 */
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
