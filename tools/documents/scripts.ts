import { readFileSync, statSync } from "node:fs";
import path from "node:path";
import { type StorySceneName, storyScenes } from "../../game/names/scenes";
import { listProjectFiles } from "../projectFiles";

/** Files in the folder of scripts that are no scripts. */
const otherFiles = /\/(README\.md|staging\.ts)$/;

export interface Script {
  readonly scene: StorySceneName;
  readonly file: string;
  readonly text: string;
}

/** The script of every scene, by its name: first those of the story's tree, in its order, then the others. */
export function readScripts(folder = "game/story"): Script[] {
  const files = listProjectFiles(folder)
    .map((file) => `${folder}/${file}`)
    .filter((file) => !otherFiles.test(file) && statSync(file).isFile())
    .sort((file, other) => file.localeCompare(other, "en", { numeric: true }));
  const scripts = new Map<StorySceneName, Script>();
  for (const file of files) {
    const scene = sceneNameOf(file);
    const double = scripts.get(scene);
    if (double) fail(file, `${double.file} has the same name, and a scene needs one of its own`);
    scripts.set(scene, { scene, file, text: readScriptText(file) });
  }
  const known = Object.keys(storyScenes) as StorySceneName[];
  const lost = known.find((scene) => !scripts.has(scene));
  if (lost)
    fail(
      folder,
      `${lost.toLowerCase().replaceAll(" ", "-")}.txt is gone, but game/names/scenes.ts lists "${lost}"`,
    );
  return [...new Set([...known, ...scripts.keys()])].map((scene) => scripts.get(scene)!);
}

/** "Obey Mother A" for obey-mother-a.txt. */
function sceneNameOf(file: string): StorySceneName {
  const [, name] =
    /^([^.]+)\.txt$/.exec(path.basename(file).normalize().toLowerCase()) ??
    fail(file, "a script is a plain text file that ends with .txt, and has no other dot in its name");
  const words = name!.match(/[^-_ ]+/g) ?? [];
  return words.map((word) => word.charAt(0).toUpperCase() + word.slice(1)).join(" ") as StorySceneName;
}

function readScriptText(file: string): string {
  const text = readFileSync(file, "utf8");
  // What stands in the place of letters in another encoding.
  if (/[\0\uFFFD]/.test(text)) fail(file, "letters cannot be read; save the file with the encoding UTF-8");
  return text;
}

function fail(file: string, fault: string): never {
  throw new Error(`${file}: ${fault}`);
}
