import { readFileSync, statSync } from "node:fs";
import path from "node:path";
import { type StorySceneName, storyScenes } from "../../game/names/scenes";
import { listProjectFiles } from "../projectFiles";

/** Files in `game/story` that are not scripts of scenes. */
const otherFiles = /\/(README\.md|staging\.ts)$/;

export interface Script {
  readonly scene: StorySceneName;
  readonly file: string;
  readonly text: string;
}

/** Reads the scripts of all scenes: first the scenes in `storyScenes`, in their order there, then the others. */
export function readScripts(folder = "game/story"): Script[] {
  const files = listProjectFiles(folder)
    .map((file) => `${folder}/${file}`)
    .filter((file) => !otherFiles.test(file) && statSync(file).isFile())
    .sort((file, other) => file.localeCompare(other, "en", { numeric: true }));
  const scripts = new Map<StorySceneName, Script>();
  for (const file of files) {
    const scene = sceneNameOf(file);
    const existing = scripts.get(scene);
    if (existing)
      fail(file, `${existing.file} already contains the scene "${scene}"; rename one of the two files`);
    scripts.set(scene, { scene, file, text: readScriptText(file) });
  }
  const known = Object.keys(storyScenes) as StorySceneName[];
  const missing = known.find((scene) => !scripts.has(scene));
  if (missing)
    fail(
      folder,
      `${missing.toLowerCase().replaceAll(" ", "-")}.txt is missing; restore it, because saved games may contain the scene "${missing}"`,
    );
  return [...new Set([...known, ...scripts.keys()])].map((scene) => scripts.get(scene)!);
}

/** Returns the scene's name for a file name: "Obey Mother A" for `obey-mother-a.txt`. */
function sceneNameOf(file: string): StorySceneName {
  const [, name] =
    /^([^.]+)\.txt$/.exec(path.basename(file).normalize().toLowerCase()) ??
    fail(file, "a scene must be a plain text file whose name ends with .txt and contains no other dot");
  const words = name!.match(/[^-_ ]+/g) ?? [];
  return words.map((word) => word.charAt(0).toUpperCase() + word.slice(1)).join(" ") as StorySceneName;
}

function readScriptText(file: string): string {
  const text = readFileSync(file, "utf8");
  // Files in other encodings contain these characters when they are read as UTF-8.
  if (/[\0\uFFFD]/.test(text))
    fail(file, "some letters cannot be read; save the file again, with the encoding UTF-8");
  return text;
}

function fail(file: string, message: string): never {
  throw new Error(`${file}: ${message}`);
}
