import { existsSync, readdirSync, statSync } from "node:fs";
import path from "node:path";

const sources = ["index.html", "vite.config.ts", "game", "src", "tools/documents", "public/resources"];

/** The folder of the built game, or of another build that GAME_FOLDER names. An old build would pass for the present. */
export function findBuiltGame(): string {
  const { GAME_FOLDER } = process.env;
  if (GAME_FOLDER) return GAME_FOLDER;
  const page = "dist/index.html";
  if (!existsSync(page)) throw new Error("There is no built game to play: npm run build");
  const built = statSync(page).mtimeMs;
  const newer = sources.flatMap(filesOf).find((file) => statSync(file).mtimeMs > built);
  if (newer) throw new Error(`The built game is older than ${newer}: npm run build`);
  return "dist";
}

function filesOf(source: string): string[] {
  if (statSync(source).isFile()) return [source];
  return readdirSync(source, { recursive: true, encoding: "utf8" })
    .filter((file) => !file.endsWith(".test.ts"))
    .map((file) => path.join(source, file));
}
