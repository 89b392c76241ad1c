import { AudioManager, DataManager, RecordManager, ResourceManager } from "../services";
import type { ControlDescriptor } from "../ui/framework/descriptors";
import type { StoredCommand } from "./documents";
import { requestFields, requestLayoutResources } from "./layoutResources";
import { cachedCommands, findNextPictures } from "./nextScenes";
import { type Commands, walkCommands } from "./walkCommands";

/**
 * Requests everything that a scene will show or play before it starts. It waits for nothing: whoever calls it looks
 * at the resource manager.
 */
export class ResourceLoader {
  /**
   * Requests the documents of all scenes that commands lead to. While one is still loading the answer is true:
   * then call it again when the documents have come.
   */
  loadEventCommandsData(commands: Commands): boolean {
    const visited = new Set<string>();
    let isPending = false;
    const walk = (list: Commands): void => {
      for (const command of list ?? []) {
        const uid = nextScene(command);
        if (!uid || visited.has(uid)) continue;
        visited.add(uid);
        const document = DataManager.getDocument(uid);
        if (document && !document.loaded) isPending = true;
        else walk(document?.items?.commands);
      }
    };
    walk(commands);
    return isPending;
  }

  /** Requests what commands name, also those of the scenes and common events that they call. */
  loadEventCommandsGraphics(commands: Commands): void {
    walkCommands(commands, {
      commandsOfScene: (uid) => {
        const document = DataManager.getDocument(uid);
        return document?.loaded ? document.items?.commands : cachedCommands(uid);
      },
      picture: (path) => ResourceManager.getBitmap(path),
      movie: (path) => ResourceManager.getVideo(path),
      model: (path) => ResourceManager.getLive2DModel(path),
      sound: (sound) => AudioManager.loadSound(sound),
      music: (music) => AudioManager.loadMusic(music),
    });
  }

  /** Has the pictures of the scenes that follow read while the player does. */
  async fetchNextScenes(commands: Commands): Promise<void> {
    ResourceManager.fetchAhead(await findNextPictures(commands));
  }

  /** Templates are loaded whole, so that any message or dialog can be built at once. */
  loadUiTypesGraphics(types: Record<string, unknown>): void {
    const visited = new Set<object>();
    for (const type of Object.values(types)) requestLayoutResources(type as ControlDescriptor, visited);
  }

  loadUiLayoutGraphics(descriptor: unknown): void {
    requestLayoutResources(descriptor as ControlDescriptor);
  }

  /** Requests the pictures of everything listed in a layout's data. */
  loadUiDataFieldsGraphics(dataFields: Record<string, unknown>): void {
    for (const list of Object.values(dataFields)) {
      if (!Array.isArray(list)) continue;
      for (const element of list) requestFields({ image: element?.image, fullImage: element?.fullImage });
    }
  }

  loadSystemSounds(): void {
    for (const sound of RecordManager.system?.sounds ?? []) if (sound) AudioManager.loadSound(sound);
  }

  loadSystemGraphics(): void {
    const { system } = RecordManager;
    for (const graphic of [
      system?.cursor,
      system?.titleScreen,
      system?.languageScreen,
      system?.menuBackground,
    ]) {
      if (graphic?.name) ResourceManager.getBitmap(`Graphics/Pictures/${graphic.name}`);
    }
  }
}

/** The scene that a command leads to and comes back from. A change of scene loads its own resources. */
function nextScene({ id, params }: StoredCommand): string | undefined {
  const { scene, action } = params as { scene?: { uid?: string }; action?: { scene?: { uid?: string } } };
  if (id === "vn.CallScene") return scene?.uid;
  return id === "vn.Choice" ? action?.scene?.uid : undefined;
}
