import { LostFile } from "../engine/platform/readFile";
import {
  AudioManager,
  DataManager,
  LanguageManager,
  RecordManager,
  ResourceManager,
  UIManager,
} from "../services";
import type { ControlDescriptor } from "../ui/framework/descriptors";
import { requestFields, requestLayoutResources } from "./layoutResources";
import { cachedCommands, findNextPictures } from "./nextScenes";
import { type Commands, walkCommands } from "./walkCommands";

/** Whether somebody speaks in a scene: then it is a part of the story, whatever waits under it, and no menu. */
export function hasMessages(commands: Commands): boolean {
  return commands?.some(({ id }) => id === "gs.ShowMessage") ?? false;
}

/**
 * Requests everything that a scene will show or play before it starts. It waits for nothing: whoever calls it looks
 * at the resource manager.
 */
export class ResourceLoader {
  /** Those of the scene whose followers were asked for last. */
  private running: Commands | null = null;

  /**
   * Requests the documents of all scenes that commands lead to. While one is still loading, or the line has not brought
   * it, the answer is true: then call it again when the documents have come. One that is damaged or does not exist is
   * passed over, since it may never come.
   */
  loadEventCommandsData(commands: Commands): boolean {
    let isPending = false;
    walkCommands(commands, {
      commandsOfScene: (uid) => {
        const document = DataManager.getDocument(uid);
        if (document && (!document.loaded || document.error instanceof LostFile)) isPending = true;
        return document?.loaded ? document.items.commands : null;
      },
    });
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
      // What the last scene has left is taken over; the rest is asked for when everything else has come.
      pictureLater: (path) => {
        if (ResourceManager.resourcesByPath[path]) ResourceManager.getBitmapLater(path);
      },
      movie: (path) => ResourceManager.getVideo(path),
      model: (path) => ResourceManager.getLive2DModel(path),
      sound: (sound) => AudioManager.loadSound(sound),
      music: (music) => AudioManager.loadMusic(music),
    });
  }

  /**
   * Keeps a scene in which somebody speaks waiting for what the words stand on: all other pictures may follow while the
   * player reads. A menu does not wait, or he could not go back to the story.
   */
  awaitGrounds(commands: Commands): void {
    if (!hasMessages(commands)) return;
    walkCommands(commands, {
      commandsOfScene: cachedCommands,
      ground: (path) => ResourceManager.awaitBitmap(path),
    });
  }

  /** Has the fonts and the pictures of the scenes that follow loaded while the player reads. */
  async loadNextScenes(commands: Commands): Promise<void> {
    this.running = commands;
    const pictures = await findNextPictures(commands);
    // Another scene may have come while the documents were read.
    if (commands !== this.running) return;
    ResourceManager.fetchFonts();
    ResourceManager.loadAhead(pictures);
  }

  /** Requests all that a screen of the interface shows, and any message or dialog that may open over it. */
  loadInterface(layout: unknown): void {
    ResourceManager.loadFonts();
    this.loadSystemGraphics();
    this.loadUiTypesGraphics(UIManager.customTypes);
    this.loadUiLayoutGraphics(layout);
  }

  /** Templates are loaded whole, so that any message or dialog can be built at once. */
  loadUiTypesGraphics(types: Record<string, unknown>): void {
    const visited = new Set<object>();
    for (const type of Object.values(types)) requestLayoutResources(type as ControlDescriptor, visited);
  }

  loadUiLayoutGraphics(descriptor: unknown): void {
    requestLayoutResources(descriptor as ControlDescriptor);
  }

  /** Requests the pictures and the movie that a record names itself. */
  loadUiGraphicsFromObject(fields: Record<string, unknown>): void {
    requestFields(fields);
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
    for (const { icon } of LanguageManager.languages) {
      if (icon?.name) ResourceManager.getBitmap(`Graphics/Icons/${icon.name}`);
    }
  }
}
