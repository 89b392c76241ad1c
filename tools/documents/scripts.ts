import { readdirSync, readFileSync } from "node:fs";
import path from "node:path";
import { type StorySceneName, storyScenes } from "../../game/names/scenes";

/** What lies beside the scripts, and what editors and systems leave behind. */
const otherFiles = /^(README\.md|staging\.ts|[.~].*|.*~)$/;

export interface Script {
  readonly scene: StorySceneName;
  readonly file: string;
  readonly text: string;
}

/** The script of every scene, by its name: first those of the story's tree, in its order, then the others. */
export function readScripts(folder = "game/story"): Script[] {
  const files = readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile() && !otherFiles.test(entry.name))
    .map(({ parentPath, name }) => path.join(parentPath, name).split(path.sep).join("/"))
    .sort();
  const scripts = new Map<StorySceneName, Script>();
  for (const file of files) {
    const scene = sceneOf(file);
    const double = scripts.get(scene);
    if (double)
      throw new Error(`${file}: ${double.file} has the same name, and a scene needs one of its own`);
    scripts.set(scene, { scene, file, text: readText(file) });
  }
  const known = Object.keys(storyScenes) as StorySceneName[];
  const lost = known.find((scene) => !scripts.has(scene));
  if (lost)
    throw new Error(`${folder}: the script of "${lost}" is gone, but game/names/scenes.ts lists the scene`);
  return [...new Set([...known, ...scripts.keys()])].map((scene) => scripts.get(scene)!);
}

/** "Obey Mother A" for obey-mother-a.txt. */
function sceneOf(file: string): StorySceneName {
  const { name, ext } = path.parse(file);
  if (ext !== ".txt") throw new Error(`${file}: a script is a plain text file that ends with .txt`);
  const words = name.toLowerCase().split(/[-_ ]+/);
  return words.map((word) => word.charAt(0).toUpperCase() + word.slice(1)).join(" ") as StorySceneName;
}

function readText(file: string): string {
  try {
    return new TextDecoder("utf-8", { fatal: true }).decode(readFileSync(file));
  } catch {
    throw new Error(`${file}: letters cannot be read; save the file with the encoding UTF-8`);
  }
}
