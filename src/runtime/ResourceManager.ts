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

const PREFETCH_RETRY_MS = 3000;
const SCREEN_SIZE: [width: number, height: number] = [1280, 720];
/** Approximate limit for the prefetched pictures on the GPU: eight pictures of `SCREEN_SIZE`, which take 30 MB. */
const MAX_PREFETCHED_PIXELS = 8 * SCREEN_SIZE[0] * SCREEN_SIZE[1];

interface Pending {
  readonly loaded: boolean;
  readonly disposed?: boolean;
}

/**
 * Loads pictures, movies, models, sounds and fonts by resource path: folder and file name without extension. A request
 * immediately returns an object that loads in the background. The event "loaded" is emitted when nothing is pending any
 * more.
 */
export class ResourceManager extends ResourceOwners {
  /**
   * Bitmaps that the game or a host page has created, by key. The game's own keys begin with "$". A bitmap whose key is
   * a resource path replaces the picture at this path.
   */
  customBitmapsByKey: Record<string, Bitmap | (() => Bitmap) | undefined> = {};
  /** False while requested resources are loading, until `update` emits "loaded". */
  resourcesLoaded = true;
  events: Component_EventEmitter = new Component_EventEmitter();

  /** Copies of custom bitmaps with shifted colours, by hue. */
  private readonly hueCopies = new WeakMap<Bitmap, Map<number, Bitmap>>();
  private pending: Pending[] = [];
  /** Paths of the pictures that will be needed soon, most urgent first. */
  private prefetchQueue: string[] = [];
  /** Paths of the pictures that are prefetched to the GPU. For other pictures in the queue, only the file is loaded. */
  private pathsForGpu = new Set<string>();
  private isPrefetching = false;
  private readonly fonts = { areRequested: false, loaded: false };
  private readonly failedPictures = new FailedPictures();

  /** Requests the game's fonts and makes the scene wait for them. A similar font replaces a missing one. */
  loadFonts(): void {
    this.requestFonts();
    if (!this.fonts.loaded) this.addPending(this.fonts);
  }

  /** Requests the game's fonts, but does not make the scene wait for them. */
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

  /** Stores a bitmap, or a function that creates it on first use. A replaced bitmap is not disposed. */
  setCustomBitmap(key: string, bitmap: Bitmap | (() => Bitmap)): void {
    this.customBitmapsByKey[key] = bitmap;
  }

  /** Makes the current scene the owner of a bitmap, so that the bitmap is disposed when the scene ends. */
  addCustomBitmap(bitmap: Bitmap): void {
    this.context.add("", bitmap);
  }

  /**
   * Returns a picture by resource path, data URL or key of a custom bitmap; null without a file name or for an unknown
   * key. With a `hue` in degrees, returns a separate picture with shifted colours.
   */
  getBitmap(path: string, hue = 0): Bitmap | null {
    const key = hue ? `${path}@${hue}` : path;
    const custom = this.resourcesByPath[key] ? null : this.getCustomBitmap(path);
    if (custom?.loaded && hue) return this.getHueCopy(custom, hue);
    if (custom || path.startsWith("$")) return custom;
    if (path.endsWith("/") && !path.startsWith("data:")) return null;
    return this.request(key, () => loadBitmap(path, hue));
  }

  private getHueCopy(bitmap: Bitmap, hue: number): Bitmap {
    const copies = this.hueCopies.get(bitmap) ?? new Map<number, Bitmap>();
    const copy = copies.get(hue) ?? copyWithHue(bitmap, hue);
    this.hueCopies.set(bitmap, copies.set(hue, copy));
    return copy;
  }

  /** Requests a picture without making the scene wait for it. A failed request is repeated automatically. */
  getOptionalBitmap(path: string): Bitmap {
    const create = (): Bitmap => {
      const bitmap = loadBitmap(path, 0);
      bitmap.onerror = () => this.failedPictures.add(bitmap);
      return bitmap;
    };
    return this.acquire(path, create, true);
  }

  /** Requests a picture that a scene cannot start without. While the connection is down, the scene waits. */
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

  /** Returns a sound that several `AudioBufferReference`s can play at the same time. */
  getAudioBuffer(path: string): AudioBuffer {
    return this.request(path, () => new AudioBuffer(path));
  }

  /** Returns a piece of music. Long music is streamed, unless its file has loop tags. */
  getAudioStream(path: string): AudioBuffer {
    return this.request<AudioBuffer>(path, () => new AudioBufferStream(path));
  }

  /** Creates a new font in each call. Fonts are never released. */
  getFont(name: string, size: number): Font {
    const font = new Font(name, size);
    this.addPending(font);
    return font;
  }

  /**
   * Emits "loaded" when all requested resources have loaded. Prefetches pictures while nothing is loading. Called once
   * a frame.
   */
  update(): void {
    this.failedPictures.update();
    if (this.resourcesLoaded) {
      this.prefetchNextPicture();
      return;
    }
    this.pending = this.pending.filter((resource) => {
      // Do not wait for a resource that was released while loading.
      if (!resource.loaded && !resource.disposed) return true;
      if (resource instanceof Bitmap && resource.error) this.failedPictures.add(resource);
      return false;
    });
    if (this.pending.length > 0) return;
    this.resourcesLoaded = true;
    this.events.emit("loaded", this);
  }

  /**
   * Replaces the queue of pictures that are prefetched while nothing else is loading. Releases prefetched pictures that
   * are not needed any more.
   */
  prefetchPictures(paths: string[]): void {
    this.pathsForGpu = selectForGpu(paths);
    for (const [path, picture] of [...this.prefetched.owned]) {
      // After a change of the language, the path may belong to another picture.
      const isNeeded = this.pathsForGpu.has(path) && picture === this.resourcesByPath[path];
      if (picture && !isNeeded) this.releaseFrom(this.prefetched, path, picture);
    }
    this.prefetchQueue = paths;
  }

  /** Prefetches the first picture in the queue. If the picture is not in `pathsForGpu`, only its file is loaded. */
  private async prefetchNextPicture(): Promise<void> {
    const { prefetchQueue: queue, prefetched } = this;
    const [path] = queue;
    if (!path || this.isPrefetching) return;
    const pictures = [...prefetched.owned.values()] as Bitmap[];
    if (pictures.some(({ loaded }) => !loaded)) return;
    this.isPrefetching = true;
    const isAvailable = this.resourcesByPath[path] || (await prefetchPicture(path, languageCode()));
    const isUnreachable = !isAvailable && isOffline();
    if (isUnreachable) await new Promise((resolve) => setTimeout(resolve, PREFETCH_RETRY_MS));
    this.isPrefetching = false;
    // `prefetchPictures` may have replaced the queue while the file was loading.
    if (queue !== this.prefetchQueue) return;
    queue.shift();
    if (isUnreachable) queue.push(path);
    if (!isAvailable || !this.pathsForGpu.has(path)) return;
    const previous = prefetched.owned.get(path);
    if (previous && this.isInOtherLanguage(path, previous)) this.releaseFrom(prefetched, path, previous);
    // Request the picture even if the running scene owns it: the picture must stay when that scene ends.
    this.withContext(prefetched, () => this.getOptionalBitmap(path));
  }

  private request<Kind extends Resource>(path: string, create: () => Kind): Kind {
    const resource = this.acquire(path, create);
    if (!resource.loaded && !this.pending.includes(resource)) this.addPending(resource);
    return resource;
  }

  private acquire<Kind extends Resource>(path: string, create: () => Kind, isOptional = false): Kind {
    // A resource of the system context stays in this context, so that no scene can release it.
    const owner = this.systemContext.owned.has(path) ? this.systemContext : this.context;
    const known = this.resourcesByPath[path] as Kind | undefined;
    // Sounds, movies and models that failed to load are requested again by the next scene, or by every call in the
    // system context, which lasts until the game ends.
    const isDueAgain = known?.error && this.context === this.systemContext && !(known instanceof Bitmap);
    if (known && !isDueAgain && owner.owns(path, known) && !known.disposed) return known;
    const resource = known && this.isReusable(path, known) ? known : create();
    if (resource !== known) {
      this.resourcesByPath[path] = resource;
    } else if (resource instanceof Bitmap && resource.error && !isOptional) {
      this.retryPicture(resource);
    }
    owner.add(path, resource);
    return resource;
  }

  /**
   * Whether a new owner can share an existing resource. A failed resource can only be shared if it is a picture, since
   * pictures can be loaded again.
   */
  private isReusable(path: string, resource: Resource): boolean {
    if (resource.disposed || this.isInOtherLanguage(path, resource)) return false;
    return !resource.error || resource instanceof Bitmap;
  }

  /** Reloads a failed picture, which then appears for all its owners. The scene waits for the attempt. */
  private async retryPicture(picture: Bitmap): Promise<void> {
    const attempt = { loaded: false };
    this.addPending(attempt);
    await picture.reload();
    attempt.loaded = true;
  }

  /** Whether a resource in `leftovers` or `prefetched` is not in the selected language. */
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

/** Selects the first pictures, until their total size reaches `MAX_PREFETCHED_PIXELS`. */
function selectForGpu(paths: string[]): Set<string> {
  const placed = new Set<string>();
  let pixels = 0;
  for (const path of paths) {
    if (pixels >= MAX_PREFETCHED_PIXELS) break;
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

function copyWithHue(bitmap: Bitmap, hue: number): Bitmap {
  const { width, height } = bitmap;
  const copy = new Bitmap(width, height, bitmap.resolution);
  copy.blt(0, 0, bitmap, { x: 0, y: 0, width, height });
  copy.changeHue(hue);
  return copy;
}

/** Returns the language code that selects the variants of pictures, movies and models. */
function languageCode(): string | null {
  return (LanguageManager?.profile?.items.code as string | undefined) ?? null;
}
