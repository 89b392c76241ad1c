import { Component_EventEmitter } from "../components/Component_EventEmitter";
import { AudioBuffer } from "../engine/audio/AudioBuffer";
import { AudioBufferStream } from "../engine/audio/AudioBufferStream";
import { Bitmap } from "../engine/graphics/Bitmap";
import { Font } from "../engine/graphics/Font";
import { Live2DModel } from "../engine/graphics/Live2DModel";
import { Video } from "../engine/graphics/Video";
import { removeFirst } from "../engine/platform/lists";
import { AudioManager, LanguageManager } from "../services";
import { type Resource, ResourceManagerContext } from "./ResourceManagerContext";

/**
 * Hands out every picture, movie, model, sound and font by its resource path: folder and file name without
 * extension. The object comes at once and loads in the background; "loaded" is raised when nothing is pending any
 * more. What a scene asks for is released with the last scene that uses it.
 */
export class ResourceManager {
  /** For what belongs to no scene and stays until the end. */
  systemContext: ResourceManagerContext = new ResourceManagerContext();
  /** Bitmaps made by the game itself, by keys that begin with "$". */
  customBitmapsByKey: Record<string, Bitmap | undefined> = {};
  resourcesByPath: Record<string, Resource | undefined> = {};
  /** False from a request until the first update after everything has come in. */
  resourcesLoaded = true;
  events: Component_EventEmitter = new Component_EventEmitter();

  private contexts = [this.systemContext];
  private current = this.systemContext;
  private pending: { loaded: boolean }[] = [];
  /** Pictures of the last scene. Most are needed again by the next, so they stay until that has loaded. */
  private leftovers: Record<string, Bitmap | undefined> = {};

  /** Where requests are filed; null stands for the system's. */
  get context(): ResourceManagerContext {
    return this.current;
  }

  set context(context: ResourceManagerContext | null) {
    this.current = context ?? this.systemContext;
  }

  createContext(): ResourceManagerContext {
    const context = new ResourceManagerContext();
    this.contexts.push(context);
    return context;
  }

  /** Releases what only the current context uses, and makes the system's current. */
  dispose(): void {
    const { context } = this;
    if (context !== this.systemContext) removeFirst(this.contexts, context);
    for (const [path, resource] of context.resources) {
      const isShared = this.contexts.some(
        (other) => other !== context && other.resources.get(path) === resource,
      );
      if (!resource || isShared) continue;
      if (this.resourcesByPath[path] === resource) delete this.resourcesByPath[path];
      if (resource instanceof Bitmap && resource.loaded && !resource.error) {
        this.leftovers[path]?.dispose();
        this.leftovers[path] = resource;
        continue;
      }
      if (resource instanceof AudioBuffer) AudioManager.disposeBuffer(resource);
      resource.dispose();
      removeFirst(this.pending, resource);
    }
    for (const bitmap of context.customBitmaps) bitmap.dispose();
    context.resources.clear();
    context.customBitmaps = [];
    this.context = null;
  }

  /** A face that is missing, or too slow, is replaced by a similar one. */
  loadFonts(): void {
    const fonts = { loaded: false };
    this.wait(fonts);
    Font.loadCustomFonts(() => {
      fonts.loaded = true;
    });
  }

  getCustomBitmap(key: string): Bitmap | null {
    return this.customBitmapsByKey[key] ?? null;
  }

  /** Whoever replaces a bitmap disposes the old one first. */
  setCustomBitmap(key: string, bitmap: Bitmap): void {
    this.customBitmapsByKey[key] = bitmap;
  }

  /** Lets a bitmap go with the current scene. */
  addCustomBitmap(bitmap: Bitmap): void {
    this.context.customBitmaps.push(bitmap);
  }

  /**
   * Also takes "data:" addresses and keys of custom bitmaps. No file name, or an unknown key, gives nothing. With a
   * hue, in degrees, it is a picture of its own in those colours.
   */
  getBitmap(path: string, hue = 0): Bitmap | null {
    if (path.startsWith("$")) return this.getCustomBitmap(path);
    if (path.endsWith("/") && !path.startsWith("data:")) return null;
    const key = hue ? `${path}@${hue}` : path;
    return this.request(key, () => this.takeLeftover(key) ?? loadBitmap(path, hue));
  }

  getVideo(path: string): Video | null {
    return path.endsWith("/") ? null : this.request(path, () => new Video(path, languageCode()));
  }

  getLive2DModel(path: string): Live2DModel {
    return this.request(path, () => new Live2DModel(path, languageCode()));
  }

  /** For sounds, which may overlap themselves. */
  getAudioBuffer(path: string): AudioBuffer {
    return this.request(path, () => new AudioBuffer(path));
  }

  /** For music. */
  getAudioStream(path: string): AudioBuffer {
    return this.request<AudioBuffer>(path, () => new AudioBufferStream(path));
  }

  /** A new font at each call; fonts are never released. */
  getFont(name: string, size: number): Font {
    const font = new Font(name, size);
    this.wait(font);
    return font;
  }

  /** Once a frame. */
  update(): void {
    if (this.resourcesLoaded) return;
    const { pending } = this;
    while (pending.at(-1)?.loaded) pending.pop();
    if (pending.length > 0) return;
    this.resourcesLoaded = true;
    for (const bitmap of Object.values(this.leftovers)) bitmap?.dispose();
    this.leftovers = {};
    this.events.emit("loaded", this);
  }

  private takeLeftover(path: string): Bitmap | null {
    const bitmap = this.leftovers[path];
    if (!bitmap || bitmap.disposed || bitmap.languageCode !== languageCode()) return null;
    delete this.leftovers[path];
    return bitmap;
  }

  private request<Kind extends Resource>(path: string, create: () => Kind): Kind {
    let resource = this.resourcesByPath[path] as Kind | undefined;
    if (!resource || resource.disposed) {
      resource = create();
      this.resourcesByPath[path] = resource;
      if (!resource.loaded) this.wait(resource);
    }
    // What belongs to the system is not the scene's to release.
    const isSystem = this.systemContext.resources.has(path);
    (isSystem ? this.systemContext : this.context).add(path, resource);
    return resource;
  }

  private wait(resource: { loaded: boolean }): void {
    this.pending.push(resource);
    this.resourcesLoaded = false;
  }
}

function loadBitmap(path: string, hue: number): Bitmap {
  const bitmap = new Bitmap(path, languageCode());
  bitmap.hue = hue;
  if (hue) bitmap.onload = () => bitmap.changeHue(hue);
  return bitmap;
}

/** Pictures, movies and models may have a variant for the player's language. */
function languageCode(): string | null {
  return (LanguageManager?.profile?.items.code as string | undefined) ?? null;
}
