import { type GameDocument, sceneDocument } from "../../game/builders/document";
import { chapterUids, storyScene, storyScenes } from "../../game/names/scenes";
import { compileScene } from "./compileScene";
import { commandsOf } from "./findFaults";
import { findSuccessors } from "./roads/findSuccessors";
import { readScripts, type Script } from "./scripts";

const chapter = chapterUids["Chapter 1"];

/** Compiles all scripts. If any of them contain mistakes, throws a single error that lists the mistakes. */
export function storyDocuments(scripts = readScripts()): GameDocument[] {
  const scenes = scripts.map(({ scene }) => scene);
  const errors: string[] = [];
  const documents = scripts.flatMap((script) => {
    try {
      return compileScript(script, scenes);
    } catch (error) {
      errors.push((error as Error).message);
      return [];
    }
  });
  if (errors.length > 0) throw new Error(errors.join("\n"));
  return removeReturnsToPrologue(documents);
}

/**
 * Removes `vn.ReturnToPreviousScene` from all scenes that Scene 1 calls. The prologue stays in memory during Scene 1,
 * so this command would return to the prologue. Without it, the called scenes return to Scene 1 automatically.
 */
function removeReturnsToPrologue(documents: readonly GameDocument[]): GameDocument[] {
  const called = new Set([storyScene("Scene 1").uid]);
  // The loop also visits the scenes that it adds.
  for (const uid of called) {
    const document = documents.find((other) => other.uid === uid);
    const commands = document ? commandsOf(document) : [];
    for (const index of commands.keys())
      for (const scene of findSuccessors(commands, index).calledScenes ?? []) called.add(scene);
  }
  return documents.map((document) => {
    if (!called.has(document.uid)) return document;
    const commands = commandsOf(document).filter(({ id }) => id !== "vn.ReturnToPreviousScene");
    return { ...document, items: { ...document.items, commands } };
  });
}

function compileScript(script: Script, scenes: readonly Script["scene"][]): GameDocument {
  const { uid, name, parent, order } = storyScene(script.scene);
  const isKnown = parent in chapterUids || parent in storyScenes;
  if (!isKnown)
    throw new Error(
      `game/names/scenes.ts: the parent of "${script.scene}" is "${parent}", which does not exist; write the name of a scene or chapter`,
    );
  return sceneDocument({
    uid,
    name,
    parentId: parent in storyScenes ? storyScene(parent).uid : chapter,
    chapterUid: chapter,
    order,
    steps: compileScene(script, scenes),
  });
}
