import { readdirSync, readFileSync } from "node:fs";
import path from "node:path";
import { chapterUids, type StoryScene, type StorySceneName, storyScenes } from "../../game/names/scenes";
import { type GameDocument, sceneDocument } from "../../game/words/document";
import { compileScene } from "./compileScene";

const storyFolder = "game/story";
const chapter = chapterUids["Chapter 1"];

/** Compiles the script of every scene, in the order of the story's tree. */
export function storyDocuments(): GameDocument[] {
  const files = new Map(
    readdirSync(storyFolder, { recursive: true, encoding: "utf8" })
      .filter((file) => file.endsWith(".txt"))
      .map((file) => [path.basename(file, ".txt"), path.posix.join(storyFolder, ...file.split(path.sep))]),
  );
  const documents = (Object.keys(storyScenes) as StorySceneName[]).map((name) => {
    const fileName = name.toLowerCase().replaceAll(" ", "-");
    const file = files.get(fileName);
    if (!file) throw new Error(`${storyFolder}: the scene "${name}" has no file ${fileName}.txt`);
    files.delete(fileName);
    return storyDocument(name, file);
  });
  const [stray] = files.values();
  if (stray) throw new Error(`${stray}: game/names/scenes.ts lists no scene of that name`);
  return documents;
}

function storyDocument(scene: StorySceneName, file: string): GameDocument {
  const { uid, name, parent, order } = storyScenes[scene];
  const parentScene: StoryScene | undefined = storyScenes[parent as StorySceneName];
  return sceneDocument({
    uid,
    name,
    parentId: parentScene?.uid ?? chapter,
    chapterUid: chapter,
    order,
    steps: compileScene(scene, readFileSync(file, "utf8"), file),
  });
}
