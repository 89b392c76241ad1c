import { Data, dataCache } from "../engine/platform/Data";
import { type Commands, walkCommands } from "./walkCommands";

/** The commands of a scene whose document has been read before. */
export function cachedCommands(uid: string): Commands {
  return dataCache[uid]?.items.commands as Commands;
}

/** For so many changes of scene the pictures are there before: a line may die on the way, in a tunnel for instance. */
const SCENES_AHEAD = 2;

/**
 * Finds the pictures of the scenes that commands may change to, and of those behind them: first of those in which the
 * story goes on, then of the menus that events on the way open.
 */
export async function findNextPictures(commands: Commands): Promise<string[]> {
  const pictures = new Set<string>();
  const scenes = new Set<string>();
  let lists = [commands];
  for (let distance = 1; distance <= SCENES_AHEAD; distance++) {
    const next = new Set<string>();
    for (const list of lists)
      walkCommands(list, { commandsOfScene: cachedCommands, changeScene: (uid) => next.add(uid) });
    const found = [...next].filter((uid) => !scenes.has(uid));
    for (const uid of found) {
      scenes.add(uid);
      await readDocument(uid);
      await findPictures(cachedCommands(uid), pictures);
    }
    lists = found.map(cachedCommands);
  }
  return [...pictures];
}

/** What words stand on comes first, since no scene begins without it. Scenes that are called have to be read before. */
async function findPictures(commands: Commands, pictures: Set<string>): Promise<void> {
  await readCalledScenes(commands);
  const add = (path: string) => pictures.add(path);
  for (const kind of ["ground", "picture"]) {
    walkCommands(commands, { commandsOfScene: cachedCommands, [kind]: add });
  }
}

async function readCalledScenes(commands: Commands): Promise<void> {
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
    await Promise.all(unread.map(readDocument));
  }
}

/** One that cannot be read has no pictures. */
function readDocument(uid: string): Promise<void> {
  return new Promise((resolve) => Data.load(uid, () => resolve()));
}
