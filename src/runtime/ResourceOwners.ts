import { AudioBuffer } from "../engine/audio/AudioBuffer";
import { Bitmap } from "../engine/graphics/Bitmap";
import { Live2DModel } from "../engine/graphics/Live2DModel";
import { Video } from "../engine/graphics/Video";
import { AudioManager } from "../services";
import { type Resource, ResourceManagerContext } from "./ResourceManagerContext";

/**
 * Knows whose each resource is. It belongs to whoever asks for it, a context, and lives as long as one of its owners
 * does.
 */
export abstract class ResourceOwners {
  /** For what belongs to no scene and stays until the end. */
  systemContext: ResourceManagerContext = new ResourceManagerContext();
  resourcesByPath: Record<string, Resource | undefined> = {};

  /** Owns what scenes that have ended leave behind, since most of it is needed again, and what the next one takes along. */
  readonly leftovers = new ResourceManagerContext();
  /** Owns what is loaded for the scenes that may follow. */
  protected readonly prefetched = new ResourceManagerContext();
  private readonly contexts = new Set([this.systemContext, this.leftovers, this.prefetched]);
  private current = this.systemContext;

  /** Who asks: the running scene. Null stands for the system. */
  get context(): ResourceManagerContext {
    return this.current;
  }

  set context(context: ResourceManagerContext | null) {
    this.current = context ?? this.systemContext;
  }

  /** Lets everything that an action asks for belong to a context that need not be the running scene's. */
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
   * Ends an owner. What belongs to nobody else any more is released: sounds at once, what can be seen when the next
   * scene stands (see `releaseLeftovers`).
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

  /** A scene stands and has all it needs: what earlier ones left behind and nobody took over goes. */
  releaseLeftovers(): void {
    const { owned } = this.leftovers;
    const entries = [...owned];
    owned.clear();
    for (const [path, resource] of entries) {
      if (resource && !this.isOwned(path, resource)) this.discard(path, resource);
    }
  }

  /** Releases what belongs to the current context alone, and makes the system's current. */
  dispose(): void {
    this.release(this.context);
    this.releaseLeftovers();
  }

  // One kind of what belongs to the current context alone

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
