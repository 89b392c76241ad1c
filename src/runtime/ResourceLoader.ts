import { AudioManager, DataManager, RecordManager, ResourceManager } from "../services";
import type { ControlDescriptor } from "../ui/framework/descriptors";
import { type CommandWalk, requestCommandResources } from "./commandResources";
import type { StoredCommand } from "./documents";
import { requestFields, requestLayoutResources } from "./layoutResources";

type Commands = StoredCommand[] | null | undefined;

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
    const visited = new Set<string>();
    const follow = (id: string, find: (id: string) => Commands): void => {
      if (visited.has(id)) return;
      visited.add(id);
      walkList(find(id));
    };
    const walk: CommandWalk = {
      followScene: (uid) => {
        if (isId(uid)) follow(uid, () => DataManager.getDocument(uid)?.items?.commands);
      },
      followCommonEvent: (id) => {
        if (isId(id)) follow(id, () => RecordManager.commonEvents[id]?.commands);
      },
    };
    const walkList = (list: Commands): void => {
      for (const { id, params } of list ?? []) requestCommandResources(id, params, walk);
    };
    walkList(commands);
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

/** An id that a variable gives is known only when the command runs. */
function isId(value: unknown): value is string {
  return typeof value === "string" && value !== "";
}
