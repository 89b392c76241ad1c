import { ConnectionError } from "../engine/platform/readFile";
import {
  AudioManager,
  DataManager,
  LanguageManager,
  RecordManager,
  ResourceManager,
  UIManager,
} from "../services";
import type { ControlDescriptor } from "../ui/framework/descriptors";
import { requestFieldResources, requestLayoutResources } from "./layoutResources";
import { cachedCommands, findPicturesToPrefetch } from "./scenePrefetch";
import { type Commands, walkCommands } from "./walkCommands";

/** Whether a scene shows messages. Such a scene is part of the story, not a menu. */
export function hasMessages(commands: Commands): boolean {
  return commands?.some(({ id }) => id === "gs.ShowMessage") ?? false;
}

/**
 * Requests the resources that a scene needs before it starts. The methods return immediately; `ResourceManager` emits
 * "loaded" when everything has loaded.
 */
export class ResourceLoader {
  /** Commands from the latest call of `loadNextScenes`. */
  private lastPrefetchedFor: Commands | null = null;

  /**
   * Requests the documents of all scenes that `commands` call. Returns true if a document is still loading or the
   * connection has failed. The caller then has to repeat the call when `DataManager` has emitted "loaded". Damaged and
   * missing documents are skipped.
   */
  loadEventCommandsData(commands: Commands): boolean {
    let isPending = false;
    walkCommands(commands, {
      commandsOfScene: (uid) => {
        const document = DataManager.getDocument(uid);
        if (document && (!document.loaded || document.error instanceof ConnectionError)) isPending = true;
        return document?.loaded ? document.items.commands : null;
      },
    });
    return isPending;
  }

  /** Requests the resources of `commands` and of all scenes and common events that `commands` call. */
  loadEventCommandsGraphics(commands: Commands): void {
    walkCommands(commands, {
      commandsOfScene: (uid) => {
        const document = DataManager.getDocument(uid);
        return document?.loaded ? document.items?.commands : cachedCommands(uid);
      },
      picture: (path) => ResourceManager.getBitmap(path),
      // Keep existing pictures, but do not load new ones: image maps request their pictures when needed.
      optionalPicture: (path) => {
        if (ResourceManager.resourcesByPath[path]) ResourceManager.getOptionalBitmap(path);
      },
      movie: (path) => ResourceManager.getVideo(path),
      model: (path) => ResourceManager.getLive2DModel(path),
      sound: (sound) => AudioManager.loadSound(sound),
      music: (music) => AudioManager.loadMusic(music),
    });
  }

  /**
   * Makes a scene with messages wait for the backgrounds of its image maps, even if the connection has failed. Menus do
   * not wait, so that the player can return to the story.
   */
  requireImageMapGrounds(commands: Commands): void {
    if (!hasMessages(commands)) return;
    walkCommands(commands, {
      commandsOfScene: cachedCommands,
      imageMapGround: (path) => ResourceManager.requireBitmap(path),
    });
  }

  /** Prefetches the game's fonts and the pictures of the next scenes while the player is reading. */
  async loadNextScenes(commands: Commands): Promise<void> {
    this.lastPrefetchedFor = commands;
    const pictures = await findPicturesToPrefetch(commands);
    // Another scene may have started while the documents were loading.
    if (commands !== this.lastPrefetchedFor) return;
    ResourceManager.requestFonts();
    ResourceManager.prefetchPictures(pictures);
  }

  /** Requests the game's fonts, and the resources of a screen's layout and of all UI templates. */
  loadInterface(layout: unknown): void {
    ResourceManager.loadFonts();
    this.loadSystemGraphics();
    this.loadUiTypesGraphics(UIManager.customTypes);
    this.loadUiLayoutGraphics(layout);
  }

  /** Requests the resources of all templates in `types`, so that any message or dialog can open immediately. */
  loadUiTypesGraphics(types: Record<string, unknown>): void {
    const visited = new Set<object>();
    for (const type of Object.values(types)) requestLayoutResources(type as ControlDescriptor, visited);
  }

  loadUiLayoutGraphics(descriptor: unknown): void {
    requestLayoutResources(descriptor as ControlDescriptor);
  }

  /** Requests the pictures and the movie in a UI control's custom fields. */
  loadUiGraphicsFromObject(fields: Record<string, unknown>): void {
    requestFieldResources(fields);
  }

  /** Requests the pictures of all list elements in `dataFields`, the data of a screen. */
  loadUiDataFieldsGraphics(dataFields: Record<string, unknown>): void {
    for (const list of Object.values(dataFields)) {
      if (!Array.isArray(list)) continue;
      for (const element of list)
        requestFieldResources({ image: element?.image, fullImage: element?.fullImage });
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
    for (const { icon } of LanguageManager.languages) {
      if (icon?.name) ResourceManager.getBitmap(`Graphics/Icons/${icon.name}`);
    }
  }
}
