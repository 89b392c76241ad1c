import { Component_EventEmitter } from "../components/Component_EventEmitter";
import { AudioBuffer } from "../engine/audio/AudioBuffer";
import { AudioBufferStream } from "../engine/audio/AudioBufferStream";
import { Bitmap } from "../engine/graphics/Bitmap";
import { Font } from "../engine/graphics/Font";
import { Live2DModel } from "../engine/graphics/Live2DModel";
import { prefetchPicture } from "../engine/graphics/pictureFile";
import { findPictureSize } from "../engine/graphics/pictureManifest";
import { Video } from "../engine/graphics/Video";
import { isOffline } from "../engine/platform/readFile";
import { LanguageManager } from "../services";
import { FailedPictures } from "./FailedPictures";
import type { Resource } from "./ResourceManagerContext";
import { ResourceOwners } from "./ResourceOwners";

/** What the line did not bring ahead is asked for again after so long. */
const PREFETCH_RETRY_MS = 3000;
const SCREEN_SIZE: [width: number, height: number] = [1280, 720];
/** So much of what comes next is ready to be shown: eight pictures that fill the screen, 30 MB on the GPU. */
const PREFETCHED_PIXELS = 8 * SCREEN_SIZE[0] * SCREEN_SIZE[1];

interface Pending {
  readonly loaded: boolean;
  readonly disposed?: boolean;
}

/**
 * Hands out every picture, movie, model, sound and font by its resource path: folder and file name without
 * extension. The object comes at once and loads in the background; "loaded" is raised when nothing is pending any
 * more.
 */
export class ResourceManager extends ResourceOwners {
  /** Bitmaps made by the game itself or a page, by keys that may be paths. Those of the game begin with "$". */
  customBitmapsByKey: Record<string, Bitmap | (() => Bitmap) | undefined> = {};
  /** False from a request until the first update after everything has come in. */
  resourcesLoaded = true;
  events: Component_EventEmitter = new Component_EventEmitter();

  private pending: Pending[] = [];
  /** Pictures that will be needed soon, by path. */
  private prefetchQueue: string[] = [];
  /** Those of them that have room on the GPU. */
  private pathsForGpu = new Set<string>();
  private isPrefetching = false;
  private readonly fonts = { areRequested: false, loaded: false };
  private readonly failedPictures = new FailedPictures();

  /** For whoever writes anything. A face that is missing, or too slow, is replaced by a similar one. */
  loadFonts(): void {
    this.requestFonts();
    if (!this.fonts.loaded) this.addPending(this.fonts);
  }

  /** Lets the fonts come before anybody waits for them. */
  requestFonts(): void {
    if (this.fonts.areRequested) return;
    this.fonts.areRequested = true;
    Font.loadCustomFonts(() => {
      this.fonts.loaded = true;
    });
  }

  get fontsLoaded(): boolean {
    return this.fonts.loaded;
  }

  getCustomBitmap(key: string): Bitmap | null {
    const bitmap = this.customBitmapsByKey[key];
    if (typeof bitmap !== "function") return bitmap ?? null;
    const made = bitmap();
    this.customBitmapsByKey[key] = made;
    return made;
  }

  /** An operation makes the bitmap when it is first asked for. Whoever replaces one disposes the old one first. */
  setCustomBitmap(key: string, bitmap: Bitmap | (() => Bitmap)): void {
    this.customBitmapsByKey[key] = bitmap;
  }

  /** Lets a bitmap go with the current scene. */
  addCustomBitmap(bitmap: Bitmap): void {
    this.context.add("", bitmap);
  }

  /**
   * Also takes "data:" addresses and keys of custom bitmaps. No file name, or an unknown key, gives nothing. With a
   * hue, in degrees, it is a picture of its own in those colours.
   */
  getBitmap(path: string, hue = 0): Bitmap | null {
    const key = hue ? `${path}@${hue}` : path;
    const custom = this.resourcesByPath[key] ? null : this.getCustomBitmap(path);
    if (custom || path.startsWith("$")) return custom;
    if (path.endsWith("/") && !path.startsWith("data:")) return null;
    return this.request(key, () => loadBitmap(path, hue));
  }

  /** A picture that can be done without until it comes: no scene is held up for it. */
  getOptionalBitmap(path: string): Bitmap {
    return this.acquire(path, () => {
      const bitmap = loadBitmap(path, 0);
      bitmap.onerror = () => this.failedPictures.add(bitmap);
      return bitmap;
    });
  }

  /** A picture that nothing can stand in for. When the line does not bring it, it is waited for until it does. */
  requireBitmap(path: string): void {
    const bitmap = this.getBitmap(path);
    if (!bitmap || (bitmap.loaded && !bitmap.canRetry)) return;
    this.addPending({
      get loaded() {
        return bitmap.loaded && !bitmap.canRetry;
      },
      get disposed() {
        return bitmap.disposed;
      },
    });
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
    this.addPending(font);
    return font;
  }

  /** Once a frame. */
  update(): void {
    this.failedPictures.update();
    if (this.resourcesLoaded) {
      this.prefetchNextPicture();
      return;
    }
    this.pending = this.pending.filter((resource) => {
      // What was released on its way does not come any more.
      if (!resource.loaded && !resource.disposed) return true;
      if (resource instanceof Bitmap && resource.error) this.failedPictures.add(resource);
      return false;
    });
    if (this.pending.length > 0) return;
    this.resourcesLoaded = true;
    this.events.emit("loaded", this);
  }

  /** Has these pictures loaded while nothing else is to be, and lets go what was loaded for other scenes. */
  prefetchPictures(paths: string[]): void {
    this.pathsForGpu = selectForGpu(paths);
    for (const [path, picture] of [...this.prefetched.owned]) {
      // One in another language may have taken its place.
      const isNeeded = this.pathsForGpu.has(path) && picture === this.resourcesByPath[path];
      if (picture && !isNeeded) this.releaseFrom(this.prefetched, path, picture);
    }
    this.prefetchQueue = paths;
  }

  /** One at a time. Of the pictures that have no room on the GPU yet, the files are read. */
  private async prefetchNextPicture(): Promise<void> {
    const { prefetchQueue: ahead, prefetched: next } = this;
    const [path] = ahead;
    if (!path || this.isPrefetching) return;
    const pictures = [...next.owned.values()] as Bitmap[];
    if (pictures.some(({ loaded }) => !loaded)) return;
    this.isPrefetching = true;
    const isThere = this.resourcesByPath[path] || (await prefetchPicture(path, languageCode()));
    const isLost = !isThere && isOffline();
    if (isLost) await new Promise((resolve) => setTimeout(resolve, PREFETCH_RETRY_MS));
    this.isPrefetching = false;
    // The story may have gone on meanwhile, and need others.
    if (ahead !== this.prefetchQueue) return;
    ahead.shift();
    if (isLost) ahead.push(path);
    if (!isThere || !this.pathsForGpu.has(path)) return;
    const former = next.owned.get(path);
    if (former && this.isInOtherLanguage(path, former)) this.releaseFrom(next, path, former);
    // Held even while the running scene shows the picture: that scene may end before the next one asks for it.
    this.withContext(next, () => this.getOptionalBitmap(path));
  }

  private request<Kind extends Resource>(path: string, create: () => Kind): Kind {
    const resource = this.acquire(path, create);
    if (!resource.loaded && !this.pending.includes(resource)) this.addPending(resource);
    return resource;
  }

  private acquire<Kind extends Resource>(path: string, create: () => Kind): Kind {
    // What belongs to the system is not the scene's to release.
    const owner = this.systemContext.owned.has(path) ? this.systemContext : this.context;
    const known = this.resourcesByPath[path] as Kind | undefined;
    // A scene asks once for a sound that does not come, the system once for each scene.
    const isDueAgain = known?.error && this.context === this.systemContext && !(known instanceof Bitmap);
    if (known && !isDueAgain && owner.owns(path, known) && !known.disposed) return known;
    const resource = known && this.isReusable(path, known) ? known : create();
    if (resource !== known) {
      this.resourcesByPath[path] = resource;
    } else if (resource instanceof Bitmap && resource.error) {
      this.retryPicture(resource);
    }
    owner.add(path, resource);
    return resource;
  }

  /** Whether somebody new can have what others have asked for. What failed is asked for anew. */
  private isReusable(path: string, resource: Resource): boolean {
    if (resource.disposed || this.isInOtherLanguage(path, resource)) return false;
    return !resource.error || resource instanceof Bitmap;
  }

  /** A picture that did not come for others fills itself for all. */
  private async retryPicture(picture: Bitmap): Promise<void> {
    const attempt = { loaded: false };
    this.addPending(attempt);
    await picture.reload();
    attempt.loaded = true;
  }

  /** Whether a picture that waits for the next scene is in another language. */
  private isInOtherLanguage(path: string, resource: Resource & { languageCode?: string | null }): boolean {
    const { languageCode: code } = resource;
    const isWaiting = this.leftovers.owns(path, resource) || this.prefetched.owns(path, resource);
    return isWaiting && code !== undefined && code !== languageCode();
  }

  private addPending(resource: Pending): void {
    this.pending.push(resource);
    this.resourcesLoaded = false;
  }
}

/** Finds those that have room on the GPU: what comes first goes first, whatever is there already. */
function selectForGpu(paths: string[]): Set<string> {
  const placed = new Set<string>();
  let pixels = 0;
  for (const path of paths) {
    if (pixels >= PREFETCHED_PIXELS) break;
    const [width, height] = findPictureSize(path, languageCode()) ?? SCREEN_SIZE;
    pixels += width * height;
    placed.add(path);
  }
  return placed;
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
