import { chapterUids, storyScene, storyScenes } from "../../game/names/scenes";
import { type GameDocument, sceneDocument } from "../../game/words/document";
import { compileScene } from "./compileScene";
import { readScripts, type Script } from "./scripts";

const chapter = chapterUids["Chapter 1"];

/** Compiles all scripts. Each may have a mistake: they are told together. */
export function storyDocuments(scripts = readScripts()): GameDocument[] {
  const scenes = scripts.map(({ scene }) => scene);
  const faults: string[] = [];
  const documents = scripts.flatMap((script) => {
    try {
      return storyDocument(script, scenes);
    } catch (fault) {
      faults.push((fault as Error).message);
      return [];
    }
  });
  if (faults.length > 0) throw new Error(faults.join("\n"));
  return documents;
}

function storyDocument(script: Script, scenes: readonly Script["scene"][]): GameDocument {
  const { uid, name, parent, order } = storyScene(script.scene);
  const isKnown = parent in chapterUids || parent in storyScenes;
  if (!isKnown)
    throw new Error(`game/names/scenes.ts: "${script.scene}" stands under "${parent}", which is missing`);
  return sceneDocument({
    uid,
    name,
    parentId: parent in storyScenes ? storyScene(parent).uid : chapter,
    chapterUid: chapter,
    order,
    steps: compileScene(script, scenes),
  });
}
