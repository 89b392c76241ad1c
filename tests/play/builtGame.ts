import { existsSync, statSync } from "node:fs";
import { isNewer, listProjectFiles } from "../../tools/projectFiles";

const sources = ["index.html", "vite.config.ts", "game", "src", "tools/documents", "public/resources"];

/** The folder of the built game, or of another build that GAME_FOLDER names. An old build would pass for the present. */
export function findBuiltGame(): string {
  const { GAME_FOLDER } = process.env;
  if (GAME_FOLDER) return GAME_FOLDER;
  const page = "dist/index.html";
  if (!existsSync(page)) throw new Error("There is no built game to play: npm run build");
  const newer = sources.flatMap(filesOf).find((file) => isNewer(file, page));
  if (newer) throw new Error(`The built game is older than ${newer}: npm run build`);
  return "dist";
}

function filesOf(source: string): string[] {
  if (statSync(source).isFile()) return [source];
  return listProjectFiles(source)
    .filter((file) => !file.endsWith(".test.ts"))
    .map((file) => `${source}/${file}`);
}
