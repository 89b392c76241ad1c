import { AudioBuffer } from "../engine/audio/AudioBuffer";
import { Bitmap } from "../engine/graphics/Bitmap";
import { Live2DModel } from "../engine/graphics/Live2DModel";
import { Video } from "../engine/graphics/Video";
import { AudioManager } from "../services";
import { type Resource, ResourceManagerContext } from "./ResourceManagerContext";

/**
 * Tracks the owners of each resource. Every context that requests a resource becomes an owner. When the last owner
 * ends, the resource is released.
 */
export abstract class ResourceOwners {
  /** Owns the resources that belong to no scene and stay loaded until the game ends. */
  systemContext: ResourceManagerContext = new ResourceManagerContext();
  resourcesByPath: Record<string, Resource | undefined> = {};

  /** Owns the resources of ended scenes, since the next scene usually needs many of them. */
  readonly leftovers = new ResourceManagerContext();
  /** Owns the pictures that are prefetched for the scenes that may follow. */
  protected readonly prefetched = new ResourceManagerContext();
  private readonly contexts = new Set([this.systemContext, this.leftovers, this.prefetched]);
  private current = this.systemContext;

  get resources(): Resource[] {
    return Object.values(this.resourcesByPath).filter((resource) => resource !== undefined);
  }

  /** Pictures with shifted colours. The key is the path, "@" and the hue in degrees. */
  get resourcesByPathHue(): Record<string, Bitmap> {
    const isShifted = (entry: [string, unknown]): entry is [string, Bitmap] =>
      entry[1] instanceof Bitmap && entry[1].hue !== 0;
    return Object.fromEntries(Object.entries(this.resourcesByPath).filter(isShifted));
  }

  /** Owner of newly requested resources, usually the running scene. Setting null selects the system context. */
  get context(): ResourceManagerContext {
    return this.current;
  }

  set context(context: ResourceManagerContext | null) {
    this.current = context ?? this.systemContext;
  }

  /** Runs `action` with another owner for the resources that it requests. Null selects the system context. */
  withContext(context: ResourceManagerContext | null, action: () => void): void {
    const { current } = this;
    this.context = context;
    action();
    this.current = current;
  }

  createContext(): ResourceManagerContext {
    const context = new ResourceManagerContext();
    this.contexts.add(context);
    return context;
  }

  /**
   * Ends an owner and releases the resources that have no other owner. Loaded pictures, movies and models stay until
   * the next scene has loaded (`releaseLeftovers`).
   */
  release(context: ResourceManagerContext): void {
    if (context !== this.systemContext) this.contexts.delete(context);
    if (context === this.current) this.context = null;
    const entries = [...context.owned];
    context.owned.clear();
    for (const [path, resource] of entries) {
      if (!resource || this.isOwned(path, resource)) continue;
      if (resource instanceof AudioBuffer || resource.error || !resource.loaded) this.discard(path, resource);
      else this.leftovers.add(path, resource);
    }
    for (const resource of context.nameless.splice(0)) resource.dispose();
  }

  /** Releases the resources of ended scenes that have no other owner. Called when the next scene is ready. */
  releaseLeftovers(): void {
    const { owned } = this.leftovers;
    const entries = [...owned];
    owned.clear();
    for (const [path, resource] of entries) {
      if (resource && !this.isOwned(path, resource)) this.discard(path, resource);
    }
  }

  /** Releases the resources that only the current context owns and switches to the system context. */
  dispose(): void {
    this.release(this.context);
    this.releaseLeftovers();
  }

  // Each of the following methods removes all resources of one type from the current context, and releases those that
  // have no other owner.

  disposeBitmaps(): void {
    this.disposeByClass(Bitmap);
  }

  disposeVideos(): void {
    this.disposeByClass(Video);
  }

  disposeAudio(): void {
    this.disposeByClass(AudioBuffer);
  }

  disposeLive2D(): void {
    this.disposeByClass(Live2DModel);
  }

  private disposeByClass(kind: abstract new (...args: never[]) => Resource): void {
    const { context } = this;
    for (const [path, resource] of [...context.owned]) {
      if (resource instanceof kind) this.releaseFrom(context, path, resource);
    }
    for (const resource of context.nameless) if (resource instanceof kind) resource.dispose();
  }

  protected releaseFrom(context: ResourceManagerContext, path: string, resource: Resource): void {
    context.remove(path);
    if (!this.isOwned(path, resource)) this.discard(path, resource);
  }

  private isOwned(path: string, resource: Resource): boolean {
    return [...this.contexts].some((context) => context.owns(path, resource));
  }

  private discard(path: string, resource: Resource): void {
    if (this.resourcesByPath[path] === resource) delete this.resourcesByPath[path];
    if (resource instanceof AudioBuffer) AudioManager.disposeBuffer(resource);
    resource.dispose();
  }
}
