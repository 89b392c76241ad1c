import { type GameDocument, sceneDocument } from "../../game/builders/document";
import { chapterUids, storyScene, storyScenes } from "../../game/names/scenes";
import { compileScene } from "./compileScene";
import { commandsOf } from "./findFaults";
import { findSuccessors } from "./roads/findSuccessors";
import { readScripts, type Script } from "./scripts";

const chapter = chapterUids["Chapter 1"];

/** Compiles all scripts. Each may have a mistake: they are told together. */
export function storyDocuments(scripts = readScripts()): GameDocument[] {
  const scenes = scripts.map(({ scene }) => scene);
  const faults: string[] = [];
  const documents = scripts.flatMap((script) => {
    try {
      return compileScript(script, scenes);
    } catch (fault) {
      faults.push((fault as Error).message);
      return [];
    }
  });
  if (faults.length > 0) throw new Error(faults.join("\n"));
  return removeReturnsToPrologue(documents);
}

/**
 * The prologue waits behind Scene 1: what is played there would go back to it with a command that leads to a scene that
 * was kept. Without that it comes back to Scene 1 by itself.
 */
function removeReturnsToPrologue(documents: readonly GameDocument[]): GameDocument[] {
  const played = new Set([storyScene("Scene 1").uid]);
  // The set grows meanwhile.
  for (const uid of played) {
    const document = documents.find((other) => other.uid === uid);
    const commands = document ? commandsOf(document) : [];
    for (const place of commands.keys())
      for (const called of findSuccessors(commands, place).calledScenes ?? []) played.add(called);
  }
  return documents.map((document) => {
    if (!played.has(document.uid)) return document;
    const commands = commandsOf(document).filter(({ id }) => id !== "vn.ReturnToPreviousScene");
    return { ...document, items: { ...document.items, commands } };
  });
}

function compileScript(script: Script, scenes: readonly Script["scene"][]): GameDocument {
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
