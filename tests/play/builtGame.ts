import { existsSync, statSync } from "node:fs";
import { isNewer, listProjectFiles } from "../../tools/projectFiles";

const sources = ["index.html", "vite.config.ts", "game", "src", "tools/documents", "public/resources"];

/**
 * Returns the folder of the built game, or the folder in the variable GAME_FOLDER if it is set. Throws an error if the
 * build is missing or older than its sources, because the tests would test the old version.
 */
export function findBuiltGame(): string {
  const { GAME_FOLDER } = process.env;
  if (GAME_FOLDER) return GAME_FOLDER;
  const page = "dist/index.html";
  if (!existsSync(page)) throw new Error("There is no built game; run npm run build");
  const newer = sources.flatMap(listSourceFiles).find((file) => isNewer(file, page));
  if (newer) throw new Error(`The built game is older than ${newer}; run npm run build`);
  return "dist";
}

function listSourceFiles(source: string): string[] {
  if (statSync(source).isFile()) return [source];
  return listProjectFiles(source)
    .filter((file) => !file.endsWith(".test.ts"))
    .map((file) => `${source}/${file}`);
}
