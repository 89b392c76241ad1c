import { Data, dataCache } from "../engine/platform/Data";
import { type Commands, walkCommands } from "./walkCommands";

/** Returns the commands of a scene, or undefined if its document has not been loaded. */
export function cachedCommands(uid: string): Commands {
  return dataCache[uid]?.items.commands as Commands;
}

/** Number of scene changes to look ahead. More than one, since the connection may fail for a while, as in a tunnel. */
const PREFETCH_DEPTH = 2;

/**
 * Loads the documents of the scenes that may follow and returns their pictures, nearest scenes first. At equal
 * distance, story scenes come before menus that common events open.
 */
export async function findPicturesToPrefetch(commands: Commands): Promise<string[]> {
  const pictures = new Set<string>();
  const scenes = new Set<string>();
  let lists = [commands];
  for (let distance = 1; distance <= PREFETCH_DEPTH; distance++) {
    const next = new Set<string>();
    for (const list of lists)
      walkCommands(list, { commandsOfScene: cachedCommands, changeScene: (uid) => next.add(uid) });
    const found = [...next].filter((uid) => !scenes.has(uid));
    for (const uid of found) {
      scenes.add(uid);
      await loadDocument(uid);
      await addScenePictures(cachedCommands(uid), pictures);
    }
    lists = found.map(cachedCommands);
  }
  return [...pictures];
}

/** Adds the pictures of a scene. Image map backgrounds come first, because a story scene cannot start without them. */
async function addScenePictures(commands: Commands, pictures: Set<string>): Promise<void> {
  await loadCalledScenes(commands);
  const add = (path: string) => pictures.add(path);
  for (const kind of ["imageMapGround", "picture"]) {
    walkCommands(commands, { commandsOfScene: cachedCommands, [kind]: add });
  }
}

async function loadCalledScenes(commands: Commands): Promise<void> {
  const read = new Set<string>();
  for (let unread: string[] | null = null; !unread || unread.length > 0; ) {
    const called = new Set<string>();
    walkCommands(commands, {
      commandsOfScene: (uid) => {
        called.add(uid);
        return cachedCommands(uid);
      },
    });
    unread = [...called].filter((uid) => !cachedCommands(uid) && !read.has(uid));
    for (const uid of unread) read.add(uid);
    await Promise.all(unread.map(loadDocument));
  }
}

/** Loads a document. Also resolves if loading fails; the scene then has no pictures. */
function loadDocument(uid: string): Promise<void> {
  return new Promise((resolve) => Data.load(uid, () => resolve()));
}
